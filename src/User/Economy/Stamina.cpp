/*
 * Keeps two pools of stamina and the ways to spend and refill them. The spending methods split a
 * request between the pools and meet in Spend, while free grants and purchases go through
 * Add_additional, which applies the cap. Normal points are not refilled here: the time calculation
 * does that with Get_max and Get_needTime, and also runs down free_cooltime and resets
 * free_earnNum. Changes to the pools are announced through OnChanged.
 */
#include "User/Economy/Stamina.h"

#include <cmath>
#include <numeric>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Amounts.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"
#include "User/Shop/API.h"
#include "Utilities/Time/UnixTime.h"

using StatType = UserData::GlobalStat::StatType;

void UserData::Stamina::Describe(engine::Class<Stamina>& c) {
  c.Field("number", &Stamina::number).Range(0, saved::kCount);
  c.Field("left", &Stamina::left).Range(0, 1);
  c.Field("number_additional", &Stamina::number_additional).Range(0, saved::kCount);
  c.Field("free_earnNum", &Stamina::free_earnNum).Range(0, saved::kCount);
  c.Field("free_earnDate", &Stamina::free_earnDate).Range(0, saved::kMoment);
  c.Field("free_cooltime", &Stamina::free_cooltime).Range(0, saved::kCount);
}

UserData::Stamina::UseResult UserData::Stamina::UseResult::Sum(std::span<const UseResult> results) {
  return std::accumulate(results.begin(), results.end(), UseResult{});
}

// The stat multiplies the base: 1.25 on a base of 50 is 62.5, which nearbyint takes to the even 62
// in the default rounding mode.
int UserData::Stamina::Get_max() const {
  const float stat = root->globalStat->Get_total(StatType::stamina_maxValue);
  return WholeAmount(std::nearbyint(stat * static_cast<float>(data::global().stamina_maxValue_base)));
}

// The stat is a speed and therefore divides: a base of 300 seconds at 1.5 gives 200 a point.
double UserData::Stamina::Get_needTime() const {
  return data::global().stamina_needTime_base / root->globalStat->Get_total(StatType::stamina_chargeSpeed);
}

TimeSpan UserData::Stamina::Get_leftTime_total() const {
  // The part already regained counts: at 97 of 100 with 0.5 regained, 2.5 points remain, or 500
  // seconds at 200 each.
  return TimeSpan::FromSeconds((Get_max() - number - left) * Get_needTime());
}

TimeSpan UserData::Stamina::Get_leftTime_one() const { return TimeSpan::FromSeconds((1 - left) * Get_needTime()); }

// With 30 normal and 20 additional points, a use of 40 takes 30 and 10. A use of 60 asks the
// second pool for 30, and Spend cuts that to the 20 held.
UserData::Stamina::UseResult UserData::Stamina::Use(int useNum) {
  const int normal = std::min(useNum, number);
  return Spend(normal, useNum - normal);
}

UserData::Stamina::UseResult UserData::Stamina::Use_NormalOnly(int useNum) { return Spend(useNum, 0); }

UserData::Stamina::UseResult UserData::Stamina::Use_AddOnly(int useNum) { return Spend(0, useNum); }

// Cuts both parts to what their pools hold, so neither goes below zero. The task progress and the
// result count what was really taken, not what was asked.
UserData::Stamina::UseResult UserData::Stamina::Spend(int normal, int additional) {
  const UseResult spent{std::clamp(normal, 0, number), std::clamp(additional, 0, number_additional)};
  if (spent.stamina != normal || spent.stamina_add != additional) {
    engine::LogError("Spending ", normal, " + ", additional, " stamina with ", number, " + ", number_additional,
                     " held");
  }
  number -= spent.stamina;
  number_additional -= spent.stamina_add;
  root->task->Add_Progress(Task::Type::custom, "stamina_totalUsed", spent.totalAmount());
  OnChanged.Invoke();
  return spent;
}

bool UserData::Stamina::Can_Add_Additional(int num) const {
  // Added in 64 bits, so a large `num` cannot wrap around and seem to fit.
  return int64_t{num} + number_additional <= data::global().stamina_add_maxValue;
}

int UserData::Stamina::Add_additional(int num) {
  const int before = number_additional;
  number_additional =
      static_cast<int>(std::clamp<int64_t>(int64_t{before} + num, 0, data::global().stamina_add_maxValue));
  // With a cap of 100, adding 10 to 95 returns 5.
  const int change = number_additional - before;
  OnChanged.Invoke();
  return change;
}

bool UserData::Stamina::Can_Add_Free() const {
  if (free_earnNum >= data::global().stamina_free_maxValue) return false;
  // The cooldown does not hold back purchased users, but the daily limit does.
  return root->api->Get_isPurchasedUser() || free_cooltime <= 0;
}

std::optional<RewardResult> UserData::Stamina::Add_Free_Advertise() {
  // The cooldown is tested for everyone here, so a purchased user who passes Can_Add_Free can
  // still get nothing from this method.
  if (free_earnNum >= data::global().stamina_free_maxValue || free_cooltime > 0) return {};
  free_cooltime = data::global().stamina_free_cooltime;
  return GrantFree(1);
}

std::optional<RewardResult> UserData::Stamina::Add_Free_PurchasedUser() {
  const int missing = data::global().stamina_free_maxValue - free_earnNum;
  if (missing <= 0) return {};
  return GrantFree(missing);
}

RewardResult UserData::Stamina::GrantFree(int points) {
  free_earnNum += points;
  // Dated by the last calculated moment, not by a fresh clock reading; the daily reset compares
  // this date with the start of its own day.
  free_earnDate = UnixTime::GetUnixTimestampMillis(root->Get_time_calculated().Date());
  RewardResult result;
  result.stamina = Add_additional(points);
  OnChanged.Invoke();
  return result;
}

CurrencyAmount UserData::Stamina::Get_Buy_Pirce(int num) const {
  return {root->currency->gem()->myData, ClampedAmount(int64_t{num} * data::global().stamina_buy_price)};
}

bool UserData::Stamina::Can_Add_Buy(int num) const {
  // Tests the unclamped price, so a cost beyond the range of an amount is not taken for the
  // smaller clamped one.
  return root->currency->gem()->Can_Use(int64_t{num} * data::global().stamina_buy_price);
}

std::optional<RewardResult> UserData::Stamina::Add_Buy(int num) {
  // Everything is checked before the gems are taken: the purchase happens in full or not at all,
  // and no paid point is lost to the cap.
  if (num <= 0 || !Can_Add_Buy(num) || !Can_Add_Additional(num)) return {};
  root->currency->Use(Get_Buy_Pirce(num));
  RewardResult result;
  result.stamina = Add_additional(num);
  OnChanged.Invoke();
  return result;
}

int UserData::Stamina::Get_StaminaAdd_PurchasableAmount_Final() const {
  const int room = data::global().stamina_add_maxValue - number_additional;
  const int price = data::global().stamina_buy_price;
  // With 250 gems, a price of 30 and room for 5, the gems would buy 8 and the room limits it to 5.
  // A price of zero skips the division and leaves the room as the limit.
  return price > 0 ? std::min(root->currency->gem()->number / price, room) : room;
}
