// The drill of the mine and its control. Its figure does the drilling; the animator beside it has the light and the
// trembling (animators/drill).

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Curve.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/actors/DefendedObject.h"
#include "Scenes/fight/control/StageObjectControl.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/FloorStages.h"

// It charges its battery, and then digs until that is empty.
class fight_actor_animate_character_object_drill : public DefendedObject {
 public:
  // OnFightBegin leads from Sleep to Awaking, a full battery to Digging, and the end of the fight
  // to one of the last two. OnUpdate changes the amounts only in Awaking and Digging, so a
  // finished drill keeps the amounts it had.
  enum class Status { Sleep, Awaking, Digging, Digging_Success, Digging_Fail };

  // Dig takes this off both the time passed and the whole time, so digging counts from 0 at second
  // 4 to 1 at DEFENCE_TIME.
  static constexpr float AWAKE_TIME_OFFSET = 4;

  FIELDS(DefendedObject, batteryFillAnimCurve, batteryFillAnimTime, drillRotateAudioSource, animator);

  void Initialize(const Value& value) override {
    DefendedObject::Initialize(value);
    batteryFillAnimTimeCount = 0;
    status = Status::Sleep;
    // Speed 0 keeps both tracks still, as Show sets their time by hand. They must exist before the
    // amounts are set below, because Show skips a track without an entry.
    animation_helper()->SetAnimation("Blend_Battery", {.track = kBatteryTrack, .speed = 0});
    animation_helper()->SetAnimation("Blend_Digging", {.track = kDiggingTrack, .speed = 0});
    SetBatteryAmount(0);
    SetDiggingAmount(0);
  }

  void OnFightFinished(bool playerWin) override {
    DefendedObject::OnFightFinished(playerWin);
    status = playerWin ? Status::Digging_Success : Status::Digging_Fail;
  }

  void PlayDrillRotateAudio() { drillRotateAudioSource->Play(); }
  void StopDrillRotateAudio() { drillRotateAudioSource->Stop(); }
  // Both getters read back the animator's number, which is the amount as it was given, without the
  // clamping that the figure's track gets.
  float GetBatteryAmount() const { return animator->Number("BatteryAmount"); }
  float GetDiggingAmount() const { return animator->Number("DiggingAmount"); }
  void SetBatteryAmount(float amount) { Show("BatteryAmount", kBatteryTrack, amount); }
  void SetDiggingAmount(float amount) { Show("DiggingAmount", kDiggingTrack, amount); }

  Ref<engine::Animator> animator;

 private:
  static constexpr int kBatteryTrack = 1, kDiggingTrack = 2;

  void OnFightBegin() override {
    DefendedObject::OnFightBegin();
    status = Status::Awaking;
  }

  void OnUpdate() override {
    DefendedObject::OnUpdate();
    const float step = fight_manager::ins->fight_deltaTime();
    if (status == Status::Awaking) {
      Charge(step);
    } else if (status == Status::Digging) {
      Dig();
    }
    // Advanced by hand, after the amounts are set, so the light and the trembling run on the
    // fight's time and see this update's values.
    animator->Advance(step);
  }

  void Charge(float step) {
    // Tested before the step is added, so the curve may be read a little past its end. With a fill
    // time of 2 and steps of 0.5, the fifth update reads it at 1.25, and the sixth finds 2.5 and
    // starts digging with exactly 1.
    if (batteryFillAnimTimeCount > batteryFillAnimTime) {
      status = Status::Digging;
      return SetBatteryAmount(1);
    }
    batteryFillAnimTimeCount += step;
    SetBatteryAmount(batteryFillAnimCurve.Evaluate(batteryFillAnimTimeCount / batteryFillAnimTime));
  }

  void Dig() {
    const auto* mine = dynamic_cast<const fight_stage_mining*>(fight_manager::ins->stage.Get());
    // On any other stage the battery just stays full.
    if (!mine) return;
    // Were DEFENCE_TIME 64, second 34 would give 30 / 60, so half is dug and half the battery is
    // left. Before second 4 the result is negative and the battery amount above 1; Show clamps
    // both for the figure.
    const float dug =
        (mine->currentDefenceTime - AWAKE_TIME_OFFSET) / (fight_stage_mining::DEFENCE_TIME - AWAKE_TIME_OFFSET);
    SetDiggingAmount(dug);
    SetBatteryAmount(1 - dug);
  }

  // On the figure, an amount is the time of a track that stands still.
  void Show(std::string_view parameter, int track, float amount) {
    animator->SetNumber(parameter, amount);
    engine::Skeleton& figure = *animation_helper()->skeletonHelper()->skeletonAnimation;
    // The clamp holds back curve values and early digging amounts outside 0 to 1, and a full
    // amount stops at 0.999, just short of 1. The animator above gets the number unclamped.
    if (engine::TrackEntry* blend = figure.tracks.Current(track)) blend->time = engine::Clamp01(amount) * 0.999f;
  }

  engine::Curve batteryFillAnimCurve;
  float batteryFillAnimTime = 2;
  Ref<engine::SoundSource> drillRotateAudioSource;

  float batteryFillAnimTimeCount = 0;
  Status status = Status::Sleep;
};
REGISTER_CLASS(fight_actor_animate_character_object_drill);

class fight_actorcomp_control_animate_object_drill : public StageObjectControl {
 public:
  FIELDS(StageObjectControl);

  void Initialize(fight_actor* actor) override {
    // Set before the base Initialize, so that an override called from there already has its drill.
    // The cast is unchecked: this control belongs on a drill only.
    actor_drill = static_cast<fight_actor_animate_character_object_drill*>(actor);
    StageObjectControl::Initialize(actor);
  }

  void OnEnabled() override { PlayStatus(status::Sleep); }

  void OnFightFinished(bool playerWin) override {
    actor_drill->StopDrillRotateAudio();
    StageObjectControl::OnFightFinished(playerWin);
  }

  bool PlaySleep() override {
    // Already asleep counts as success, and the light's trigger is not fired a second time.
    // PlayIdle does the same.
    if (Is(status::Sleep)) return true;
    SetWorkWeight(0);
    Hum(0, "Em_Drill_Sleep");
    return Enter({status::Sleep});
  }

  bool PlayAwake() override {
    // If the base refuses to wake, the light and the trembling stay as they were.
    if (!StageObjectControl::PlayAwake()) return false;
    Hum(1, "Em_Drill_Awake");
    return true;
  }

  void OnAwakeAnimationDone(std::string_view anim_name) override {
    if (anim_name != status::Awake.name) return;
    // The drill may have been lost while it was waking. Then it stays silent and goes straight to
    // the failed result instead of to work.
    if (!actor_drill->IsInvalid()) actor_drill->PlayDrillRotateAudio();
    PlayStatus(actor_drill->IsInvalid() ? status::Result_Fail : status::Idle_Fight);
  }

  bool PlayIdle() override {
    if (Is(status::Idle_Fight)) return true;
    SetWorkWeight(1);
    actor_drill->animator->SetTrigger("Idle_Fight");
    Hum(2, "Em_Drill_Idle");
    return Enter({status::Idle_Fight});
  }

  bool PlayResultSuccess() override {
    SetWorkWeight(0);
    Hum(0, {});
    return Enter({status::Result_Success, kOnce});
  }

  bool PlayResultFail() override {
    Hum(0, "Em_Drill_Result_Fail");
    return Enter({status::Result_Fail, kOnce});
  }

 private:
  static constexpr int kWorkLayer = 4;

  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::Sleep}, {status::Awake}, {status::Idle_Fight}};
    return rows;
  }

  // Sleep and success take the layer out, and idle brings it in. A failure leaves the weight as it
  // stands.
  void SetWorkWeight(float weight) { actor_drill->animator->SetLayerWeight(kWorkLayer, weight); }

  // Sets how strongly it trembles, and fires a trigger for the light if one is named; success
  // names none and only ends the trembling.
  void Hum(float vibration, std::string_view lightTrigger) {
    actor_drill->animator->SetNumber("VibrateAmount", vibration);
    if (!lightTrigger.empty()) actor_drill->animator->SetTrigger(lightTrigger);
  }

  Ref<fight_actor_animate_character_object_drill> actor_drill;
};
REGISTER_CLASS(fight_actorcomp_control_animate_object_drill);
