// The troubles of the cellars. Each strikes a column, and the heroes have time to step out of it.
#include <algorithm>
#include <numeric>

#include "Data/Skills/SkillTable.h"
#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/skills/families/AnimatedStrike.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"

namespace {

// Takes its depth from the ground at the same x, so that a beam hung here ends straight above the
// spot it strikes.
Vec3 CeilingAt(float x) { return {x, PlayArea().YMax(), Ground(x).z}; }

// From the ceiling, so much of the way to the ground.
void HangBeam(const Held& beam, float x, float share) {
  // The top is set first and then the tip. Share 0 puts both ends on the ceiling, so the beam has
  // no length. The clamp keeps the tip between ceiling and ground even if a timer runs past 1.
  beam.MoveTo(CeilingAt(x));
  beam.ReachTo(Lerp(CeilingAt(x), Ground(x), std::clamp(share, 0.0f, 1.0f)));
}

}  // namespace

// Leaky Ceiling: it drips where a hero stood, and then it pours.
class fight_actorcomp_control_skill_worldeffect_maze_000_default_000_beamhandler
    : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, areaField, delayField, warnFXPrefab, lineFxPrefab, lineSFX, lineAppearTime,
         lineStayTime);

  void OnEnabled() override { Run(SpawnLinesCoroutine()); }

 private:
  Routine SpawnLinesCoroutine() {
    const fight_actor* target = target_actor_first();
    if (!target) co_return;
    // The position is read once. Warning, beam and hits all use this x, so the column doesn't
    // follow the hero, who can walk out during the delay.
    const Vec3 spawnCenter = target->Position();
    const Rect column = Column(spawnCenter.x, Stat(areaField));
    const float delay = Stat(delayField);

    Held drips = Fx(warnFXPrefab, spawnCenter);
    Warn(column, delay, Tie::Self);
    co_await WaitForSeconds_Fight(delay);
    drips.Stop();

    const Held lineFxObj = Fx(lineFxPrefab, CeilingAt(spawnCenter.x));
    Sfx(lineSFX);
    co_await Over(lineAppearTime, [&](float grown) { HangBeam(lineFxObj, spawnCenter.x, grown); });
    // Sets the full length outright, so the beam touches the ground whatever share the last step
    // above ended on.
    HangBeam(lineFxObj, spawnCenter.x, 1);
    // Heroes are looked up now and not when the warning was given, so whoever has left the column
    // is spared. This is the only round of hits: the beam does no harm while it stays or shrinks.
    for (auto* hero : HeroesIn(column)) Hit(hero);
    co_await WaitForSeconds_Fight(lineStayTime);

    co_await Over(lineAppearTime, [&](float shrunk) { HangBeam(lineFxObj, spawnCenter.x, 1 - shrunk); });
    HangBeam(lineFxObj, spawnCenter.x, 0);
  }

  SkillStatField areaField, delayField;
  const Template *warnFXPrefab = nullptr, *lineFxPrefab = nullptr;
  const SoundClip* lineSFX = nullptr;
  // The appear time is used twice, for growing and for shrinking. With these defaults the beam is
  // seen for about 0.1 + 0.5 + 0.1 = 0.7 seconds after the delay.
  float lineAppearTime = 0.1f, lineStayTime = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_maze_000_default_000_beamhandler);

// Falling Shelf.
SAME_SKILL(fight_actorcomp_control_skill_worldeffect_maze_001_default_000_attackarea, AnimatedStrike);

// Swinging Lamp: one hot beam after another crosses the field, for as long as the trouble lasts.
class fight_actorcomp_control_skill_worldeffect_maze_003_default_000_beamhandler : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField, delayField, lineFxPrefab, lineGroundFxPrefab, lineSFX, sfxPlayTerm, lineAppearTime,
         lineMoveSpeed);

 private:
  static constexpr float DAMAGE_TICK_GAP = 0.2f;

  // One beam with its own clocks and state, so that several can cross the field at different
  // stages. The states run strictly from Expand through Move and Shirink to Finished.
  struct BeamController {
    enum class State { Expand, Move, Shirink, Finished };
    static constexpr float ATTACK_AREA = 0.5f, expandTime = 0.1f, shirinkTime = 0.1f;

    float movedRate() const { return moveTimer.count_percentage(); }

    // `spawnAtX` stays fixed, and `x` is worked out afresh from it in each step of the move.
    float spawnAtX = 0, x = 0;
    Held lineFxObj, lineFxGroundObj;
    // The last two timers have no length yet, because theirs come from the skill's fields. AddBeam
    // must initialize them before the first Update.
    KervoTimer expandLineTimer{expandTime}, shirinkLineTimer{shirinkTime}, moveTimer, sfxTickTimer;
    Beat attackTickTimer{DAMAGE_TICK_GAP};
    State state = State::Expand;
  };
  using State = BeamController::State;

  Routine Play() override {
    // AddBeam divides by this speed, so zero or less would give no usable travel time.
    if (lineMoveSpeed <= 0) co_return;
    StepAlways();
    const Use<Node> trouble = &caster()->GetNode();
    std::vector<BeamController> beams;  // the newest first
    AddBeam(beams);
    while (trouble) {
      co_await NextFrame();
      // Skipping the whole frame holds beams, clocks and hits still together while the fight isn't
      // playing.
      if (!Playing()) continue;
      // The empty test must come first, since front() needs an element. The newest beam sets the
      // pace: if a crossing takes 4 seconds, the next beam appears after about 2 seconds of its
      // movement.
      if (beams.empty() || beams.front().movedRate() >= 0.5f) AddBeam(beams);
      for (auto beam = beams.rbegin(); beam != beams.rend(); ++beam) Update(*beam);
      // Removal waits until the loop is over, because erasing inside it would upset its iterators.
      std::erase_if(beams, [](const BeamController& beam) { return beam.state == State::Finished; });
    }
  }

  void AddBeam(std::vector<BeamController>& beams) const {
    // Inserting at the front shifts the other beams in memory, so no reference to a beam may be
    // kept across a call of this method.
    BeamController& beam = *beams.emplace(beams.begin());
    beam.x = beam.spawnAtX = PlayArea().x;
    // Distance over speed: a field 16 wide at speed 4 takes 4 seconds.
    beam.moveTimer.Initialize((PlayArea().XMax() - beam.spawnAtX) / lineMoveSpeed);
    beam.sfxTickTimer.Initialize(sfxPlayTerm);
    beam.lineFxObj = Fx(lineFxPrefab, CeilingAt(beam.x));
    beam.lineFxGroundObj = Fx(lineGroundFxPrefab, Ground(beam.x));
    HangBeam(beam.lineFxObj, beam.x, 0);
  }

  void Update(BeamController& beam) {
    switch (beam.state) {
      case State::Expand: return ExpandLine(beam);
      case State::Move:
        // Sound and hits come before the move, so they use the place where the beam was last
        // drawn, and the first hits can fall at the starting edge.
        UpdateSFXTick(beam);
        UpdateAttackTick(beam);
        return MoveLine(beam);
      case State::Shirink: return ShirinkLine(beam);
      case State::Finished: return;
    }
  }

  static void ExpandLine(BeamController& beam) {
    // Draws before it counts, so the first frame shows a beam without length, and the end of the
    // timer is noticed only in a later frame, after the drawing.
    HangBeam(beam.lineFxObj, beam.x, beam.expandLineTimer.count_percentage());
    if (beam.expandLineTimer.Finished()) beam.state = State::Move;
    beam.expandLineTimer.Count(Step());
  }

  void UpdateSFXTick(BeamController& beam) const {
    if (beam.sfxTickTimer.Finished()) {
      Sfx(lineSFX);
      beam.sfxTickTimer.Restart();
    }
    beam.sfxTickTimer.Count(Step());
  }

  void UpdateAttackTick(BeamController& beam) {
    // A loop and not a single test, so that after a long frame each beat that has fallen due gives
    // its own round of hits. At speed 1 a beam moves only 0.2 between beats, so one beam can hit a
    // standing hero repeatedly.
    while (beam.attackTickTimer.Due()) {
      for (auto* hero : HeroesIn(Column(beam.x, BeamController::ATTACK_AREA))) Hit(hero);
    }
    beam.attackTickTimer.Count();
  }

  static void MoveLine(BeamController& beam) {
    // Worked out from the share of time passed instead of adding up small steps, so no error
    // builds up and the beam ends exactly at the far edge.
    beam.x = beam.spawnAtX + (PlayArea().XMax() - beam.spawnAtX) * beam.movedRate();
    HangBeam(beam.lineFxObj, beam.x, 1);
    beam.lineFxGroundObj.MoveTo(Ground(beam.x));
    if (beam.moveTimer.Finished()) {
      // Only the ground effect stops here. The beam itself is still needed while it draws back to
      // the ceiling.
      beam.lineFxGroundObj.Stop();
      beam.state = State::Shirink;
    }
    beam.moveTimer.Count(Step());
  }

  static void ShirinkLine(BeamController& beam) {
    HangBeam(beam.lineFxObj, beam.x, beam.shirinkLineTimer.count_left_percentage());
    if (beam.shirinkLineTimer.Finished()) {
      beam.lineFxObj.Stop();
      // Play removes the beam at the end of this same frame.
      beam.state = State::Finished;
    }
    beam.shirinkLineTimer.Count(Step());
  }

  const Template *lineFxPrefab = nullptr, *lineGroundFxPrefab = nullptr;
  const SoundClip* lineSFX = nullptr;
  float sfxPlayTerm = 0, lineMoveSpeed = 1;
  // Templates may set these three as for the other beams; they change nothing.
  SkillStatField areaField, delayField;
  float lineAppearTime = 0.1f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_maze_003_default_000_beamhandler);

// Will-o'-the-Wok: catches up with one hero, stays where it has caught them, and bursts.
class fight_actorcomp_control_skill_worldeffect_maze_004_default_000_fireorb : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), areaField, explodeDelay, followSpeed, spawnSFX, explodeSFX,
         awakeTime);

 private:
  Routine Play() override {
    Use<fight_actor_animate> target_actor = target_actor_first();
    if (!target_actor) co_return End();
    Sfx(spawnSFX);
    Mark(target_actor, 4, Tie::Caster);
    // The test also acts: when the target is gone it picks another hero at random, and it reports
    // the end only if that pick is gone too. The target is captured by reference, so the chase
    // below turns to the new hero.
    EndWhen([&] {
      if (IsGone(target_actor)) target_actor = Extensions_IEnumerable::SelectRandom(MainHeroes());
      return IsGone(target_actor);
    });
    co_await Delay(awakeTime);

    // The body runs at least once, and waits for a frame before it reads the positions, so each
    // step aims at where the target is now. With a unit direction, speed 10 and a step of 0.02
    // seconds move the orb by 0.2.
    do {
      co_await NextFrame();
      const Vec2 way = Direction(HurtCenter(target_actor) - HurtCenter(actor));
      MoveTo(Position() + Vec3(way * followSpeed * Step(), 0));
    } while (!HurtShape(actor).CheckCollision(Rect::Around(HurtCenter(target_actor), Vec2(0.4f)), true));

    // Fixed where the orb stopped. Warning and burst share it, and the burst strikes any hero
    // still inside, not just the one chased.
    const Rect column = Column(Position().x, Stat(areaField));
    Warn(column, explodeDelay, Tie::Self);
    co_await NextFrame();
    co_await Delay(explodeDelay);
    Fx(explodeFxPrefab, Position());
    Sfx(explodeSFX);
    for (auto* hero : HeroesIn(column)) Hit(hero);
  }

  const Template* explodeFxPrefab = nullptr;
  SkillStatField areaField;
  float explodeDelay = 2, followSpeed = 10, awakeTime = 1;
  const SoundClip *spawnSFX = nullptr, *explodeSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_maze_004_default_000_fireorb);

// Sugar Star Rain: one star into each column of the field, in any order.
class fight_actorcomp_control_skill_worldeffect_maze_005_default_000_starfallspawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnCountField, delayPerSpawn, warnDuration, warnWidthMult, starfallPrefab);

 private:
  Routine Play() override {
    const int spawnCount = static_cast<int>(Stat(spawnCountField));
    // A negative count would turn into an enormous size, hence the floor of 0. With no stars the
    // loop below never runs, so the division by the count is never reached.
    std::vector<int> spawnIndexList(std::max(spawnCount, 0));
    // Numbering the cells and shuffling the numbers uses each cell exactly once, which separate
    // random draws wouldn't ensure.
    std::iota(spawnIndexList.begin(), spawnIndexList.end(), 0);
    Extensions_IList::Shuffle(spawnIndexList);

    for (const int index : spawnIndexList) {
      co_await Delay(delayPerSpawn);
      const float cell = PlayArea().width / spawnCount;
      // The middle of the cell. With a field 16 wide and 8 stars a cell is 2 wide, and index 3
      // lands 3 * 2 + 1 = 7 from the left edge.
      const Vec2 at(PlayArea().x + cell * index + cell / 2, PlayArea().y);
      // In that example the warning is 1.5 * 2 = 3 wide and reaches into both neighbours. The star
      // works out its own width with `areaMult`, so the two factors must agree for the warning to
      // be true.
      Warn(Column(at.x, warnWidthMult * cell), warnDuration, Tie::None);
      caster()->skill->CastRuntimeSkill(CreateSkill(at), nullptr);
      co_await NextFrame();
    }
  }

  std::shared_ptr<fight_skill> CreateSkill(Vec2 castAt) {
    // Damage and target layer are taken from the rain's snapshot at the caster's current rank, so
    // the star follows the rain's numbers.
    const fight_skill::snapshot_data& spawning = Skill().GetCurrentCasterRankSnapshot()->data;
    SpawnObject star{starfallPrefab};
    star.where.summon_at_type = SummonInfo::summon_at::Absolute;
    star.where.pos = castAt;
    return Build({.name = "worldeffect_maze_005_default_000_starfall",
                  .damage = spawning.totalDamageEffectiveness,
                  .credit = SkillRecipe::ForSelf,
                  .layer = spawning.targetConditionRuntime.targetLayerInfoName},
                 star);
  }

  SkillStatField spawnCountField;
  float delayPerSpawn = 1, warnDuration = 1, warnWidthMult = 1.5f;
  const Template* starfallPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_maze_005_default_000_starfallspawner);

class fight_actorcomp_control_skill_worldeffect_maze_005_default_000_starfall : public AnimatedStrike {
 public:
  FIELDS(AnimatedStrike, areaMult);

 private:
  std::optional<Vec3> SpawnCenter() const override { return Position(); }
  void Announce(Rect) override {}  // its spawner has

  // Its own skill was made up in the fight and has no numbers, so it asks the rain's.
  float StrikeWidth() const override {
    const SkillStat rain =
        SkillStat::Get_SkillStat(Skill().skill_data->parent->characterID, "worldeffect_maze_005_default_000",
                                 caster()->rank(), caster()->weaponLv());
    const int spawnCount = static_cast<int>(rain.Get("spawnCount"));
    // The same cell width as the spawner's, times the star's own factor. A count of zero gives no
    // width instead of a division by zero.
    return spawnCount > 0 ? PlayArea().width / spawnCount * areaMult : 0;
  }

  void Strike(Rect column) override {
    engine::DebugLines::Box(column, Position().z, engine::DebugLines::kRed, 0.5f);
    AnimatedStrike::Strike(column);
  }

  float areaMult = 1.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_maze_005_default_000_starfall);
