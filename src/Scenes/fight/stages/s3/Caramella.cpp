// The floor on which a caramel custard must set before Caramella spoils it: the custard, and the panel that shows its
// health and how far it has set. Scenery and figure show together what happens to it.

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/Characters/RankInfo.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/DefendedObject.h"
#include "Scenes/fight/control/StageObjectControl.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Variables.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/stages/Gauges.h"

// Once it has set, nothing hurts it any more; Caramella gives in, and a little later the floor is won.
class fight_actor_animate_character_object_s3_caramelDefenceArtifact : public DefendedObject {
 public:
  // The custard puts itself under this key in Initialize, and the panel below reads it when the
  // fight begins; neither needs to know the other beforehand.
  static inline const FightVar<Use<fight_actor_animate_character_object_s3_caramelDefenceArtifact>>
      KEY_S3_DEFENCE_ARTIFACT{"object_s3_caramelDefenceArtifact"};

  FIELDS(DefendedObject, gaugeRecoverTimeField, killCaramelAfterDelayField, winGameAfterDelayField);

  // Starts everything from the beginning: flags first, then the three timers, each made anew with
  // the length that its field gives for this actor. A later change of a field does not reach a
  // timer that is already made.
  void Initialize(const Value& value) override {
    DefendedObject::Initialize(value);
    caramelKilled = gameSuccessed = hasMetCaramel = false;
    fight_manager::ins->globalVar->Set(KEY_S3_DEFENCE_ARTIFACT, this);
    killCaramelAfterTimer = KervoTimer(killCaramelAfterDelay());
    winGameAfterTimer = KervoTimer(winGameAfterDelay());
    gaugeRecoverTimer = KervoTimer(gaugeRecoverTime());
    animation_helper()->SetAnimation("Idle_Fight", {.loop = true});
  }

  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override {
    // The base settles the hit first, so the two questions below are asked of the state that the
    // hit leaves behind. Outside of play, or while the custard is invincible, the scenery does not
    // flinch.
    const HitResult result = DefendedObject::OnHit(subaction_from, damageCauser, hitOption);
    if (fight_manager::ins->IsPlaying() && !isInvincible()) ShowOnStage("hit");
    return result;
  }

  void OnFightFinished(bool playerWin) override {
    DefendedObject::OnFightFinished(playerWin);
    // Just a loss with no health left shows the spoilt custard. If the fight is lost while it
    // still has health, it keeps the pose it had.
    if (playerWin || hpNow() > 0) return;
    control->PlayStatus(status::Result_Fail);
    ShowOnStage("result_fail_dead");
    animation_helper()->SetAnimation("Result_Fail", {.loop = true});
  }

  float gaugeRecoverTime() const { return gaugeRecoverTimeField.GetValue(this); }
  float killCaramelAfterDelay() const { return killCaramelAfterDelayField.GetValue(this); }
  float winGameAfterDelay() const { return winGameAfterDelayField.GetValue(this); }
  // The share of the setting time that has been counted; the panel eases its gauge towards it.
  float currentGaugeRate() const { return gaugeRecoverTimer.count_percentage(); }

 private:
  static void ShowOnStage(std::string_view trigger) {
    // A stage may have no background animator, in which case the trigger is dropped and the
    // custard alone shows what happens.
    if (const auto& scenery = fight_manager::ins->stage->bgAnimator) scenery->SetTrigger(trigger);
  }

  void OnFightBegin() override {
    DefendedObject::OnFightBegin();
    ShowOnStage("awake");
  }

  void OnUpdate() override {
    DefendedObject::OnUpdate();
    const fight_manager& fight = *fight_manager::ins;
    // The scenery is moved on by the fight's own time step, so it keeps pace with the custard when
    // that clock runs slower or faster. This happens in OnUpdate and not in Update_Playing, so it
    // does not hang on the branches taken there.
    if (const auto& scenery = fight.stage->bgAnimator) scenery->Advance(fight.fight_deltaTime());
  }

  // Runs in two stages, told apart by the status. Until Result_Success the setting timer is
  // counted; from then on the two delays are. The status changes inside Succeed, so that method is
  // not entered a second time from here.
  void Update_Playing() override {
    DefendedObject::Update_Playing();
    const float step = fight_manager::ins->fight_deltaTime();
    if (!control->Is(status::Result_Success)) {
      // Nobody is left to wait for.
      if (IsCaramelBeaten()) gaugeRecoverTimer.Count(gaugeRecoverTimer.count_left());
      // The timer is asked before it is counted, so when it fills by ordinary steps, Succeed
      // follows in the next update.
      return gaugeRecoverTimer.Finished() ? Succeed() : gaugeRecoverTimer.Count(step);
    }

    // Both delays start together at the moment of success; the second does not wait for the first.
    // With 1 and 3 seconds, Caramella gives in after 1 and the floor is won 2 seconds later, not
    // 3.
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

  // A boss who has not appeared yet looks the same as one who is gone. The flag remembers that she
  // was once seen alive; without it the custard would set at once on a floor where she comes late.
  bool IsCaramelBeaten() {
    const bool isAlive = IsAlive(fight_manager::ins->actors->Get_firstBoss());
    hasMetCaramel |= isAlive;
    return hasMetCaramel && !isAlive;
  }

  void Succeed() {
    control->PlayStatus(status::Result_Success);
    ShowOnStage("result_success");
    animation_helper()->SetAnimation("Result_Success", {.loop = true});
    constexpr StatusEffectType kSafe = StatusEffectType::Invincible;
    AddStatusEffect(this, this, kSafe, {kSafe, StatusEffectAccumulateType::Overwrite, 1000000}, false);
  }

  void KillCaramel() {
    fight_actor_animate* caramel = fight_manager::ins->actors->Get_firstBoss();
    // She may have been beaten already, which is one of the ways to get here, so she is asked
    // first. The flag is set in either case, and the music fades once.
    if (IsAlive(caramel)) caramel->Suicide();
    caramelKilled = true;
    Main::ins()->Sound->FadeOut_BGM(1);
  }

  void TryWinGame() {
    // A fight already lost must not be reported as cleared. The flag stays unset on this way out,
    // so the question is put again in the next update.
    if (fight_manager::ins->fightState == fight_manager::state::fight_fail) return;
    fight_manager::ins->referee->NotifyPatternClearedManual();
    gameSuccessed = true;
  }

  RankInfoField gaugeRecoverTimeField, killCaramelAfterDelayField, winGameAfterDelayField;

  KervoTimer killCaramelAfterTimer, winGameAfterTimer, gaugeRecoverTimer;
  bool caramelKilled = false, gameSuccessed = false, hasMetCaramel = false;
};
REGISTER_CLASS(fight_actor_animate_character_object_s3_caramelDefenceArtifact);

using CaramelCustard = fight_actor_animate_character_object_s3_caramelDefenceArtifact;

// It only keeps the status: the custard shows it by itself.
class fight_actorcomp_control_animate_object_s3_caramelDefenceArtifact : public StageObjectControl {
 public:
  FIELDS(StageObjectControl);

  void Initialize(fight_actor* actor) override {
    StageObjectControl::Initialize(actor);
    PlayStatus(status::Idle_Fight);
  }

  // Empty on purpose of the split: the custard sets Result_Fail itself, and only after looking at
  // its health, so the base's own answer to the end of the fight is kept out.
  void OnFightFinished(bool playerWin) override {}

  bool PlayIdle() override { return Keep(status::Idle_Fight); }
  bool PlayResultSuccess() override { return Keep(status::Result_Success); }
  bool PlayResultFail() override { return Keep(status::Result_Fail); }

 private:
  // Changes the status and leaves the animator alone; wherever the custard changes its status, it
  // calls SetAnimation itself. A new status needs both.
  bool Keep(Status next) {
    CurrentStatus = next;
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
  // The gauge is optional, so each use of fillGauge has to check it. The two health images are
  // used unchecked in ManualUpdate and must be bound.
  FIELDS(fight_stage_panel, fillHP, fillHP_glow, OPTIONAL(fillGauge));

  void Initialize(fight_stage* parent) override {
    for (engine::Image* fill : {fillHP.Get(), fillHP_glow.Get(), fillGauge.Get()}) {
      if (fill) fill->SetFillAmount(0);
    }
    fight_manager::ins->onFightBegin.Add(this, &fight_stage_ui_s3_018::OnFightBegin);
  }

  void ManualUpdate(float deltaTime) override {
    // Until then the statistics know of no custard.
    if (fight_manager::ins->fightState == fight_manager::state::before_start) return;
    gauge::Ease(*fillHP, gauge::DefenceHealthLeft(), deltaTime);
    // The glow copies the eased fill and not the target, so the two edges stay together while the
    // bar moves.
    fillHP_glow->SetFillAmount(fillHP->FillAmount());
    if (fillGauge && defenceArtifact) gauge::Ease(*fillGauge, defenceArtifact->currentGaugeRate(), deltaTime);
  }

 private:
  // Until this has run the handle is empty, and ManualUpdate leaves the gauge at the 0 that
  // Initialize gave it.
  void OnFightBegin() { defenceArtifact = fight_manager::ins->globalVar->Get(CaramelCustard::KEY_S3_DEFENCE_ARTIFACT); }

  Ref<engine::Image> fillHP, fillHP_glow, fillGauge;
  Use<CaramelCustard> defenceArtifact;
};
REGISTER_CLASS(fight_stage_ui_s3_018);
