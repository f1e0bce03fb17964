#include "Data/Loading/Flaws.h"

#include <algorithm>

#include "Data/Lookups.h"

namespace data {
namespace {

using engine::Concat;

template <class List, class Test>
bool Any(const List& list, Test test) {
  return std::any_of(list.begin(), list.end(), test);
}

template <class List>
bool HasNull(const List& pointers) {
  return Any(pointers, [](const auto& pointer) { return !pointer; });
}

template <class Item>
std::string GapIn(std::string_view member, const engine::OrderedMap<int, Item>& numbered, int first) {
  for (int number = first; number < first + std::max<int>(std::ssize(numbered), 1); ++number) {
    if (!numbered.Contains(number)) return Concat(member, ": ", number, " is missing");
  }
  return {};
}

std::string LadderFlaw(const RewardLadder& ladder) {
  const auto isBad = [](const std::vector<int>& steps) {
    return steps.empty() || Any(steps, [](int n) { return n < 1; });
  };
  if (isBad(ladder.needProgress)) return "needProgress: needs steps, each at least 1";
  if (isBad(ladder.rewardCurrencyNum)) return "rewardCurrencyNum: needs amounts, each at least 1";
  return {};
}

template <class Difficulty>
std::string DifficultiesFlaw(const engine::OrderedMap<int, Difficulty>& difficulties) {
  for (const auto& [number, info] : difficulties) {
    if (info.difficulty != number) return Concat("difficultyInfos.", number, ".difficulty: must be ", number);
    if constexpr (std::is_base_of_v<SeasonDifficulty, Difficulty>) {
      if (!engine::ParseEnum<SeasonDifficulty::RewardType>(info.rewardTypeCode)) {
        return Concat("difficultyInfos.", number, ".rewardTypeCode: expected currency or collection");
      }
    }
  }
  return GapIn("difficultyInfos", difficulties, 1);
}

template <class Room>
std::string BoardFlaw(const Board<Room>& board) {
  for (int y = 0; y < board.height(); ++y) {
    if (std::ssize(board.board[y]) != board.width()) return Concat("board[", y, "]: must be as long as the first row");
    for (int x = 0; x < board.width(); ++x) {
      const std::string uid = Room::BuildUID(board, {x, y});
      if (board.GetRoom(x, y)->uid() != uid) return Concat("board[", y, "][", x, "].name: must be ", uid);
    }
  }
  for (const auto& [member, point] :
       {std::pair("startPoint", board.startPoint), std::pair("endPoint", board.endPoint)}) {
    const Room* room = board.GetRoom(point);
    if (!room || room->IsEmptyOrObstacle()) return Concat(member, ": there is no room at ", point.ToString());
  }
  for (const std::vector<Room>& row : board.board) {
    for (const Room& room : row) {
      if (room.IsEmptyOrObstacle() || board.IsStartRoom(&room) || board.GetParentRoom(room.pos())) continue;
      return Concat("board: no open doors lead from the start to ", room.uid());
    }
  }
  return {};
}

}  // namespace

std::string Flaw(const data_global& global) {
  const std::pair<const char*, double> divisorsAndPrices[] = {
      {"food_sellSpeed_base", global.food_sellSpeed_base},
      {"stamina_needTime_base", global.stamina_needTime_base},
      {"stamina_package_speed_mult", global.stamina_package_speed_mult},
      {"stamina_goldPrice", global.stamina_goldPrice},
      {"miningStage_fuel_needSeconds", global.miningStage_fuel_needSeconds},
      {"alchemy_pot_needTime", global.alchemy_pot_needTime},
      {"food_timeSkipPrice_gem", global.food_timeSkipPrice_gem},
      {"food_timeSkipPrice_stamina", global.food_timeSkipPrice_stamina},
      {"stamina_buy_price", global.stamina_buy_price},
      {"gacha_normal_price", global.gacha_normal_price},
      {"miningStage_fuel_refill_needTimeSkip", global.miningStage_fuel_refill_needTimeSkip},
      {"dailyStage_timeSkip_needTimeSkip", global.dailyStage_timeSkip_needTimeSkip},
      {"dailyPurchase_staminaAdd_needGem", global.dailyPurchase_staminaAdd_needGem},
      {"dailyPurchase_timeSkip_needGem", global.dailyPurchase_timeSkip_needGem},
  };
  for (const auto& [member, value] : divisorsAndPrices) {
    if (value <= 0) return Concat(member, ": must be above 0");
  }
  return {};
}

std::string Flaw(const data_currency_element& currency) {
  if (currency.maxValue < 1) return "maxValue: must be at least 1";
  const auto* ingredient = dynamic_cast<const data_currency_element_food*>(&currency);
  return ingredient && ingredient->price < 1 ? "price: must be at least 1" : "";
}

std::string Flaw(const data_bigcurrency_element& currency) {
  return currency.maxValue < 1 ? "maxValue: must be at least 1" : "";
}

std::string Flaw(const data_food_element& food) {
  for (const auto& [code, amount] : food.need_currencyCode) {
    if (amount < 1) return Concat("need_currencyCode.", code, ": must be at least 1");
  }
  return food.need_currencyCode.empty() ? "need_currencyCode: a dish needs an ingredient" : "";
}

std::string Flaw(const data_miningLv_element& stat) {
  for (int lv = 0; lv <= stat.Get_MaxLv(); ++lv) {
    const auto& level = stat.lvInfo[lv];
    if (level.price.value_or(1) <= 0 || level.ether.value_or(1) <= 0)
      return Concat("lvInfo[", lv, "]: a price must be above 0");
    if ((level.price || level.ether) == (lv == stat.Get_MaxLv()))
      return Concat("lvInfo[", lv, "]: every level but the last has a price");
  }
  return stat.lvInfo.empty() ? "lvInfo: needs a level" : "";
}

std::string Flaw(const data_collection_element& heirloom) {
  if (heirloom.needCurrencyAmount < 1) return "needCurrencyAmount: must be at least 1";
  for (const auto& [lv, level] : heirloom.lvInfo) {
    if (lv < heirloom.Get_MaxLv() && level.needAmount < 1)
      return Concat("lvInfo.", lv, ".needAmount: must be at least 1");
  }
  return GapIn("lvInfo", heirloom.lvInfo, 1);
}

std::string Flaw(const data_collection_container& table) {
  for (const auto* row : table.list()) {
    if (!table.rankInfo.Contains(row->rank)) return Concat(row->name, ".rank: rankInfo has no ", row->rank);
  }
  return {};
}

std::string Flaw(const data_skin_container& table) {
  for (const auto& [rank, info] : table.rankInfos) {
    if (rank > 0 && info.currencyNum < 1) return Concat("rankInfos.", rank, ".currencyNum: only rank 0 is free");
  }
  for (const auto* row : table.list()) {
    const auto* skin = dynamic_cast<const data_skin_element_playable*>(row);
    if (skin && !table.rankInfos.Contains(skin->rank))
      return Concat(skin->name, ".rank: rankInfos has no ", skin->rank);
    if (skin && skin->maxLv < 1) return Concat(skin->name, ".maxLv: must be at least 1");
  }
  return {};
}

std::string Flaw(const data_creamSkin_container& table) {
  return table.GetDefaultSkin() ? "" : "currencyNum: one skin must be free";
}

std::string Flaw(const data_pet_element& pet) {
  return pet.GetDefaultSkinInfo() ? "" : "skinInfoList: one skin must be free";
}

std::string Flaw(const data_fish_container& table) {
  for (const auto& [rank, info] : table.rankInfos) {
    if (const std::string flaw = LadderFlaw(info); !flaw.empty()) return Concat("rankInfos.", rank, ".", flaw);
  }
  for (const auto* row : table.list()) {
    if (!table.rankInfos.Contains(row->rank)) return Concat(row->name, ".rank: rankInfos has no ", row->rank);
  }
  return {};
}

std::string Flaw(const data_repeatQuest_element& quest) { return LadderFlaw(quest); }

std::string Flaw(const data_character_element& character) {
  if (HasNull(character.rankInfo)) return "rankInfo: a row is null";
  const auto ownerOf = [&](const RankInfo& row) -> const std::string& {
    const auto* ofSkill = dynamic_cast<const RankInfo_skill*>(&row);
    return ofSkill ? ofSkill->skillName : character.name;
  };
  // Others may be: a slow, or a count that means "all".
  constexpr std::string_view kNeverBelow0[] = {"hp", "damage", "moveSpeed", "cooltime", "damageEffectiveness"};
  for (const auto& last : character.rankInfo) {
    if (last->value >= 0 || std::ranges::count(kNeverBelow0, last->variable) == 0) continue;
    float total = 0;
    for (const auto& row : character.rankInfo) {
      const bool counts = row->rank <= last->rank && row->variable == last->variable;
      if (counts && ownerOf(*row) == ownerOf(*last)) total += row->value;
    }
    if (total < 0) return Concat(ownerOf(*last), ".", last->variable, ": comes to less than 0");
  }
  return {};
}

std::string Flaw(const data_skilltable_element& skill) {
  if (skill.skills.empty() || HasNull(skill.skills)) return "skills: needs levels";
  const auto lower = [](const auto& a, const auto& b) { return a->typeID < b->typeID; };
  if (!std::is_sorted(skill.skills.begin(), skill.skills.end(), lower)) return "skills: typeID must rise";
  for (const auto& level : skill.skills) {
    if (HasNull(level->actions)) return "actions: one is null";
    for (const auto& action : level->actions) {
      if (HasNull(action->subactions)) return "subactions: one is null";
      if (Any(action->subactions, [](const auto& each) { return HasNull(each->decorations); }))
        return "decorations: one is null";
    }
  }
  return {};
}

std::string Flaw(const data_stage_element& stage) {
  for (int floor = 0; floor < stage.totalFloorsCount(); ++floor) {
    if (stage.keyFloorInfos[floor].monsterLv < 1)
      return Concat("keyFloorInfos[", floor, "].monsterLv: must be at least 1");
  }
  return stage.keyFloorInfos.empty() ? "keyFloorInfos: needs a floor" : "";
}

std::string Flaw(const data_stage_container& table) {
  float below = 0;
  for (const auto& [code, threshold] : table.bonusTable) {
    if (threshold <= below || threshold > 1) return Concat("bonusTable.", code, ": thresholds must rise, up to 1");
    below = threshold;
  }
  return {};
}

std::string Flaw(const data_dailyStage& table) {
  if (table.worldEffectTable.empty()) return "worldEffectTable: needs a day";
  for (const auto& [rank, info] : table.rankUpgradeInfo) {
    if (info.price <= 0) return Concat("rankUpgradeInfo.", rank, ".price: must be above 0");
  }
  return GapIn("rankUpgradeInfo", table.rankUpgradeInfo, 2);
}

std::string Flaw(const data_dailyReward& table) { return table.gemReward.empty() ? "gemReward: needs a day" : ""; }

std::string Flaw(const data_dailyBossS1& table) {
  for (const auto& [boss, info] : table.stageInfoElementDic) {
    if (info.worldEffects.empty()) return Concat("stageInfoElementDic.", boss, ".worldEffects: needs one to draw");
  }
  return table.stageInfoElementDic.empty() ? "stageInfoElementDic: needs a boss" : "";
}

std::string Flaw(const data_miningStage& table) {
  return table.randomWorldEffectTable.empty() ? "randomWorldEffectTable: needs a set to draw" : "";
}

std::string Flaw(const data_weaponStage& table) {
  if (table.maxFloor != std::ssize(table.floorInfoDic) - 1) return "maxFloor: must be the number of the last floor";
  return GapIn("floorInfoDic", table.floorInfoDic, 0);
}

std::string Flaw(const data_s3_element& stage) { return DifficultiesFlaw(stage.difficultyInfos); }
std::string Flaw(const SeasonStage& stage) { return DifficultiesFlaw(stage.difficultyInfos); }
std::string Flaw(const data_s4Challenge_element& stage) { return DifficultiesFlaw(stage.difficultyInfos); }

std::string Flaw(const data_epilogueSub_element& stage) {
  if (stage.name != Concat(stage.stageId, ".", stage.difficulty)) return "name: must be stageId.difficulty";
  const bool known = engine::ParseEnum<data_epilogueSub_element::RewardStatType>(stage.rewardStatTypeCode).has_value();
  return known ? "" : "rewardStatTypeCode: expected foodSellPriceMult, etherMult or miningMult";
}

std::string Flaw(const data_weeklyBossS2& table) {
  for (const WeeklyRoomType type : {WeeklyRoomType::Normal, WeeklyRoomType::CrossWay, WeeklyRoomType::Boss}) {
    const std::string member = Concat("roomTypeInfoDic.", engine::EnumName(type));
    const auto* info = table.roomTypeInfoDic.Find(type);
    if (!info || info->floorStyleInfos.empty()) return member + ".floorStyleInfos: needs one to draw";
    if (info->worldEffectCount_coutable > std::ssize(table.worldEffectInfos.countable) ||
        info->worldEffectCount_maze > std::ssize(table.worldEffectInfos.maze)) {
      return member + ": draws more world effects than there are";
    }
  }
  return {};
}

std::string Flaw(const data_weeklyBossS3V2& table) {
  if (table.stageInfoList.empty()) return "stageInfoList: needs a stage";
  const auto& steps = table.rewardInfoList;
  const auto lower = [](const auto& a, const auto& b) { return a.monsterLv < b.monsterLv; };
  return steps.empty() || !std::is_sorted(steps.begin(), steps.end(), lower)
             ? "rewardInfoList: needs steps of rising monsterLv"
             : "";
}

std::string Flaw(const data_weeklyBossWeapon& table) {
  for (const auto& [boss, info] : table.stageDatas) {
    if (info.worldEffectCodes.empty()) return Concat("stageDatas.", boss, ".worldEffectCodes: needs one to draw");
  }
  return std::ssize(table.stageDatas) == table.kFloors ? "" : Concat("stageDatas: needs ", table.kFloors, " bosses");
}

std::string Flaw(const data_maze_dungeon_element& floor) {
  return lookups::ParseInt(floor.name) ? BoardFlaw(floor) : "name: must be the floor's number";
}

std::string Flaw(const data_weeklyBossS2Layout_element& layout) {
  return layout.name.find('_') == std::string::npos ? BoardFlaw(layout) : "name: must hold no _";
}

}  // namespace data
