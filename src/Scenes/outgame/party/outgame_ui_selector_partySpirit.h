/*
 * Declares the window for choosing a party's spirit and the element that stands for one spirit.
 * The elements are a list set on the window, not pooled from data, and each learns its spirit from
 * its own code. Choices travel up through OnClick_Element and come back down through Refresh.
 */
#pragma once

#include <string>
#include <vector>

#include "Scenes/outgame/selector/selector_data.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_selector_partySpirit_element;
class ui_button;
namespace engine {
class Image;
class RectTransform;
class Skeleton;
class Text;
}  // namespace engine

// Which spirit comes along. Picking the chosen one again leaves it at home.
class outgame_ui_selector_partySpirit : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  using PartyInfo = outgame_ui_selector_partySpirit_PartyInfo;

  static void Describe(Class<outgame_ui_selector_partySpirit>& c);

  void Initialize(const Value& value) override;
  // Not called by an observer: whoever changes the party's spirit while the window is open must
  // call this too.
  void OnChanged();
  void OnClick_Element(const data_character_element_spirit* targetSpirit);
  void OnClick_Done();
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<ui_button> button_done;
  // Each must be set, as OnChanged refreshes them without a check.
  std::vector<Ref<outgame_ui_selector_partySpirit_element>> elements;
  Ref<Node> obj_noSelectedSpirit, obj_hasSelectedSpirit;
  Ref<engine::Text> text_name, text_story, text_active, text_active_coolTime, text_passive;
  Ref<engine::Skeleton> figure;
  Ref<engine::RectTransform> tutorial_left, tutorial_right, tutorial_earthSpirit;
  PartyInfo partyInfo;
};

// One spirit's button. It holds no choice itself; Refresh tells it which spirit is selected.
class outgame_ui_selector_partySpirit_element : public Component {
 public:
  static void Describe(Class<outgame_ui_selector_partySpirit_element>& c);

  void Refresh(const data_character_element_spirit* selectedSprit);
  void OnClick();

  void Created() override;

  std::string spiritCode;  // also its unlock code
  Ref<engine::Image> img_icon;
  Ref<Node> obj_selected;
  Ref<ui_button> button;

 private:
  // Points to a row of the character table, so comparing pointers is enough to tell whether it is
  // the selected one.
  const data_character_element_spirit* spirit = nullptr;
};
