/*
 * Declares the map and its markers. MapMarker wraps an observer base and adds one behaviour,
 * coming forward on a press, so the marker classes differ only in what they watch, draw and open.
 * Each marker names its sources in Set_refreshers and draws itself in OnChanged. The public Refs
 * are its parts, and the private pointers hold what it has looked up.
 */
#pragma once

#include <vector>

#include "Data/Rows.h"
#include "Engine/Input/Pointer.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_mainStory_s1_stage;
namespace user_element {
class OneTimeStage;
class Stage;
}  // namespace user_element
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// The first season's map, the Long Table. Each marker belongs to the row that has its node's name.
class outgame_ui_view_mainStory_s1 : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s1>& c);

  void Initialize(const Value& value) override;
  void OnClick_show_debug();

  void Created() override;

  Ref<Node> stages_parent;
  Ref<engine::RectTransform> tutorial_stage_000;

 private:
  std::vector<Ref<outgame_ui_view_mainStory_s1_stage>> _stages;
};

// A marker that is pressed comes to the front of its neighbours.
template <class Base>
class MapMarker : public Base, public engine::PressListener {
 public:
  void PointerDown(const engine::PointerEvent&) override {
    Node& node = this->GetNode();
    // Children() counts the marker itself, so the last place is the count less one: among 8
    // children it moves to 7. This changes the order of the parent's children, so nothing may take
    // a marker's place among them as fixed.
    node.SetSiblingIndex(static_cast<int>(node.Parent()->Children().size()) - 1);
  }
};

class outgame_ui_view_mainStory_s1_stage : public MapMarker<Observer_MultiRefresher_PrefabElement<data_stage_element>> {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s1_stage>& c);

  // The node's name is the key to the row. Renaming the node ties the marker to another stage.
  const std::string& stageCode() const { return GetNode().Name(); }
  void OnClick();

  Ref<Node> obj_locked, obj_open, obj_notice, obj_namePlate, obj_combatPower, obj_nextFloorLocked;
  Ref<engine::Image> img_icon, img_combatPower, img_place;
  std::vector<Ref<engine::Image>> img_guests;  // its boss at the table, and the shadows of one who is still to come
  Ref<engine::Text> text_stageFloor, text_unlockStageFloor, text_combatPower;
  // Starts closed, before the first drawing has looked at the player's progress.
  bool isOpen = false;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  // Not owned. It is null at first, so it has to be set before anything reads through it.
  user_element::Stage* userStage = nullptr;
};

class outgame_ui_view_mainStory_s1_dailyStage : public MapMarker<Observer_MultiRefresher> {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s1_dailyStage>& c);

  void OnClick();

  Ref<Node> obj_locked, obj_open;
  Ref<engine::Text> text_unlockStageFloor;
  bool isOpen = false;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// The season's last guest; the marker is gone once he is beaten.
class outgame_ui_view_mainStory_s1_s1Boss : public MapMarker<Observer_MultiRefresher> {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s1_s1Boss>& c);

  const std::string& stageCode() const { return GetNode().Name(); }
  void OnClick();

  Ref<Node> obj_enabled, obj_locked, obj_open, obj_notice;
  Ref<engine::Text> text_unlockStageFloor;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  // The fixed row of the stage, beside the player's own record of it in userStage. Both start as
  // null and neither is owned here.
  const data_oneTimeStage_element* stage = nullptr;
  user_element::OneTimeStage* userStage = nullptr;
};

class outgame_ui_view_mainStory_s1_weapon : public MapMarker<Observer_MultiRefresher> {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s1_weapon>& c);

  void OnClick();

  Ref<Node> obj_enabled, obj_notice, obj_namePlate, obj_combatPower, obj_nextFloorLocked;
  Ref<engine::Image> img_combatPower;
  Ref<engine::Text> text_pageText, text_combatPower;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};
