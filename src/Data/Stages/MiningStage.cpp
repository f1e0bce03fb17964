/*
 * Works out each mining floor from its number alone: reward, monster level, depth and, for floor
 * 0, fixed effects and stories. Get_FloorInfo builds the floor anew at each call, and the reward
 * methods scale its base amount. The random picks take a seed and build a fresh generator, so they
 * keep no state between calls.
 */
#include "Data/Stages/MiningStage.h"

#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Economy/Global.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Utilities/Math/DRandom.h"
#include "Utilities/Text/BigNumToString.h"

using namespace data::lookups;

RECORD_KEYS(data_miningStage, randomWorldEffectTable)

double data_miningStage::FloorInfo::Get_RewardAmount(bool hasMiningPackage, float mult) const {
  // Rounded down once, after both multipliers: 13 with mult 1.5 and no package gives 19.
  return std::floor(rewardAmount * mult * (hasMiningPackage ? data::global().miningStage_package_mult : 1));
}

std::string data_miningStage::FloorInfo::Get_RewardAmountText(bool hasMiningPackage, float mult) const {
  return BigNumToString::ToString_BigNum(Get_RewardAmount(hasMiningPackage, mult));
}

WorldEffectList data_miningStage::FloorInfo::Get_worldEffectList() const {
  return data::character().Get_WorldEffects(worldEffectsCode);
}

data_miningStage::FloorInfo data_miningStage::Get_FloorInfo(int floor) {
  FloorInfo info;
  const float half = static_cast<float>(floor) * 0.5f;
  // Going up to an odd floor adds 2 and to an even one adds 3. Floors 0 to 4 give 11, 13, 16, 18
  // and 21; for floor 3, half is 1.5, so 2 * 2 + 11 + 3 * 1 = 18.
  info.rewardAmount = 2.0 * std::ceil(half) + 11 + 3.0 * std::floor(half);
  // Levels climb by 5 up to floor 3 and by 10 after it: 45 at floor 0, 60 at floor 3, 70 at floor
  // 4.
  info.monsterLv = floor <= 3 ? 5 * floor + 45 : 10 * floor + 30;
  info.meter = 10 * floor + 10;
  // Only the first floor has set effects and stories; for the others these lists stay empty.
  if (floor == 0) {
    info.worldEffectsCode = {"worldeffect_countable_001", "worldeffect_countable_004", "worldeffect_countable_008"};
    info.storyCodes_beforeFight = {"sub_027"};
    info.storyCodes_afterFight = {"sub_028"};
  }
  return info;
}

BigCurrencyAmount data_miningStage::Get_RewardCurrency(int targetFloor, std::optional<int> clearedFloor,
                                                       bool hasMiningPackage, float mult) {
  return {BigCurrency("normal_mining"), Get_FloorInfo(targetFloor).Get_RewardAmount(hasMiningPackage, mult)};
}

WorldEffectList data_miningStage::Get_RandomWorldEffects(int64_t seed) const {
  // The same seed gives the same row only while the table keeps its size and order.
  const int drawn = DRandom(seed).Next(0, static_cast<int>(randomWorldEffectTable.size()));
  const Codes* codes = InTurn(randomWorldEffectTable, drawn);
  // Without a row the floor has no random effects.
  return codes ? data::character().Get_WorldEffects(*codes) : WorldEffectList();
}

int data_miningStage::Get_RandomFloorStyleIndex(int64_t seed) {
  // The index counts mining styles only, not all floor styles. Having its own generator, this draw
  // is not shifted by the one for world effects.
  return DRandom(seed).Next(0, data::floorstyle().Get_TotalMiningStageFloorStyleCount());
}
