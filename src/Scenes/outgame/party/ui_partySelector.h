#pragma once

#include <optional>
#include <string>

#include "Data/Characters/Character.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_partySelector_spirit;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Who goes (prefabs/widgets/party_row): a seat for each hero, their average power, and the spirit once there are any.
class ui_partySelector : public Component {
 public:
  static void Describe(Class<ui_partySelector>& c);

  // `needHeroes` are those that a stage imposes; none lets the player choose.
  void Refresh(const std::optional<HeroList>& needHeroes, HeroList recommendedHeroes, std::string partyCode,
               int partyMaxNum);
  // A party of the player's own choice. Those who know the answer to a trouble or to the floor are recommended.
  void Refresh(std::string partyCode, const WorldEffectList& worldEffects, std::string_view floorStyle);
  static float PowerOf(std::string_view partyCode);

  PrefabPooler pooler;
  Ref<engine::Text> text_combatPower;
  Ref<ui_partySelector_spirit> spirit;
  Ref<ui_button> button_go;  // locked while nobody goes
  Ref<engine::Image> place;  // the window's picture of where they are going

  HeroList recommendedHeroes;
  std::string partyCode;
  int partyMaxNum = 0;
};

// One seat of the row.
class ui_partySelector_element : public Component, public IPrefabInitializable {
 public:
  struct InitData {
    const data_character_element_hero* hero = nullptr;
    bool showNotice = false, canChange = false;
  };

  static void Describe(Class<ui_partySelector_element>& c);

  void Initialize(const Value& value) override;
  void OnClick();

  PrefabInstantiator instantiator;
  Ref<Node> panel_selected, panel_needSelect, obj_notice, obj_recommended;

 private:
  InitData initData;
};

class ui_partySelector_spirit : public Component, public IPrefabInitializable {
 public:
  struct InitData {
    const data_character_element_spirit* spirit = nullptr;
  };

  static void Describe(Class<ui_partySelector_spirit>& c);

  void Initialize(const Value& value) override;
  void OnClick();

  Ref<Node> panel_selected, panel_needSelect, obj_notice;
  Ref<engine::Image> img_icon;
};

// A hero's face, and a combat power that stays up to date (prefabs/widgets/hero_cell).
class ui_heroElement : public Observer_MultiRefresher_PrefabElement<data_character_element_hero> {
 public:
  static void Describe(Class<ui_heroElement>& c);

  void Set_Selected(bool selected);
  // One who has not joined yet is a shadow, without a power.
  void Set_Stranger(bool isStranger);

  Ref<engine::Image> img_icon;
  Ref<Node> img_selected;
  Ref<engine::Text> text_combatPower;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;
};
