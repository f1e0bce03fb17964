#pragma once

#include <string>

#include "User/Belongings/Skin.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class data_iap_element;
class ui_button;
namespace engine {
class Image;
class Text;
}  // namespace engine

// What the running event sells for its coupons. The time left is an outgame_ui_view_gacha_event's to tell.
class outgame_ui_view_gacha_eventStore : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_gacha_eventStore>& c);

  Ref<Node> obj_disabled, obj_enabled, creamIapPanel, iapPanel;
  Ref<engine::Text> text_title, text_eventCurrencyRewardedAmount;
  PrefabPooler pooler;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// One offer. Furniture is sold piece by piece, anything else once.
class outgame_ui_view_gacha_eventStore_skinElement
    : public Observer_MultiRefresher_PrefabElement<data_skin_element_playable> {
 public:
  static void Describe(Class<outgame_ui_view_gacha_eventStore_skinElement>& c);

  void OnClick();

  Ref<engine::Image> img_icon, img_style, img_rank_bg, img_rank;
  Ref<engine::Text> text_name, text_ownNum, text_price;
  Ref<Node> obj_isMax, obj_notice;

 protected:
  void Set_refreshers() override;
  void Initialize() override { OnChanged(); }
  void OnChanged() override;

 private:
  bool IsAffordable() const;

  UserData::Skin::Element* userSkin = nullptr;
  bool isMax = false;
};

// A parcel for real money that goes with an event.
class EventPackagePanel : public Observer_MultiRefresher {
 public:
  static void Describe(Class<EventPackagePanel>& c);

  struct SubItem {
    static void Describe(Class<SubItem>& c);

    Ref<Node> obj;
    Ref<engine::Text> text_value;
  };

  void OnClick_Purchase();
  void OnClick_URL();

  void Enabled() override;

  Ref<engine::Text> text_title, text_info, text_package_price, text_discount;
  SubItem item_normal_gem;
  Ref<ui_button> button_package;

 protected:
  explicit EventPackagePanel(std::string packageName) : packageName(std::move(packageName)) {}

  virtual bool Can_Purchase() const;
  // Appended to the codes of its title and its description.
  virtual std::string_view TextVariant() const { return {}; }
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  const data_iap_element* product() const;

  std::string packageName;
};

// The event's hero skins, once for each event.
class outgame_ui_view_gacha_eventStore_package : public EventPackagePanel {
 public:
  static void Describe(Class<outgame_ui_view_gacha_eventStore_package>& c);
  outgame_ui_view_gacha_eventStore_package() : EventPackagePanel("package_newheroskin") {}

 protected:
  bool Can_Purchase() const override;
  std::string_view TextVariant() const override;
};

class outgame_ui_view_gacha_eventStore_creamPackage : public EventPackagePanel {
 public:
  static void Describe(Class<outgame_ui_view_gacha_eventStore_creamPackage>& c);
  outgame_ui_view_gacha_eventStore_creamPackage() : EventPackagePanel("package_creamthemeskin") {}
};
