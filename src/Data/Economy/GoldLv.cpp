/*
 * Works out what each gold level costs, gives and requires by formula. Get_LvInfo finds the kind
 * of its row by name in kKinds, lets that kind's function fill in the level, then applies the cap
 * from data_global and sets the progress that the task needs. The six kinds share three shapes,
 * for strength, food and stamina, and each shape maps its own level to a level of the common
 * curve, which PriceAt turns into gold. Results are cached in the row, so the global constants
 * must be loaded before the first call.
 */
#include "Data/Economy/GoldLv.h"

#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

ROW_KEYS(data_goldLv_element)

namespace {

using LvInfo = data_goldLv_element::LvInfo;
using Curves = data_calculationConstants;

// Each kind is priced like the level of strength at which players are expected to buy it.
double PriceAt(int curveLv, float factor) {
  // Multiplied in 64 bits, because a high curve level could overflow an int.
  const auto gold = static_cast<float>(int64_t{data::global().stamina_goldPrice} * curveLv);
  // Hours times heroes times gold, then the factor, rounded up to whole gold. With stamina at 100
  // gold, curve level 1 and factor 0.55 make 0.02 * (2 * 100) * 0.55 = 2.2, so 3. Regrouping the
  // floats could shift the rounding.
  return std::ceil((Curves::Get_NeedTime_toUpgrade(curveLv) * (Curves::Get_PredictedHeroCount(curveLv) * gold)) *
                   factor);
}

LvInfo StrengthLevel(int lv, float priceFactor) {
  // One level behind the curve, so level 1 costs nothing and adds nothing. Level 11 takes attack
  // power 3.31 at curve level 10 and adds 2.31. These levels have no task.
  return {{}, PriceAt(lv - 1, priceFactor), Curves::Get_BaseAttackPower_ByLv(lv - 1) - 1, true};
}

std::string FoodTask(int lv) {
  // Must stay in rising order, since the first entry that reaches lv wins: level 13 passes 12 and
  // takes "stage.7-5".
  static constexpr std::pair<int, const char*> kUpTo[] = {
      {0, ""},           {6, "stage.5-3"},  {12, "stage.6-4"},  {20, "stage.7-5"},
      {25, "stage.8-5"}, {30, "stage.9-5"}, {36, "stage.10-5"}, {40, "oneTimeStage.s1"},
      {41, "weapon.1"},  {42, "weapon.2"},  {43, "weapon.3"}};
  for (const auto& [lastLv, task] : kUpTo) {
    if (lv <= lastLv) return task;
  }
  // Integer division makes pairs of levels share a boss. Level 44 gives 215 / 10 = 21, less 19, so
  // "dailyBossS1.2"; levels 45 and 46 both give 3.
  return engine::Concat("dailyBossS1.", (5 * lv - 5) / 10 - 19);
}

LvInfo FoodLevel(int lv, float priceFactor, float statFactor) {
  // Five curve levels for each level, from 0 at level 1. Level 3 is at 10, which with a stat
  // factor of 0.05 adds 0.5.
  const int curveLv = 5 * lv - 5;
  return {{FoodTask(lv)}, PriceAt(curveLv, priceFactor), static_cast<float>(curveLv) * statFactor, true};
}

LvInfo StaminaLevel(int lv, float priceFactor) {
  // From level 0.
  static constexpr std::pair<int, const char*> kCurveLvAndTask[] = {{0, ""},
                                                                    {0, ""},
                                                                    {1, ""},
                                                                    {3, ""},
                                                                    {7, ""},
                                                                    {15, "stage.4-2"},
                                                                    {30, "stage.5-3"},
                                                                    {50, "stage.6-4"},
                                                                    {75, "stage.7-5"},
                                                                    {100, "stage.8-5"},
                                                                    {130, "stage.9-5"},
                                                                    {165, "stage.10-5"}};
  const auto stat = static_cast<float>(lv - 1);
  // A level without a price would be free, so it cannot be bought whatever the cap says.
  if (lv >= std::ssize(kCurveLvAndTask)) return {{}, 0, stat, false};
  // Negative levels read the entry of level 0, and the check above keeps the index below the end.
  // Level 5 is priced at curve level 15, needs "stage.4-2" and has a stat of 4.
  const auto& [curveLv, task] = kCurveLvAndTask[std::max(lv, 0)];
  return {{task}, PriceAt(curveLv, priceFactor), stat, true};
}

struct Kind {
  std::string_view name;
  // A pointer to the member and not its value, so the cap is read when asked for, after the
  // constants are loaded.
  int data_global::*cap;
  LvInfo (*level)(int lv);
};

// The names must equal the row names of the table. The factors of damage and hp add up to 1, so
// one level of both costs about the full price of the curve.
constexpr Kind kKinds[] = {
    {"damage", &data_global::goldLv_max_damage, [](int lv) { return StrengthLevel(lv, 0.55f); }},
    {"hp", &data_global::goldLv_max_hp, [](int lv) { return StrengthLevel(lv, 0.45f); }},
    {"food_sellSpeed", &data_global::goldLv_max_food_sellSpeed, [](int lv) { return FoodLevel(lv, 0.01f, 0.05f); }},
    {"food_maxValue", &data_global::goldLv_max_food_maxValue, [](int lv) { return FoodLevel(lv, 0.02f, 0.2f); }},
    {"stamina_chargeSpeed", &data_global::goldLv_max_stamina_chargeSpeed,
     [](int lv) { return StaminaLevel(lv, 0.01f); }},
    {"stamina_maxValue", &data_global::goldLv_max_stamina_maxValue, [](int lv) { return StaminaLevel(lv, 0.02f); }},
};

const Kind* KindOf(std::string_view name) {
  for (const Kind& kind : kKinds) {
    if (kind.name == name) return &kind;
  }
  return nullptr;
}

}  // namespace

const LvInfo& data_goldLv_element::Get_LvInfo(int lv) const {
  const auto [entry, isNew] = lvInfoCache.try_emplace(lv);
  LvInfo& info = entry->second;
  // Only a new entry is worked out. A row whose name is no known kind keeps the default entry.
  if (const Kind* kind = isNew ? KindOf(name) : nullptr) {
    info = kind->level(lv);
    // The cap can only take away: a stamina level beyond its table stays closed even under a
    // higher cap.
    info.upgradable = info.upgradable && lv <= data::global().*kind->cap;
    info.unlockProgress = info.unlockTask.empty() ? 0 : 1;
  }
  return info;
}

const engine::Sprite* data_goldLv_element::icon() const { return Icon("goldLv.", name); }
std::string data_goldLv_element::ToString_Title() const { return Text("goldLv", name); }

std::string data_goldLv_element::ToString_StatInfo(int lv) const {
  // The stat is a fraction, so 0.5 goes into the text as 50.
  return Format(Text("goldLv_statInfo", name), BigNumToString::ToString_BigNum(Get_LvInfo(lv).stat * 100));
}

int data_goldLv_element::GetGoldLvMax(std::string_view goldlv_id) {
  const Kind* kind = KindOf(goldlv_id);
  // An unknown id has a cap of 1, not 0.
  return kind ? data::global().*kind->cap : 1;
}
