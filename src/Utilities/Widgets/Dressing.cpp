/*
 * Gives interface nodes press sounds, state colours and short arrival and departure animations. A
 * ui_entrance starts when its node is enabled and advances in LateFrame; a ui_exit starts a tween
 * when its node is disabled. The two meet in `lastDialog` and `lastDialogAt`: an exit with a `Dim`
 * below it records itself there, and entrances that start within 0.03 seconds read it to carry on
 * from the old picture. Both go by unscaled time.
 */
#include "Utilities/Widgets/Dressing.h"

#include <glm/geometric.hpp>

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/Control.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button_selectable.h"

using engine::Ease;
using engine::Eased;

namespace {

// An existing group is reused, so an entrance and an exit on one node write the same alpha.
engine::CanvasGroup& GroupOf(Node& node) {
  auto* group = node.Get<engine::CanvasGroup>();
  return group ? *group : node.Add<engine::CanvasGroup>();
}

// The dialog that left last, and when.
Ref<ui_exit> lastDialog;
double lastDialogAt = 0;

}  // namespace

REGISTER_CLASS(ui_pressSound);
void ui_pressSound::Describe(Class<ui_pressSound>& c) {
  c.Base<Component>();
  MEMBERS(sound, againOnRelease);
  c.Validate(&ui_pressSound::Problem);
}

std::string ui_pressSound::Problem() const { return engine::SoundClip::ProblemOfEffect(sound); }

void ui_pressSound::PointerDown(const engine::PointerEvent&) {
  if (const auto* button = GetNode().Get<ui_button>(); button && !button->interactable) return;
  if (const auto* control = GetNode().Get<engine::Control>(); control && !control->IsInteractable()) return;
  AppServices::Play_SFX(sound);
}

void ui_pressSound::PointerUp(const engine::PointerEvent& event) {
  if (againOnRelease) PointerDown(event);
}

DESCRIBE(ui_buttonInk, Component, disabled, selected);

void ui_buttonInk::Created() {
  graphic = GetNode().Get<engine::Graphic>();
  button = GetNode().GetAbove<ui_button>();
  selectable = dynamic_cast<ui_button_selectable*>(button.Get());
}

void ui_buttonInk::LateFrame() {
  if (!button || !graphic) return;
  State state = selectable && selectable->selected ? State::Selected : State::Normal;
  if (!button->IsLit()) state = State::Disabled;
  if (state == shown) return;
  // The colour is taken at the moment the state leaves Normal, so whatever code had set by then
  // comes back later. A state without a colour of its own uses it, too.
  if (std::exchange(shown, state) == State::Normal) normal = graphic->GetColor();
  graphic->SetColor(state == State::Normal ? normal
                                           : (state == State::Disabled ? disabled : selected).value_or(normal));
}

DESCRIBE(ui_entrance, Widget, motion, from, delay, delayPerSibling, Play);

void ui_entrance::Created() {
  if (motion != Motion::Pop) group = &GroupOf(GetNode());
}

void ui_entrance::Play() {
  // With a delay of 0.1 and 0.05 per sibling, the third sibling starts at -0.2 and stays at
  // progress 0 for 0.2 seconds.
  time = -(delay + delayPerSibling * static_cast<float>(GetNode().SiblingIndex()));
  const bool follows = ui_exit::HasJustLeft();
  firstAlpha = follows && motion == Motion::Window ? 0.5f : 0;
  // The old picture goes and this one is complete at once; a cross-fade would let the background
  // brighten in between.
  if (follows && motion == Motion::Dim) {
    ui_exit::TakeOver();
    time.reset();
  }
  ShowAt(time ? 0 : 1);
}

void ui_entrance::LateFrame() {
  constexpr float kSeconds[] = {0.22f, 0.15f, 0.15f, 0.2f, 0.3f};  // by Motion
  if (!time) return;
  *time += Time::UnscaledDelta();
  const float progress = engine::Clamp01(*time / kSeconds[static_cast<int>(motion)]);
  ShowAt(progress);
  if (progress == 1) time.reset();
}

void ui_entrance::Disabled() {
  // Hidden in mid-motion, the node is put into its end state, or it would keep a partial offset,
  // scale or alpha.
  if (std::exchange(time, std::nullopt)) ShowAt(1);
}

void ui_entrance::ShowAt(float progress) {
  constexpr float kPopPeak = 1.15f, kPopPeakAt = 0.6f;
  Node& node = GetNode();
  const bool isFade = motion == Motion::Fade || motion == Motion::Dim;
  // The motions that aren't fades are opaque after a third of the way, or after a sixth when they
  // begin at 0.5.
  if (group) group->alpha = engine::Clamp01(isFade ? progress : firstAlpha + progress * 3);
  if (motion == Motion::Window)
    node.SetLocalScale(Vec3(engine::LerpUnclamped(0.92f, 1.f, Eased(Ease::OutBack, progress))));
  if (motion == Motion::Pop) {
    const float settled = Eased(Ease::InOutSine, engine::InverseLerp(kPopPeakAt, 1, progress));
    // At progress 0.6 this gives 1.15, and at 1 it has settled at 1.
    node.SetLocalScale(Vec3(engine::Lerp(kPopPeak * Eased(Ease::OutQuad, progress / kPopPeakAt), 1.f, settled)));
  }
  if (motion == Motion::Slide) {
    const Vec2 shift = Vec2(from.x, -from.y) * (1 - Eased(Ease::OutQuart, progress));
    // A row or grid that has placed the node anew has taken the last shift back with that.
    const engine::RectTransform& rectangle = GetRectTransform();
    if (glm::distance(rectangle.AnchoredPosition(), leftAt) > 0.01f) shifted = {};
    // Only the change since the last shift is added: from -40 to -30 the node moves by 10.
    node.SetLocalPosition(node.LocalPosition() + Vec3(shift - std::exchange(shifted, shift), 0));
    leftAt = rectangle.AnchoredPosition();
  }
}

DESCRIBE(ui_exit, Widget, toBeRead);

void ui_exit::Created() { group = &GroupOf(GetNode()); }

void ui_exit::Enabled() {
  // If it is shown again while its picture still fades, alpha and panel sizes must be restored
  // first.
  Vanish();
  shownAt = Time::UnscaledNow();
}

void ui_exit::Disabled() {
  constexpr float kSeconds = 0.12f;
  // One that goes with all around it, or before it has been seen, leaves no picture.
  if (GetNode().IsActiveSelf() || (toBeRead == 0 && Time::UnscaledNow() - shownAt < kSeconds)) return;
  for (const ui_entrance* entrance : GetNode().GetAllBelow<ui_entrance>()) {
    if (entrance->motion == ui_entrance::Motion::Window) panels.emplace_back(&entrance->GetNode());
    if (entrance->motion == ui_entrance::Motion::Dim) lastDialog = this;
  }
  if (lastDialog.Get() == this) lastDialogAt = Time::UnscaledNow();
  // Also tells Vanish that End is still due.
  GetRectTransform().lingers = true;
  engine::Tween::Run(*this, kSeconds, [this](float progress) { ShowAt(progress); })
      .SetDelay(toBeRead)
      .IgnoreTimeScale()
      .OnComplete([this] { End(); });
}

bool ui_exit::HasJustLeft() {
  constexpr double kMoment = 0.03;
  return lastDialog && Time::UnscaledNow() - lastDialogAt < kMoment;
}

void ui_exit::TakeOver() { lastDialog->Vanish(); }

void ui_exit::Vanish() {
  engine::Tween::StopAll(*this);
  if (GetRectTransform().lingers) End();
}

void ui_exit::ShowAt(float progress) {
  group->alpha = 1 - progress;
  for (const Ref<Node>& panel : panels) {
    if (panel) panel->SetLocalScale(Vec3(engine::Lerp(1.f, 0.96f, progress)));
  }
}

void ui_exit::End() {
  GetRectTransform().lingers = false;
  // Restores the panels' scale, so it has to run before they are cleared.
  ShowAt(0);
  panels.clear();
}
