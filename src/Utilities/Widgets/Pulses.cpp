/*
 * Moves and fades small decorations by curves computed straight from the clock, with no start time
 * kept. Nodes are moved through Raise, which must get the same `raised` on each call for a node.
 * In ui_dot, `isResting` both stops the hop and records which look is shown.
 */
#include "Utilities/Widgets/Pulses.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"

namespace {

// From 0 up to 1 and back, every 2.
float Triangle(double t) { return static_cast<float>(1 - std::abs(t - 2 * std::floor(t / 2) - 1)); }

// By the difference, so that layout may still move the node.
void Raise(Node& node, float& raised, float height) {
  const float step = height - std::exchange(raised, height);
  if (step != 0) node.SetLocalPosition(node.LocalPosition() + Vec3(0, step, 0));
}

}  // namespace

DESCRIBE(ui_alphaGlow, Component, min, max, speed);

void ui_alphaGlow::Created() {
  if (!img) img = GetNode().Get<engine::Graphic>();
  color = img->GetColor();
}

void ui_alphaGlow::Frame() {
  // A full cycle takes 2 / speed seconds, so 1 second at speed 2.
  if (img) img->SetColor(color.WithAlpha(min + (max - min) * Triangle(Time::Now() * speed)));
}

DESCRIBE(ui_alphaGlow_image, Component, img);

DESCRIBE(ui_noticeIcon, Component);

void ui_noticeIcon::Created() {
  // Has to come first, since it sets `color` from the graphic.
  ui_alphaGlow::Created();
  color = engine::kWhite;
  min = 0;
  max = 0.4f;
}

DESCRIBE(ui_arrowIcon, Component, icon);

void ui_arrowIcon::Frame() {
  constexpr float SPEED = 2.5f, AMOUNT = 5;
  if (icon) Raise(*icon, raised, (Triangle(Time::UnscaledNow() * SPEED) - 0.5f) * AMOUNT);
}

DESCRIBE(ui_hop, Component);

void ui_hop::Frame() {
  constexpr float kPeriod = 3, kSeconds = 0.3f, kHeight = 4;
  const float t = static_cast<float>(std::fmod(Time::UnscaledNow(), kPeriod)) / kSeconds;
  // `t` counts in hops of 0.3 seconds: after 0.15 seconds it is 0.5 and the height is 4; from 1 on
  // the node stays down until the period ends.
  Raise(GetNode(), raised, t < 1 && !isResting ? 4 * t * (1 - t) * kHeight : 0);
}

DESCRIBE(ui_dot, ui_hop, quiet);

void ui_dot::Show(Node& dot, bool isShown, bool calls) {
  dot.SetActive(isShown);
  if (isShown) Ref(dot.Get<ui_dot>())->SetCalling(calls);
}

void ui_dot::SetCalling(bool calls) {
  constexpr float kQuietSize = 0.7f;
  if (isResting != calls) return;
  auto* picture = GetNode().Get<engine::Image>();
  // A dot starts out calling, so the sprite found at the first change is the red one.
  if (!red) red = picture->GetSprite();
  picture->SetSprite(calls ? red : quiet);
  GetNode().SetLocalScale(Vec3(calls ? 1 : kQuietSize));
  isResting = !calls;
}
