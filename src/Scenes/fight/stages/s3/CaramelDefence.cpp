// Burnt Caramella's floor: the flan that the party guards until it has set, and the panel that shows both.

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/DefendedObject.h"
#include "Scenes/fight/control/StageObjectControl.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/stages/Gauges.h"

// Nobody else can beat the boss of this floor. Once the flan has set, nothing hurts it any more, the boss gives in and
// the floor is won, each after a delay. The scenery's animator shows how it fares, on fight time.
class fight_actor_animate_character_object_s3_caramelDefenceArtifact : public DefendedObject {
 public:
  // The panel finds the flan through this key. Initialize stores it, so that has to happen before
  // the panel's OnFightBegin looks it up.
  static inline const FightVar<Use<fight_actor_animate_character_object_s3_caramelDefenceArtifact>>
      KEY_S3_DEFENCE_ARTIFACT{"object_s3_caramelDefenceArtifact"};

  FIELDS(DefendedObject, gaugeRecoverTimeField, killCaramelAfterDelayField, winGameAfterDelayField);

  void Initialize(const Value& value) override {
    DefendedObject::Initialize(value);
    // The flags and the timers are reset together, as each flag guards a step that may happen once
    // per fight.
    caramelKilled = gameSuccessed = false;
    killCaramelAfterTimer = KervoTimer(killCaramelAfterDelayField.GetValue(this));
    winGameAfterTimer = KervoTimer(winGameAfterDelayField.GetValue(this));
    gaugeRecoverTimer = KervoTimer(gaugeRecoverTimeField.GetValue(this));
    fight_manager::ins->globalVar->Set(KEY_S3_DEFENCE_ARTIFACT, this);
  }

  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override {
    const HitResult result = DefendedObject::OnHit(subaction_from, damageCauser, hitOption);
    // Once Succeed has made the flan invincible, later hits no longer trigger the scenery's
    // reaction.
    if (!isInvincible()) TellScenery("hit");
    return result;
  }

  void OnFightFinished(bool playerWin) override {
    DefendedObject::OnFightFinished(playerWin);
    // A defeat with the flan still standing, for instance when the party has fallen, leaves its
    // status and the scenery as they are.
    if (playerWin || hpNow() > 0) return;
    control->PlayStatus(status::Result_Fail);
    TellScenery("result_fail_dead");
  }

  float currentGaugeRate() const { return gaugeRecoverTimer.count_percentage(); }

 private:
  void OnFightBegin() override {
    DefendedObject::OnFightBegin();
    TellScenery("awake");
  }

  void OnUpdate() override {
    DefendedObject::OnUpdate();
    if (engine::Animator* scenery = Scenery()) scenery->Advance(fight_manager::ins->fight_deltaTime());
  }

  // Works in two phases, told apart by the control's status. Until Result_Success only the gauge
  // counts; after that both delays count side by side, not one after the other. With delays of 2
  // and 5 seconds, the boss gives in about 2 seconds after the flan has set and the win follows at
  // about 5, not at 7.
  void Update_Playing() override {
    DefendedObject::Update_Playing();
    const float step = fight_manager::ins->fight_deltaTime();
    if (!control->Is(status::Result_Success)) {
      if (!gaugeRecoverTimer.Finished()) return gaugeRecoverTimer.Count(step);
      return Succeed();
    }
    if (!killCaramelAfterTimer.Finished()) {
      killCaramelAfterTimer.Count(step);
    } else if (!caramelKilled) {
      KillCaramel();
    }
    if (!winGameAfterTimer.Finished()) {
      winGameAfterTimer.Count(step);
    } else if (!gameSuccessed) {
      TryWinGame();
    }
  }

  void Succeed() {
    constexpr float kForGood = 1000000;
    // This status is what ends the first phase. If the control did not take it on, Update_Playing
    // would call Succeed again in each frame.
    control->PlayStatus(status::Result_Success);
    TellScenery("result_success");
    // The effect needs a duration, so it gets one far longer than a fight, and it overwrites
    // instead of adding up.
    AddStatusEffect(this, this, StatusEffectType::Invincible,
                    StatusEffectDataFactory::CreateRuntime(StatusEffectType::Invincible,
                                                           StatusEffectAccumulateType::Overwrite, kForGood),
                    false);
  }

  void KillCaramel() {
    if (auto* boss = fight_manager::ins->actors->Get_firstBoss()) boss->Suicide();
    // Set even if no boss was found, so that the music's fade is not started again in each frame.
    caramelKilled = true;
    Main::ins()->Sound->FadeOut_BGM(1);
  }

  void TryWinGame() {
    // A fight that is already lost must not be won by a delay that runs out late. The flag stays
    // unset here, so the check simply repeats while updates go on.
    if (fight_manager::ins->fightState == fight_manager::state::fight_fail) return;
    fight_manager::ins->referee->NotifyPatternClearedManual();
    gameSuccessed = true;
  }

  static engine::Animator* Scenery() { return fight_manager::ins->stage->bgAnimator; }
  static void TellScenery(std::string_view trigger) {
    // A stage without a background animator is accepted: the trigger is dropped and the rules of
    // the floor work the same.
    if (engine::Animator* scenery = Scenery()) scenery->SetTrigger(trigger);
  }

  RankInfoField gaugeRecoverTimeField, killCaramelAfterDelayField, winGameAfterDelayField;

  KervoTimer killCaramelAfterTimer, winGameAfterTimer, gaugeRecoverTimer;
  bool caramelKilled = false, gameSuccessed = false;
};
REGISTER_CLASS(fight_actor_animate_character_object_s3_caramelDefenceArtifact);

using DefenceArtifact = fight_actor_animate_character_object_s3_caramelDefenceArtifact;

// Its figure only idles; the scenery does the rest.
class fight_actorcomp_control_animate_object_s3_caramelDefenceArtifact : public StageObjectControl {
 public:
  FIELDS(StageObjectControl);

  void Initialize(fight_actor* actor) override {
    StageObjectControl::Initialize(actor);
    PlayStatus(status::Idle_Fight);
  }

  // Its actor tells it the result.
  void OnFightFinished(bool playerWin) override {}

  bool PlayIdle() override { return Show(status::Idle_Fight); }
  bool PlayResultSuccess() override { return Show(status::Result_Success); }
  bool PlayResultFail() override { return Show(status::Result_Fail); }

 private:
  // Records the status without playing anything. The flan's actor relies on that, since it asks
  // the control for Result_Success to know its phase.
  bool Show(Status status) {
    CurrentStatus = status;
    return true;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_object_s3_caramelDefenceArtifact);

class fight_stage_s3_018 : public fight_stage_floor {
 public:
  FIELDS(fight_stage_floor);
};
REGISTER_CLASS(fight_stage_s3_018);

class fight_stage_ui_s3_018 : public fight_stage_panel {
 public:
  FIELDS(fight_stage_panel, fillHP, fillHP_glow, fillGauge);

  void Initialize(fight_stage* parent) override {
    // All bars start empty, so the health bar is seen filling up once the fight has begun.
    for (engine::Image* fill : {fillHP.Get(), fillHP_glow.Get(), fillGauge.Get()}) fill->SetFillAmount(0);
    fight_manager::ins->onFightBegin.Add(this, &fight_stage_ui_s3_018::OnFightBegin);
  }

  void ManualUpdate(float deltaTime) override {
    // Until then the statistics know of nothing to defend.
    if (fight_manager::ins->fightState == fight_manager::state::before_start) return;
    gauge::Ease(*fillHP, gauge::DefenceHealthLeft(), deltaTime);
    // Copied after the easing, so the glow has the same edge as the bar in the same frame.
    fillHP_glow->SetFillAmount(fillHP->FillAmount());
    // Without a flan under the key the gauge stays at 0, while the health bar still works, as it
    // is fed from elsewhere.
    if (defenceArtifact) gauge::Ease(*fillGauge, defenceArtifact->currentGaugeRate(), deltaTime);
  }

 private:
  void OnFightBegin() {
    defenceArtifact = fight_manager::ins->globalVar->Get(DefenceArtifact::KEY_S3_DEFENCE_ARTIFACT);
  }

  Ref<engine::Image> fillHP, fillHP_glow, fillGauge;
  Use<DefenceArtifact> defenceArtifact;
};
REGISTER_CLASS(fight_stage_ui_s3_018);
