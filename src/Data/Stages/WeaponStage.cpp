/*
 * Supplies what the page of a weapon floor shows and what the floor pays. A page number is also
 * the key into floorInfoDic, so pages count from 0 and the title adds one. Titles need no row,
 * while the look-ups by page give an empty string or null when there is no such floor.
 */
#include "Data/Stages/WeaponStage.h"

#include "Data/Characters/Character.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

RECORD_KEYS(data_weaponStage::FloorInfo, bossCode, floorStyle, monsterLv, worldEffectRaw, reward_currency_raw,
            reward_amount_raw, unlockWeaponHero_raw, storyCodes_beforeFight, storyCodes_afterFight)
RECORD_KEYS(data_weaponStage, floorInfoDic, maxFloor)

WorldEffectList data_weaponStage::FloorInfo::Get_worldEffect() const {
  // A floor holds at most one code, wrapped here in a list of one. Empty text means no effect and
  // must not be passed on as a code.
  return worldEffectRaw.empty() ? WorldEffectList() : data::character().Get_WorldEffects({worldEffectRaw});
}

std::optional<RewardItem_Dynamic> data_weaponStage::FloorInfo::Get_RewardItem() const {
  if (reward_currency_raw.empty()) return {};
  RewardItem_Dynamic reward;
  // The result is also dropped if it is empty after the adding, so a caller that gets a value need
  // not test for an empty reward.
  if (reward.AddCurrency(reward_currency_raw, reward_amount_raw).isEmpty()) return {};
  return reward;
}

std::string data_weaponStage::Get_StageTitle() { return Text("global", "weaponStage"); }
std::string data_weaponStage::Get_PageTitle(int page) { return Format(Text("global", "weaponStageFloor"), page + 1); }

std::string data_weaponStage::Get_floorStyleInfo_String(int page) const {
  const FloorInfo* floor = floorInfoDic.Find(page);
  return floor ? Text("weaponStage_floorStyleInfo", floor->floorStyle) : "";
}

const engine::Sprite* data_weaponStage::Get_PageMonsterSprite(int page) const {
  const FloorInfo* floor = floorInfoDic.Find(page);
  return floor ? Icon("stageCard.weapon.", floor->bossCode) : nullptr;
}
