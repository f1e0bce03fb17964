/*
 * Declares the pet page and its cards, which share the page's selectedPet. A card hands its row to
 * Set_selected when clicked, and reads selectedPet back to know whether to look selected. Both
 * redraw through OnChanged, called by what Set_refreshers lists.
 */
#pragma once

#include "User/Belongings/Pet.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_button_selectable;
namespace engine {
class Image;
class RectTransform;
class Skeleton;
class Text;
}  // namespace engine

// The pets that have been found, and what the picked one does for the player. Seeing a pet here ends its being new.
class outgame_ui_window_upgrade_pet : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_pet>& c);

  void Set_selected(const data_pet_element* pet);
  void OnClick_SkinChange();

  Ref<Node> obj_locked, obj_unlocked, obj_skinFoodPriceStat, obj_skinEtherMiningMultStat, obj_skinChangeNotice;
  Ref<engine::Text> text_unlockInfo, text_name, text_foodCurrencyMultStat, text_expRewardInfo, text_skinFoodPriceStat,
      text_skinEtherMiningMultStat;
  Ref<engine::Image> img_lockPetIcon, img_unlockPetIcon;
  Ref<engine::Skeleton> figure;
  PrefabPooler pooler;
  Ref<ui_button> btn_skinChange;
  Ref<engine::RectTransform> tutorial_stat, tutorial_skinChange;
  // Null until the page is first drawn unlocked; from then on it points at a table row.
  const data_pet_element* selectedPet = nullptr;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_window_upgrade_pet_element : public Observer_MultiRefresher_PrefabElement<data_pet_element> {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_pet_element>& c);

  void OnClick() { _root().Set_selected(myData()); }

  Ref<ui_button_selectable> ui_selectable;
  Ref<Node> obj_locked, obj_unlocked, obj_unlocked_notice;
  Ref<engine::Image> img_locked_icon, img_unlocked_icon;

 protected:
  void Set_refreshers() override;
  // A reused card gets a new row here, so it must redraw at once and not wait for a notification.
  void Initialize() override { OnChanged(); }
  void OnChanged() override;

 private:
  // The result is dereferenced unchecked, so a card works only below the page in the node tree.
  outgame_ui_window_upgrade_pet& _root() const { return *GetNode().GetAbove<outgame_ui_window_upgrade_pet>(); }

  UserData::Pet::Element* _userPet = nullptr;
};
