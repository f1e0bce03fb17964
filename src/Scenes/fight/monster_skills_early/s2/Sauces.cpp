// The Three Sauces, who end the second season. Each head's attack is the answer to another's: green's pesto melts the
// golem, red's chillies set the pesto alight, and that fire thaws what blue's breath has frozen.

#include "Scenes/fight/actors/s2/Sauces.h"
#include "Data/Skills/StatusEffectRuntime.h"
#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Display/FollowObject.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Vitals.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"
#include "Scenes/fight/skills/shared/MinionSpawner.h"
#include "Scenes/fight/skills/shared/Projectile.h"

// Named ahead because the two classes need each other: a puddle holds on to its boss, and the boss
// lists its puddles.
class fight_actor_animate_character_monster_s2_boss001;

// A puddle of pesto. It poisons until it catches fire, and then burns for a time of its own.
class fight_actorcomp_control_skill_monster_s2_boss001_poisonfire_aoe
    : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE, FireEffectPrefab, PoisonEffectPrefab, poisonDurationField,
         fireDurationField, poisonSFX, fireSFX);

  void Initialize(fight_actor* actor) override;
  void OnDisabled() override;
  bool IsBurning() const { return currentState == AOEState::Fire; }
  void BurnAOE() { Become(AOEState::Fire); }

 private:
  enum class AOEState { Poison, Fire };

  // Depends on currentState, so the state has to be set before this is asked.
  float duration() const override { return Stat(IsBurning() ? fireDurationField : poisonDurationField); }
  std::shared_ptr<fight_skill> CreateSkill() override { return TickSkill("_Poison", AttackPropertyType::Poison); }
  void StartAOECoroutine() override;
  void OnAOERuntimeSkillCast() override;

  std::shared_ptr<fight_skill> TickSkill(std::string_view suffix, AttackPropertyType property);
  void Become(AOEState state);
  bool IsSpent() const;
  Routine Ticks();
  Routine Sounds();

  const Template *FireEffectPrefab = nullptr, *PoisonEffectPrefab = nullptr;
  SkillStatField poisonDurationField, fireDurationField;
  const SoundClip *poisonSFX = nullptr, *fireSFX = nullptr;

  AOEState currentState = AOEState::Poison;
  // Seconds spent in the present state, and the seconds that state may last. A negative
  // stateDuration sets no limit.
  float duration_count = 0, stateDuration = 0;
  std::shared_ptr<fight_skill> skillFire;
  Held currentFx;
  Use<fight_actor_animate_character_monster_s2_boss001> caster_animate;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_poisonfire_aoe);

// It keeps the puddles that lie on the floor, so that fire finds them.
class fight_actor_animate_character_monster_s2_boss001 : public RagingBoss {
 public:
  using Puddle = fight_actorcomp_control_skill_monster_s2_boss001_poisonfire_aoe;
  using Puddles = engine::InlineList<Puddle*, 8>;

  FIELDS(RagingBoss);

  void Initialize(const Value& value) override {
    RagingBoss::Initialize(value);
    AOEList.clear();
    poisonFireAOECastCount = 0;
  }

  // Three puddles may be laid before a golem throw sets the count back to 0. After the third the
  // count is 3, and the cast condition below refuses the pesto skill.
  bool PoisonFireAOEReady() const { return poisonFireAOECastCount < 3; }
  void OnPoisonAOESpawned() { LogInfo("PoisonAOE Spawned!: ", ++poisonFireAOECastCount); }
  void OnFirebombSpawned() { LogInfo("Firebomb Spawned!"); }

  // Since the count no longer holds the pesto back, its cooldown is started here too.
  void OnGolemSpawned() {
    LogInfo("Golem Spawned!");
    poisonFireAOECastCount = 0;
    skill->cooltimeHandler.Begin_Cooltime(skill->GetSkill("monster_s2_boss001_auto_000"));
  }

  void AddPoisonAOE(Puddle* poisonAOE) { AOEList.emplace_back(poisonAOE); }
  void RemovePoisonAOE(const Puddle* poisonAOE) {
    // Compares by address, and removes each entry that points to the puddle.
    std::erase_if(AOEList, [&](const Ref<Puddle>& each) { return each.Get() == poisonAOE; });
  }
  Puddles GetFireAOEs() const { return GetAOEs(true); }
  Puddles GetPoisonAOEs() const { return GetAOEs(false); }

  bool OverlapsFireAOE(const Puddle* checker) const {
    // The checker is left out of the search, or a burning puddle would find itself. No checker
    // means no overlap.
    return checker && std::ranges::any_of(GetFireAOEs(), [&](const Puddle* fire) {
             return fire != checker && HurtShape(fire->actor).CheckCollision(&HurtShape(checker->actor));
           });
  }

 private:
  // Gives back a new list, so a caller can set puddles alight while going through it without
  // disturbing AOEList. Entries whose puddle is gone are passed over.
  Puddles GetAOEs(bool burning) const {
    Puddles found;
    for (Puddle* puddle : AOEList) {
      if (puddle && puddle->IsBurning() == burning) found.push_back(puddle);
    }
    return found;
  }

  std::vector<Ref<Puddle>> AOEList;
  int poisonFireAOECastCount = 0;
};
REGISTER_CLASS(fight_actor_animate_character_monster_s2_boss001);

namespace {

using Sauces = fight_actor_animate_character_monster_s2_boss001;
using PestoPuddle = Sauces::Puddle;

// Each head plays on an animation track of its own, so one can attack and fall back to its idle
// while the others go on with theirs.
struct SauceHead {
  void Attack(const fight_actor& sauces) const {
    sauces.animation_helper()->SetAnimation(attack, {.track = track, .then = idle});
  }

  int track;
  std::string_view attack, idle;
};

constexpr SauceHead kRedHead{2, "Skill01", "Idle_Fight_Snake_Red"}, kGreenHead{3, "Skill00", "Idle_Fight_Snake_Green"},
    kBlueHead{4, "Skill02", "Idle_Fight_Snake_Blue"};

Vec3 MouthOf(const fight_actor& sauces, const engine::Bone* mouth) {
  // Without the bone, the shot or breath starts from the actor's own position.
  return mouth ? BoneToWorld(sauces, *mouth) : sauces.Position();
}

}  // namespace

CAST_CONDITION(OfCaster<Sauces>([](auto& boss) { return boss.PoisonFireAOEReady(); }), "monster_s2_boss001_auto_000");

void PestoPuddle::Initialize(fight_actor* actor) {
  // Both tick skills share the damage out over the ticks of the poison.
  currentState = AOEState::Poison;
  fight_actorcomp_control_skill_shared_AOE::Initialize(actor);
  // This and the caster must be set before Become: it takes skillFire as the tick skill when the
  // puddle burns, and the overlap test goes through the caster.
  skillFire = TickSkill("_Fire", AttackPropertyType::Fire);
  caster_animate = Caster<Sauces>();
  // A puddle that lands on a burning one is alight from the start.
  Become(caster_animate && caster_animate->OverlapsFireAOE(this) ? AOEState::Fire : AOEState::Poison);
}

void PestoPuddle::OnDisabled() {
  // Takes the puddle out of the boss's list, so that neither firebombs nor other puddles find it
  // any more.
  if (caster_animate) caster_animate->RemovePoisonAOE(this);
  currentFx.Stop();
}

// The poison and fire skills come from one recipe, and differ only in the end of their name and in
// their property.
std::shared_ptr<fight_skill> PestoPuddle::TickSkill(std::string_view suffix, AttackPropertyType property) {
  SkillRecipe recipe = TickRecipe();
  recipe.name += suffix;
  recipe.property = property;
  return Build(recipe, TickHitbox(), Afflict{TickEffect()});
}

// The state goes first, as duration() and IsBurning() read it. The clock then starts again, so a
// puddle that catches fire after 5 seconds of poison still burns for its whole fire duration.
void PestoPuddle::Become(AOEState state) {
  currentState = state;
  duration_count = 0;
  stateDuration = duration();
  // Only fire changes the tick skill, as no puddle goes back from fire to poison while it lies
  // there.
  if (IsBurning()) AOESkill = skillFire;
  Rect floor = Column(Position().x, width());
  // The rectangle may be shifted by the play area's edge, so the effect takes its centre from the
  // result and not from the puddle's position.
  if (snap_playarea) floor = fight_manager::ins->SnapRectInsidePlayArea(floor);
  currentFx = Fx(IsBurning() ? FireEffectPrefab : PoisonEffectPrefab, Ground(floor.Center().x), {.width = floor.width});
}

bool PestoPuddle::IsSpent() const {
  // With a negative duration only the second part can end the puddle, and that needs both
  // StopIfCasterInvalid and a caster who is dead, stunned or frozen.
  return (stateDuration >= 0 && duration_count >= stateDuration) ||
         (StopIfCasterInvalid && CasterDeadOrStunnedOrFreezed());
}

void PestoPuddle::StartAOECoroutine() {
  StartRoutine(Sounds());
  Run(Ticks());
}

Routine PestoPuddle::Ticks() {
  constexpr float kRounding = 1e-3f;
  // The first tick falls at once, and the beat counts the later ones from here.
  CastAOERuntimeSkill();
  for (Beat beat(effect_term); !IsSpent(); co_await NextFrame()) {
    // Asked each frame while there is still poison, so fire passes on from puddle to puddle. The
    // beat is not restarted by it, and the ticks keep their rhythm across the change.
    if (!IsBurning() && caster_animate && caster_animate->OverlapsFireAOE(this)) BurnAOE();
    duration_count += Step();
    for (beat.Count(); beat.Due();) {
      // The moment the tick fell due, not the frame in which it is noticed: at 2.03 seconds with
      // 0.03 left on the beat, that is 2.0. A tick due right at the end is dropped, so a term of 1
      // and a duration of 3 give ticks at 0, 1 and 2.
      const float dueAt = effect_term > 0 ? duration_count - beat.counted : duration_count;
      if (stateDuration < 0 || dueAt < stateDuration - kRounding) CastAOERuntimeSkill();
    }
  }
  actor->OnActorDying(caster());
}

Routine PestoPuddle::Sounds() {
  if (!(IsBurning() ? fireSFX : poisonSFX)) co_return;
  while (!IsSpent()) {
    // The clip is chosen anew each round, so the sound of fire may set in up to one sfx_term after
    // the flames.
    Sfx(IsBurning() ? fireSFX : poisonSFX);
    co_await WaitForSeconds_Fight(sfx_term);
  }
}

// What a tick does besides its skill: fire works on the stackable slow of heroes within the
// puddle's bounds, and poison wears down the protection of a stone golem there. Other big minions
// are passed over.
void PestoPuddle::OnAOERuntimeSkillCast() {
  const Rect area = HurtShape(actor).Bounds();
  if (IsBurning()) {
    constexpr auto kFrost = StatusEffectType::S2bossStackableSlow;
    for (auto* hero : HeroesIn(area)) {
      hero->RemoveStatusEffect(kFrost, false, false);
      LogInfo("[", hero->GetNode().Name(),
              "]Removed statuseffect, current stack : ", hero->status_effect_handler->GetCurrentStack(kFrost));
    }
    return;
  }
  for (auto* monster : MonstersIn(area, MonsterLayer::Minion_Big)) {
    if (auto* golem = dynamic_cast<fight_actor_animate_character_monster_s2_bossStoneGolem*>(monster)) {
      golem->DecreaseProtection();
    }
  }
}

// A throw at a hero, whom its warning follows until the last moment.
class MarkedThrow : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, projectilePrefab, delayField, areaField);

 protected:
  // Called once, after the warning is up and before the delay. It is called even when DoesHarm()
  // is false.
  virtual void OnMarked() = 0;
  // Whether anything will come of it.
  virtual bool DoesHarm() const { return true; }
  // At where the hero was last seen alive.
  virtual void Throw(Vec3 at) = 0;

  const Template* projectilePrefab = nullptr;

 private:
  // Marks the hero, follows for the delay, throws, and then stays for the flight. With a delay of
  // 1.5 the warning lasts 2.5 seconds, up to the landing. Without a target the skill ends before
  // anything is marked.
  Routine Play() final {
    constexpr float kFlight = 1;
    const float delay = Stat(delayField);
    const Use<fight_actor_animate> target_actor = target_actor_first();
    if (!target_actor) co_return;
    Vec3 projectileTargetPos = target_actor->Position();
    // A throw that will do no harm gets no warning, and then there is nothing to follow either.
    const Use<Node> warnArea =
        !DoesHarm() ? Use<Node>() : Warn(Column(projectileTargetPos.x, Stat(areaField)), delay + kFlight, Tie::Self);
    const Ref<FollowObject> warnAreaFollowObj =
        warnArea ? &FollowObject::AttatchAndFollow(*warnArea, &target_actor->GetNode(), true, false) : nullptr;
    OnMarked();

    // Once the hero is gone, the last position seen stays as the aim and the warning stops there.
    const auto track = [&](float) {
      if (!IsGone(target_actor)) {
        projectileTargetPos = target_actor->Position();
      } else if (warnAreaFollowObj) {
        warnAreaFollowObj->UnFollow();
      }
    };
    co_await Over(delay, track);
    // One more look after the delay, so the throw uses the hero's place of this very moment, even
    // if the delay was 0.
    track(1);
    // From here the warning must stay put, as the aim is now fixed.
    if (warnAreaFollowObj) warnAreaFollowObj->UnFollow();
    Throw(projectileTargetPos);
    EndWhen({});  // it is in the air, and nothing calls it back
    co_await Delay(kFlight);
  }

  SkillStatField delayField, areaField;
};
REGISTER_CLASS(MarkedThrow);

class fight_actorcomp_control_skill_monster_s2_boss001_poison_projectilespawner : public MarkedThrow {
 public:
  FIELDS(MarkedThrow, spawnAtBoneName);

 private:
  void OnMarked() override {
    // A freeze stops the throw only during the delay; Play lifts this condition once the pesto has
    // left the mouth.
    EndWhen([this] { return CasterIs(Frozen); });
    kGreenHead.Attack(*caster());
  }

  void Throw(Vec3 at) override {
    const Vec3 mouth = MouthOf(*caster(), caster()->animation_helper()->FindBone(spawnAtBoneName));
    const SummonInfo where{.summon_at_type = SummonInfo::summon_at::Absolute, .pos = mouth};
    // Two places are handed over: the object appears at the mouth, while the recipe's point
    // carries the aim.
    caster()->skill->CastRuntimeSkill(
        Build({.name = Skill().skillName(), .damage = SkillTotal(), .point = at}, SpawnObject{projectilePrefab, where}),
        nullptr);
  }

  std::string spawnAtBoneName = "Snake_Green_Mouth";
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_poison_projectilespawner);

class fight_actorcomp_control_skill_monster_s2_boss001_poison_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, poisonAOE);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    // The flight of 1 second matches kFlight in MarkedThrow, which also sets how long the warning
    // stands. They have to change together, or the pesto will not land as the warning ends.
    LobIn(flight.target_point, 1, Past::Drop);
  }

 private:
  void ProjectileUpdate(float deltaTime) override {
    // Draws the shot to the floor's depth by a share of what is left: 6 percent in a step of 0.02
    // seconds. As that never quite arrives, the last 0.001 is skipped.
    const float depth = Ground(0).z, z = Lerp(Position().z, depth, 3 * deltaTime);
    MoveTo({Vec2(Position()), std::abs(depth - z) <= 0.001f ? depth : z});
    MoveProjectile(Fly(false));
  }

  void OnCollidePoint(Vec3 collidedPoint) override {
    LeavePuddle();
    actor->OnActorDying(actor);
    fight_actorcomp_control_skill_shared_projectile::OnCollidePoint(collidedPoint);
  }

  // The puddle is listed and counted before it is switched on. With a caster of another kind it
  // still lies there, but no firebomb can find it through the list.
  void LeavePuddle() {
    Node* puddle = SpawnSubObject(poisonAOE, Ground(Position().x), false);
    if (const auto caster_animate = Caster<Sauces>()) {
      caster_animate->AddPoisonAOE(puddle->Get<PestoPuddle>());
      caster_animate->OnPoisonAOESpawned();
    }
    puddle->SetActive(true);
  }

  const Template* poisonAOE = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_poison_projectile);

class fight_actorcomp_control_skill_monster_s2_boss001_auto_001_firebombSpawner
    : public fight_actorcomp_control_skill_shared_minionspawner {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_minionspawner);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_minionspawner::Initialize(actor);
    kRedHead.Attack(*caster());
  }

 private:
  void OnSpawnMinion() override {
    if (const auto actor_animate = Caster<Sauces>()) actor_animate->OnFirebombSpawned();
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_auto_001_firebombSpawner);

class fight_actorcomp_control_skill_monster_s2_bossFirebomb_auto_000_explode : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), explodeSFX, areaField);

 private:
  Routine Play() override {
    StepAlways();
    // Fixed before the wait, so the burning and the blast both use the spot where the bomb stood
    // at the start.
    const Rect column = Column(X(caster()), Stat(areaField));
    co_await NextFrame();

    // The list of puddles belongs to the boss, so it is fetched from the roster. Without a living
    // boss no puddle is lit, but the blast still comes.
    if (const auto* actor_boss = dynamic_cast<Sauces*>(fight_manager::ins->actors->Get_firstBoss());
        !IsGone(actor_boss)) {
      // Only poison puddles are taken. Lighting one that already burns would start its fire time
      // over again.
      for (PestoPuddle* puddle : actor_boss->GetPoisonAOEs()) {
        if (HurtShape(puddle->actor).CheckCollision(column)) puddle->BurnAOE();
      }
    }
    Blast(column, explodeFxPrefab, explodeSFX);
  }

  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
  SkillStatField areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_bossFirebomb_auto_000_explode);

class fight_actorcomp_control_skill_monster_s2_boss001_golem_projectilespawner : public MarkedThrow {
 public:
  FIELDS(MarkedThrow, projectileOffsetY);

 private:
  void OnMarked() override {
    // Runs when the throw is marked, so the pesto count goes back to 0 before the rock falls, and
    // even if no golem can rise.
    if (const auto caster_animate = Caster<Sauces>()) caster_animate->OnGolemSpawned();
  }
  void Throw(Vec3 at) override { SpawnSubObject(projectilePrefab, at + Vec3(0, projectileOffsetY, 0)); }
  // While the last golem stands, no other one rises.
  bool DoesHarm() const override {
    // With the layer full the rock still falls, but without a warning.
    return !fight_manager::ins->actors->MonsterLayerOverflows(MonsterLayer::Minion_Big);
  }

  float projectileOffsetY = 5;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_golem_projectilespawner);

// A rock that only falls. The golem rises where it lands.
class fight_actorcomp_control_skill_monster_s2_boss001_golem_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, golemSpawner);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    // Set after the base's Initialize, so that this choice is the one that stands.
    flight.targetType = TargetType::Point;
  }

 private:
  void ProjectileUpdate(float) override { MoveProjectile(Fly(false)); }

  void OnCollidePoint(Vec3 collidedPoint) override {
    const Vec2 landing = Ground(Position().x);
    const SummonInfo where{.summon_at_type = SummonInfo::summon_at::Absolute, .pos = landing};
    // A boss that died while the rock fell gets no golem; the rock itself ends as usual.
    if (!CasterIs(Dead)) {
      caster()->skill->CastRuntimeSkill(
          Build({.name = "monster_s2_boss001_auto_003", .damage = SkillTotal(), .point = landing},
                SpawnObject{golemSpawner, where}),
          nullptr);
    }
    actor->OnActorDying(actor);
    fight_actorcomp_control_skill_shared_projectile::OnCollidePoint(collidedPoint);
  }

  const Template* golemSpawner = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_golem_projectile);

// Pairs of chips come up from the middle of the floor to both of its ends, each warned as the one before strikes.
class fight_actorcomp_control_skill_monster_s2_boss001_auto_004_attackarea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, SpikeFXPrefab, delayPerSpike, spikeSFX);

 private:
  static constexpr int SPIKE_COUNTS = 3;

  Routine Play() override {
    // Half of a third of the floor. On a floor 12 wide each column is 2 wide, and the pairs stand
    // 1, 3 and 5 from the middle, which covers it from end to end without gaps.
    const float width = PlayArea().width / SPIKE_COUNTS / 2, middle = PlayArea().Center().x;
    // One beat serves all the pairs, so time left over from a late frame counts towards the next
    // pair and the rhythm does not drift.
    Beat beat(delayPerSpike);
    for (int spikeIndex = 0; spikeIndex < SPIKE_COUNTS; ++spikeIndex) {
      // Asked only between pairs: a freeze holds back the next warning, but a pair already warned
      // still strikes.
      co_await Thaw();
      const float away = width * (spikeIndex + 0.5f);
      const Rect pair[] = {Column(middle - away, width), Column(middle + away, width)};
      for (const Rect& spike : pair) Warn(spike, delayPerSpike, Tie::Self);
      // Waits for at least one frame, so that a warning is up before its strike even when the beat
      // is already due.
      do {
        co_await NextFrame();
        beat.Count();
      } while (!beat.Due());
      for (const Rect& spike : pair) Strike(spike);
      Sfx(spikeSFX);
    }
  }

  void Strike(const Rect& spike) {
    Fx(SpikeFXPrefab, Ground(spike.Center().x), {.width = spike.width});
    // Heroes are tested at the moment of the strike, so whoever has left the column by then is not
    // hit.
    for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      if (HurtShape(hero).CheckCollision(spike)) Hit(hero);
    }
  }

  const Template* SpikeFXPrefab = nullptr;
  float delayPerSpike = 1;
  const SoundClip* spikeSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_auto_004_attackarea);

// The breath runs over the whole floor from the left. It does no harm, and nobody escapes its slow.
class fight_actorcomp_control_skill_monster_s2_boss001_iceAOE : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, IceBreathFxPrefab, IceAOEFxPrefab, fxStartBoneName, breathLength, breathStartTime,
         breathMoveStartTime, breathMoveFinishTime, slowDurationField, slowFactorField, slowStackCountField);

 private:
  Routine Play() override {
    StepAlways();
    // Holds for the whole skill, since the later steps use the caster's bones and position each
    // frame.
    EndWhen([this] { return !caster() || CasterIs(Frozen); });
    kBlueHead.Attack(*caster());
    const engine::Bone* fxStartBone = caster()->animation_helper()->FindBone(fxStartBoneName);
    const Rect floor = PlayArea();
    co_await Delay(breathStartTime);

    const Held currentBreathFx = Fx(IceBreathFxPrefab, MouthOf(*caster(), fxStartBone));
    const auto aimAt = [&](float x) { Aim(currentBreathFx, MouthOf(*caster(), fxStartBone), Ground(x)); };
    // The breath's times are counted from the start of the skill, so each wait is the difference
    // of two. By default the breath appears at 0.5, stays on the left end until 0.83 and reaches
    // the right end at 1.5.
    co_await Over(breathMoveStartTime - breathStartTime, [&](float) { aimAt(floor.x); });

    const Held breathTipFx = Fx(IceAOEFxPrefab, Ground(floor.x));
    Once attacked_heroes;
    co_await Over(breathMoveFinishTime - breathMoveStartTime, [&](float p) {
      const float tip = Lerp(floor.x, floor.XMax(), p);
      aimAt(tip);
      breathTipFx.MoveTo(Ground(tip));
      SlowUpTo(tip, attacked_heroes);
    });
    // Reaches whoever the tip did not pass, such as a hero beyond the last frame's tip or outside
    // the floor.
    SlowUpTo(std::numeric_limits<float>::max(), attacked_heroes);
  }

  // It is drawn smaller where the floor is near, so that it does not go through it.
  void Aim(const Held& breath, Vec3 from, Vec3 to) const {
    if (!breath) return;
    const Vec2 way = to - from;
    Node& node = breath.Get()->GetNode();
    breath.MoveTo(from);
    // The effect is turned about z to point from mouth to floor: a way of 3 across and 3 down
    // gives -45 degrees.
    node.SetLocalEuler({0, 0, std::atan2(way.y, way.x) * engine::kRadToDeg});
    // With a breathLength of 8, a way of 4 gives half size. Beyond 8 the size stays at 1, so the
    // effect may end short of the floor.
    node.SetLocalScale(Vec3(std::min(glm::length(way) / breathLength, 1.0f)));
  }

  void SlowUpTo(float x, Once& attacked_heroes) {
    for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      // The place is tested first, because asking attacked_heroes marks the hero, and one marked
      // too early would miss the slow.
      if (X(hero) > x || !attacked_heroes(hero)) continue;
      const float factor = Stat(slowFactorField);
      const auto stack = StatusEffectDataFactory::CreateS2bossStackableSlowRuntime(
          StatusEffectAccumulateType::Duplicate, Stat(slowDurationField), factor, factor);
      // One effect is given for each stack, and a fraction counts as a whole: 2.5 gives three.
      // Zero or less gives none.
      for (float left = Stat(slowStackCountField); left > 0; --left) Give(hero, stack);
    }
  }

  const Template *IceBreathFxPrefab = nullptr, *IceAOEFxPrefab = nullptr;
  std::string fxStartBoneName;
  float breathLength = 8;  // of its effect as it is drawn
  float breathStartTime = 0.5f, breathMoveStartTime = 0.8333333f, breathMoveFinishTime = 1.5f;
  SkillStatField slowDurationField, slowFactorField, slowStackCountField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s2_boss001_iceAOE);
