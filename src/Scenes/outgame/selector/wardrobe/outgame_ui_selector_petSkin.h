/*
 * Declares the dialog for a pet's skins and the element that stands for one skin in it. The dialog
 * keeps the pet and the selection in public members, which the elements read, and an element
 * reports a click through Select. Both classes hold plain pointers to rows they don't own, so
 * those rows must outlive them, and equal pointers mean the same skin.
 */
#pragma once

#include "Data/Economy/Pet.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_button_selectable;
namespace engine {
class Image;
class Skeleton;
class Text;
}  // namespace engine

// A pet's skins, to be bought or put on. A purchase, made or given up, leads back here.
class outgame_ui_selector_petSkin : public Observer_MultiRefresher_NeedInitialize,
                                    public IPrefabInitializable,
                                    public IOn_Esc {
 public:
  using SkinInfo = data_pet_element::SkinInfo;

  static void Describe(Class<outgame_ui_selector_petSkin>& c);

  struct InitData {
    const data_pet_element* petData = nullptr;
    const SkinInfo* skinInfo = nullptr;  // none: the one that it wears
  };

  void Initialize(const Value& value) override;
  void Select(const SkinInfo* skin);
  void OnClick_Equip();
  void OnClick_Buy();
  void On_Esc() override { GetNode().SetActive(false); }

  PrefabPooler pooler;
  Ref<engine::Image> img_selectedIcon, img_selectedCurrencyIcon;
  Ref<engine::Skeleton> figure;
  Ref<engine::Text> text_selectedStat, text_selectedCurrencyNum, text_totalStat;
  Ref<ui_button> button_buyButton, button_equipButton;
  InitData initData;
  // Set by Initialize and Select; OnChanged dereferences it, so it can't be null when that runs.
  const SkinInfo* selectSkin = nullptr;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// A click here just selects the skin; buying and equipping are left to the selector's buttons.
class outgame_ui_selector_petSkin_element : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_selector_petSkin_element>& c);

  void Initialize(const Value& value) override;
  void Click_Select() { Selector().Select(myData); }

  Ref<Node> trans_petIcon, obj_equip, obj_notHas, obj_notice;
  Ref<engine::Image> img_styleIcon, img_currencyIcon;
  Ref<engine::Text> text_currencyNum;
  Ref<ui_button_selectable> button;

 private:
  // Searched for in the nodes above on each call, so the element works only below a selector.
  outgame_ui_selector_petSkin& Selector() const { return *GetNode().GetAbove<outgame_ui_selector_petSkin>(); }

  // Null until the first Initialize; then kept between redraws to tell whether the icon has to be
  // rebuilt.
  const data_pet_element::SkinInfo* myData = nullptr;
};
