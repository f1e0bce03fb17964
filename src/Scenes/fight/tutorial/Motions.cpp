#include "Scenes/fight/tutorial/Motions.h"

#include <cmath>
#include <numbers>

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Screen/TutorialMask.h"

namespace {

constexpr float kPopSeconds = 0.5f, kNearlyOpaque = 0.005f;

float LessonStep() {
  return fight_manager::ins ? fight_manager::ins->time->fight_unscaledDeltaTime_OnPlay() : Time::Delta();
}

float Swing(float seconds, float period) { return std::sin(2 * std::numbers::pi_v<float> / period * seconds); }

}  // namespace

Routine KervoFightTutorialAnimTool::FadeTutorialMaskColor(TutorialMask* tutorialMask, float lerpTime) {
  const Color target = tutorialMask->color;
  tutorialMask->color = target.WithAlpha(0);
  for (float elapsed = 0; elapsed < lerpTime;) {
    tutorialMask->color = engine::Lerp(tutorialMask->color, target, elapsed / lerpTime);
    elapsed += LessonStep();
    co_await NextFrame();
  }
  tutorialMask->color = target;
}

Routine KervoFightTutorialAnimTool::FadeImageColor(engine::Image* img, float lerpFactor) {
  const Color target = img->GetColor();
  img->SetColor(target.WithAlpha(0));
  while (std::abs(img->GetColor().a - target.a) > kNearlyOpaque) {
    img->SetColor(engine::Lerp(img->GetColor(), target, lerpFactor * LessonStep()));
    co_await NextFrame();
  }
  img->SetColor(target);
}

float KervoFightTutorialAnimTool::PopupAnim(Node& obj, float tweenTime) {
  const Vec3 scale = obj.LocalScale();
  obj.SetLocalScale(Vec3(0));
  engine::Tween::Scale(obj, scale, kPopSeconds).SetEase(engine::Ease::OutBack);
  return tweenTime;
}

float ShowWithPop(Node& obj) {
  obj.SetActive(true);
  return KervoFightTutorialAnimTool::PopupAnim(obj, kPopSeconds);
}

// Lets the text on its node glimmer.
class TextFadePingpong : public Component {
 public:
  FIELDS(Component, pingpongTime, pingpongAmount);

  void Created() override {
    text = GetNode().Get<engine::Text>();
    initialColor = text->GetColor();
  }
  void Frame() override {
    text->SetColor(
        initialColor.WithAlpha(initialColor.a + Swing(static_cast<float>(Time::Now()), pingpongTime) * pingpongAmount));
  }

 private:
  float pingpongTime = 2, pingpongAmount = 0.1f;
  Ref<engine::Text> text;
  Color initialColor;
};
REGISTER_CLASS(TextFadePingpong);

// Lets its node breathe, except while a tween has it.
class UIScalePingpong : public Component {
 public:
  FIELDS(Component, pingpongTime, pingpongAmount);

  void Created() override { initialScale = GetNode().LocalScale(); }
  void Frame() override {
    if (engine::Tween::IsTweening(GetNode())) {
      timeCount = std::numbers::pi_v<float>;
      return;
    }
    const float swell = pingpongAmount * Swing(timeCount, pingpongTime);
    GetNode().SetLocalScale(initialScale + Vec3(swell, swell, 0));
    timeCount += LessonStep();
  }

 private:
  float pingpongTime = 2, pingpongAmount = 0.02f;
  Vec3 initialScale{1};
  float timeCount = 0;
};
REGISTER_CLASS(UIScalePingpong);
