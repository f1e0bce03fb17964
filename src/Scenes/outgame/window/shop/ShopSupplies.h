#pragma once

#include "Scenes/outgame/selector/selector_data.h"
#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The stamina that the player has, when it will be full, and more of it for gems.
class outgame_ui_window_shop_shop : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_shop_shop>& c);

  void OnClick_free();
  void OnClick_buy();
  void Frame() override { WriteTimes(); }

  Ref<engine::Text> text_stamina, text_stamina_add, text_time, text_buy_price;
  Ref<ui_button> button_buy;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
  virtual void WriteTimes();

 private:
  void Set_BuyUI();

  Countdown untilFull;
};

// The same, with the day's free points. Their card is left out for those who would need an advert, as none ever plays.
class outgame_ui_window_currency_stamina : public outgame_ui_window_shop_shop {
 public:
  static void Describe(Class<outgame_ui_window_currency_stamina>& c);

  Ref<engine::Text> text_free_number, text_free_resetTime, text_add_free, text_free_coolTime, text_free_isMax;
  Ref<ui_button> button_free;
  Ref<Node> obj_free, obj_free_notice;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
  void WriteTimes() override;

 private:
  void Set_FreeUI();

  Countdown untilReset, untilFree;
};

// So many a day of something at a lower price. The two shops' offers differ only in what else makes them redraw.
class DailyOffer : public Observer_MultiRefresher {
 public:
  enum class Goods { stamina, timeSkip };
  enum class Window { currency, shop };

  static void Describe(Class<DailyOffer>& c);

  void OnClick_Purchase();
  void Created() override;
  void Frame() override;

  Ref<engine::Text> text_purchasedAmount, text_resetTime, text_price, text_discount;
  Ref<Node> obj_space;
  Ref<ui_button> button_purchase;

 protected:
  DailyOffer(Goods goods, Window window) : isStamina(goods == Goods::stamina), window(window) {}
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  bool isStamina;
  Window window;
  Countdown untilReset;
};

// `number` time skips for one of three currencies. The selector that it opens asks how many it shall be.
class outgame_ui_window_currency_timeSkip_element : public Component {
 public:
  static void Describe(Class<outgame_ui_window_currency_timeSkip_element>& c);

  void OnClick();
  void Enabled() override;

  TimeSkipElementBuyType type{};
  int number = 1;
  Ref<engine::Image> img_gem, img_stamina, img_staminaAdd;
  Ref<engine::Text> text_needNum;

 private:
  int Price() const;
};
