#include "Scenes/fight/tutorial/fight_tutorial_ui.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/tutorial/Motions.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Utilities/Screen/TutorialMask.h"
#include "Utilities/Widgets/ui_button.h"

using engine::RectTransform;

namespace {

constexpr float kBubbleMargin = 16;

// From an area's middle, as a share of its height: a place is pointed at on its ground, and somebody at their middle.
float FingerAbove(const Rect& area) {
  constexpr float kBelowFeet = 0.5f;
  const float ground = fight_manager::ins->ground_y() - kBelowFeet;
  return area.y < ground ? (ground - area.Center().y) / area.height : 0;
}

// It then stands on the middle of the button's lower edge.
void CoverSkillButton(RectTransform& placed, std::string_view casterName) {
  const auto* button = fight_manager::ins->input->ui_activeskills->GetCasterSkillBtn(casterName);
  if (!button) return;
  const Vec2 size = RectTransform::Of(button->GetNode()).Size();
  placed.SetPivot({0.5f, 0});
  placed.GetNode().SetWorldPosition(button->GetNode().WorldPosition());
  placed.SetAnchoredPosition(placed.AnchoredPosition() - Vec2(0, size.y / 2));
  placed.SetSizeDelta(size);
}

}  // namespace

void Prompt::Hide() const {
  for (Node* node : {decoy, balloon, finger}) node->SetActive(false);
}

DESCRIBE(fight_tutorial_ui, Widget, tutorialMask);

void fight_tutorial_ui::ShowMask(bool shown) { tutorialMask->GetNode().SetActive(shown); }

Routine fight_tutorial_ui::IE_FadeTutoMaskColor(float lerpTime) {
  co_await StartRoutine(KervoFightTutorialAnimTool::FadeTutorialMaskColor(tutorialMask.Get(), lerpTime));
}

void fight_tutorial_ui::Frame() {
  const Vec2 size = GetRectTransform().Size(), before = std::exchange(laidOutFor, size);
  if (before == size || before == Vec2(0)) return;
  RectTransform::LayOutNow();
  OnScreenReshaped();
}

void fight_tutorial_ui::SetMaskOverField(const Rect& worldRect) {
  RectTransform& hole = tutorialMask->img_center->GetRectTransform();
  hole.SetPivot({0.5f, 0});
  fight_manager::SetRTToWorldRect(hole, worldRect);
}

void fight_tutorial_ui::SetTutorialMaskPosToSkillBtn(std::string_view casterName) {
  CoverSkillButton(tutorialMask->img_center->GetRectTransform(), casterName);
}

void fight_tutorial_ui::PlaceOverField(const Prompt& prompt, const Rect& worldRect, Side balloonSide) {
  RectTransform& decoy = RectTransform::Of(*prompt.decoy);
  fight_manager::SetRTToWorldRect(decoy, worldRect);
  PlaceBalloon(*prompt.balloon, decoy, balloonSide);
  prompt.finger->SetLocalPosition(prompt.decoy->LocalPosition() + Vec3(0, FingerAbove(worldRect) * decoy.Size().y, 0));
}

void fight_tutorial_ui::PlaceOverSkillButton(const Prompt& prompt, std::string_view casterName) {
  RectTransform& decoy = RectTransform::Of(*prompt.decoy);
  CoverSkillButton(decoy, casterName);
  PlaceBalloon(*prompt.balloon, decoy, Side::Above);
  prompt.finger->SetLocalPosition(prompt.decoy->LocalPosition() + Vec3(0, decoy.Size().y / 2, 0));
}

void fight_tutorial_ui::PlaceBalloon(Node& balloon, const RectTransform& pivot, Side side) {
  RectTransform& point = RectTransform::Of(balloon);
  if (side == Side::Left) fight_manager::SetUILeftOfPivot(point, pivot);
  if (side == Side::Right) fight_manager::SetUIRightOfPivot(point, pivot);
  if (side == Side::Above) fight_manager::SetUIUpperOfPivot(point, pivot);
  KeepOnScreen(balloon);
}

// What it speaks of may stand at the screen's very edge.
void fight_tutorial_ui::KeepOnScreen(Node& balloon) {
  const Rect bubble = RectTransform::Of(*balloon.Children().front()).AreaInParent();
  const Rect screen = GetRectTransform().LocalRect();
  const Vec2 least = screen.Min() - bubble.Min() + kBubbleMargin, most = screen.Max() - bubble.Max() - kBubbleMargin;
  const Vec3 at = balloon.LocalPosition();
  balloon.SetLocalPosition(
      {std::min(std::max(at.x, least.x), most.x), std::min(std::max(at.y, least.y), most.y), at.z});
}

DESCRIBE(AimedSkillInterface, fight_tutorial_ui, skillClickBtn, skillCastBtn, skillClickTextBalloon, skillClickFinger,
         skillCastTextBalloon, skillCastFinger, castTargetRect);

Prompt AimedSkillInterface::ClickPrompt() const {
  return {&skillClickBtn->GetNode(), skillClickTextBalloon.Get(), skillClickFinger.Get()};
}

Prompt AimedSkillInterface::CastPrompt() const {
  return {&skillCastBtn->GetNode(), skillCastTextBalloon.Get(), skillCastFinger.Get()};
}

void AimedSkillInterface::InitializeUIs() {
  isMaskOnCastArea = false;
  LayOut();
}

void AimedSkillInterface::OnScreenReshaped() {
  LayOut();
  if (isMaskOnCastArea) SetTutorialMaskPosToSkillCastArea();
}

void AimedSkillInterface::LayOut() {
  PlaceOverSkillButton(ClickPrompt(), casterName);
  SetTutorialMaskPosToSkillBtn(casterName);
  PlaceOverField(CastPrompt(), castTargetRect, castBalloonSide);
}

void AimedSkillInterface::SetTutorialMaskPosToSkillCastArea() {
  isMaskOnCastArea = true;
  SetMaskOverField(castTargetRect);
}
