// What the Great Guest's eyes do. The left one calls minions in, the middle one throws its light on the table, the
// right one stares; the big one, once it opens, ends the meal.

#include "Scenes/fight/actors/s4/Guest.h"
#include "Engine/Animation/Animator.h"
#include "Presentation/Effects/FxChargeArea.h"
#include "Scenes/fight/actors/s4/GuestAnimations.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/space/MoveAlongBezierCurve.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

using GuestAnimations = fight_actorcomp_optional_s4_boss006AnimationController;

// A comet flies to where minions will appear; each of them is a built skill, which the Guest casts.
class GuestSummons : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, minionPrefab, spawnTrailPrefab, trailMoveCurve);

 protected:
  using Info = MinionSpawnInfo;

  void CallMinion(std::string_view skillName, Info where) {
    where.minion_prefab = minionPrefab;
    where.spawn_layer = MonsterLayer::Minion_Big;
    const auto minion =
        Build({.name = std::string(skillName), .credit = SkillRecipe::BySelf, .property = AttackPropertyType::None},
              SpawnMinion{where});
    fight_actorcomp_skill& skills = *caster()->skill;
    if (skills.CanCastSkill(minion.get(), nullptr)) skills.CastRuntimeSkill(minion, nullptr);
  }

  void SendTrail(Vec3 to, float seconds) const {
    constexpr float kAbove = 1.5f, kStaysFor = 1.5f, kFadesAfter = 0.5f;
    const Vec3 from(Vec2(Caster<GreatGuest>()->GetEyeAPosition()), to.z);
    const Use<FxElement> trail = Fx(spawnTrailPrefab, from);
    if (!trail) return;
    auto* flight = MoveAlongBezierCurve::Attatch(&trail->GetNode(), MoveAlongBezierCurve::UpdateMode::Fight, from,
                                                 to + Vec3(0, kAbove, 0), seconds);
    flight->moveCurve = trailMoveCurve;
    flight->autoDeactivate = true;
    flight->deactivateDelay = kStaysFor;
    flight->onFinishMove.Add(trail.Get(), [trail] { trail->StopAfter(kFadesAfter); });
  }

  const Template *minionPrefab = nullptr, *spawnTrailPrefab = nullptr;
  Curve trailMoveCurve = Curve::EaseInOut(0, 0, 1, 1);
};

// One big minion, at the left and the right end in turn; each round begins at the other end.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_000_minionspawner : public GuestSummons {
 public:
  FIELDS(GuestSummons, minionSpawnDelay);

 private:
  static inline const ActorVar<int> auto_000_spawncount_key{"s4_boss006_auto_000_spawncount"};

  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    if (!actor_boss) co_return;
    const auto SpawnPoint = [&] {
      const int index = actor_boss->actor_variables.Get(auto_000_spawncount_key) + actor_boss->phaseLoopCount;
      return Ground(index % 2 ? PlayArea().XMax() : PlayArea().x);
    };
    SendTrail(SpawnPoint(), minionSpawnDelay);
    actor_boss->animationController->PlayPhase01SpawnMinionBig();
    actor_boss->SetEyeASeeTarget({Vec2(SpawnPoint()), 0});
    co_await Delay(minionSpawnDelay);
    if (!actor_boss) co_return;

    actor_boss->ResetEyeASeeTarget();
    LogInfo("SpawnCount : ", actor_boss->actor_variables.Get(auto_000_spawncount_key));
    CallMinion("SpawnMinion", {.spawnShapeAt = Info::SpawnShapeAt::Absolute, .spawnShapePos = Vec2(SpawnPoint())});
    ++actor_boss->actor_variables.Edit(auto_000_spawncount_key);
  }

  float minionSpawnDelay = 2.0f / 3;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_000_minionspawner);

// Waves of small minions from the lower corners, as its template lists them. Odd rounds see them mirrored.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_003_minionspawnControl : public GuestSummons {
 public:
  struct SkillCastInfo {
    static void Describe(Class<SkillCastInfo>& c) { MEMBERS(spawnLeft, spawnTime); }

    bool spawnLeft = false;
    float spawnTime = 0;
  };

  FIELDS(GuestSummons, firstSpawnAfter, spawnTerm, spawnCountPerSpawn, skillCastInfos);

 private:
  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    if (!actor_boss) co_return;
    EndWhen([actor_boss] { return !actor_boss || actor_boss->phaseSwapReserved(); });
    int wavesLeft = static_cast<int>(skillCastInfos.size());
    float timeCounter = 0;
    for (size_t next = 0; wavesLeft > 0; timeCounter += Step()) {
      co_await NextFrame();
      for (; next < skillCastInfos.size() && skillCastInfos[next].spawnTime <= timeCounter; ++next) {
        const bool isMirrored = actor_boss->phaseLoopCount % 2 == 1;
        const bool isRight = skillCastInfos[next].spawnLeft == isMirrored;
        Beside(isRight ? Wave(*actor_boss, "SpawnMinionRight", KervoPivot::Right_Bottom, wavesLeft)
                       : Wave(*actor_boss, "SpawnMinionLeft", KervoPivot::Left_Bottom, wavesLeft));
      }
    }
  }

  Routine Wave(GreatGuest& actor_boss, std::string_view skillName, KervoPivot corner, int& wavesLeft) {
    constexpr float kFlight = 2.0f / 3;
    const Vec3 above = fight_manager::ins->GetPlayAreaPosOfPivot(corner) + Vec3(0, 1.5f, 0);
    actor_boss.animationController->PlayPhase02SpawnMinionSmall();
    SendTrail(above, kFlight);
    actor_boss.SetEyeASeeTarget(above);
    co_await Delay(firstSpawnAfter);
    const int count = static_cast<int>(Stat(spawnCountPerSpawn));
    for (int i = 0; i < count; ++i) {
      CallMinion(skillName, {.spawnShapeAt = Info::SpawnShapeAt::Pivot, .spawnShapePivot = corner});
      co_await Delay(spawnTerm);
    }
    actor_boss.ResetEyeASeeTarget();
    --wavesLeft;
  }

  float firstSpawnAfter = 2.0f / 3, spawnTerm = 0.3f;
  SkillStatField spawnCountPerSpawn;
  std::vector<SkillCastInfo> skillCastInfos;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_003_minionspawnControl);

namespace {

// The light that falls from its middle eye on a stretch of the table. It goes out with its scope.
class EyeLight {
 public:
  EyeLight(const Template* prefab, const GreatGuest& guest, float centerX) : guest(guest) {
    Node& node = fight_manager::ins->prefabVarietyPooler->Obtain(
        prefab, fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom), false);
    light = node.Get<fx_s4_boss006_charge_triarea>();
    easer = node.Get<fx_s4_boss006_charge_triarea_sizelerp>();
    light->startPos = OnPlayPlane(guest.GetEyeBPosition());
    light->centerX = centerX;
    light->size = 0;
    light->InitializeColor_Transparent();
    light->Set_TargetColor_Normal();
    light->Initialize_GroundFx();
    node.SetActive(true);
  }
  EyeLight(const EyeLight&) = delete;
  ~EyeLight() {
    if (light) light->GetNode().SetActive(false);
  }

  void Cover(float width) const {
    light->startPos = OnPlayPlane(guest.GetEyeBPosition());
    easer ? easer->SetTargetWidth(width, {}, true) : void(light->size = width);
  }
  void Warn() const { light->Set_TargetColor_Red(); }
  // It draws back by itself.
  void LetGo() {
    if (easer) easer->ShirinkAndStop();
    light = {};
  }

 private:
  const GreatGuest& guest;
  Ref<fx_s4_boss006_charge_triarea> light;
  Ref<fx_s4_boss006_charge_triarea_sizelerp> easer;
};

constexpr float kWarnsBefore = 1;  // its light turns red

}  // namespace

// A fork comes down where its light has gathered.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_001_attackarea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, chargeFxPrefab, OPTIONAL(explodeFxPrefab), OPTIONAL(startSFX), OPTIONAL(explodeSFX), areaField,
         delayField);

 private:
  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    if (!actor_boss || actor_boss->IsInFinale()) co_return;
    const float attackArea = Stat(areaField), x = Position().x;
    const Rect column = Column(x, attackArea);
    actor_boss->animationController->PlayPhase01AttackArea();
    EyeLight light(chargeFxPrefab, *actor_boss, x);
    actor_boss->SetEyeBSeeTarget({column.Center(), Ground(x).z});
    Sfx(startSFX);

    for (KervoTimer delayTimer(Stat(delayField));; delayTimer.Count(Step())) {
      co_await NextFrame();
      if (!actor_boss) co_return;
      if (actor_boss->isStunned || actor_boss->IsInFinale()) {
        actor_boss->ResetEyeBSeeTarget();
        co_return;
      }
      light.Cover(attackArea * delayTimer.count_percentage());
      if (delayTimer.Finished()) break;
      if (delayTimer.count_left() <= kWarnsBefore) light.Warn();
    }
    Shake(0.5f);
    Fx(explodeFxPrefab, Ground(x), {.width = attackArea});
    Sfx(explodeSFX);
    for (auto* hero : HeroesIn(column)) Hit(hero);
  }

  const Template *chargeFxPrefab = nullptr, *explodeFxPrefab = nullptr;
  const SoundClip *startSFX = nullptr, *explodeSFX = nullptr;
  SkillStatField areaField, delayField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_001_attackarea);

// Its light grows from the middle of the table until a lid comes down on it. A stun puts it out: it begins again, with
// time enough to cover at least a little. The second phase is over only after this.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_005_chargecontrol : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, chargeTimeField, durationField, explodeAreaField, dotDamageEffectivenessField,
         dotDamageDurationField, OPTIONAL(explodeSfx), chargeFxPrefab, OPTIONAL(explodeFxPrefab), minExplodeArea,
         prepareMotionDelay);

 private:
  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    if (!actor_boss) co_return;
    GuestAnimations& animations = *actor_boss->animationController;
    const float chargeTime = Stat(chargeTimeField), explodeAreaMax = Stat(explodeAreaField);
    const float minimumChargeTime = explodeAreaMax > 0 ? chargeTime * minExplodeArea / explodeAreaMax : 0;
    KervoTimer motionDelayTimer(prepareMotionDelay), chargeTimer(chargeTime), durationTimer(Stat(durationField));
    bool needReplay = false, minimumChargeMode = false;
    std::optional<EyeLight> light;
    actor_boss->PreparePhase02Charge();
    animations.PlayPhase02CastBeamLoop();

    for (;;) {
      co_await NextFrame();
      if (!actor_boss) co_return;
      if (actor_boss->phaseSwapReserved()) {
        actor_boss->FinishPhase02Charge();
        if (light) light->LetGo();
        co_return;
      }
      const bool isTimeUp = durationTimer.Finished();
      durationTimer.Count(Step());

      if (actor_boss->isStunned) {
        light.reset();
        needReplay = true;
        chargeTimer.Restart();
        motionDelayTimer.Restart();
        if (minimumChargeMode) durationTimer.Restart();
        if (durationTimer.count_left() <= minimumChargeTime) {
          durationTimer.Initialize(minimumChargeTime + prepareMotionDelay);
          minimumChargeMode = true;
          LogInfo("Refilled Duration Timer: ", durationTimer.count_left());
        }
        continue;
      }
      if (std::exchange(needReplay, false)) {
        animations.PlayPhase02CastBeamLoop();
        const float timeLeft = std::min(chargeTimer.count_left(), durationTimer.count_left() - prepareMotionDelay);
        LogInfo("attackSizePredicted: ", chargeTime > 0 ? timeLeft / chargeTime * explodeAreaMax : explodeAreaMax);
      }
      if (!motionDelayTimer.Finished()) {
        motionDelayTimer.Count(Step());
        continue;
      }

      const float x = PlayArea().Center().x;
      if (!light) light.emplace(chargeFxPrefab, *actor_boss, x);
      const float explodeAreaCharged = explodeAreaMax * chargeTimer.count_percentage();
      if (chargeTimer.Finished() || isTimeUp) {
        Explode(*actor_boss, Column(x, explodeAreaCharged));
        animations.PlayPhase02CastBeamLoopEnd();
        actor_boss->FinishPhase02Charge();
        co_return;
      }
      chargeTimer.Count(Step());
      if (std::min(durationTimer.count_left(), chargeTimer.count_left()) <= kWarnsBefore) light->Warn();
      light->Cover(explodeAreaCharged);
    }
  }

  void Explode(GreatGuest& boss, Rect column) {
    const SkillDOTRuntime burn(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    for (auto* hero : HeroesIn(column)) {
      Hit(hero);
      Burn(hero, burn, &boss);
    }
    Sfx(explodeSfx);
    Shake(1);
    Fx(explodeFxPrefab, Ground(column.Center().x), {.width = column.width});
  }

  SkillStatField chargeTimeField, durationField, explodeAreaField, dotDamageEffectivenessField, dotDamageDurationField;
  const SoundClip* explodeSfx = nullptr;
  const Template *chargeFxPrefab = nullptr, *explodeFxPrefab = nullptr;
  float minExplodeArea = 3, prepareMotionDelay = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_005_chargecontrol);

// It stares at a cook, and a moment later its look has struck.
class GuestStare : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, beamFxObject, attackDelay);

 protected:
  virtual void Show(GuestAnimations& animations) = 0;

 private:
  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    const Use<fight_actor_animate> attackTarget = target_actor_first();
    if (!actor_boss) co_return;
    Show(*actor_boss->animationController);
    actor_boss->SetEyeCTarget(attackTarget);
    co_await Delay(attackDelay);
    if (!actor_boss || IsGone(attackTarget)) co_return;
    SpawnSubObject(beamFxObject, actor_boss->Position(), true);
    Hit(attackTarget);
  }

  const Template* beamFxObject = nullptr;
  float attackDelay = 0.5f;
};

class fight_actorcomp_control_skill_monster_s4_boss006_default_000_control : public GuestStare {
 public:
  FIELDS(GuestStare);

 private:
  void Show(GuestAnimations& animations) override { animations.PlayPhase01DefaultAttack(); }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_default_000_control);

class fight_actorcomp_control_skill_monster_s4_boss006_default_001_control : public GuestStare {
 public:
  FIELDS(GuestStare);

 private:
  void Show(GuestAnimations& animations) override { animations.PlayPhase02DefaultAttack(); }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_default_001_control);

// The big eye's last look, which no cook survives. All there is to do is to beat the Guest before.
class GuestAnnihilation : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, chargeTimeField);

 protected:
  virtual void OnBegin(GreatGuest& boss, float chargeTime) = 0;
  virtual void OnCount(GreatGuest& boss, float count) {}
  virtual void OnEnd() {}

  static void ShowOnStage(std::string_view trigger) {
    if (const auto& scenery = fight_manager::ins->stage->bgAnimator) scenery->SetTrigger(trigger);
  }

 private:
  Routine Play() override {
    constexpr float kWarning = 2;
    const auto caster_actor = Caster<GreatGuest>();
    if (!caster_actor) co_return;
    KervoTimer chargeTimer(Stat(chargeTimeField));
    OnBegin(*caster_actor, chargeTimer.time_to_count());
    for (bool warned = false;; chargeTimer.Count(Step())) {
      co_await NextFrame();
      if (!fight_actor::IsAlive(caster_actor)) co_return;
      OnCount(*caster_actor, chargeTimer.count());
      if (chargeTimer.Finished()) break;
      if (chargeTimer.count_left() <= kWarning && !std::exchange(warned, true)) Warn(PlayArea(), kWarning, Tie::Caster);
    }
    OnEnd();
    for (auto* hero : MainHeroesAlive()) Kill(hero, true);
  }

  SkillStatField chargeTimeField;
};

// In its last stand. The panel counts the seconds, and the camera stays with the eye until the fight is over.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_006_chargecontrol : public GuestAnnihilation {
 public:
  FIELDS(GuestAnnihilation);

 private:
  using Self = fight_actorcomp_control_skill_monster_s4_boss006_auto_006_chargecontrol;

  void OnBegin(GreatGuest& boss, float chargeTime) override {
    boss.animationController->PlayPhase03CastAnihilation();
    boss.actor_variables.Set(GreatGuest::Key_Phase_03_Charge_Time, chargeTime);
    // Not with Listen: the fight may go on after this use.
    fight_manager::ins->onFightFinished.AddOnce(this, &Self::LetGoOfCamera);
    ShowOnStage("ShakeCamera_Phase3");
  }

  void OnCount(GreatGuest& boss, float count) override {
    boss.actor_variables.Set(GreatGuest::Key_Phase_03_Charge_TimeCount, count);
  }

  void LetGoOfCamera(bool playerWin) {
    fight_manager::ins->onFightFinished.Remove(this, &Self::LetGoOfCamera);
    ShowOnStage(playerWin ? "Phase03CameraMoveCancel" : "Phase03CameraMoveEnd");
    ShowOnStage("ShakeCameraStop");
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_006_chargecontrol);

// Once its patience is at an end.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_007_chargecontrol : public GuestAnnihilation {
 public:
  FIELDS(GuestAnnihilation);

 private:
  void OnBegin(GreatGuest& boss, float) override {
    boss.animationController->PlayPhase04CastAnihilation();
    ShowOnStage("ShakeCamera_Phase4");
  }

  void OnEnd() override {
    ShowOnStage("Phase04CameraMoveEnd");
    ShowOnStage("ShakeCameraStop");
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_007_chargecontrol);
