#pragma once

#include <string>
#include <vector>

#include "Data/Rows.h"
#include "Scenes/outgame/view/view_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_mainStory_epilogue;
class outgame_ui_view_mainStory_epilogue_stageElement_focusobject;
class ui_button;
class ui_monsterCombatPower;
namespace engine {
class ClipPlayer;
class Image;
}  // namespace engine

// A marker on the epilogue's map. It keeps to its mark on the paper, which is made where the marker stands at first.
class outgame_ui_view_mainStory_epilogue_stageElement : public Observer_MultiRefresher {
 public:
  using StageType = outgame_ui_view_mainStory_epilogue_stageElement_StageType;

  static void Describe(Class<outgame_ui_view_mainStory_epilogue_stageElement>& c);

  virtual StageType stageType() const = 0;
  // Whenever the map opens.
  virtual void Initialize() = 0;
  virtual void OnClick() = 0;
  virtual void OnFocused();

  void Created() override;
  void LateFrame() override;

  std::string targetCode;  // what it stands for
  Ref<ui_button> button;
  Ref<Node> targetPosition;
  std::vector<Ref<Node>> related_BG_objects;  // they come and go with it
  Ref<outgame_ui_view_mainStory_epilogue_stageElement_focusobject> focusObject;
  bool isVisible = false;

 protected:
  void Set_refreshers() override {}
  void OnChanged() override {}
  void Set_Visible(bool visible);
  // What a window is told to come back to.
  outgame_ui_view_mainStory_epilogue_InitData MyInitData() const { return {stageType(), targetCode}; }

  Ref<outgame_ui_view_mainStory_epilogue> root;

 private:
  void KeepToMark();

  bool targetPosNullWarned = false;
};

// A stand on the high street, with all its difficulties.
class outgame_ui_view_mainStory_epilogue_stageElement_main : public outgame_ui_view_mainStory_epilogue_stageElement {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_stageElement_main>& c);

  StageType stageType() const override { return StageType::main; }
  void Initialize() override;
  void OnClick() override;

  const data_epilogueMain_element* stageElement = nullptr;
  Ref<Node> obj_progress_zero, obj_progress_fill;
  Ref<engine::Image> img_progress_fill;
  Ref<ui_monsterCombatPower> monsterCP;
};

// One difficulty of a side street.
class outgame_ui_view_mainStory_epilogue_stageElement_sub : public outgame_ui_view_mainStory_epilogue_stageElement {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_stageElement_sub>& c);

  StageType stageType() const override { return StageType::sub; }
  void Initialize() override;
  void OnClick() override;

  Ref<Node> normal, clear, notice;
  Ref<ui_monsterCombatPower> monsterCP;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  const data_epilogueSub_element* stageElement();

  const data_epilogueSub_element* _stageElement = nullptr;
};

// Where the road goes on, one day.
class outgame_ui_view_mainStory_epilogue_stageElement_next : public outgame_ui_view_mainStory_epilogue_stageElement {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_stageElement_next>& c);

  StageType stageType() const override { return StageType::next; }
  void Initialize() override;
  void OnClick() override;
};

// Points at a marker that the map has just moved to, until its clip is over.
class outgame_ui_view_mainStory_epilogue_stageElement_focusobject : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_epilogue_stageElement_focusobject>& c);

  void Play();
  void LateFrame() override;

  Ref<engine::ClipPlayer> focusAnim;
};
