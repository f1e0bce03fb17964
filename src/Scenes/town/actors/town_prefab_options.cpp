#include "Scenes/town/actors/town_prefab_options.h"

#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/HitTest.h"
#include "Engine/Ui/Canvas.h"
#include "Scenes/town/town.h"

REGISTER_CLASS(town_prefab_options_button);

void town_prefab_options_button::Describe(Class<town_prefab_options_button>& c) {
  c.Base<ui_button>();
  MEMBERS(useCustomAnimationCurve, _scaleAnimCurve, _moveAnimCurve, isVisible, animTime);
}

const engine::Curve& town_prefab_options_button::DefaultScaleCurve() {
  static const engine::Curve curve{{{0, 0, 0, 0}, {1, 1, -1.408962f, -1.408962f}}};
  return curve;
}

const engine::Curve& town_prefab_options_button::DefaultMoveCurve() {
  static const engine::Curve curve{{{0, 0, 0, 0}, {0.6538296f, 0.8682384f, 1.334477f, 1.334477f}, {1, 1, 0, 0}}};
  return curve;
}

void town_prefab_options_button::Initialize(const Event<int>& onClickOptionItem, int index) {
  OnClick.Clear();
  OnClick.Add(this, &town_prefab_options_button::OnClickOption);
  onClickOptionItemEvent = &onClickOptionItem;
  optionIndex = index;
  state = State::Hidden;
  animTimeCounter = 0;
}

void town_prefab_options_button::Show() {
  constexpr float kRadius = 1.5f;
  const float angle = (90 - 45 * static_cast<float>(optionIndex)) * engine::kDegToRad;
  moveTo = Vec2(std::cos(angle), std::sin(angle)) * kRadius;
  GetNode().SetActive(true);
  state = State::Showing;
  DoAnimation();
}

void town_prefab_options_button::Hide() {
  state = State::Hiding;
  DoAnimation();
}

void town_prefab_options_button::LateFrame() {
  ui_button::LateFrame();
  if (state != State::Showing && state != State::Hiding) return;

  const bool isShowing = state == State::Showing;
  if (!DoAnimation()) {
    animTimeCounter += isShowing ? Time::Delta() : -Time::Delta();
    return;
  }
  state = isShowing ? State::Shown : State::Hidden;
  animTimeCounter = isShowing ? animTime : 0;
  GetNode().SetActive(isShowing);
}

bool town_prefab_options_button::DoAnimation() {
  const float t = engine::Clamp01(animTimeCounter / animTime);
  const engine::Curve& move = useCustomAnimationCurve ? _moveAnimCurve : DefaultMoveCurve();
  const engine::Curve& scale = useCustomAnimationCurve ? _scaleAnimCurve : DefaultScaleCurve();
  GetRectTransform().SetAnchoredPosition(moveTo * move.Evaluate(t));
  GetNode().SetLocalScale(Vec3(scale.Evaluate(t)));
  return IsShowingOrShown() ? t >= 1 : t <= 0;
}

void town_prefab_options_button::OnClickOption() {
  if (IsShowingOrShown()) onClickOptionItemEvent->Invoke(optionIndex);
}

DESCRIBE(town_prefab_options, Component, optionsCanvas, onClickOptionItem, onOptionsShow, onOptionsHide);

void town_prefab_options::Initialize(town& townRoot) {
  root = &townRoot;
  OnBackgroundChanged();
  isShowing = false;

  buttons.clear();
  for (auto* button : GetNode().GetAllBelow<town_prefab_options_button>(Inactive::Include)) {
    button->Initialize(onClickOptionItem, static_cast<int>(buttons.size()));
    button->GetNode().SetActive(false);
    buttons.emplace_back(button);
  }
  if (buttons.empty()) return LogError("No options button found!");

  root->OnModeChanged.action.AddOnce(this, &town_prefab_options::OnModeChanged);
  root->background->OnBackgroundChanged.action.AddOnce(this, &town_prefab_options::OnBackgroundChanged);
  OnModeChanged();
}

void town_prefab_options::OnModeChanged() {
  HideOptions();
  GetNode().Get<engine::TouchBox>()->SetEnabled(root->mode() == town::Mode::idle);
}

void town_prefab_options::OnBackgroundChanged() { optionsCanvas->camera = root->cam()->cam; }

void town_prefab_options::PointerClick(const engine::PointerEvent& event) {
  if (event.pressedHit.Get() == &GetNode()) isShowing ? HideOptions() : ShowOptions();
}

void town_prefab_options::ShowOptions() {
  isShowing = true;
  for (const auto& button : buttons) {
    if (button->isVisible) button->Show();
  }
  onOptionsShow.Invoke();
}

void town_prefab_options::HideOptions() {
  isShowing = false;
  for (const auto& button : buttons) button->Hide();
  onOptionsHide.Invoke();
}

void town_prefab_options::SetOptionItemIsVisible(int optionIndex, bool isVisible) {
  buttons.at(optionIndex)->isVisible = isVisible;
}

void town_prefab_options::SetOptionInteractible(int optionIndex, bool isInteractible) {
  if (optionIndex < 0 || optionIndex >= std::ssize(buttons)) return LogError("Wrong option index!");
  buttons[optionIndex]->interactable = isInteractible;
}

void town_prefab_options::ShowOptionItem(int optionIndex, bool withAnim) {
  town_prefab_options_button& button = *buttons.at(optionIndex);
  if (!button.isVisible) return LogError("Cannot show invisble Item!");
  withAnim ? button.Show() : button.GetNode().SetActive(true);
}

void town_prefab_options::HideOptionItem(int optionIndex, bool withAnim) {
  town_prefab_options_button& button = *buttons.at(optionIndex);
  withAnim ? button.Hide() : button.GetNode().SetActive(false);
}
