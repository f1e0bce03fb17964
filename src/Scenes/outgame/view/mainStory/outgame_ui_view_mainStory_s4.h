/*
 * Declares the fourth season's map, its two groups and the markers in them. The map holds the
 * chosen mode and switches the groups on and off; a group fills its markers when it is enabled; a
 * marker draws one row and opens its window. Story and challenge have separate marker types
 * because their rows come from different tables.
 */
#pragma once

#include <optional>
#include <vector>

#include "Data/Rows.h"
#include "Scenes/outgame/view/mainStory/StageGauge.h"
#include "Scenes/outgame/view/view_data.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_mainStory_s4_group_challenge;
class outgame_ui_view_mainStory_s4_group_challenge_stage;
class outgame_ui_view_mainStory_s4_group_story;
class outgame_ui_view_mainStory_s4_group_story_stage;
namespace engine {
class Text;
}

// The fourth season's sea, drawn twice: for the story, and for the challenge that comes after it.
class outgame_ui_view_mainStory_s4 : public Component, public IPrefabInitializable {
 public:
  using MapState = outgame_ui_view_mainStory_s4_MapState;

  static void Describe(Class<outgame_ui_view_mainStory_s4>& c);

  // A MapState. Nothing keeps the map that was shown; anything else forgets it.
  void Initialize(const Value& value) override;
  // Applies currentState to the groups and the mode objects, choosing a state first if there is
  // none. Whoever changes currentState must call this for the change to be seen.
  void Set_MapState();
  void OnClick_Try_Goto_Story() { Goto(MapState::story); }
  void OnClick_Try_Goto_Challenge() { Goto(MapState::challenge); }

  // Empty means that no map has been chosen yet, or that the choice was forgotten. After
  // Set_MapState it holds a value.
  std::optional<MapState> currentState;
  Ref<outgame_ui_view_mainStory_s4_group_story> group_story;
  Ref<outgame_ui_view_mainStory_s4_group_challenge> group_challenge;
  Ref<Node> obj_mode_story, obj_mode_challenge;
  Ref<Node> tutorial_map, tutorial_firstStage, tutorial_mode;

 private:
  void Goto(MapState state);
};

// Both groups draw whenever they are shown. Their markers and objects stand in the order of the rows.
class outgame_ui_view_mainStory_s4_group_story : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s4_group_story>& c);
  void Enabled() override;

  // Entry i belongs to row i of the table, and so does objectList[i]. Moving an entry in the
  // prefab gives it another stage.
  std::vector<Ref<outgame_ui_view_mainStory_s4_group_story_stage>> stageList;
  std::vector<Ref<Node>> objectList;
};

class outgame_ui_view_mainStory_s4_group_challenge : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s4_group_challenge>& c);
  void Enabled() override;

  std::vector<Ref<outgame_ui_view_mainStory_s4_group_challenge_stage>> stageList;
  // Shown or hidden together with the markers, by the one unlock condition and not row by row.
  std::vector<Ref<Node>> objectList;
  // Shown in place of the markers and objects while the challenge is closed, with text_unlockInfo
  // telling what opens it.
  Ref<Node> obj_Locked;
  Ref<engine::Text> text_unlockInfo;
};

class outgame_ui_view_mainStory_s4_group_story_stage : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s4_group_story_stage>& c);

  void Initialize(const data_s4_element* targetData);
  void OnClick();

  Ref<Node> fx_open;
  StageGauge gauge;
  // Null until Initialize, and not owned. OnClick checks it before use.
  const data_s4_element* myData = nullptr;
};

class outgame_ui_view_mainStory_s4_group_challenge_stage : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s4_group_challenge_stage>& c);

  void Initialize(const data_s4Challenge_element* targetData);
  void OnClick();

  Ref<Node> img_glow;
  StageGauge gauge;
  const data_s4Challenge_element* myData = nullptr;
};
