#include "Utilities/Screen/ScreenMovers.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/LayoutGroup.h"
#include "Utilities/Screen/ScreenManager.h"

namespace {

constexpr float kPlainMargin = 15;
constexpr float kBottomGap = 3;

bool IsWide() { return ScreenManager::Get_isLongerThen16_9(); }
float NotchMargin() { return ScreenManager::Get_iOS_HasNotch() ? ScreenManager::UI_IOS_NOTCH_MARGIN : 0; }
float IndicatorHeight() {
  return ScreenManager::Get_iOS_HasHomeIndicator() ? ScreenManager::UI_IOS_HOMEINDICATOR_HEIGHT : 0;
}
float SideMargin() { return std::max(NotchMargin(), kPlainMargin); }
float BottomMargin() { return std::max(IndicatorHeight(), kPlainMargin); }

void SetX(engine::RectTransform& element, float x) { element.SetAnchoredPosition({x, element.AnchoredPosition().y}); }
void SetY(engine::RectTransform& element, float y) { element.SetAnchoredPosition({element.AnchoredPosition().x, y}); }
engine::Camera& CameraOn(const Node& node) { return *Ref(node.Get<engine::Camera>()); }

}  // namespace

void ScreenMover::Describe(Class<ScreenMover>& c) { c.Base<Observer>(); }
Refresher* ScreenMover::refresher() { return &ScreenManager::OnScreenStateChanged; }
engine::RectTransform& ScreenMover::Own() const { return engine::RectTransform::Of(GetNode()); }

DESCRIBE(ScreenManager_UI_TopBar, ScreenMover);

void ScreenManager_UI_TopBar::OnChanged() {
  auto* layout = GetNode().Get<engine::LayoutGroup>();
  if (!layout) return LogError(GetNode().Path(), ": there is no layout to pad");
  layout->SetPadding({SideMargin(), layout->Padding().top, SideMargin(), layout->Padding().bottom});
  engine::RectTransform::LayOutNow();
}

DESCRIBE(ScreenManager_UI_LeftNotchMover, ScreenMover);

void ScreenManager_UI_LeftNotchMover::OnChanged() { SetX(Own(), NotchMargin()); }

DESCRIBE(ScreenManager_UI_RightNotchMover, ScreenMover);

void ScreenManager_UI_RightNotchMover::OnChanged() { SetX(Own(), -NotchMargin()); }

DESCRIBE(ScreenManager_UI_BottomFood, ScreenMover);

void ScreenManager_UI_BottomFood::OnChanged() { SetY(Own(), IndicatorHeight() + kBottomGap); }

DESCRIBE(ScreenManager_UI_BottomFight, ScreenMover);

void ScreenManager_UI_BottomFight::OnChanged() {
  if (!writtenY) writtenY = Own().AnchoredPosition().y;
  SetY(Own(), IsWide() ? IndicatorHeight() + kBottomGap : *writtenY);
}

DESCRIBE(ScreenManager_UI_BottomRightFight, ScreenMover, bottomRight);

void ScreenManager_UI_BottomRightFight::OnChanged() {
  SetX(*bottomRight, -SideMargin());
  if (!ScreenManager::Get_iOS_HasHomeIndicator() || IsWide()) SetY(*bottomRight, BottomMargin());
}

DESCRIBE(ScreenManager_UI_HomeBottomNotchMover, ScreenMover, bottomLeft, bottomRight, bottomRightUpper);

void ScreenManager_UI_HomeBottomNotchMover::OnChanged() {
  constexpr float kUpperRow = 110;
  bottomLeft->SetAnchoredPosition({SideMargin(), BottomMargin()});
  bottomRight->SetAnchoredPosition({-SideMargin(), BottomMargin()});
  bottomRightUpper->SetAnchoredPosition({-SideMargin(), BottomMargin() + kUpperRow});
}

DESCRIBE(ScreenManager_UI_ViewHorizontalFit, ScreenMover, spacing_left, spacing_right);

void ScreenManager_UI_ViewHorizontalFit::OnChanged() {
  engine::RectTransform& own = Own();
  if (!writtenEdges) writtenEdges = Vec2(own.OffsetMin().x, own.OffsetMax().x);
  const Vec2 edges = IsWide() ? Vec2(spacing_left + NotchMargin(), -(spacing_right + NotchMargin())) : *writtenEdges;
  own.SetOffsets({edges[0], own.OffsetMin().y}, {edges[1], own.OffsetMax().y});
}

DESCRIBE(ScreenManager_Cam_Login, ScreenMover, defaultCamSize);

void ScreenManager_Cam_Login::OnChanged() {
  CameraOn(GetNode()).orthographicSize =
      IsWide() ? 16 / (ScreenManager::Aspect() * 9) * defaultCamSize : defaultCamSize;
}

DESCRIBE(ScreenManager_Cam_Fishing, ScreenMover, pos_min, pos_max);

void ScreenManager_Cam_Fishing::OnChanged() {
  const float t = IsWide() ? (ScreenManager::Aspect() * 9 - 16) / 5 : 0;
  GetNode().SetLocalPosition(engine::LerpUnclamped(pos_min, pos_max, t));
}

void RatioChanger::Enabled() {
  ScreenManager::OnScreenStateChanged.AddListener(this, &RatioChanger::Apply);
  Apply();
}

void RatioChanger::Disabled() { ScreenManager::OnScreenStateChanged.RemoveListener(this, &RatioChanger::Apply); }

DESCRIBE(Camera_RatioChanger, Component);

void Camera_RatioChanger::Apply() {
  const Vec2 size = ScreenManager::NativeSize();
  const float width = IsWide() ? size.y * 16 / 9 / size.x : 1;
  const float height = ScreenManager::Aspect() < ScreenManager::target_ratio ? size.x * 9 / 16 / size.y : 1;
  CameraOn(GetNode()).viewport = {(1 - width) / 2, (1 - height) / 2, width, height};
}

DESCRIBE(UI_RatioChanger, Component);

void UI_RatioChanger::Apply() { Ref(GetNode().Get<engine::CanvasScaler>())->SetMatchWidthOrHeight(IsWide() ? 1 : 0); }

DESCRIBE(ScreenManager_UI_CenterPivotChecker, Component);

void ScreenManager_UI_CenterPivotChecker::LateFrame() {
  const float food = bottomBar && bottomBar->IsActiveSelf() ? ScreenManager::UI_BOTTOMFOOD_HEIGHT : 0;
  SetY(engine::RectTransform::Of(GetNode()), (IndicatorHeight() + food - ScreenManager::UI_TOP_HEIGHT) * 0.5f);
}
