#pragma once

#include "User/Belongings/Collection.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class Text;
}  // namespace engine

// One heirloom: its level, its copies and its options. Copies that are missing for the next level can be bought.
class outgame_ui_selector_collection : public Observer_MultiRefresher_PrefabElement<data_collection_element>,
                                       public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_selector_collection>& c);

  void OnClick_Upgrade();
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Text> text_title, text_unlocked_lv, text_unlocked_ownAmount, text_button_price;
  Ref<Node> obj_card_locked, obj_card_unlocked, obj_locked_lvInfo, obj_unlocked_lvInfo, obj_button_withPrice,
      obj_button_free;
  Ref<engine::Image> img_card_icon_locked, img_card_icon_unlocked, img_unlocked_ownAmount_fill;
  PrefabPooler pooler_StatInfo;
  Ref<ui_button> button_upgrade;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  void DrawButton();

  UserData::Collection::Element* userCollection = nullptr;
};

// One option; faint, and with the level that opens it, until then.
class outgame_ui_selector_collection_statInfoElement : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_selector_collection_statInfoElement>& c);

  struct InitData {
    const UserData::Collection::Element* userCollection;
    int optionIndex;  // from 1
  };

  void Initialize(const Value& value) override;

  float statInfo_locked_alpha = 0.3f;
  Ref<Node> obj_statInfo_unlockedLv;
  Ref<engine::Text> text_statInfo_unlockedLv, text_statInfo_info;
};
