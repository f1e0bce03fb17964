/*
 * Handles whole-unit holdings, the purchase of time-skip tickets and the stamina estimate for
 * gathering ingredients. Spends and gains change the balance, report to the task system and then
 * notify listeners. The three purchases share one routine and differ only in how they pay. The
 * estimate turns each missing ingredient into runs of the stage that drops it, using the yield of
 * a single run.
 */
#include "User/Economy/Currency.h"

#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Amounts.h"
#include "User/Economy/Stamina.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"
#include "User/Stages/Stage.h"

using TaskType = UserData::Task::Type;

namespace user_element {

void Currency::Describe(engine::Class<Currency>& c) {
  MEMBERS(confirmed);
  c.Field("number", &Currency::number).Range(0, saved::kInt);
}

void Currency::Use(int amount) {
  if (!Can_Use(amount)) {
    engine::LogError("Spending ", amount, " of ", myData->name, " with ", number, " held");
    // A negative amount becomes 0 and an excess becomes the whole balance, so the balance cannot
    // go below zero and the task below is credited with what was really spent.
    amount = std::clamp(amount, 0, number);
  }
  number -= amount;
  root->task->Add_Progress(TaskType::currency_used, myData->name, amount);
  OnChanged.Invoke();
}

// The 64-bit parameter widens the sum, so a large amount cannot wrap round and pass the cap test.
bool Currency::Can_Add(int64_t amount) const { return amount >= 0 && number + amount <= myData->maxValue; }

void Currency::Add(int amount) {
  if (amount < 1) return;
  // Added in 64 bits and cut to the cap before narrowing; an int sum could overflow first.
  const int sum = static_cast<int>(std::min<int64_t>(int64_t{number} + amount, myData->maxValue));
  if (sum == number) return;

  number = sum;
  root->task->Add_Progress(TaskType::currency, myData->name, amount);
  OnChanged.Invoke();
}

void Currency::Set_Confirmed() {
  if (confirmed) return;
  confirmed = true;
  OnChanged.Invoke();
}

bool Currency::Get_isUnlocked() const {
  return root->task->Get_isCleared(myData->unlockTask(), myData->unlockProgress());
}

}  // namespace user_element

namespace {

// `pay` takes the price if it can. It is only asked once the tickets are known to fit.
template <class Pay>
std::optional<UserData::Currency::Amounts> BuyTickets(UserData::Currency::Element& tickets, int number, int priceEach,
                                                      Pay pay) {
  const int64_t price = int64_t{number} * priceEach;
  // `pay` stands last because it really takes the price. Can_Add also refuses a negative number,
  // and the range test keeps the cast to int exact.
  if (!tickets.Can_Add(number) || price < 0 || price > INT32_MAX || !pay(static_cast<int>(price))) return {};

  tickets.Add(number);
  UserData::Currency::Amounts bought;
  bought.Add(tickets.myData, number);
  return bought;
}

}  // namespace

void UserData::Currency::Describe(engine::Class<Currency>& c) { MEMBERS(dic); }

// Ingredients are recognised by the type of their row, not by name.
UserData::Currency::Amounts UserData::Currency::Get_own_FoodDic() {
  Amounts own;
  for (const data_currency_element* row : data::currency().list()) {
    if (dynamic_cast<const data_currency_element_food*>(row)) own.Add(row, Get_element(row)->number);
  }
  return own;
}

std::optional<UserData::Currency::Amounts> UserData::Currency::Buy_TimeSkip_gem(int number) {
  return BuyTickets(*timeSkip(), number, data::global().food_timeSkipPrice_gem, [this](int price) {
    return Try_Use({gem()->myData, price});
  });
}

// Costs the same per ticket as Buy_TimeSkip_stamina but draws on the add-only stamina. The check
// comes before the spend, so a refusal leaves the stamina untouched.
std::optional<UserData::Currency::Amounts> UserData::Currency::Buy_TimeSkip_staminaAdd(int number) {
  return BuyTickets(*timeSkip(), number, data::global().food_timeSkipPrice_stamina, [this](int price) {
    if (!root->stamina->Can_Use_AddOnly(price)) return false;
    root->stamina->Use_AddOnly(price);
    return true;
  });
}

std::optional<UserData::Currency::Amounts> UserData::Currency::Buy_TimeSkip_stamina(int number) {
  return BuyTickets(*timeSkip(), number, data::global().food_timeSkipPrice_stamina, [this](int price) {
    if (!root->stamina->Can_Use_NormalOnly(price)) return false;
    root->stamina->Use_NormalOnly(price);
    return true;
  });
}

std::optional<CurrencyAmount> UserData::Currency::Get_yieldPerRun(const data_currency_element* ingredient) {
  const auto* food = dynamic_cast<const data_currency_element_food*>(ingredient);
  if (!food || !food->stage()) return {};
  const auto yield = root->stage->Get_element(food->stage())->Get_rewardPerRun();
  // A yield of zero is reported as none, so callers may divide by the amount without testing it.
  return yield && yield->second > 0 ? yield : std::nullopt;
}

// `needStage` is reset here while `resultCur` is only added to, so pass an empty one to get this
// plan's yield alone. On kNeverEnough both may hold the ingredients handled before the failing
// one.
int UserData::Currency::Get_needStamina_forCurDic(const Amounts& needCur, DataNumPairDic<data_stage_element>& needStage,
                                                  Amounts& resultCur) {
  needStage = {};
  int64_t total = 0;
  for (const auto& [ingredient, amount] : needCur) {
    if (amount < 1) continue;
    const auto yield = Get_yieldPerRun(ingredient);
    if (!yield) return kNeverEnough;

    // Runs are whole, so they round up: 25 needed at 10 a run takes 3 runs, and `resultCur` gains
    // the full 30.
    const int runs = WholeAmount(std::ceil(static_cast<float>(amount) / static_cast<float>(yield->second)));
    // The cast holds because Get_yieldPerRun gives a value only for food rows that have a stage.
    needStage.Add(static_cast<const data_currency_element_food*>(ingredient)->stage(), runs);
    resultCur.Add(yield->first, ClampedAmount(int64_t{yield->second} * runs));
    total += runs;
  }
  return ClampedAmount(total);
}

int UserData::Currency::Get_needStamina_forCurDic(const Amounts& needCur,
                                                  DataNumPairDic<data_stage_element>& needStage) {
  Amounts yield;
  return Get_needStamina_forCurDic(needCur, needStage, yield);
}
