/*
 * Answers questions about main stages: what a floor needs and pays, and which floor a piece of
 * text means. Rows are found by a name that counts from 0, while players see numbers that count
 * from 1, and the conversions between the two are kept here in matching pairs. StageFloorPair
 * joins a row pointer to a floor index and gets its row through data::stage(), so building one
 * from text can load the tables.
 */
#include "Data/Stages/Stage.h"

#include <algorithm>

#include "Data/Characters/Character.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Text/Strings.h"

using namespace data::lookups;

RECORD_KEYS(FloorInfo, unlockTask, unlockProgress, floorStyleCode, isBoss, monsterLv, monsterRank, needHero,
            countableWorldEffects, storyCodes_beforeFight, storyCodes_afterFight)
ROW_KEYS(data_stage_element, rewardCurrencyCode, rewardPerLv, keyFloorInfos)
RECORD_KEYS(data_stage_container, bonusTable)

const WorldEffectList& FloorInfo::worldEffectList() const {
  // Built on the first call and kept in the row, so the returned reference lasts as long as the
  // row. Later changes to countableWorldEffects would go unseen.
  if (!worldEffects) worldEffects = data::character().Get_WorldEffects(countableWorldEffects);
  return *worldEffects;
}

HeroList FloorInfo::needHeroes() const { return data::character().Get_Heroes(needHero); }
const data_floorstyle_element* FloorInfo::floorStyle() const { return FloorStyle(floorStyleCode); }

DataNumPairDic<data_currency_element> data_stage_element::RewardInfo::Get_TotalReward(bool isFirst) const {
  DataNumPairDic<data_currency_element> total;
  total.Add(main);
  // Get_RewardInfo fills in firstTime whether or not it is due; this test alone decides if it is
  // paid.
  if (isFirst) total.Add(firstTime);
  return total;
}

const FloorInfo* data_stage_element::Get_FloorInfo(int floor) const { return ItemAt(keyFloorInfos, floor); }
const engine::Sprite* data_stage_element::illust() const { return Icon("illust/stage/", name); }
std::string data_stage_element::ToString_name() const { return Text("stage", name); }

std::string data_stage_element::ToString_Code() const {
  // The name "002" gives "3"; a name that is no number is shown as it stands. Widening before the
  // addition keeps the largest int from overflowing.
  const auto number = ParseInt(name);
  return number ? std::to_string(int64_t{*number} + 1) : name;
}

const data_currency_element* data_stage_element::rewardCurrency() const { return Currency(rewardCurrencyCode); }

CurrencyAmount data_stage_element::Get_reward_main_currency(int floor, float foodCurrencyMult) const {
  // The product is taken in 64 bits because two large ints could overflow before the multiplier is
  // applied. With 50 per level, level 30 and a multiplier of 1.5, it is 1500 and the reward 2250.
  // The call to at throws for a missing floor.
  const auto base = static_cast<float>(int64_t{rewardPerLv} * keyFloorInfos.at(floor).monsterLv);
  return {rewardCurrency(), RoundToInt(base * foodCurrencyMult)};
}

CurrencyAmount data_stage_element::Get_reward_firstTime_currency(int floor) const {
  if (keyFloorInfos.at(floor).isBoss) return {Currency("skin_hero"), 20};
  return {Currency("skin_town"), 10};
}

data_stage_element::RewardInfo data_stage_element::Get_RewardInfo(int floor, float foodCurrencyMult) const {
  return {Get_reward_main_currency(floor, foodCurrencyMult), Get_reward_firstTime_currency(floor)};
}

StageFloorPair::StageFloorPair(std::string_view stageName, int floor)
    : stage(data::stage().Get_element(stageName)), floor(floor) {}

// This floor text counts from 0, unlike the one in a floor code. Text that is no number selects
// floor 0.
StageFloorPair::StageFloorPair(std::string_view stageName, std::string_view floor)
    : StageFloorPair(stageName, ParseInt(floor).value_or(0)) {}

StageFloorPair::StageFloorPair(std::string_view floorCode) {
  const Codes pieces = Extensions_String::Split(floorCode, '-');
  const auto shownFloor = pieces.size() > 1 ? ParseInt(pieces[1]) : std::nullopt;
  // "3-1" gives the stage "002" and floor 0. Without a readable second piece the pair stays empty,
  // as it does for "Error". For "x-4" the stage is null but the floor is 3, so test isNullOrEmpty
  // rather than comparing with an empty pair.
  if (!shownFloor) return;
  stage = data::stage().Get_StageFromStageCode(pieces[0]);
  floor = *shownFloor - 1;
}

std::string StageFloorPair::ToString_info() const {
  return stage ? engine::Concat(stage->ToString_Code(), "-", floor + 1) : "Error";
}

const data_currency_element* data_stage_container::Get_RandomBonus(double random) const {
  // The first bound that reaches the draw wins, which is why the bounds must rise. With bounds
  // 0.5, 0.75 and 1, a draw of 0.5 takes the first and 0.6 the second. A draw above the last bound
  // gives null.
  for (const auto& [code, threshold] : bonusTable) {
    if (threshold >= random) return Currency(code);
  }
  return nullptr;
}

const data_stage_element* data_stage_container::Get_StageFromStageCode(std::string_view stageCode) const {
  const auto number = ParseInt(stageCode);
  // Undoes ToString_Code: "3" becomes 2 and is padded to "002", the form in which rows are named.
  return number ? Get_element(Format("{0:000}", int64_t{*number} - 1)) : nullptr;
}

bool data_stage_container::Get_IsFirstBossFloor(const StageFloorPair& stageFloorPair) {
  if (!stageFloorPair.stage) return false;
  const auto& floors = stageFloorPair.stage->keyFloorInfos;
  const auto boss = std::find_if(floors.begin(), floors.end(), [](const FloorInfo& floor) { return floor.isBoss; });
  // Later boss floors do not count. Without the end check, a stage of 10 floors and no boss would
  // answer true for floor 10.
  return boss != floors.end() && boss - floors.begin() == stageFloorPair.floor;
}
