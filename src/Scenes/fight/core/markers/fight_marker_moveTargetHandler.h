#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class fight_actor;
class fight_marker_moveTarget_prefab;

// Shows the party's orders on the ground: one marker for a tapped place, and for each hero one while a line is being
// dragged and one once it is let go. All are made at the fight's start.
class fight_marker_moveTargetHandler : public Component {
 public:
  struct HeroMarker {
    Ref<const fight_actor> hero;
    Ref<fight_marker_moveTarget_prefab> marker;
  };
  using MarkerDict = std::vector<HeroMarker>;

  static void Describe(Class<fight_marker_moveTargetHandler>& c);
  static void ShowDictCharacter(const MarkerDict& map, const fight_actor* hero, Vec2 targetPos);

  void Initialize();
  void LateFrame() override;
  void OnTapped(Vec2 tappedPos);
  void OnDrag(Vec2 from, Vec2 to);
  void OnDragEnd(Vec2 from, Vec2 to);
  void OnDragCancelled() { SetActiveDragPreviewMarkers(false); }

  void SetActiveTappedMoveTarget(bool active);
  void SetActiveDragPreviewMarkers(bool active);
  void SetActiveDragConfirmedMarkers(bool active);
  void HideAll();
  void HideTapped() { SetActiveTappedMoveTarget(false); }
  void HideCharacter(const fight_actor* hero);
  void ShowPreviewCharacter(const fight_actor* hero, Vec2 pos) { ShowDictCharacter(dragPreviewDict, hero, pos); }
  void ShowCharacter(const fight_actor* hero, Vec2 pos) { ShowDictCharacter(dragConfirmedDict, hero, pos); }

 private:
  Ref<fight_marker_moveTarget_prefab> tappedTarget;
  const Template* dragPreviewPrefab = nullptr;
  const Template* dragConfirmedPrefab = nullptr;
  MarkerDict dragConfirmedDict, dragPreviewDict;
};
