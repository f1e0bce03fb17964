/*
 * Turns one global stat of the player into two texts: a title with the total bonus, and a detail
 * with what the sources add. Detail asks Sources for the values and lays them into a language text
 * by position, so their order and number must match that text. Where a source is held as a
 * multiplier, 1 is taken off to leave the bonus. Nothing is stored between calls.
 */
#include "Scenes/outgame/view/globalStats/StatBreakdown.h"

#include <optional>
#include <vector>

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "User/Belongings/Pet.h"
#include "User/Growth/GoldLv.h"
#include "User/Growth/MiningLv.h"
#include "User/Shop/Ads.h"
#include "User/Stages/DailyBossS1.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

namespace StatBreakdown {
namespace {

using StatType = UserData::GlobalStat::StatType;
using SideStreet = data_epilogueSub_element::RewardStatType;

// An empty string still fills its placeholder, so the values behind it keep their positions.
FormatArgument OrEmpty(std::optional<float> value) {
  return value ? FormatArgument(*value) : FormatArgument(std::string());
}

// In the order of the texts' placeholders; none for a stat that has no such text.
std::vector<FormatArgument> Sources(UserData& user, StatType type) {
  UserData::GlobalStat& stats = *user.globalStat;
  const UserData::Ads& ads = *user.ads;
  const auto gold = [&](std::string_view name) { return user.goldLv->Get_element(name)->Get_CurrentStat(); };
  const auto mining = [&](std::string_view name) {
    const auto& line = *user.miningLv->Get_element(name);
    // Follows the line's current level and may be empty, hence OrEmpty or the test in ofFight.
    return line.myData->Get_Stat(line.lv);
  };
  const auto sideStreets = [&](SideStreet kind) { return user.epilogueSub->Get_RewardStatAmountTotal(kind); };
  // A factor of 1 when not owned leaves a product unchanged, and the bonus, factor minus 1, is
  // then 0.
  const auto season2 = [](bool isOwned) { return isOwned ? data::global().s2_package_currency_mult : 1.f; };
  const auto ofFight = [&](std::string_view goldLine, std::string_view miningLine) -> std::vector<FormatArgument> {
    // The two mining bonuses multiply: 0.5 and 0.2 give 1.5 * 1.2 - 1 = 0.8. If either is missing,
    // the placeholder stays empty.
    const auto power = mining("miningLv.attackPower"), own = mining(miningLine);
    return {BigNumToString::ToString_BigNum(gold(goldLine) * 100), stats.Get_skinStat_total(),
            OrEmpty(power && own ? std::optional((*power + 1) * (*own + 1) - 1) : std::nullopt),
            stats.Get_collection_total(type)};
  };
  const auto ofFinds = [&](float maze, float parcels, SideStreet kind) -> std::vector<FormatArgument> {
    // The parcels arrive as a product of factors, hence the minus 1; the other values go in as
    // they are. Ether and mining share one mining line and one pet stat.
    return {stats.Get_collection_total(type),
            maze,
            parcels - 1,
            OrEmpty(mining("miningLv.etherMiningMult")),
            user.pet->Get_Total_EtherMiningMultStat(),
            sideStreets(kind)};
  };

  switch (type) {
    case StatType::damage: return ofFight("damage", "miningLv.miningDamage");
    case StatType::hp: return ofFight("hp", "miningLv.miningHp");
    case StatType::food_maxValue: return {gold("food_maxValue")};
    case StatType::food_sellSpeed: return {gold("food_sellSpeed")};
    case StatType::foodPrice:
      return {user.pet->Get_Total_FoodPriceStat(),       user.dailyBossS1->Get_StatAmount_Current(),
              stats.Get_collection_total(type),          user.mazeStage->Get_Stat_FoodSellSpeed(),
              OrEmpty(mining("miningLv.foodPrice")),     season2(ads.stat_s2_food_price) - 1,
              sideStreets(SideStreet::foodSellPriceMult)};
    case StatType::foodCurrencyMult:
      return {user.dailyBossS1->Get_StatAmount_Current(), user.pet->Get_Total_FoodCurrencyMultStat()};
    case StatType::stamina_maxValue: return {gold("stamina_maxValue"), stats.Get_package_stamina_maxValue()};
    case StatType::stamina_chargeSpeed: return {gold("stamina_chargeSpeed"), stats.Get_package_stamina_chargeSpeed()};
    case StatType::etherMult:
      // With stat_rank set and a season 2 factor of 1.5 the product is 3, and the text gets 2.
      return ofFinds(user.mazeStage->Get_Stat_EtherMult(),
                     (ads.stat_rank ? 2.f : 1.f) * season2(ads.stat_s2_ether_shard), SideStreet::etherMult);
    case StatType::miningMult: {
      const float parcel = ads.stat_mining ? static_cast<float>(data::global().miningStage_package_mult) : 1;
      return ofFinds(user.mazeStage->Get_Stat_MiningMult(), season2(ads.stat_s2_mining) * parcel,
                     SideStreet::miningMult);
    }
    default: return {};
  }
}

}  // namespace

std::string Title(UserData& user, StatType type) {
  const std::string& pattern = data_language::Get_element("globalStat", engine::EnumName(type));
  // A total of 1.25 is a bonus of 0.25. For hp and damage it is multiplied by 100, to 25, and
  // passed as ready text; the other patterns get the fraction itself.
  const float bonus = user.globalStat->Get_total(type) - 1;
  if (type == StatType::hp || type == StatType::damage)
    return Format(pattern, BigNumToString::ToString_BigNum(bonus * 100));
  return Format(pattern, bonus);
}

std::string Detail(UserData& user, StatType type) {
  const std::string code = engine::Concat("globalStat_", engine::EnumName(type));
  const auto sources = Sources(user, type);
  // Without sources no text is looked up; the code comes back behind Error: to show which stat was
  // asked for.
  return sources.empty() ? "Error:" + code : FormatList(data_language::Get_element("china_platform", code), sources);
}

}  // namespace StatBreakdown
