/*
 * Turns the codes in season rows into the currencies, collections, world effects and floor styles
 * they name, anew on each call. The rows themselves keep plain strings. A reward is read in two
 * steps: rewardType tells whether rewardCurrency or rewardCollection fits, since both look up the
 * same rewardCode.
 */
#include "Data/Stages/Seasons.h"

#include <stdexcept>

#include "Data/Characters/Character.h"
#include "Data/Economy/Collection.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

// The derived lists name their base and add just their own fields, so the fields of
// SeasonDifficulty are listed once, here.
RECORD_KEYS(SeasonDifficulty, difficulty, monsterLv, rewardTypeCode, rewardCode, rewardAmount)
DERIVED_KEYS(data_s3_element::DifficultyInfo, SeasonDifficulty, floorStyleCode, worldEffectCodes)
ROW_KEYS(data_s3_element, unlockTask, unlockProgress, storyCodes_beforeFight, storyCodes_afterFight, difficultyInfos)
ROW_KEYS(SeasonStage, unlockTask, unlockProgress, floorStyleCode, storyCodes_beforeFight, storyCodes_afterFight,
         difficultyInfos)
DERIVED_KEYS(data_s4_element, SeasonStage)
RECORD_KEYS(data_s4Challenge_element::DifficultyInfo, difficulty, rewardCode, rewardAmount, monsterCombatPowerAddRate)
ROW_KEYS(data_s4Challenge_element, unlockTask, unlockProgress, floorStyleCode, difficultyInfos)

SeasonDifficulty::RewardType SeasonDifficulty::rewardType() const {
  // The same rewardCode could be looked up in either table, so an unknown type stops with an
  // exception instead of falling back to one of them.
  if (const auto type = engine::ParseEnum<RewardType>(rewardTypeCode)) return *type;
  throw std::invalid_argument("No reward type is called " + rewardTypeCode);
}

const data_currency_element* SeasonDifficulty::rewardCurrency() const { return Currency(rewardCode); }

const data_collection_element* SeasonDifficulty::rewardCollection() const {
  return data::collection().Get_element(rewardCode);
}

WorldEffectList data_s3_element::DifficultyInfo::worldEffects() const {
  return data::character().Get_WorldEffects(worldEffectCodes);
}

// Season 3 keeps the style in each difficulty, so one stage can change its look between
// difficulties; SeasonStage holds a single code for all of them.
const data_floorstyle_element* data_s3_element::DifficultyInfo::floorStyle() const {
  return FloorStyle(floorStyleCode);
}

const data_floorstyle_element* SeasonStage::floorStyle() const { return FloorStyle(floorStyleCode); }

const data_currency_element* data_s4Challenge_element::DifficultyInfo::rewardCurrency() const {
  return Currency(rewardCode);
}

const data_floorstyle_element* data_s4Challenge_element::floorStyle() const { return FloorStyle(floorStyleCode); }
