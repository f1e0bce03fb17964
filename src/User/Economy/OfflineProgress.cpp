/*
 * Brings the player data forward from the last calculated moment to a given one. CalculateTime
 * checks the clock, derives one span and hands it to a step per system, and stores the new moment
 * near the end, because some steps depend on whether it is the old or the new one. Units does the
 * shared arithmetic for stamina, dishes, fuel and alchemy: whole units are paid out and the
 * fraction waits in the player data for the next call. Steps that follow the calendar compare
 * dates instead.
 */
#include "User/Economy/OfflineProgress.h"

#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "User/Belongings/Pet.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Alchemy.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Fishing.h"
#include "User/Shop/Ads.h"
#include "User/Stages/MiningStage.h"
#include "User/Stages/WeeklyBosses.h"
#include "User/UserServices.h"
#include "Utilities/Time/UnixTime.h"

using Progress = Extension_UserData_CalculateTime;

namespace {

double SecondsOf(TimeSpan span) { return span.TotalMilliseconds() / 1000; }

// The whole units that a span completes, at most `limit`, and the fraction to carry on: none once the limit is met.
struct Units {
  // A progress of 7.25 with a limit of 10 gives 7 and carries 0.25; with a limit of 5 it gives 5
  // and carries nothing. The limit is compared before the cast, so a huge span cannot overflow the
  // int.
  Units(double progress, int limit) {
    const double whole = std::floor(progress);
    count = whole >= limit ? limit : static_cast<int>(whole);
    rest = whole >= limit ? 0 : progress - whole;
  }

  int count;
  double rest;
};

void Regenerate(UserData::Stamina& stamina, double seconds) {
  const int max = stamina.Get_max();
  // The maximum depends on a stat and can drop below what is held; the surplus is trimmed here.
  if (stamina.number >= max) {
    stamina.number = max;
    return;
  }
  // With 98 of 100 points, 0.5 carried and 750 seconds at 300 a point, progress is 3.0, but the
  // limit of 2 fills the pool and drops the rest.
  const Units points(seconds / stamina.Get_needTime() + stamina.left, max - stamina.number);
  stamina.number += points.count;
  stamina.left = points.rest;
  if (points.count > 0) stamina.OnChanged.Invoke();
}

}  // namespace

Progress::ErrorType Progress::CalculateTime(UserData& userData, DateTime time_now) {
  const DateTime calculated = userData.Get_time_calculated();
  if (time_now < calculated) return ErrorType::timeError;
  // Only whole milliseconds are stored; what is finer would otherwise be paid again in every frame.
  const int64_t nowMillis = UnixTime::GetUnixTimestampMillis(time_now);
  if (nowMillis == userData.time_calculated) return ErrorType::success;

  // Measured to the same whole millisecond that is stored below, so that the part cut off is
  // counted by the next call.
  const TimeSpan passed = UnixTime::DateTimeFromUnixTimestampMillis(nowMillis) - calculated;
  const int today = DateIndex::ToDateIndex(time_now);
  Calc_Stamina(*userData.stamina, passed, time_now);
  Calc_Food(*userData.food, passed);
  Calc_Event(userData.api->eventState, time_now);
  Calc_Fishing(*userData.fishing, today);
  Calc_SkinFreeGacha(*userData.skin, today);
  Calc_MiningStageFuel(*userData.miningStage, passed);
  Calc_Pet(*userData.pet, passed);
  Calc_Alchemy(*userData.alchemy, passed);

  // These still see the old moment, so a new week arrives one call late; the adverts see the new one.
  userData.weeklyBossWeaponV2->Try_Set_Update_WeekIndex();
  userData.weeklyBossS2V2->Try_Set_Update_WeekIndex();
  userData.weeklyBossS3V2->Try_Set_Update_WeekIndex();
  userData.time_calculated = nowMillis;
  userData.ads->Calc_ads_count_remains();
  return ErrorType::success;
}

void Progress::Calc_Stamina(UserData::Stamina& stamina, TimeSpan time_passed, DateTime time_now) {
  Regenerate(stamina, SecondsOf(time_passed));

  // Free points are counted by the day: the count returns to zero once the last grant lies before
  // the start of today.
  if (stamina.free_earnNum > 0 && UnixTime::DateTimeFromUnixTimestampMillis(stamina.free_earnDate) < time_now.Date()) {
    stamina.free_earnNum = 0;
    stamina.OnChanged.Invoke();
  }
  if (stamina.free_cooltime > 0) {
    // std::max yields exactly 0 when the time is up, so the comparison below is reliable. The
    // check for a positive value keeps the event from firing again on later calls.
    stamina.free_cooltime = std::max(stamina.free_cooltime - SecondsOf(time_passed), 0.0);
    if (stamina.free_cooltime == 0) stamina.OnChanged.Invoke();
  }
}

double Progress::Calc_Food(UserData::Food& food, TimeSpan time_passed) {
  double gold = 0;
  for (auto* dish : food.All()) gold += Calc_Food_element(*dish, time_passed);
  return gold;
}

double Progress::Calc_Food_element(UserData::Food::Element& dish, TimeSpan time_passed) {
  if (dish.number < 1) {
    dish.sellProgress = 0;
    return 0;
  }
  const Units sold(SecondsOf(time_passed) / dish.Get_secoundsToSell_one() + dish.sellProgress, dish.number);
  // Stored before the early return, otherwise spans shorter than one sale would never add up to
  // one.
  dish.sellProgress = static_cast<float>(sold.rest);
  if (sold.count == 0) return 0;

  dish.number -= sold.count;
  const double earned = dish.Get_sellPrice() * sold.count;
  dish.root->bigCurrency->gold()->Add(earned);
  dish.OnSold.Invoke();
  dish.OnChanged.Invoke();
  return earned;
}

// Charges boxes for the running event as a fraction that grows with time, up to the number held at
// once and the number the event still has to give.
void Progress::Calc_Event(UserData::API::EventState& eventState, DateTime time_now) {
  const RunningEvent* event = UserServices::Get().runningEvent();
  if (!event) return;

  const auto& global = data::global();
  auto& boxes = *eventState.Get_Element(event->code);
  const int found = boxes.Get_TotalBoxFoundNum();
  const auto mostAtOnce = static_cast<float>(global.event_box_maxValue);
  if (boxes.box_charged >= mostAtOnce || found == global.event_box_MaxAmountPerCode) return;

  const auto stillToFind = static_cast<float>(global.event_box_MaxAmountPerCode - boxes.box_used);
  // Beyond the event's total, the charge is set to what box_used leaves of it, and no time is
  // counted.
  if (found > global.event_box_MaxAmountPerCode) {
    boxes.box_charged = stillToFind;
    return eventState.OnChanged.Invoke();
  }

  // The counted window is cut to the event, so time before its start or after its end earns
  // nothing. The rate is brought down from an hour to a millisecond to match the timestamps.
  const int64_t end = UnixTime::GetUnixTimestampMillis(std::min(event->end, time_now));
  const int64_t start = std::max(boxes.time_boxAdded, UnixTime::GetUnixTimestampMillis(event->start));
  const float gained =
      global.event_box_perHour / 60 / 60 / 1000 * static_cast<float>(std::max<int64_t>(0, end - start));
  // Listeners are told when the number of boxes rises, not for each gain of a fraction.
  const int shownBefore = boxes.Get_CurrentBoxNum();
  boxes.box_charged = std::min(std::clamp(gained + boxes.box_charged, 0.0f, mostAtOnce), stillToFind);
  boxes.time_boxAdded = end;
  if (boxes.Get_CurrentBoxNum() > shownBefore) eventState.OnChanged.Invoke();
}

// Refills to the maximum instead of adding, so days missed do not pile up bait.
void Progress::Calc_Fishing(UserData::Fishing& fishing, int currentDateIndex) {
  if (fishing.baitChargedDateIndex >= currentDateIndex) return;
  fishing.baitChargedDateIndex = currentDateIndex;
  fishing.bait = fishing.baitMaxValue();
  fishing.OnChanged.Invoke();
}

// An empty index means there is nothing to reset. A stored one is cleared when a later day begins.
void Progress::Calc_SkinFreeGacha(UserData::Skin& skin, int currentDateIndex) {
  if (!skin.freeGachaDateIndex || *skin.freeGachaDateIndex >= currentDateIndex) return;
  skin.freeGachaDateIndex.reset();
  skin.OnFreeGachaStateChanged.Invoke();
}

void Progress::Calc_MiningStageFuel(UserData::MiningStage& mine, TimeSpan time_passed) {
  const int max = data::global().miningStage_fuel_MaxValue;
  // Fuel that has no stored value yet starts with a full tank.
  if (!mine.fuel || !mine.fuelChargedRate) {
    mine.fuel = max;
    mine.fuelChargedRate = 0;
    return mine.OnChanged.Invoke();
  }
  // Fuel above the maximum is kept, unlike stamina, but does not grow; the carried fraction is
  // dropped.
  if (*mine.fuel >= max) {
    mine.fuelChargedRate = 0;
    return;
  }
  const float perSecond = 1 / static_cast<float>(data::global().miningStage_fuel_needSeconds);
  const Units fuel(*mine.fuelChargedRate + static_cast<float>(SecondsOf(time_passed) * perSecond), max - *mine.fuel);
  *mine.fuel += fuel.count;
  mine.fuelChargedRate = static_cast<float>(fuel.rest);
  if (fuel.count > 0) mine.OnChanged.Invoke();
}

void Progress::Calc_Pet(UserData::Pet& pets, TimeSpan time_passed) {
  for (auto* pet : pets.Held()) {
    const auto max = static_cast<float>(pet->myData->rewardMaxAmount);
    const auto gained = static_cast<float>(SecondsOf(time_passed) * pet->myData->rewardPerHour / 60 / 60);
    // A pet with no charge recorded starts at its maximum. The fraction stays inside
    // reward_charged, so no separate carry is needed.
    pet->reward_charged = std::min(pet->reward_charged.value_or(max) + gained, max);
  }
}

void Progress::Calc_Alchemy(UserData::Alchemy& alchemy, TimeSpan time_passed) {
  if (alchemy.potAmount < 1) {
    alchemy.potAmount = 0;
    return;
  }
  const double turned = SecondsOf(time_passed) / alchemy.Get_needTime() + alchemy.potLeftTime;
  // Units finer than a second come out by the second, so that no screen redraws in every frame.
  const double atOnce = std::max(1 / alchemy.Get_needTime(), 1.0);
  if (turned < std::min<double>(atOnce, alchemy.potAmount)) {
    alchemy.potLeftTime = turned;
    return;
  }
  const Units melted(turned, alchemy.potAmount);
  alchemy.potLeftTime = melted.rest;
  alchemy.potAmount -= melted.count;
  alchemy.Get_UserCurrency()->Add(melted.count);
  alchemy.OnChanged.Invoke();
}
