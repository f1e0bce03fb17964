/*
 * Runs the cooking and selling of dishes. A dish starts hidden, becomes new when Check_NewElement
 * finds its unlock task cleared, and is confirmed once Set_Confirmed is called. Cooking takes
 * ingredients from the currency holdings and raises the dish's count, within a limit that callers
 * must check beforehand. The time and price figures join data rows with the player's global stats,
 * and TimeSkip trades tickets for the gold that a stretch of selling would bring.
 */
#include "User/Economy/Food.h"

#include <cmath>
#include <numeric>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Amounts.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Economy/OfflineProgress.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"

using StatType = UserData::GlobalStat::StatType;

namespace user_element {

void Food::Describe(engine::Class<Food>& c) {
  c.Field("hiddenStatus", &Food::hiddenStatus).Range(0, 2);
  c.Field("number", &Food::number).Range(0, saved::kInt);
  c.Field("sellProgress", &Food::sellProgress).Range(0, 1);
}

// The cap follows a third of the package-scaled stamina, turned into dishes and rounded up. If
// that third is 80, at 0.3 dishes per stamina, a base of 1 and a stat of 1.1, it gives 26.4 and so
// 27.
int Food::Get_maxValue() const {
  const auto& global = data::global();
  const float staminaShare = global.stamina_package_num_mult * static_cast<float>(global.stamina_maxValue_base) / 3;
  return WholeAmount(std::ceil(staminaShare * myData->Get_foodAmount_withOneStamina_base() * global.food_maxValue_base *
                               root->globalStat->Get_total(StatType::food_maxValue)));
}

// The row's figure is used as seconds per dish, whatever its name suggests, so both speeds divide
// it: 60 with speeds 2 and 1.5 gives 20 seconds.
double Food::Get_secoundsToSell_one() const {
  return myData->Get_sellPerSecound_base() / data::global().food_sellSpeed_base /
         root->globalStat->Get_total(StatType::food_sellSpeed);
}

TimeSpan Food::Get_timeToSell_one() const { return TimeSpan::FromSeconds(Get_secoundsToSell_one()); }

TimeSpan Food::Get_timeToSell_own() const {
  // The dish on sale is partly done: 5 dishes with a progress of 0.25 leave 4.75 to sell.
  return TimeSpan::FromSeconds(Get_secoundsToSell_one() * (static_cast<double>(number) - sellProgress));
}

TimeSpan Food::Get_timeToSell_max() const { return TimeSpan::FromSeconds(Get_secoundsToSell_one() * Get_maxValue()); }

double Food::Get_sellPrice() const {
  return root->globalStat->Get_total(StatType::foodPrice) * static_cast<float>(myData->Get_sellPrice_base());
}

// Adds up fractions of runs without rounding: 5 of one ingredient at 10 a run and 3 of another at
// 2 a run make 0.5 + 1.5 = 2 runs, so a price of 200 gives 100.
float Food::Get_efficiency() const {
  float runs = 0;
  for (const auto& [ingredient, amount] : myData->Get_needCurrencyDic()) {
    const auto yield = root->currency->Get_yieldPerRun(ingredient);
    if (!yield) return 0;
    runs += static_cast<float>(amount) / static_cast<float>(yield->second);
  }
  return static_cast<float>(myData->Get_sellPrice_base()) / runs;
}

// Starts from the free room and lowers it to what the scarcest ingredient allows; 17 held at 5 a
// dish allows 3. The result is negative when more dishes are held than the cap, and then Can_Add
// refuses even 0. Recipe amounts are divisors and must not be zero.
int Food::Get_canAddAmount() const {
  int most = Get_maxValue() - number;
  for (const auto& [ingredient, amount] : myData->Get_needCurrencyDic()) {
    most = std::min(most, root->currency->Get_element(ingredient)->number / amount);
  }
  return most;
}

bool Food::Can_Add(int amount) const {
  return hiddenStatus != HiddenStatus::hidden && amount >= 0 && Get_canAddAmount() >= amount;
}

bool Food::Get_wasCooked() const { return root->task->Get_isCleared(UserData::Task::Type::food, myData->name, 1); }

// Checks only the sign of the amount; room, ingredients and the hidden state are Can_Add's job.
// The returned amounts are worked out from the recipe, not from what the holdings lost.
DataNumPairDic<data_currency_element> Food::Add(int amount) {
  if (amount < 0) return {};
  const auto ingredients = myData->Get_needCurrencyDic() * amount;
  root->currency->Use_dic(ingredients);
  number = ClampedAmount(int64_t{number} + amount);
  root->task->Add_Progress(UserData::Task::Type::food, myData->name, amount);
  OnChanged.Invoke();
  return ingredients;
}

bool Food::Get_CanUnlock() const {
  return hiddenStatus == HiddenStatus::hidden &&
         root->task->Get_isCleared(myData->unlockTask(), myData->unlockProgress());
}

void Food::Set_Confirmed() {
  // Only a new dish moves on, so confirming a hidden one does not reveal it.
  if (hiddenStatus != HiddenStatus::isNew) return;
  hiddenStatus = HiddenStatus::confirmed;
  OnChanged.Invoke();
}

}  // namespace user_element

void UserData::Food::AutoAddState::Describe(engine::Class<AutoAddState>& c) {
  MEMBERS(withSameTimeOnly, useStaminaAdd, currencyState);
}

// Not a pure read: an ingredient asked about for the first time is switched on and stored, without
// notifying listeners.
bool UserData::Food::AutoAddState::Get_currencyState(const data_currency_element* ingredient) {
  if (const bool* use = currencyState.Find(ingredient->name)) return *use;
  return currencyState[ingredient->name] = true;
}

void UserData::Food::AutoAddState::Set_currencyState(const data_currency_element* ingredient, bool use) {
  currencyState[ingredient->name] = use;
  OnChanged.Invoke();
}

UserData::Food::FoodResult UserData::Food::FoodResult::operator+(const FoodResult& other) const {
  return {foodAdded + other.foodAdded, usedCurrency + other.usedCurrency};
}

UserData::Food::FoodResult UserData::Food::FoodResult::Sum(std::span<const FoodResult> results) {
  return std::accumulate(results.begin(), results.end(), FoodResult{});
}

void UserData::Food::Describe(engine::Class<Food>& c) { MEMBERS(dic, autoAddState); }

bool UserData::Food::isSelling() const {
  return std::ranges::any_of(Held(), [](const Element* dish) { return dish->number > 0; });
}

// Dishes sell side by side, so the time left is the longest of them while the price is the sum: 30
// and 50 seconds give 50. Hidden dishes are left out.
UserData::Food::Status UserData::Food::Get_Status() {
  Status status;
  for (const Element* dish : All()) {
    if (dish->hiddenStatus == HiddenStatus::hidden) continue;
    if (dish->number > 0) {
      status.isSelling = true;
      status.timeLeft = std::max(status.timeLeft, dish->Get_timeToSell_own());
      status.totalPrice += dish->Get_sellPrice() * dish->number;
    }
    // Once one dish can be cooked, the short circuit spares the ingredient checks for the rest.
    status.canCook = status.canCook || dish->Get_canAddAmount() >= 1;
    status.hasNew = status.hasNew || dish->hiddenStatus == HiddenStatus::isNew;
  }
  return status;
}

std::vector<const data_food_element*> UserData::Food::Check_NewElement() {
  std::vector<const data_food_element*> unlocked;
  for (Element* dish : All()) {
    if (!dish->Get_CanUnlock()) continue;
    // Leaving the hidden state makes Get_CanUnlock false, so a later call does not return the same
    // dish again.
    dish->hiddenStatus = HiddenStatus::isNew;
    dish->OnChanged.Invoke();
    unlocked.push_back(dish->myData);
  }
  return unlocked;
}

UserData::Food::Dishes UserData::Food::Get_ownDic() const {
  Dishes own;
  for (const Element* dish : Held()) own.Add(dish->myData, dish->number);
  return own;
}

// Takes the longest time, not the sum, and counts whole dishes, ignoring any sale already in
// progress.
double UserData::Food::Get_SecondsToSellList(const Dishes& foodList) {
  double longest = 0;
  for (const auto& [row, count] : foodList)
    longest = std::max(longest, Get_element(row)->Get_secoundsToSell_one() * count);
  return longest;
}

// Cooks dish by dish in the order of the list, each taking its own ingredients. Dishes may share
// an ingredient, so asking Can_Add for each one separately does not prove that the whole list can
// be cooked.
UserData::Food::FoodResult UserData::Food::Add_Dic(const Dishes& dishes) {
  FoodResult result{.foodAdded = dishes};
  for (const auto& [row, count] : dishes) result.usedCurrency = result.usedCurrency + Get_element(row)->Add(count);
  return result;
}

UserData::Food::FoodResult UserData::Food::Add_Dic(const data_food_element* dish, int count) {
  Dishes dishes;
  dishes.Add(dish, count);
  return Add_Dic(dishes);
}

std::optional<RewardResult> UserData::Food::TimeSkip(int useAmount) {
  auto* tickets = root->currency->timeSkip();
  // Leaves before anything is spent or counted, so none means that nothing has changed.
  if (!tickets->Can_Use(useAmount)) return {};
  tickets->Use(useAmount);
  root->task->Add_Progress(Task::Type::custom, "specialTicketUsed", useAmount);

  // The cast makes the product a double, so many tickets cannot overflow an int.
  const auto skipped = TimeSpan::FromSeconds(static_cast<double>(useAmount) * data::global().food_timeSkipAmount);
  RewardResult result;
  result.bigCurrency.Add(root->bigCurrency->gold()->myData,
                         Extension_UserData_CalculateTime::Food_SkipTime(*this, skipped));
  root->task->Add_Progress(Task::Type::custom, "foodTimeSkip", useAmount);
  return result;
}
