/*
 * Declares the window for choosing a party's heroes and the cell that stands for one hero in it.
 * The window owns the PartyInfo, and each cell finds it through its nearest selector above. Cells
 * keep no choice of their own: whether a hero is in is read from the user's party each time.
 */
#pragma once

#include <vector>

#include "Scenes/outgame/selector/selector_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace user_element {
class Hero;
}
namespace engine {
class Image;
class Skeleton;
class Text;
}  // namespace engine

// Who goes. Every tap changes the stored party at once, so there is nothing to confirm and nothing to lose.
class outgame_ui_selector_party : public Observer_MultiRefresher_NeedInitialize,
                                  public IPrefabInitializable,
                                  public IOn_Esc {
 public:
  using PartyInfo = outgame_ui_selector_party_PartyInfo;

  static void Describe(Class<outgame_ui_selector_party>& c);

  void Initialize(const Value& value) override;
  void OnClick_Done();
  // Only hides the node. OnClick_Done and a failed Initialize leave by this way too.
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<ui_button> button_done;
  PrefabPooler pooler;
  Ref<engine::Text> text_selected, text_combatPower;
  std::vector<Ref<engine::Skeleton>> bench;  // a figure for each seat
  std::vector<Ref<Node>> emptySeats;
  Ref<engine::Image> place;
  Ref<Node> legend;  // of the mark on those who are good at this
  // A copy of what Initialize was given, so it stays valid after the opener's value is gone.
  PartyInfo partyInfo;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void Seat(const HeroList& heroes);
};

// One hero's cell in the pool. Initialize may run again for another hero, so it sets every panel
// both ways.
class outgame_ui_selector_party_element : public Component, public IPrefabInitializable {
 public:
  // Tested in the order locked, selected, then room: idle can join, selected can leave, and fulled
  // is a hero outside a party that has no seat left.
  enum class Status { locked, idle, selected, fulled };

  static void Describe(Class<outgame_ui_selector_party_element>& c);

  void Initialize(const Value& value) override;
  Status Get_Status();
  void OnClick();

  PrefabInstantiator instantiator;
  Ref<Node> panel_enabled, panel_fulled, panel_locked, icon_recommend;
  Ref<engine::Text> text_locked;
  Ref<ui_button> button;
  // Set by Get_Status; stale until that has run for the current hero.
  bool islocked = false;

 private:
  const outgame_ui_selector_party::PartyInfo& Party();

  Ref<outgame_ui_selector_party> selector;
  const data_character_element_hero* myData = nullptr;
  user_element::Hero* userHero = nullptr;
};
