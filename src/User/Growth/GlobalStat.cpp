#include "User/Growth/GlobalStat.h"

#include <array>

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Pet.h"
#include "User/Belongings/Skin.h"
#include "User/Growth/MiningLv.h"
#include "User/Shop/Ads.h"
#include "User/Stages/DailyBossS1.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/Text/Format.h"

using StatType = UserData::GlobalStat::StatType;
using StatDictionary = UserData::GlobalStat::StatDictionary;

namespace {

struct CollectionKeys {
  StatType type;
  std::array<std::string_view, 7> keys;
};

constexpr CollectionKeys kCollectionKeys[] = {
    {StatType::foodPrice,
     {"collection_s1_00_000.outgame.foodPrice", "collection_weapon_00_000.outgame.foodPrice",
      "collection_s2_00_000.outgame.foodPrice", "collection_s3_00_000.outgame.foodPrice",
      "collection_s3_02_005.outgame.foodPriceEtherMiningIncrease", "collection_s4_00_000.outgame.foodPrice",
      "collection_s4_02_000.outgame.foodPriceEtherMiningIncrease"}},
    {StatType::miningMult,
     {"collection_s1_00_002.outgame.miningMult", "collection_weapon_00_002.outgame.miningMult",
      "collection_s2_00_002.outgame.miningMult", "collection_s3_00_002.outgame.miningMult",
      "collection_s3_02_005.outgame.foodPriceEtherMiningIncrease", "collection_s4_00_002.outgame.miningMult",
      "collection_s4_02_000.outgame.foodPriceEtherMiningIncrease"}},
    {StatType::etherMult,
     {"collection_s1_00_001.outgame.etherMult", "collection_weapon_00_001.outgame.etherMult",
      "collection_s2_00_001.outgame.etherMult", "collection_s3_00_001.outgame.etherMult",
      "collection_s3_02_005.outgame.foodPriceEtherMiningIncrease", "collection_s4_00_001.outgame.etherMult",
      "collection_s4_02_000.outgame.foodPriceEtherMiningIncrease"}},
    {StatType::hp,
     {"collection_s1_00_004.global.hp", "collection_weapon_00_004.global.hp", "collection_s2_00_004.global.hp",
      "collection_s3_00_004.global.hp", "collection_s3_02_003.global.hp", "collection_s4_00_004.global.hp",
      "collection_s4_02_001.global.hp"}},
    {StatType::damage,
     {"collection_s1_00_003.global.damage", "collection_weapon_00_003.global.damage",
      "collection_s2_00_003.global.damage", "collection_s3_00_003.global.damage", "collection_s3_02_002.global.damage",
      "collection_s4_00_003.global.damage", "collection_s4_02_002.global.damage"}},
};

void AddStat(StatDictionary& stats, const std::string& key, float amount) {
  if (!stats.amounts.emplace(key, amount).second) engine::LogInfo(key);
}

float PackageMult(bool isOwned) { return isOwned ? data::global().s2_package_currency_mult : 1; }

}  // namespace

float StatDictionary::Get_statAmount(std::string_view statCode) const {
  const auto found = amounts.find(statCode);
  return found == amounts.end() ? 0 : found->second;
}

float StatDictionary::Get_collection_total(StatType type) const {
  const auto* entry = std::ranges::find(kCollectionKeys, type, &CollectionKeys::type);
  if (entry == std::end(kCollectionKeys)) return 0;
  float product = 1;
  for (const std::string_view key : entry->keys) product *= 1 + Get_statAmount(key);
  return product - 1;
}

void UserData::GlobalStat::initialize(UserData* owner) {
  Child::initialize(owner);
  Reset_StatDic();
  root->collection->OnAnyElementChanged.AddListener(this, &GlobalStat::Reset_StatDic);
  root->miningLv->OnAnyElementChanged.AddListener(this, &GlobalStat::Reset_StatDic);

  const auto find = RowTable<data_goldLv_element>::Find;
  lines = {
      find("damage"),          find("hp"), find("food_sellSpeed"), find("food_maxValue"), find("stamina_chargeSpeed"),
      find("stamina_maxValue")};
}

const StatDictionary& UserData::GlobalStat::Get_StatDic() {
  if (isStatDicCurrent) return statDic;

  DataNumPairDic<data_miningLv_element> miningLevels;
  DataNumPairDic<data_collection_element> collectionLevels;
  for (const auto* line : root->miningLv->All()) miningLevels.Add(line->myData, line->lv);
  for (const auto* item : root->collection->All()) collectionLevels.Add(item->myData, item->lv);
  statDic = Create_CustomStatDic(miningLevels, collectionLevels);
  isStatDicCurrent = true;
  return statDic;
}

StatDictionary UserData::GlobalStat::Create_CustomStatDic(
    const DataNumPairDic<data_miningLv_element>& miningLvDic,
    const DataNumPairDic<data_collection_element>& collectionLvDic) {
  StatDictionary stats;
  for (const auto& [row, lv] : miningLvDic) AddStat(stats, row->statCode, row->Get_Stat(lv).value_or(0));
  for (const auto& [row, lv] : collectionLvDic) {
    const auto* level = row->Get_LvInfo(lv);
    if (!level) continue;
    for (const auto& [number, group] : level->statInfo) {
      for (const auto& [key, amount] : group) AddStat(stats, key, amount);
    }
  }
  return stats;
}

float UserData::GlobalStat::GoldMult(const data_goldLv_element* line) const {
  return line ? root->goldLv->Get_element(line)->Get_CurrentStat() + 1 : 1;
}

// The order of the factors is part of the rule: floats round after each.
float UserData::GlobalStat::Get_total(StatType type) {
  using SideStat = data_epilogueSub_element::RewardStatType;
  const auto collections = [this](StatType of) { return Get_collection_total(of) + 1; };
  const auto epilogue = [this](SideStat of) { return root->epilogueSub->Get_RewardStatAmountTotal(of) + 1; };
  const auto digging = [&](float mazeBonus) {
    return (mazeBonus + 1) * (root->pet->Get_Total_EtherMiningMultStat() + 1) * DicMult("miningLv.etherMiningMult");
  };
  const Ads& ads = *root->ads;

  switch (type) {
    case StatType::food_maxValue: return GoldMult(lines.food_maxValue);
    case StatType::food_sellSpeed: return GoldMult(lines.food_sellSpeed);
    case StatType::stamina_chargeSpeed:
      return GoldMult(lines.stamina_chargeSpeed) * (Get_package_stamina_chargeSpeed() + 1);
    case StatType::stamina_maxValue: return GoldMult(lines.stamina_maxValue) * (Get_package_stamina_maxValue() + 1);
    case StatType::attackPower: return Get_skinStat_total() + 1;
    case StatType::foodPrice:
      return (root->dailyBossS1->Get_StatAmount_Current() + 1) * (root->mazeStage->Get_Stat_FoodSellSpeed() + 1) *
             (root->pet->Get_Total_FoodPriceStat() + 1) * collections(StatType::foodPrice) *
             DicMult("miningLv.foodPrice") * epilogue(SideStat::foodSellPriceMult) *
             PackageMult(ads.stat_s2_food_price);
    case StatType::miningMult_exceptMiningPackage:
      return digging(root->mazeStage->Get_Stat_MiningMult()) * collections(StatType::miningMult) *
             epilogue(SideStat::miningMult) * PackageMult(ads.stat_s2_mining);
    case StatType::etherMult_exceptEtherPackage:
      return digging(root->mazeStage->Get_Stat_EtherMult()) * collections(StatType::etherMult) *
             epilogue(SideStat::etherMult) * PackageMult(ads.stat_s2_ether_shard);
    case StatType::miningMult:
      return Get_total(StatType::miningMult_exceptMiningPackage) *
             static_cast<float>(ads.stat_mining ? data::global().miningStage_package_mult : 1);
    case StatType::etherMult: return Get_total(StatType::etherMult_exceptEtherPackage) * (ads.stat_rank ? 2.0f : 1.0f);
    case StatType::hp:
      return collections(StatType::hp) * DicMult("miningLv.attackPower") * DicMult("miningLv.miningHp") *
             GoldMult(lines.hp) * (Get_skinStat_total() + 1);
    case StatType::damage:
      return collections(StatType::damage) * DicMult("miningLv.attackPower") * DicMult("miningLv.miningDamage") *
             GoldMult(lines.damage) * (Get_skinStat_total() + 1);
    case StatType::foodCurrencyMult:
      return (root->dailyBossS1->Get_StatAmount_Current() + 1) * (root->pet->Get_Total_FoodCurrencyMultStat() + 1);
  }
  return 1;
}

float UserData::GlobalStat::Get_skinStat_total() const {
  return root->skin->Get_totalStat() + root->creamSkin->Get_totalStat();
}

std::string UserData::GlobalStat::Get_skinStat_total_toString() const {
  return Format(data::language().Get_element("globalStat", "attackPower"), Get_skinStat_total());
}

float UserData::GlobalStat::Get_package_stamina_maxValue() const {
  return root->ads->stat_stamina_max ? data::global().stamina_package_num_mult - 1 : 0;
}

float UserData::GlobalStat::Get_package_stamina_chargeSpeed() const {
  return root->ads->stat_stamina_speed ? data::global().stamina_package_speed_mult - 1 : 0;
}
