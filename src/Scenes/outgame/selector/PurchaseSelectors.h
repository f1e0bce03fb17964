#pragma once

#include <optional>

#include "Data/RewardItem.h"
#include "Scenes/outgame/selector/selector_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Slider;
class Text;
struct Sprite;
}  // namespace engine

// Asks how many of something to buy at one price each. It closes when not even one can be had, and stays open, with
// nothing changed, when the player data refuses the purchase.
class outgame_ui_selector_purchase : public Observer_MultiRefresher_NeedInitialize,
                                     public IPrefabInitializable,
                                     public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_selector_purchase>& c);

  void Initialize(const Value& value) final;
  void OnSliderChanged();
  void OnClick_OK();
  void On_Esc() final { GetNode().SetActive(false); }

  Ref<engine::Text> text_buyAmount, text_needAmount;
  Ref<engine::Slider> slider;

 protected:
  // Reads what the selector was opened with, and sets the members below. False when it is of no use.
  virtual bool Accept(const Value& value) = 0;
  virtual int MostBuyable() const = 0;
  virtual std::optional<RewardResult> Buy(int amount) = 0;

  int price = 0;
  std::optional<int> offerDateIndex;  // the day of a daily offer

 private:
  void Set_refreshers() final;
  void OnChanged() final;
  // Closes an offer whose day is over, and says so.
  bool CheckDateIndex_GetExit();
  int Amount() const;
};

// Additional stamina for gems. How much can be had is settled when it opens.
class outgame_ui_selector_buyStamina : public outgame_ui_selector_purchase {
 public:
  using InitData = outgame_ui_selector_buyStamina_InitData;
  using PurchaseType = outgame_ui_selector_buyStamina_PurchaseType;

  static void Describe(Class<outgame_ui_selector_buyStamina>& c);

 private:
  bool Accept(const Value& value) override;
  int MostBuyable() const override { return maxValue; }
  std::optional<RewardResult> Buy(int amount) override;

  int maxValue = 0;
};

// Time-skip tickets for gems or for one of the two kinds of stamina. Its maximum follows what the player holds.
class outgame_ui_selector_buyTimeSkip : public outgame_ui_selector_purchase {
 public:
  using InitData = outgame_ui_selector_buyTimeSkip_InitData;

  static void Describe(Class<outgame_ui_selector_buyTimeSkip>& c);

  Ref<engine::Image> img_needIcon;
  const engine::Sprite *sprite_gem = nullptr, *sprite_stamina = nullptr, *sprite_staminaAdd = nullptr;

 private:
  bool Accept(const Value& value) override;
  int MostBuyable() const override;
  std::optional<RewardResult> Buy(int amount) override;

  TimeSkipElementBuyType payWith{};
};

// The day's cheaper tickets. How many can be had is settled when it opens.
class outgame_ui_selector_buyTimeSkipDailyPurchase : public outgame_ui_selector_purchase {
 public:
  using InitData = outgame_ui_selector_buyTimeSkipDailyPurchase_InitData;

  static void Describe(Class<outgame_ui_selector_buyTimeSkipDailyPurchase>& c);

 private:
  bool Accept(const Value& value) override;
  int MostBuyable() const override { return maxValue; }
  std::optional<RewardResult> Buy(int amount) override;

  int maxValue = 0;
};
