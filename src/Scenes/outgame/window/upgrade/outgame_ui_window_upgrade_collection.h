/*
 * Declares the board of collection cards and the single card. The board observes the user's data
 * as a whole and hands out the rows, while each card is bound to one data_collection_element and
 * keeps the matching user element beside it.
 */
#pragma once

#include "User/Belongings/Collection.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// The shelves of heirlooms; those that the player has not heard of come last, as question marks.
class outgame_ui_window_upgrade_collection : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_collection>& c);

  Ref<Node> obj_locked, obj_unlocked;
  Ref<engine::Text> text_unlockInfo;
  PrefabPooler pooler;
  Ref<engine::RectTransform> tutorial_currency;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_window_upgrade_collection_element
    : public Observer_MultiRefresher_PrefabElement<data_collection_element> {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_collection_element>& c);

  void OnClick();

  Ref<ui_button> btn;
  // After each OnChanged exactly one of unknown, locked and unlocked is active; obj_notice can be
  // added to the unlocked one only.
  Ref<Node> obj_locked, obj_unlocked, obj_unknown, obj_notice;
  Ref<engine::Image> img_icon_locked, img_icon_unlocked, img_fill;
  Ref<engine::Text> text_lv;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  UserData::Collection::Element* userCollection = nullptr;  // none for a question mark
};
