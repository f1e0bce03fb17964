#pragma once

#include "Data/Economy/Currency.h"
#include "User/Economy/Holdings.h"

namespace user_element {

class Currency : public UserData::DicElement<data_currency_element> {
 public:
  static void Describe(engine::Class<Currency>& c);

  bool Can_Use(int64_t amount) const { return amount >= 0 && number >= amount; }
  // Ask Can_Use first: spending more than is held is logged as an error and leaves nothing.
  void Use(int amount);
  bool Can_Add(int64_t amount) const;
  // Stops at the row's cap.
  void Add(int amount);
  void Set_Confirmed();
  bool Get_isUnlocked() const;

  bool confirmed = false;
  int number = 0;
};

}  // namespace user_element

// What the player holds in whole units: gems, tickets, skin coins and the ingredients of dishes.
class UserData::Currency : public user_element::Holdings<data_currency_element, user_element::Currency,
                                                         DataNumPairDic<data_currency_element>> {
 public:
  static void Describe(engine::Class<Currency>& c);

  Amounts Get_own_FoodDic();

  // The tickets bought; none when they cannot be paid or would not fit.
  std::optional<Amounts> Buy_TimeSkip_gem(int number);
  std::optional<Amounts> Buy_TimeSkip_staminaAdd(int number);
  std::optional<Amounts> Buy_TimeSkip_stamina(int number);

  // What one automatic run of the stage that drops this ingredient brings; none before a floor of it is cleared.
  std::optional<CurrencyAmount> Get_yieldPerRun(const data_currency_element* ingredient);
  // The automatic stage runs, one stamina each, that bring these ingredients. `needStage` receives the runs by stage,
  // and what they yield is added to `resultCur`. An ingredient that no cleared floor drops takes kNeverEnough.
  int Get_needStamina_forCurDic(const Amounts& needCur, DataNumPairDic<data_stage_element>& needStage,
                                Amounts& resultCur);
  int Get_needStamina_forCurDic(const Amounts& needCur, DataNumPairDic<data_stage_element>& needStage);
  static constexpr int kNeverEnough = INT32_MAX;

  Element* gem() { return Get_element("normal_gem"); }
  Element* timeSkip() { return Get_element("normal_timeSkip"); }
};
