#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Data/Economy/Shop.h"
#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class Text;
}  // namespace engine

// "20% off", for a discount of 0.2.
std::string DiscountText(float discount);

// The bundles of gems, and the package that is bought once and collected day by day.
class outgame_ui_window_currency_gem : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_currency_gem>& c);

  void OnClick_Package();
  void Frame() override { WriteCoolTime(); }

  Ref<engine::Text> text_package_title, text_package_info, text_package_left, text_package_price;
  Ref<engine::Text> text_package_discount, text_package_reward, text_package_coolTime;
  std::vector<Ref<engine::Image>> image_package_days, image_package_today;  // a picture for each row of days
  Ref<ui_button> button_package;
  Ref<Node> obj_package_discount, obj_package_notice;
  PrefabPooler pooler;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  static const data_iap_element* package_gem();
  const std::vector<const data_iap_element*>& iapList();
  void DrawDays(int collected, bool canCollect);
  void WriteCoolTime();

  std::vector<const data_iap_element*> _iapList;
  Countdown coolTime;
};

class outgame_ui_window_currency_gem_element : public Observer_MultiRefresher_PrefabElement<data_iap_element> {
 public:
  static void Describe(Class<outgame_ui_window_currency_gem_element>& c);

  void OnClick();

  Ref<engine::Text> text_title, text_number, text_price, text_discount;
  Ref<Node> obj_discount;
  Ref<engine::Image> img_icon;
  Ref<ui_button> button;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;
};

// The package that its template names, with a line for each thing in it.
class outgame_ui_window_currency_iapElement : public Observer_MultiRefresher {
 public:
  // A line that a template may leave out.
  struct SubItem {
    static void Describe(Class<SubItem>& c);
    void Apply(std::optional<double> amount) const;

    Ref<Node> obj;
    Ref<engine::Text> text_value;
  };

  static void Describe(Class<outgame_ui_window_currency_iapElement>& c);

  void OnClick();
  void Enabled() override;

  std::string packageName;
  Ref<engine::Text> text_title, text_info, text_package_price, text_discount;
  SubItem item_normal_gem, item_stamina, item_normal_timeSkip, item_skin_hero, item_skin_town;
  SubItem item_normal_ether, item_normal_mining;
  Ref<ui_button> button_package;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// The packages; those that can be bought only once sink to the end when they have been.
class outgame_ui_window_currency_package : public Observer {
 public:
  static void Describe(Class<outgame_ui_window_currency_package>& c);

  Refresher* refresher() override;
  void SortPackageObjects();

  std::vector<Ref<outgame_ui_window_currency_iapElement>> sortPackageOrder;
  Ref<outgame_ui_window_currency_iapElement> package_s2, package_fishTrap;

 protected:
  void OnChanged() override;
};

// What the player holds of every currency but the ingredients, and what each is for.
class outgame_ui_window_currency_others : public Component {
 public:
  static void Describe(Class<outgame_ui_window_currency_others>& c);

  void Enabled() override { pooler.ClearAndPool(currency()); }

  PrefabPooler pooler;

 private:
  const std::vector<Value>& currency();

  std::vector<Value> _currency;
};

namespace user_element {
class BigCurrency;
class Currency;
}  // namespace user_element

// For a row of either kind of currency.
class outgame_ui_window_currency_others_element : public Observer_MultiRefresher_PrefabElement<DataElement_Json> {
 public:
  static void Describe(Class<outgame_ui_window_currency_others_element>& c);

  std::string Get_NumberString() const;

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name, text_number, text_info;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  user_element::Currency* userCurrency = nullptr;
  user_element::BigCurrency* userBigCurrency = nullptr;
};
