/*
 * Works out how many of each dish to cook from the ingredients at hand plus those that stamina can
 * fetch from stages, then carries the plan out. Plan prices a set of dishes, and both passes
 * search for the largest set whose price fits the stamina. AutoAddCalc runs the passes in turn,
 * with Apply_AutoAddCalcResult between them so that the second sees the stocks, stamina and room
 * that the first left. Planning reads the player's data, and AutoAdd is the step that changes
 * them.
 */
#include <algorithm>
#include <cmath>
#include <numeric>

#include "User/Amounts.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Food.h"
#include "User/Progress/Task.h"
#include "User/Stages/Stage.h"
#include "Utilities/Math/MathHelper.h"

// Automatic cooking. The plan is made on a copy of the stocks, in two passes: first every dish is filled so that all
// sell out at the same moment, then what is left goes to the dishes that pay most for a run.
class UserData::Food::AutoAddCalcSimulationData {
 public:
  AutoAddCalcSimulationData(UserData& userData, int targetStamina);

  std::optional<AutoAddCalcResult> AutoAdd_Calc_SameTime() const;
  std::optional<AutoAddCalcResult> AutoAdd_Calc_Efficiency() const;
  void Apply_AutoAddCalcResult(const AutoAddCalcResult& result);
  void AddFoodDic(const Dishes& dishes);

 private:
  struct FoodInfo {
    const Element* dish;
    double timeToSell_max_totalSeconds;
    // ownValue is the simulated stock: AddFoodDic raises it between the passes while dish->number
    // stays as it is.
    int ownValue, maxValue;
  };

  // What cooking these dishes out of `pantry` takes and leaves.
  AutoAddCalcResult Plan(const Dishes& dishes, const Ingredients& pantry) const;
  Dishes DishesToLast(int seconds) const;

  UserData& user;
  std::vector<FoodInfo> food;  // those that may be cooked, in table order
  Ingredients currency;
  int staminaOwn;
};

UserData::Food::AutoAddCalcSimulationData::AutoAddCalcSimulationData(UserData& userData, int targetStamina)
    : user(userData),
      currency(user.currency->Get_own_FoodDic()),
      staminaOwn(std::clamp(targetStamina, 0, user.stamina->Get_totalStamina())) {
  // A dish qualifies when every ingredient it needs is switched on in autoAddState; one that is
  // switched off rules the whole dish out.
  const auto isAllowed = [this](const auto& need) { return user.food->autoAddState.Get_currencyState(need.first); };
  for (const Element* dish : user.food->All()) {
    if (dish->hiddenStatus == HiddenStatus::hidden) continue;
    if (!std::ranges::all_of(dish->myData->Get_needCurrencyDic(), isAllowed)) continue;
    const int limit = dish->Get_maxValue();
    food.push_back({dish, dish->Get_timeToSell_one().TotalSeconds() * limit, dish->number, limit});
  }
}

// The shortfall of `pantry` against the summed need is what stamina has to fetch. `gathered` is
// filled by the stamina call, so the leftovers can be worked out only after it.
UserData::Food::AutoAddCalcResult UserData::Food::AutoAddCalcSimulationData::Plan(const Dishes& dishes,
                                                                                  const Ingredients& pantry) const {
  Ingredients need, gathered;
  for (const auto& [row, count] : dishes) {
    // The product is formed in 64 bits and then clamped, so a large count cannot overflow an int
    // on the way.
    for (const auto& [ingredient, amount] : row->Get_needCurrencyDic())
      need.Add(ingredient, ClampedAmount(int64_t{amount} * count));
  }
  AutoAddCalcResult plan{.foodToAdd = dishes};
  plan.needStamina = user.currency->Get_needStamina_forCurDic(pantry.Lack(need), plan.needStage, gathered);
  plan.currency = pantry + gathered - need;
  return plan;
}

// Tops each dish up to the stock that lasts `seconds`, counting what is already there. With a
// maximum of 10 that sells out in 600 seconds, 150 seconds give a share of 0.25, so 2.5 rounds up
// to 3; with 1 in stock, 2 are missing. A dish already stocked for that long is left out.
UserData::Food::Dishes UserData::Food::AutoAddCalcSimulationData::DishesToLast(int seconds) const {
  Dishes dishes;
  for (const FoodInfo& info : food) {
    const double share = std::min(seconds / info.timeToSell_max_totalSeconds, 1.0);
    const int missing = WholeAmount(std::ceil(share * info.maxValue)) - info.ownValue;
    if (missing >= 1) dishes.Add(info.dish->myData, missing);
  }
  return dishes;
}

// Searches for the longest selling time whose dishes the stamina can pay for. More seconds never
// ask for fewer dishes, which gives the search its order.
std::optional<UserData::Food::AutoAddCalcResult> UserData::Food::AutoAddCalcSimulationData::AutoAdd_Calc_SameTime()
    const {
  int longest = 1000;
  for (const FoodInfo& info : food) longest = std::max(longest, WholeAmount(info.timeToSell_max_totalSeconds));

  // The search never tries 0 seconds, and its last passing test is its answer: that test's plan is the one to keep.
  AutoAddCalcResult best;
  BinarySearcher::CustomFuction(0, longest, [&](int seconds) {
    AutoAddCalcResult plan = Plan(DishesToLast(seconds), currency);
    if (plan.needStamina > staminaOwn) return false;
    best = std::move(plan);
    return true;
  });
  // Empty when no tested time was affordable, or when the stocks already cover the time found.
  if (best.foodToAdd.empty()) return {};
  return best;
}

// Greedy: the dishes take turns from the highest efficiency down, each planned on the ingredients
// and stamina that those before it left over.
std::optional<UserData::Food::AutoAddCalcResult> UserData::Food::AutoAddCalcSimulationData::AutoAdd_Calc_Efficiency()
    const {
  std::vector<std::pair<float, const FoodInfo*>> byEfficiency;
  for (const FoodInfo& info : food) byEfficiency.emplace_back(info.dish->Get_efficiency(), &info);
  // Compares the efficiency alone, so that equal dishes keep their table order and the pointers
  // play no part.
  std::ranges::stable_sort(byEfficiency, [](const auto& a, const auto& b) { return a.first > b.first; });

  AutoAddCalcResult result{.currency = currency};
  for (const auto& [efficiency, info] : byEfficiency) {
    const data_food_element* row = info->dish->myData;
    // Captures `result` by reference, so a later dish is priced against the pantry as the earlier
    // ones left it.
    const auto planFor = [&](int count) {
      Dishes dishes;
      dishes.Add(row, count);
      return Plan(dishes, result.currency);
    };
    const int room = std::max(info->maxValue - info->ownValue, 0);
    const int staminaLeft = staminaOwn - result.needStamina;
    const auto isAffordable = [&](int count) { return planFor(count).needStamina <= staminaLeft; };
    // Without stamina nothing can be gathered, so the count comes straight from the pantry, capped
    // by the free room. Otherwise the search looks for the largest count whose missing ingredients
    // the remaining stamina can fetch.
    const int count = staminaLeft < 1 ? std::min(result.currency.Quotient(row->Get_needCurrencyDic()), room)
                                      : BinarySearcher::CustomFuction(0, room, isAffordable);
    if (count > 0) result.Apply_NextCalcResult(planFor(count));
  }
  if (result.foodToAdd.empty()) return {};
  return result;
}

void UserData::Food::AutoAddCalcSimulationData::Apply_AutoAddCalcResult(const AutoAddCalcResult& result) {
  AddFoodDic(result.foodToAdd);
  currency = result.currency;
  staminaOwn -= result.needStamina;
}

// Raises the simulated stock, which shrinks the room that the efficiency pass computes for the
// same dish.
void UserData::Food::AutoAddCalcSimulationData::AddFoodDic(const Dishes& dishes) {
  for (FoodInfo& info : food) {
    if (const int* count = dishes.Find(info.dish->myData)) info.ownValue += *count;
  }
}

// `next` must have been planned on the leftovers of this result. That is why its currency replaces
// the old one, while stages, dishes and stamina add up.
void UserData::Food::AutoAddCalcResult::Apply_NextCalcResult(const AutoAddCalcResult& next) {
  currency = next.currency;
  needStage = needStage + next.needStage;
  foodToAdd = foodToAdd + next.foodToAdd;
  needStamina += next.needStamina;
}

std::optional<UserData::Food::AutoAddCalcResult> UserData::Food::AutoAddCalc(int targetStamina) {
  AutoAddCalcSimulationData simulation(*root, targetStamina);
  auto plan = simulation.AutoAdd_Calc_SameTime();
  if (autoAddState.withSameTimeOnly) return plan;

  if (plan) simulation.Apply_AutoAddCalcResult(*plan);
  auto rest = simulation.AutoAdd_Calc_Efficiency();
  // With no first plan the simulation was left unchanged, so the second pass stands alone.
  if (!plan) return rest;
  if (rest) plan->Apply_NextCalcResult(*rest);
  return plan;
}

UserData::Food::AutoAddResult UserData::Food::AutoAdd(int targetStamina) {
  AutoAddResult result;
  const auto plan = AutoAddCalc(targetStamina);
  if (!plan) return result;

  // The plan counts on ingredients from these stages, so their rewards are granted before the
  // dishes are added. A plan that the pantry covers skips the stamina, the stages and their task.
  if (plan->needStamina > 0) {
    result.staminaUseResult = root->stamina->Use(plan->needStamina);
    result.rewardResult = root->stage->Set_StageReward_Dic(plan->needStage);
    root->task->Add_Progress(Task::Type::custom, "foodAutoAddStamina", 1);
  }
  result.foodResult = Add_Dic(plan->foodToAdd);
  root->task->Add_Progress(Task::Type::custom, "foodAutoAdd", 1);
  return result;
}

UserData::Food::AutoAddResult UserData::Food::AutoAddResult::operator+(const AutoAddResult& other) const {
  // Adds two values when both are there, otherwise keeps the one that is, and stays empty when
  // neither is.
  const auto sum = [](const auto& a, const auto& b) { return a && b ? std::optional(*a + *b) : a ? a : b; };
  return {sum(staminaUseResult, other.staminaUseResult), sum(rewardResult, other.rewardResult),
          sum(foodResult, other.foodResult)};
}

UserData::Food::AutoAddResult UserData::Food::AutoAddResult::Sum(std::span<const AutoAddResult> results) {
  return std::accumulate(results.begin(), results.end(), AutoAddResult{});
}
