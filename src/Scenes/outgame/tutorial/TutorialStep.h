#pragma once

#include <functional>

#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class RectTransform;
class ScrollView;
}  // namespace engine

// What a scene of a tutorial lights.
struct TutorialTarget {
  TutorialTarget Shrunk(float factor) && { return {std::move(find), factor, snapsScroll}; }
  // For an entry of the dungeon list, which is then kept scrolled to it.
  TutorialTarget Snapping() && { return {std::move(find), sizeFactor, true}; }

  std::function<Node*()> find;  // answers none while that screen is not shown
  float sizeFactor = 1;
  bool snapsScroll = false;
};

// Keeps the mask centre of one scene fitted round its target, wherever that moves.
class TutorialStep : public Observer {
 public:
  static void Describe(Class<TutorialStep>& c);

  // Looked for until it is found, and then kept.
  engine::RectTransform* targetRect();
  void SnapScrollToTargetRect(const engine::RectTransform& entry);

  Refresher* refresher() override;
  void Frame() override { OnChanged(); }
  void LateFrame() override;

  Ref<engine::RectTransform> tutorialMaskCenter;
  TutorialTarget target;

 protected:
  void OnChanged() override;

 private:
  Ref<engine::RectTransform> _targetRect;
  Ref<engine::ScrollView> _scrollRect;
};
