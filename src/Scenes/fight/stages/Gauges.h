#pragma once

#include <functional>
#include <optional>

#include "Presentation/Display/FloatCurveAnimator.h"
#include "Scenes/fight/stages/FloorStages.h"
#include "Utilities/Time/KervoTimer.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
}  // namespace engine
class fight_actor_animate;

// What the panels of all floors have in common. Their pieces are in prefabs/scenes/fight/ui/gauges.
namespace gauge {

// One frame's way towards the target.
void Ease(engine::Image& fill, float target, float deltaTime, float speed = 5);
void SetX(engine::RectTransform& rect, float x);
// `from` is its x at a full bar, `to` at an empty one.
void PlaceLightTip(engine::RectTransform& lightTip, float from, float to, const engine::Image& fill);
// Of all that the party defends.
float DefenceHealthLeft();
// Whether the boss has lost patience, and strikes in a way that nobody is meant to survive.
bool IsPatienceOver();

}  // namespace gauge

// A picture whose alpha breathes, or glides to a value. It runs on fight time.
class fight_stage_ui_glow : public Component {
 public:
  enum class Mode { Pingpong, Lerping };

  static void Describe(Class<fight_stage_ui_glow>& c);

  // The first swing runs from the brightest down.
  void StartPingpong(float pingpongAlphaCenter, float pingpongAmount, float pingpongTime);
  // `onFinished` is called in every frame from the end on, until something else is started.
  void StartLerp(const engine::Curve& curve, float from, float to, float lerpTime,
                 std::function<void()> onFinished = {});
  float GetCurrentImageAlpha() const;

  void Created() override;
  void Frame() override;

  Ref<engine::Image> image;

 private:
  struct PingpongHandler {
    float Step(float deltaTime);

    float pingpongMin, pingpongMax, targetAlpha;
    KervoTimer pingpongTimer;
  };

  float pingpongAlphaCenter = 0.8f, pingpongAmount = 0.2f, pingpongTime = 1;

  Mode mode = Mode::Pingpong;
  std::optional<PingpongHandler> pingpongHandler;
  std::optional<FloatCurveAnimator> lerpHandler;
  std::function<void()> onLerpFinished;
};

// A time gauge that fills up during the fight's first moments, and then runs down.
class IntroGaugePanel : public fight_stage_panel {
 public:
  static void Describe(Class<IntroGaugePanel>& c);

  void Initialize(fight_stage* parent) override;

 protected:
  void UpdateTimeUI(float deltaTime, float timePlayed, float timeAllowed);
  // After every change of `fillTime`.
  virtual void OnTimeShown(float fill) = 0;

  Ref<engine::Image> fillTime;
  engine::Curve initializeCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
  float initializeTime = 2;

 private:
  void ShowTime(float fill);

  std::optional<FloatCurveAnimator> initialTimeCurveAnim;
};

// The time left on a fight_stage_timed, with something that rides on the gauge's end.
class TimeLeftPanel : public IntroGaugePanel {
 public:
  static void Describe(Class<TimeLeftPanel>& c);

  void Initialize(fight_stage* parent) override;
  void ManualUpdate(float deltaTime) override;

 protected:
  // How the glows breathe while the fight is on.
  virtual void OnFightBegin_LerpGlowFinished() = 0;

  Ref<fight_stage_ui_glow> holder_glow, fillTime_glow;

 private:
  void OnTimeShown(float fill) override;
  void OnFightBegin();
  void OnFightFinished(bool isSuccess);
  void OnFightFinished_LerpGlowFinished();
  void LerpGlows(float to, std::function<void()> onFinished);

  Ref<engine::RectTransform> image_holder;
  float holder_from = 500, holder_to = 0;

  Ref<fight_stage_timed> parentStage;
};

// One large health bar that fades in when the fight begins and out when it is done. It shows the first boss; a panel
// that shows somebody else overrides UpdateHPUI_Normal.
class BossBarPanel : public fight_stage_panel {
 public:
  static void Describe(Class<BossBarPanel>& c);

  void Initialize(fight_stage* parent) override;
  void ManualUpdate(float deltaTime) override;

 protected:
  virtual void OnFightBegin() { healthbarTargetAlpha = 1; }
  virtual void UpdateHPUI_Normal(float deltaTime);
  // Empty at once for one that is dead or asleep.
  void ShowHealthOf(const fight_actor_animate* boss, float deltaTime);
  void ShowHealth(float share);

  Ref<engine::CanvasGroup> healthbarCanvasGroup;
  float healthbarTargetAlpha = 0, healthbarAlphaFadeSpeed = 3;
  Ref<engine::Image> fillHP, fillHP_glow;
  Ref<engine::RectTransform> fillHp_lightTip;
  float fillHp_lightTip_from = 0, fillHp_lightTip_to = 0;

 private:
  void UpdateHPUIAlpha(float deltaTime);
};

// The same with a smaller gauge below it, which runs down.
class BossAndTimePanel : public BossBarPanel {
 public:
  static void Describe(Class<BossAndTimePanel>& c);

  bool IsTimeUp() const { return GetTimerFillAmount() <= 0; }

 protected:
  void UpdateHPUI_Normal(float deltaTime) override;
  // What is left, from 1 to 0.
  virtual float GetTimerFillAmount() const = 0;
  void UpdateTimerUI_Normal(float deltaTime);

  Ref<Node> timerObject;  // the whole gauge
  Ref<engine::Image> timerFillGauge, timerFillGauge_glow;
  Ref<engine::RectTransform> timer_lightTip;
  float timer_lightTip_from = 0, timer_lightTip_to = 0;
};
