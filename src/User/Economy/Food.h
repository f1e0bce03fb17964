#pragma once

#include <span>

#include "Data/Economy/Food.h"
#include "User/Economy/Stamina.h"

namespace user_element {

class Food : public UserData::DicElement<data_food_element> {
 public:
  using HiddenStatus = ::HiddenStatus;

  static void Describe(engine::Class<Food>& c);

  int Get_maxValue() const;
  double Get_secoundsToSell_one() const;
  TimeSpan Get_timeToSell_one() const;
  TimeSpan Get_timeToSell_own() const;
  TimeSpan Get_timeToSell_max() const;
  double Get_sellPrice() const;
  // Gold for one automatic stage run; 0 while no cleared floor drops one of the ingredients.
  float Get_efficiency() const;

  int Get_canAddAmount() const;
  bool Can_Add(int amount) const;
  bool Get_wasCooked() const;  // ever
  // Cooks, and returns the ingredients taken. Ask Can_Add first.
  DataNumPairDic<data_currency_element> Add(int amount);

  bool Get_CanUnlock() const;
  void Set_Confirmed();

  HiddenStatus hiddenStatus = HiddenStatus::hidden;
  int number = 0;
  float sellProgress = 0;  // the part of the next dish that is sold
  Refresher OnSold;
};

}  // namespace user_element

// The food business: dishes are cooked here, by hand or by the planner, and sell as time passes (OfflineProgress.h).
class UserData::Food : public Dic<data_food_element, user_element::Food> {
 public:
  using Dishes = DataNumPairDic<data_food_element>;
  using Ingredients = DataNumPairDic<data_currency_element>;

  // The player's switches for automatic cooking.
  struct AutoAddState {
    static void Describe(engine::Class<AutoAddState>& c);
    bool Get_currencyState(const data_currency_element* ingredient);
    void Set_currencyState(const data_currency_element* ingredient, bool use);

    bool withSameTimeOnly = false;
    bool useStaminaAdd = false;
    engine::OrderedMap<std::string, bool> currencyState;
    Refresher OnChanged;
  };

  struct Status {
    TimeSpan timeLeft;
    bool canCook = false, hasNew = false;
    double totalPrice = 0;
    bool isSelling = false;
  };

  struct FoodResult {
    FoodResult operator+(const FoodResult& other) const;
    static FoodResult Sum(std::span<const FoodResult> results);

    Dishes foodAdded;
    Ingredients usedCurrency;
  };

  struct AutoAddCalcResult {
    void Apply_NextCalcResult(const AutoAddCalcResult& next);

    Ingredients currency;  // what the plan leaves
    DataNumPairDic<data_stage_element> needStage;
    Dishes foodToAdd;
    int needStamina = 0;
  };

  struct AutoAddResult {
    AutoAddResult operator+(const AutoAddResult& other) const;
    static AutoAddResult Sum(std::span<const AutoAddResult> results);

    std::optional<Stamina::UseResult> staminaUseResult;
    std::optional<RewardResult> rewardResult;
    std::optional<FoodResult> foodResult;
  };

  static void Describe(engine::Class<Food>& c);

  bool isSelling() const;
  Status Get_Status();
  // Unlocks the dishes that are due, and returns them.
  std::vector<const data_food_element*> Check_NewElement();
  Dishes Get_ownDic() const;
  double Get_SecondsToSellList(const Dishes& foodList);

  FoodResult Add_Dic(const Dishes& dishes);
  FoodResult Add_Dic(const data_food_element* dish, int count);

  // What automatic cooking would do with so much stamina; none when nothing can be cooked.
  std::optional<AutoAddCalcResult> AutoAddCalc(int targetStamina);
  AutoAddResult AutoAdd(int targetStamina);
  // Sells ahead. The gold in the result has already been added.
  std::optional<RewardResult> TimeSkip(int useAmount);

  AutoAddState autoAddState;

 private:
  class AutoAddCalcSimulationData;
};
