#pragma once

#include <string_view>
#include <vector>

#include "Data/Rows.h"
#include "Engine/Input/Pointer.h"
#include "Scenes/outgame/view/view_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_mainStory_epilogue_dragHandler;
class outgame_ui_view_mainStory_epilogue_stageElement;
class ui_button;
namespace engine {
class RectTransform;
}

// The epilogue's map, the fair: a paper larger than the frame that shows it. A finger moves a pin, the paper glides
// after it, and the pin is kept where there is something to see. To show a marker is to put the pin at the mirror of
// its place.
class outgame_ui_view_mainStory_epilogue : public Component, public IPrefabInitializable {
 public:
  using InitData = outgame_ui_view_mainStory_epilogue_InitData;
  using StageElement = outgame_ui_view_mainStory_epilogue_stageElement;
  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<outgame_ui_view_mainStory_epilogue>& c);

  // An InitData shows its marker. Without one the map is where the player left it; at first, at the stage to play next.
  void Initialize(const Value& value) override;
  void OnClick_SilverDragonContract();

  StageElement* Get_StageElement(const InitData& initData);
  StageElement* Get_StageElement_Recommended();
  void SetDragPinPos(StageElement* element);
  void SetDragPinPos(const data_epilogueMain_element& row);
  void SetDragPinPos(const data_epilogueSub_element& row);
  void SetDragPinPos(const Node& mark);

  void RefreshDragBoundSize();
  void SnapDragPinPosInsideBound();
  void PaperFollowDragPinPos();

  void LateFrame() override;

  Ref<Node> parent_stage, defaultDragPinPos, stagePositionHolder;
  Ref<engine::RectTransform> pivot_paper, dragBound, dragBoundDebug, mask;
  Ref<outgame_ui_view_mainStory_epilogue_dragHandler> dragHandler;
  Ref<ui_button> silverDragonContractButton;
  Ref<Node> tutorial_map, tutorial_firstStage, tutorial_firstSubStage, tutorial_shortcut,
      tutorial_silverDragonContractButton;
  Ref<Node> overlayBeforeSubstoryUnlock, overlayAfterSubstoryUnlock;

 private:
  const std::vector<StageElement*>& stageElements();

  std::vector<StageElement*> _stageElements;
  bool paperPosInitialized = false;
  Vec2 boundedFor{};
};

// Moves the pin with the finger.
class outgame_ui_view_mainStory_epilogue_dragHandler : public Component, public engine::DragListener {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_dragHandler>& c);

  void PointerDragBegin(const engine::PointerEvent& event) override { posBefore = event.position; }
  void PointerDrag(const engine::PointerEvent& event) override;

  Ref<Node> dragPin;

 private:
  Vec2 posBefore{};
};

// For developers: a rectangle that shows where the pin may go.
class outgame_ui_view_mainStory_epilogue_dragBoundDebug : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_dragBoundDebug>& c);

  void LateFrame() override;

  Ref<engine::RectTransform> dragBound, dragBoundDebug;
};

// Jumps to the stage to play next, on the high street and on each of the three side streets.
class outgame_ui_view_mainStory_epilogue_overlayShortcut : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_overlayShortcut>& c);

  void OnShortcutMainClicked();
  void OnShortcutSubClicked(std::string_view stageId);

  Ref<outgame_ui_view_mainStory_epilogue> root;
  Ref<ui_button> mainButton, sub_01, sub_02, sub_03;
  Ref<Node> sub_01_notice, sub_02_notice, sub_03_notice;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};
