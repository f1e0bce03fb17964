#include "Utilities/Screen/TutorialMask.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"

DESCRIBE(TutorialMask, Widget, img_center, img_up, img_down, img_left, img_right, color);

void TutorialMask::LateFrame() {
  const Vec2 whole = GetRectTransform().Size();
  const engine::RectTransform& hole = img_center->GetRectTransform();
  posMin = whole * hole.AnchorMin() + hole.AnchoredPosition() - hole.Size() * hole.Pivot();
  posMax = posMin + hole.Size();

  const auto cover = [this](engine::Image& panel, Vec2 low, Vec2 high) {
    engine::RectTransform& rectangle = panel.GetRectTransform();
    rectangle.SetAnchors(Vec2(0), Vec2(0));
    rectangle.SetPivot(Vec2(0));
    rectangle.SetOffsets(low, high);
    panel.SetColor(color);
  };
  cover(*img_up, {0, posMax.y}, whole);
  cover(*img_down, {0, 0}, {whole.x, posMin.y});
  cover(*img_left, {0, posMin.y}, {posMin.x, posMax.y});
  cover(*img_right, {posMax.x, posMin.y}, {whole.x, posMax.y});
  img_center->SetColor(color);
}
