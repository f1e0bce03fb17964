// What three of the Great Guest's eyes do. The middle one throws its light on the table, the right one stares; the big
// one, once it opens, ends the meal.

#include "Scenes/fight/actors/s4/Guest.h"
#include "Engine/Animation/Animator.h"
#include "Presentation/Effects/FxChargeArea.h"
#include "Scenes/fight/actors/s4/GuestAnimations.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

using GuestAnimations = fight_actorcomp_optional_s4_boss006AnimationController;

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
    FreezeWithCaster();
    const float attackArea = Stat(areaField), x = Position().x;
    const Rect column = Column(x, attackArea);
    Warn(column, Stat(delayField), Tie::Self);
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
    Blast(column, explodeFxPrefab, explodeSFX);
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
    const auto guest = Caster<GreatGuest>();
    if (!guest) co_return;
    FreezeWithCaster();
    KervoTimer timeLeft(Stat(durationField));
    bool isLastTry = false;
    guest->PreparePhase02Charge();
    guest->animationController->PlayPhase02CastBeamLoop();
    co_await NextFrame();
    for (co_await Charge(guest, timeLeft); IsHeldUp(guest); co_await Charge(guest, timeLeft))
      co_await SitOutStun(guest, timeLeft, isLastTry);
    if (guest) guest->FinishPhase02Charge();
  }

  static bool IsHeldUp(const Use<GreatGuest>& guest) {
    return guest && guest->isStunned && !guest->phaseSwapReserved();
  }

  // Until the lid has come down, or a stun or a change of phase takes the light away.
  Routine Charge(Use<GreatGuest> guest, KervoTimer& timeLeft) {
    const float x = PlayArea().Center().x, explodeAreaMax = Stat(explodeAreaField);
    KervoTimer lookingUp(prepareMotionDelay), growing(Stat(chargeTimeField));
    std::optional<EyeLight> light;
    for (;; co_await NextFrame()) {
      if (guest && guest->phaseSwapReserved() && light) light->LetGo();
      if (!guest || guest->phaseSwapReserved() || guest->isStunned) co_return;
      const bool isTimeUp = timeLeft.Finished();
      timeLeft.Count(Step());
      if (!lookingUp.Finished()) {
        lookingUp.Count(Step());
        continue;
      }

      if (!light) light.emplace(chargeFxPrefab, *guest, x);
      const float area = explodeAreaMax * growing.count_percentage();
      if (isTimeUp || growing.Finished()) co_return Explode(*guest, Column(x, area));
      growing.Count(Step());
      if (std::min(timeLeft.count_left(), growing.count_left()) <= kWarnsBefore) light->Warn();
      light->Cover(area);
    }
  }

  // Its time goes on, but is never shorter afterwards than it takes to cover a little.
  Routine SitOutStun(Use<GreatGuest> guest, KervoTimer& timeLeft, bool& isLastTry) {
    const float chargeTime = Stat(chargeTimeField), explodeAreaMax = Stat(explodeAreaField);
    const float minimumChargeTime = explodeAreaMax > 0 ? chargeTime * minExplodeArea / explodeAreaMax : 0;
    for (; IsHeldUp(guest); co_await NextFrame()) {
      timeLeft.Count(Step());
      if (isLastTry) timeLeft.Restart();
      if (timeLeft.count_left() > minimumChargeTime) continue;
      timeLeft.Initialize(minimumChargeTime + prepareMotionDelay);
      isLastTry = true;
      LogInfo("Refilled Duration Timer: ", timeLeft.count_left());
    }
    if (!guest || guest->phaseSwapReserved()) co_return;
    const float growing = std::min(chargeTime, timeLeft.count_left() - prepareMotionDelay);
    LogInfo("attackSizePredicted: ", chargeTime > 0 ? growing / chargeTime * explodeAreaMax : explodeAreaMax);
    guest->animationController->PlayPhase02CastBeamLoop();
  }

  void Explode(GreatGuest& guest, Rect column) {
    const SkillDOTRuntime burn(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    for (auto* hero : Blast(column, explodeFxPrefab, explodeSfx)) Burn(hero, burn, &guest);
    Shake(1);
    guest.animationController->PlayPhase02CastBeamLoopEnd();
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
    FreezeWithCaster();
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

// The big eye's last look, which no cook survives. All there is to do is to beat the Guest before, as long as it can be
// hurt.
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
    const auto caster_actor = Caster<GreatGuest>();
    if (!caster_actor) co_return;
    FreezeWithCaster();
    KervoTimer chargeTimer(Stat(chargeTimeField));
    OnBegin(*caster_actor, chargeTimer.time_to_count());
    Asks asks(*actor);
    // On the lid of the big eye, where nobody stands before it.
    if (!caster_actor->isInvincible()) asks.Break(caster_actor, {2.1f, 0.9f, 0});
    for (;; chargeTimer.Count(Step())) {
      co_await NextFrame();
      if (!fight_actor::IsAlive(caster_actor)) co_return;
      OnCount(*caster_actor, chargeTimer.count());
      if (chargeTimer.Finished()) break;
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
