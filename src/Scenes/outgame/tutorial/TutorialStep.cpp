/*
 * Fits the mask centre of a scene round its target, on change notices and on each frame.
 * `targetRect` looks the target up and keeps it; until it is found, the mask centre stays as it
 * was.
 */
#include "Scenes/outgame/tutorial/TutorialStep.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "Utilities/Screen/ScreenManager.h"

DESCRIBE(TutorialStep, Observer, tutorialMaskCenter);

Refresher* TutorialStep::refresher() { return &ScreenManager::OnScreenStateChanged; }

engine::RectTransform* TutorialStep::targetRect() {
  if (_targetRect || !target.find) return _targetRect;
  if (Node* found = target.find()) _targetRect = &engine::RectTransform::Of(*found);
  return _targetRect;
}

void TutorialStep::OnChanged() {
  const engine::RectTransform* lit = targetRect();
  if (!lit) return;
  const Vec2 size = lit->Size() * target.sizeFactor + outgame_ui_tutorial::TUTORIAL_MASK_MARGIN_VECTOR2;
  tutorialMaskCenter->SetSize(size);
  // Both nodes share one world position, so the pivot is shifted to make their centres meet. A
  // target 100 wide with pivot 0 gets a mask of 120 and pivot 0.083, which leaves 10 units on
  // either side.
  tutorialMaskCenter->SetPivot((lit->Pivot() - 0.5f) * lit->Size() / size + 0.5f);
  tutorialMaskCenter->GetNode().SetWorldPosition(lit->GetNode().WorldPosition());
}

void TutorialStep::LateFrame() {
  Observer::LateFrame();
  if (target.snapsScroll && targetRect()) SnapScrollToTargetRect(*_targetRect);
}

void TutorialStep::SnapScrollToTargetRect(const engine::RectTransform& entry) {
  if (!_scrollRect) {
    const auto* list = outgame::Ui().view->GetNode().GetBelow<outgame_ui_view_dungeonList>();
    if (!list) return;
    _scrollRect = list->tutorial_scrollRect;
  }
  const engine::RectTransform& content = *_scrollRect->content;
  const float viewWidth = _scrollRect->Viewport().Size().x, beyond = content.Size().x - viewWidth;
  const float x = entry.BoundsIn(content.GetNode()).Center().x - content.LocalRect().x;
  // An entry in the first half view needs no scrolling. With a view of 800 and content of 2000, an
  // entry at 1000 gives (1000 - 400) / 1200 = 0.5.
  if (x < viewWidth / 2 || beyond <= 0) return;
  _scrollRect->SetNormalizedPosition(0, engine::Clamp01((x - viewWidth / 2) / beyond));
}
