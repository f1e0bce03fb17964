// Doctor Sugarcoat's treatments, his pills, and what a bursting carriage does to those who stand on it.

#include "Data/Characters/Character.h"
#include "Engine/Animation/SkeletonPose.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/actors/Taunter.h"
#include "Scenes/fight/actors/s3/DoctorTrain.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Doctor Sugarcoat, who makes house calls: he hovers after a cook of his choice, and his skills tell him where to go.
class fight_actor_animate_character_monster_s3_doctor : public fight_actor_animate_character_monster_boss {
 public:
  // Tells Move where the goal comes from: a hero's position read anew in each frame, a fixed
  // point, or nowhere, in which case he hangs still.
  enum class MoveMode { None, FollowTarget, MoveToPos };

  static void Describe(Class<fight_actor_animate_character_monster_s3_doctor>& c);

  void Initialize(const Value& value) override;

  // Until he is told otherwise, or loses whom he follows.
  void MoveToPos(Vec3 pos, bool lerp);
  void FollowTarget(fight_actor* followTarget);
  // Holds only while he is busy. Once he is at leisure and a hero is left, ChoosePatient sets him
  // following again.
  void ResetMoveMode() { moveMode = MoveMode::None; }
  // To the middle of the floor.
  void GoHome();

 private:
  void Update_Playing() override;
  void OnSkillBegin(fight_skill* skill);

  // False when nobody is left.
  bool ChoosePatient();
  void Move();
  fight_actor* GetCurrentSkillTarget() const;

  // Can run empty while he is following, so it is tested before each use.
  Use<fight_actor> followTarget;
  Vec3 moveToPos{};
  MoveMode moveMode = MoveMode::None;
  // Matters only for MoveToPos, since following always eases.
  bool lerp = true;
};

using Sugarcoat = fight_actor_animate_character_monster_s3_doctor;

DESCRIBE(fight_actor_animate_character_monster_s3_doctor, fight_actor_animate_character_monster_boss);

void Sugarcoat::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  // Freezing isn't on this list, so the tests for it in Update_Playing and in his skills still
  // have something to catch.
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Entangle});
  skill->A_OnSkillBegin.AddOnce(this, &Sugarcoat::OnSkillBegin);
  GoHome();
}

void Sugarcoat::MoveToPos(Vec3 pos, bool lerp) {
  moveMode = MoveMode::MoveToPos;
  // Forgetting the patient matters later: when he is at leisure again, ChoosePatient finds nobody
  // and picks anew.
  followTarget = {};
  moveToPos = pos;
  this->lerp = lerp;
}

void Sugarcoat::FollowTarget(fight_actor* followTarget) {
  moveMode = MoveMode::FollowTarget;
  this->followTarget = followTarget;
}

void Sugarcoat::GoHome() { MoveToPos(fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom), true); }

void Sugarcoat::OnSkillBegin(fight_skill* skill) {
  // Goes first because it clears the patient. The other way round it would undo FollowTarget, and
  // without it he would trail his last patient through skills that don't want one.
  GoHome();
  if (skill->skillName() == "monster_s3_doctor_auto_001") FollowTarget(GetCurrentSkillTarget());
}

fight_actor* Sugarcoat::GetCurrentSkillTarget() const { return conduct::CurrentTarget(*this); }

void Sugarcoat::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  if (isFreezed()) return;
  // During a skill he obeys the mode that the skill has set, and ChoosePatient isn't even called,
  // since it would overrule that. At leisure he needs a patient first, and stays where he is if
  // there is none.
  if (!conduct::IsAtLeisure(*this) || ChoosePatient()) Move();
}

bool Sugarcoat::ChoosePatient() {
  // A patient is kept for as long as he is valid, so the doctor doesn't flit from one to another.
  // Only a lost one is replaced, by the target of the skill during a cast and otherwise by a
  // random hero.
  if (IsInvalid(followTarget)) followTarget = control->Is(status::CastSkill) ? GetCurrentSkillTarget() : RandomHero();
  if (IsInvalid(followTarget)) return false;
  moveMode = MoveMode::FollowTarget;
  return true;
}

void Sugarcoat::Move() {
  constexpr float kSpeed = 3;
  // Only sets the new goal. The way home begins with the next update.
  if (moveMode == MoveMode::FollowTarget && IsInvalid(followTarget)) return GoHome();
  if (moveMode == MoveMode::None) return;
  const Vec3 goal = moveMode == MoveMode::FollowTarget ? followTarget->Position() : moveToPos;
  const bool eases = moveMode == MoveMode::FollowTarget || lerp;
  // Goes a share of the remaining way in each frame, so he slows down as he gets near: with a step
  // of 0.02 the share is 0.06, and a distance of 10 shrinks to 9.4 and then to 8.836. Without
  // easing he is put on the goal at once.
  GetNode().SetWorldPosition(eases ? engine::Lerp(Position(), goal, Step() * kSpeed) : goal);
}

// One of his pills.
class fight_actor_animate_character_monster_s3_doctorBomb : public PhysicsBomb {
 public:
  FIELDS(PhysicsBomb);
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_doctorBomb);

namespace {

using Carriage = fight_actor_animate_s3_train;

// A line that draws back to its root, however the attack ends.
struct IcingLine : Held {
  using Held::Held;
  // Has to be asked for, since a class that declares its destructor gets no move constructor by
  // itself, and the lines are moved into a vector.
  IcingLine(IcingLine&&) = default;
  ~IcingLine() { Shrink(0.3f); }
};

// An attack that the floor feels, too.
class DoctorsSkill : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 protected:
  // The party's heroes in that column, and the carriage under its middle.
  void Strike(Rect column) {
    for (auto* hero : HeroesIn(column)) Hit(hero);

    const auto offCentre = [&](const fight_actor* one) { return std::abs(X(one) - column.Center().x); };
    Carriage* struck = nullptr;
    // Carriages are found among the minions on the heroes' side, and the cast below passes over
    // any other helper there.
    for (auto* helper : HeroesIn(column, HeroLayer::Minion)) {
      auto* carriage = dynamic_cast<Carriage*>(helper);
      // A column may touch two carriages, but only the nearer one suffers: with its middle at 3
      // and carriages at 1 and 4, the one at 4 is struck. If they are equally far, the first one
      // found stays.
      if (carriage && (!struck || offCentre(carriage) < offCentre(struck))) struck = carriage;
    }
    if (struck) Hit(struck);
  }
};

}  // namespace

// Icing runs from his hand to every hero, and then bursts under each.
class fight_actorcomp_control_skill_monster_s3_doctor_auto_000 : public DoctorsSkill {
 public:
  FIELDS(DoctorsSkill, beamFxPrefab, beamExplodeFxPrefab, spawnBeamDelay, explodeDelayField, explodeAreaField,
         beamExpandTime);

 private:
  // What one line needs in each frame. The bone and the constraint belong to the doctor's own
  // skeleton, while the hero may be gone before the burst and is therefore held by a handle.
  struct BeamTargetPair {
    IcingLine lineFx;
    engine::Bone* lineStartBone;
    engine::Constraint* followTargetIK;
    Use<fight_actor_animate> followTarget;
  };

  Routine Play() override {
    const auto caster_doctor = Caster<Sugarcoat>();
    if (!caster_doctor) co_return;
    caster_doctor->GoHome();

    const float explodeDelay = Stat(explodeDelayField);
    Asks asks(*actor);
    asks.Spread();

    // Both timers run from the start, not one after the other. With a beam delay of 1 and an
    // explode delay of 3, the lines are seen for about 2 seconds.
    KervoTimer spawnBeamDelayTimer(spawnBeamDelay), explodeDelayTimer(explodeDelay);
    // Empty means not looked up yet, which differs from looked up and none found. So the beams are
    // obtained only once, even if there are none.
    std::optional<std::vector<BeamTargetPair>> fxInfos;
    float beamTime = 0;
    co_await NextFrame();
    for (;; co_await NextFrame()) {
      // The handle is asked first, since the rest of the loop uses the doctor. Leaving here also
      // destroys the lines, which draws them back, and nothing bursts.
      if (!caster_doctor || CasterIs(Stunned | Frozen)) co_return;
      if (!spawnBeamDelayTimer.Finished()) {
        spawnBeamDelayTimer.Count(Step());
      } else {
        if (!fxInfos) fxInfos.emplace(ObtainBeams(*caster_doctor));
        UpdateBeams(*caster_doctor, *fxInfos, beamTime);
        beamTime += Step();
      }
      if (explodeDelayTimer.Finished()) break;
      explodeDelayTimer.Count(Step());
    }

    // All columns are settled before the first strike, so a hit that kills or moves a hero can't
    // change where the others burst. A hero who stands in two columns is struck by both.
    engine::InlineList<Rect, 8> columns;
    for (auto* hero : MainHeroesAlive()) columns.push_back(Column(X(hero), Stat(explodeAreaField)));
    for (const Rect& column : columns) {
      Fx(beamExplodeFxPrefab, Ground(column.Center().x) + Vec3(0, 0.5f, 0), {.width = column.width});
      Strike(column);
    }
  }

  std::vector<BeamTargetPair> ObtainBeams(const Sugarcoat& doctor) const {
    std::vector<BeamTargetPair> beams;
    Actors heroes = MainHeroesAlive();
    // The bones are numbered, and this gives the first to the leftmost hero, the second to the
    // next one, and so on.
    std::ranges::sort(heroes, {}, &X);
    for (size_t i = 0; i < heroes.size(); ++i) {
      const std::string boneName = Concat("pivot_beam_shoot_0", i + 1), ikName = Concat("pivot_beam_0", i + 1);
      engine::Bone* bone = doctor.animation_helper()->FindBone(boneName);
      engine::Constraint* ik = doctor.animation_helper()->GetIKConstraintObject(ikName);
      if (!bone) LogError("Beam start bone of name ", boneName, " NOT exists!");
      if (!ik) LogError("Beam ik of name ", ikName, " NOT exists!");
      // A missing bone or constraint costs that hero's line only. The burst still comes, because
      // Play takes its columns from the heroes and not from the beams.
      if (bone && ik) beams.push_back({Fx(beamFxPrefab, BoneToWorld(doctor, *bone)), bone, ik, heroes[i]});
    }
    return beams;
  }

  void UpdateBeams(const Sugarcoat& doctor, const std::vector<BeamTargetPair>& beams, float beamTime) const {
    constexpr float kAimSpeed = 12;
    // With an expand time of 0.3, the line covers a third of the way after 0.1 seconds and all of
    // it from 0.3 on. An expand time of 0 gives the full length at once and avoids the division.
    const float reach = beamExpandTime > 0 ? std::min(beamTime / beamExpandTime, 1.0f) : 1;
    for (const BeamTargetPair& beam : beams) {
      // The line of a hero who is gone stays as it last was until the attack ends.
      if (!beam.followTarget) continue;
      const Vec3 start = BoneToWorld(doctor, *beam.lineStartBone);
      const Vec3 hero = SlotPosition(beam.followTarget, SlotType::Slot_Body);
      beam.lineFx.MoveTo(start);
      beam.lineFx.ReachTo(Lerp(start, hero, reach));

      engine::Bone& aim = *beam.followTargetIK->target;
      // The arm swings after the hero by a share of the way in each frame, so it lags a little.
      // The start of the line is read from its bone each time, so it stays with the hand.
      doctor.SetBoneWorldPos(aim, Lerp(BoneToWorld(doctor, aim), hero, Step() * kAimSpeed));
    }
  }

  const Template *beamFxPrefab = nullptr, *beamExplodeFxPrefab = nullptr;
  float spawnBeamDelay = 1, beamExpandTime = 0.3f;
  SkillStatField explodeDelayField, explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_doctor_auto_000);

// A house call: he hovers over one hero, and comes down where that one stood.
class fight_actorcomp_control_skill_monster_s3_doctor_auto_001 : public DoctorsSkill {
 public:
  FIELDS(DoctorsSkill, stompFxPrefab, targetDelayField, explodeDelayField, explodeAreaField);

 private:
  Routine Play() override {
    const auto caster_doctor = Caster<Sugarcoat>();
    if (!caster_doctor) co_return;
    const float explodeDelay = Stat(explodeDelayField), explodeArea = Stat(explodeAreaField);
    KervoTimer targetDelayTimer(Stat(targetDelayField)), explodeDelayTimer(explodeDelay);
    // Holds one sign at a time: the one on the hero is later replaced by the one on the floor.
    HeldMark warning;

    Use<fight_actor_animate> targetActor;
    // Keeps the present target while there is one. Otherwise it takes the skill's target, or a
    // random hero if that one is gone, and sends the doctor after the choice. It is false only
    // when nobody could be found.
    const auto hasTarget = [&] {
      if (!IsGone(targetActor)) return true;
      auto* meant = target_actor_first();
      targetActor = IsGone(meant) ? RandomHero() : meant;
      caster_doctor->FollowTarget(targetActor);
      return !IsGone(targetActor);
    };
    if (hasTarget()) warning = Mark(targetActor, targetDelayTimer.time_to_count(), Tie::Caster);

    std::optional<Rect> spot;  // once he has made up his mind
    for (;;) {
      co_await NextFrame();
      if (!caster_doctor) co_return;
      if (CasterIs(Stunned | Frozen) || !hasTarget()) {
        caster_doctor->GoHome();
        co_return;
      }
      // One loop serves two phases: until a spot is chosen the target delay runs, and after that
      // the explode delay. With 2 and 1 seconds, he makes up his mind after 2 and bursts about 1
      // second later.
      KervoTimer& timer = spot ? explodeDelayTimer : targetDelayTimer;
      if (!timer.Finished()) {
        timer.Count(Step());
      } else if (spot) {
        break;
      } else {
        // From here on the spot is fixed: the doctor, the sign and the strike no longer follow the
        // hero, who has the explode delay to get away.
        caster_doctor->MoveToPos(targetActor->Position(), true);
        spot = Column(X(targetActor), explodeArea);
        warning = Warn(*spot, explodeDelay, Tie::Self);
      }
    }
    Fx(stompFxPrefab, Ground(spot->Center().x), {.width = explodeArea});
    Strike(*spot);
  }

  const Template* stompFxPrefab = nullptr;
  SkillStatField targetDelayField, explodeDelayField, explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_doctor_auto_001);

// He crosses the floor from right to left and lets pills fall.
class fight_actorcomp_control_skill_monster_s3_doctor_auto_002_bombspawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnCountField, spawnBombCharacterId, moveDelay, moveTime);

 private:
  Routine Play() override {
    const auto caster_doctor = Caster<Sugarcoat>();
    if (!caster_doctor) co_return;
    // Watches over the waits below, so that a doctor who is gone, stunned or frozen drops no more
    // pills.
    EndWhen([=, this] { return !caster_doctor || CasterIs(Stunned | Frozen); });

    const Rect area = PlayArea();
    const int bombs = static_cast<int>(Stat(spawnCountField));
    // Shared by all calls of dropUntil, so each call goes on where the last one stopped and no
    // pill falls twice.
    int dropped = 0;
    const auto flyTo = [&](float x, bool lerp) { caster_doctor->MoveToPos(Ground(x), lerp); };
    const auto dropUntil = [&](float x) {
      // The floor is cut into as many equal parts as there are pills, and each falls at the middle
      // of its part: 4 pills on a floor from 0 to 20 fall at 17.5, 12.5, 7.5 and 2.5. A long frame
      // may pass several, hence the loop. With no pills it isn't entered, so nothing is divided by
      // 0.
      for (; dropped < bombs; ++dropped) {
        const float spawnAtX =
            area.XMax() - (static_cast<float>(dropped) + 0.5f) * area.width / static_cast<float>(bombs);
        // He flies to the left, so a larger x means that he hasn't reached the spot yet.
        if (x > spawnAtX) return;
        Drop(spawnAtX);
      }
    };

    flyTo(area.XMax(), true);
    co_await Delay(moveDelay);
    // Easing only brings him near the edge, so he is now put exactly on it. MoveToPos merely sets
    // the goal, and the frame below lets his update carry it out before the crossing starts.
    flyTo(area.XMax(), false);
    co_await NextFrame();
    co_await Over(moveTime, [&](float fraction) {
      const float x = Lerp(area.XMax(), area.x, fraction);
      // Not eased, because he would then trail behind the x by which the pills are dropped.
      flyTo(x, false);
      dropUntil(x);
    });
    dropUntil(area.x);  // a long frame may have carried him past the last one
    caster_doctor->GoHome();
  }

  void Drop(float x) const {
    // The pill starts at the height of his body, but its x is the reckoned one and not his own, so
    // the gaps stay even at any frame rate.
    const float y = SlotPosition(caster(), SlotType::Slot_Body).y;
    fight_manager::ins->actors->SpawnMonster(spawnBombCharacterId, caster(), {x, y, Ground(x).z},
                                             MonsterLayer::Minion_Small);
  }

  SkillStatField spawnCountField;
  std::string spawnBombCharacterId = "monster_s3_doctorBomb";
  float moveDelay = 1.6666666f, moveTime = 2;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_doctor_auto_002_bombspawner);

// The burst of a pill. It goes through Strike, so it harms the carriage beneath it as well as the
// heroes.
class fight_actorcomp_control_skill_monster_s3_doctorBomb_auto_000_explode : public DoctorsSkill {
 public:
  FIELDS(DoctorsSkill, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSFX), explodeAreaField);

 private:
  Routine Play() override {
    StepAlways();
    // Worked out before the wait, so the strike needn't ask the caster for its place afterwards.
    const Rect column = Column(X(caster()), Stat(explodeAreaField));
    co_await NextFrame();
    Fx(explodeFxPrefab, Ground(Position().x), {.width = column.width});
    Sfx(explodeSFX);
    Strike(column);
  }

  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
  SkillStatField explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_doctorBomb_auto_000_explode);

// Nobody stays on a carriage that bursts, friend or foe, but the doctor.
class fight_actorcomp_control_skill_object_s3_train_default_000_instantkill : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab));

 private:
  static bool IsSpared(fight_actor_animate& monster) {
    // Anyone who isn't a monster or has no data row yields null here and isn't spared.
    const auto* row = monster.AsMonster() ? monster.AsMonster()->data_character() : nullptr;
    return row && (row->name == "monster_s3_doctor" || row->name == "monster_test_minionattacksandbag");
  }

  Routine Play() override {
    // A carriage counts as a quarter of the floor as it was at the start, 6 on a floor of 24, so a
    // later change of the play area doesn't alter its width.
    const Rect carriage = Column(X(caster()), fight_manager::ins->initial_play_area_rect.width / 4);
    Fx(explodeFxPrefab, Ground(carriage.Center().x), {.width = carriage.width});
    // Takes in all layers, so the heroes' helpers die along with them.
    for (auto* hero : HeroesIn(carriage, HeroLayer::All)) {
      Kill(hero, false);
      // For a decoy the kill isn't left to stand alone: it is also told to finish at once.
      if (auto* decoy = dynamic_cast<fight_actor_animate_hero_006_taunter*>(hero)) decoy->FinishImmediate();
    }
    for (auto* monster : MonstersIn(carriage)) {
      if (!IsSpared(*monster)) Kill(monster, false);
    }
    co_return;
  }

  const Template* explodeFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_train_default_000_instantkill);
