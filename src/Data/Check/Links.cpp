#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "Data/Check/Each.h"
#include "Data/Check/TableCheck.h"
#include "Data/Lookups.h"
#include "Data/Tables.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/Text/Strings.h"

namespace data::check {
namespace {

using engine::Concat;
using Hero = data_character_element_hero;
using Monster = data_character_element_monster;
using WorldEffect = data_character_element_worldeffect;

// One row under the check. Its questions report what is missing, in the row's name.
class Row {
 public:
  Row(std::string_view table, std::string_view row) : place(Concat(table, ": ", row, ": ")) {}

  void Require(bool holds, std::string_view otherwise) const {
    if (!holds) engine::LogError(place, otherwise);
  }

  template <class Table>
  void Names(const Table& table, std::string_view what, std::string_view code) const {
    Require(table.Find(code), Concat("no ", what, " \"", code, "\""));
  }

  template <class Kind>
  void Characters(std::string_view what, const Codes& codes) const {
    for (const std::string& code : codes)
      Require(dynamic_cast<const Kind*>(character().Find(code)), Concat("no ", what, " \"", code, "\""));
  }

  void Heroes(const Codes& codes) const { Characters<Hero>("hero", codes); }
  void Monsters(const Codes& codes) const { Characters<Monster>("monster", codes); }
  void WorldEffects(const Codes& codes) const { Characters<WorldEffect>("world effect", codes); }
  void Currency(std::string_view code) const { Names(currency(), "currency", code); }
  void FloorStyle(std::string_view code) const { Names(floorstyle(), "floor style", code); }
  void Unlock(std::string_view code) const { Names(unlockInfo(), "unlock row", code); }

  void Stories(const Codes& codes) const {
    for (const std::string& code : codes) Names(story(), "story", code);
  }
  void Stories(const FightStories& fight) const {
    Stories(fight.storyCodes_beforeFight);
    Stories(fight.storyCodes_afterFight);
  }

  void Style(const std::string& style) const {
    const Codes& styles = skin().styleFilterList;
    Require(std::count(styles.begin(), styles.end(), style) > 0, Concat("no skin style \"", style, "\""));
  }

  void Box(std::string_view box) const {
    Require(!collection().Get_CollectionList(box).empty(), Concat("nothing drops from the box \"", box, "\""));
  }

  void Reward(const RewardItem_FromJson& reward) const {
    const auto grants = [&](const auto& table, std::string_view what, const auto& amounts) {
      for (const auto& [code, amount] : amounts) {
        Names(table, what, code);
        Require(amount > 0, Concat("rewards nothing of ", code));
      }
    };
    grants(currency(), "currency", reward.currencyList_code);
    grants(bigcurrency(), "big currency", reward.bigCurrencyList_code);
    grants(collection(), "collection item", reward.collectionList_code);
    grants(creamSkin(), "cream skin", reward.creamSkinList_code);
    grants(skin(), "skin", reward.skinList_code);
    for (const auto& [code, count] : reward.skinList_code) {
      Require(!dynamic_cast<const data_skin_element_enemy*>(skin().Find(code)), Concat("nobody can own ", code));
    }
    for (const auto& [box, count] : reward.collectionBoxList_code) Box(box);
  }

  void Reward(const SeasonDifficulty& info) const {
    if (info.rewardType() == SeasonDifficulty::RewardType::currency) return Currency(info.rewardCode);
    Names(collection(), "collection item", info.rewardCode);
  }

 private:
  std::string place;
};

Codes IfAny(const std::string& code) { return code.empty() ? Codes() : Codes{code}; }

void WhatTheCodeNames() {
  const Row game("tables", "the game asks for");
  for (const char* code : {"normal_gem", "normal_timeSkip", "normal_collection", "skin_hero", "skin_town"})
    game.Currency(code);
  for (const char* code : {"normal_gold", "normal_ether", "normal_mining"})
    game.Names(bigcurrency(), "big currency", code);
  for (const char* code :
       {"damage", "hp", "food_sellSpeed", "food_maxValue", "stamina_chargeSpeed", "stamina_maxValue"})
    game.Names(goldLv(), "gold level", code);
  for (const char* box : {"s2", "s3"}) game.Box(box);
  for (const StatusEffectType type : engine::EnumValues<StatusEffectType>()) {
    game.Require(type == StatusEffectType::None || data_statuseffect::DataFromType(type),
                 Concat("no status effect ", engine::EnumName(type)));
  }

  const data_miningStage::FloorInfo firstMine = data_miningStage::Get_FloorInfo(0);
  game.WorldEffects(firstMine.worldEffectsCode);
  game.Stories(firstMine);
  for (int index = 0; index < std::max(1, floorstyle().Get_TotalMiningStageFloorStyleCount()); ++index)
    game.FloorStyle(Concat("miningStage_", index));
  game.FloorStyle("daily_000");
}

void Economy() {
  for (const auto* each : Each(currency().list())) {
    const Row row("currency", each->name);
    row.Unlock("currency." + each->name);
    if (const auto* food = dynamic_cast<const data_currency_element_food*>(each)) {
      const data_stage_element* source = stage().Find(food->stageCode);
      row.Require(source && source->rewardCurrencyCode == food->name,
                  Concat("no stage \"", food->stageCode, "\" yields it"));
    }
  }
  for (const auto* each : Each(bigcurrency().list())) Row("bigcurrency", each->name).Unlock("currency." + each->name);
  for (const auto* dish : Each(food().list())) {
    const Row row("food", dish->name);
    row.Unlock("food." + dish->name);
    for (const auto& [code, amount] : dish->need_currencyCode) {
      row.Require(dynamic_cast<const data_currency_element_food*>(currency().Find(code)),
                  Concat("no ingredient \"", code, "\""));
    }
  }
  for (const auto* recipes : {&alchemy().melt, &alchemy().making}) {
    for (const auto& [code, recipe] : *recipes) {
      Row("alchemy", code)
          .Require(code == recipe.name && (currency().Find(code) || bigcurrency().Find(code)),
                   "must be named after a currency");
    }
  }
  for (const auto* item : Each(collection().list())) {
    const Row row("collection", item->name);
    if (item->useUnknown) row.Unlock(item->unlockInfo);
    row.Require(item->IsExistOption(1), "its card would be blank: options are shown from number 1 on");
    for (const auto& [lv, level] : item->lvInfo) {
      if (level.cpIncreaseTarget != "all") row.Heroes(IfAny(level.cpIncreaseTarget));
    }
  }
  for (const auto& [rank, info] : fish().rankInfos) Row("fish", Concat("rank ", rank)).Currency(info.rewardCurrency);
  for (const auto* product : Each(iap().list())) Row("iap", product->name).Reward(product->rewards);
}

// A draw has the rates of the ranks that its list holds, and whatever is missing to 1 falls to the first skin.
void DrawRates(const Row& row, const std::vector<const data_skin_element*>& skins) {
  using RankInfo = data_skin_container::SkinRankInfo;
  constexpr struct {
    std::string_view name;
    float RankInfo::*rate;
    bool heroesOnly;
  } kDraws[] = {{"normal", &RankInfo::normalGachaRate, false},
                {"free", &RankInfo::freeGachaRate, false},
                {"hero bonus", &RankInfo::heroBonusGachaRate, true}};
  for (const auto& [name, rate, heroesOnly] : kDraws) {
    std::map<int, float> byRank;
    for (const auto* each : skins) {
      const auto* drawn = dynamic_cast<const data_skin_element_playable*>(each);
      if (drawn && (!heroesOnly || drawn->category() == data_skin_element::Category::hero))
        byRank[drawn->rank] = drawn->rankInfo().*rate;
    }
    float sum = 0;
    for (const auto& [rank, share] : byRank) sum += share;
    row.Require(std::abs(sum - 1) < 1e-4f, Concat("the rates of its ", name, " draw sum to ", sum, ", not to 1"));
  }
}

void Skins() {
  DrawRates(Row("skin", "rankInfos"), skin().list());
  for (const auto* each : Each(skin().list())) {
    const Row row("skin", each->name);
    if (const auto* owned = dynamic_cast<const data_skin_element_playable*>(each)) row.Style(owned->style);
    switch (each->category()) {
      case data_skin_element::Category::hero: row.Heroes({each->skinType}); break;
      case data_skin_element::Category::enemy: row.Monsters({each->skinType}); break;
      case data_skin_element::Category::facility:
        row.Require(data_skin_element_facility::Get_DefaultSkin(each->skinType), "its facility has no default skin");
        break;
      case data_skin_element::Category::furniture: break;
    }
  }
  for (const auto* each : Each(creamSkin().list())) Row("creamSkin", each->name).Style(each->style);
  for (const auto* each : Each(townBackground().list())) Row("townBackground", each->name).Style(each->style);
  for (const auto* each : Each(pet().list())) {
    const Row row("pet", each->name);
    if (each->rewardName != "stamina") row.Currency(each->rewardName);
    for (const auto& look : each->skinInfoList) {
      row.Currency(look.currencyName);
      row.Style(look.style);
      row.Require(look.pet == each->name, look.name + " belongs to another pet");
    }
  }
  for (const auto& [code, event] : eventInfoDicionary()) {
    const Row row("eventInfoDicionary", code);
    row.Style(event.skinStyle);
    for (const Codes* skins : {&event.storeTableCode, &event.gachaTableCode, &event.iapTableCode}) {
      for (const std::string& name : *skins) row.Names(skin(), "skin", name);
    }
    for (const std::string& name : event.iapCreamTableCode) row.Names(creamSkin(), "cream skin", name);
    DrawRates(row, event.Get_GachaTable());
  }
}

void Quests() {
  for (const auto* quest : Each(mainQuest().list())) Row("mainQuest", quest->name).Reward(quest->rewardItem);
  for (const auto* quest : Each(subQuest().list())) Row("subQuest", quest->name).Reward(quest->rewardItem);
  for (const auto* quest : Each(repeatQuest().list())) Row("repeatQuest", quest->name).Currency(quest->rewardCurrency);
  for (const auto* picture : Each(storyIllust().list()))
    Row("storyIllust", picture->name).Stories({picture->needStory});
}

void HeroNeeds(const Row& row, const Hero& hero) {
  row.Unlock("hero." + hero.name);
  row.Require(data_skin_element_hero::Get_Default(&hero), "has no skin of rank 0");
  row.Require(hero.active_skill_table() && !hero.default_skill_tables().empty(), "needs an active and a default skill");
  const auto* floor = weaponStage().floorInfoDic.Find(hero.Get_NeedWeaponStageFloor());
  row.Require(floor && floor->unlockWeaponHero_raw == hero.name, "no floor of the weapon stage brings its weapon");
  for (const auto& [skillID, variables] : hero.weaponSkillInfo) row.Names(skilltable(), "skill", skillID);
}

void Characters() {
  for (const auto* each : Each(character().list())) {
    const Row row("character", each->name);
    for (const auto& rankRow : each->rankInfo) {
      const auto* ofSkill = dynamic_cast<const RankInfo_skill*>(rankRow.get());
      // What a monster casts as it dies is built in the fight, and has numbers but no table.
      if (ofSkill && !ofSkill->skillName.ends_with("_eod")) row.Names(skilltable(), "skill", ofSkill->skillName);
    }
    if (const auto* hero = dynamic_cast<const Hero*>(each)) HeroNeeds(row, *hero);
    if (dynamic_cast<const data_character_element_spirit*>(each)) row.Unlock(each->name);
  }

  const Row advice("recommendHeroInfo", "counters");
  for (const auto& [code, heroes] : recommendHeroInfo().worldeffectCounterInfo)
    advice.WorldEffects({code}), advice.Heroes(heroes);
  for (const auto& [code, heroes] : recommendHeroInfo().bossCounterInfo) advice.Monsters({code}), advice.Heroes(heroes);
  for (const auto& [code, heroes] : recommendHeroInfo().floorStyleCounterInfo)
    advice.FloorStyle(code), advice.Heroes(heroes);
}

// What the fields of a skill's level ask its caster for, however deep they stand.
void CollectStats(const engine::Json& level, std::set<std::string>& stats) {
  if (level["fromSkillStat"].AsBool() == true) stats.insert(level["statID"].Text());
  for (const engine::Json& item : level.Items()) CollectStats(item, stats);
  for (const auto& [member, value] : level.Members()) CollectStats(value, stats);
}

void Skills() {
  for (const auto* skill : Each(skilltable().list())) {
    const Row row("all_skilltables", skill->name);
    data_skilltable_element named;
    named.characterID = skill->characterID;
    named.skill_type = skill->skill_type;
    named.skillID = skill->skillID;
    row.Require(named.RefreshName() == skill->name, "by its members it is called " + named.name);
    for (const auto& each : skill->skills) {
      const data_skill_element& level = *each;
      if (skill->skill_type == SkillType::Active && !skill->isClickableSkill)
        row.Require(!level.dragMarkerPrefabPath.empty(), "is aimed, but has no dragMarkerPrefabPath");
      const std::string& layers = level.targetConditionData.targetLayerInfoName;
      if (!layers.empty()) row.Names(targetLayerInfo(), "target layers", layers);
      std::set<std::string> stats;
      CollectStats(engine::WriteJson(level), stats);
      std::erase_if(stats, [&](const std::string& stat) { return skill->Get_SkillStat(1, 0).contains(stat); });
      for (const std::string& stat : stats) {
        const engine::AssetCheck::At here(PlaceOf(skill->written, stat));
        row.Require(
            false, Concat("its caster's ranks give ", skill->name.substr(skill->characterID.size() + 1), " no ", stat));
      }
    }
  }
}

void FloorStyles() {
  for (const auto* style : Each(floorstyle().list())) {
    const Row row("floorstyle", style->name);
    const Codes monsters = style->GetCharactersInWave();
    row.Monsters(monsters);
    const bool bossComes = std::any_of(monsters.begin(), monsters.end(), [](const std::string& code) {
      const auto* monster = dynamic_cast<const Monster*>(character().Find(code));
      return monster && monster->monsterType == MonsterType::Boss;
    });
    row.Require(monsters.empty() || style->isBoss == bossComes, "isBoss differs from whether a boss comes");
    row.Require(!style->waves.empty(), "has no waves");
    Codes others = style->preload_object_codes;
    others.insert(others.end(), style->characterIdsToPreload.begin(), style->characterIdsToPreload.end());
    for (const auto& object : style->preload_objects) others.push_back(object.preload_object_code);
    const FloorType type = style->floorType;
    if (type == FloorType::Mining || type == FloorType::MazeDefence || type == FloorType::ShipDefence)
      others.push_back(style->defence_object_code);
    row.Characters<data_character_element>("character", others);
  }
}

void FirstSeason() {
  for (const auto& [code, threshold] : stage().bonusTable) Row("stage", "bonusTable").Currency(code);
  for (const auto* each : Each(stage().list())) {
    Row("stage", each->name).Currency(each->rewardCurrencyCode);
    for (int index = 0; index < each->totalFloorsCount(); ++index) {
      const FloorInfo& floor = each->keyFloorInfos[index];
      const Row row("stage", StageFloorPair(each, index).ToString_info());
      row.FloorStyle(floor.floorStyleCode);
      row.Require(!floor.floorStyle() || floor.floorStyle()->isBoss == floor.isBoss,
                  "isBoss differs from its floor style's");
      row.Heroes(floor.needHero);
      row.WorldEffects(floor.countableWorldEffects);
      row.Stories(floor);
    }
  }
  for (const auto* each : Each(oneTimeStage().list())) {
    const Row row("oneTimeStage", each->name);
    row.FloorStyle(each->Get_FullCode());
    row.Stories(*each);
  }
  for (const auto& [number, floor] : weaponStage().floorInfoDic) {
    const Row row("weaponStage", Concat(number));
    row.Monsters({floor.bossCode});
    row.FloorStyle(floor.floorStyle);
    row.WorldEffects(IfAny(floor.worldEffectRaw));
    row.Heroes(IfAny(floor.unlockWeaponHero_raw));
    if (!floor.reward_currency_raw.empty()) row.Currency(floor.reward_currency_raw);
    row.Stories(floor);
  }
}

void LaterSeasons() {
  for (const auto* each : Each(s3().list())) {
    const Row row("s3", each->name);
    row.Stories(*each);
    for (const auto& [number, info] : each->difficultyInfos) {
      row.Reward(info);
      row.FloorStyle(info.floorStyleCode);
      row.WorldEffects(info.worldEffectCodes);
    }
  }
  const auto seasonStage = [](const Row& row, const SeasonStage& each) {
    row.Stories(each);
    row.FloorStyle(each.floorStyleCode);
    for (const auto& [number, info] : each.difficultyInfos) row.Reward(info);
  };
  for (const auto* each : Each(s4().list())) seasonStage({"s4", each->name}, *each);
  for (const auto* each : Each(epilogueMain().list())) seasonStage({"epilogueMain", each->name}, *each);
  for (const auto* each : Each(s4Challenge().list())) {
    const Row row("s4Challenge", each->name);
    row.FloorStyle(each->floorStyleCode);
    for (const auto& [number, info] : each->difficultyInfos) row.Currency(info.rewardCode);
  }
  for (const auto* each : Each(epilogueSub().list())) {
    const Row row("epilogueSub", each->name);
    row.FloorStyle(each->floorStyleCode);
    row.Stories(*each);
  }
}

void ReturningFights() {
  for (const Codes& codes : dailyStage().worldEffectTable) Row("dailyStage", "worldEffectTable").WorldEffects(codes);
  for (const Codes& codes : miningStage().randomWorldEffectTable)
    Row("miningStage", "randomWorldEffectTable").WorldEffects(codes);
  const auto boss = [](std::string_view table, const std::string& name, const std::string& style,
                       const Codes& effects) {
    const Row row(table, name);
    row.Monsters({name});
    row.FloorStyle(style);
    row.WorldEffects(effects);
  };
  for (const auto& [name, info] : dailyBossS1().stageInfoElementDic)
    boss("dailyBossS1", name, info.floorStyle, info.worldEffects);
  for (const auto& [name, info] : weeklyBossWeapon().stageDatas)
    boss("weeklyBossWeapon", name, info.floorStyle, info.worldEffectCodes);
  for (const auto& info : weeklyBossS3V2().stageInfoList)
    Row("weeklyBossS3V2", info.iconCode).FloorStyle(info.floorStyleCode);

  const Row cellar("weeklyBossS2", "rooms");
  cellar.WorldEffects(weeklyBossS2().worldEffectInfos.countable);
  cellar.WorldEffects(weeklyBossS2().worldEffectInfos.maze);
  for (const auto& [type, info] : weeklyBossS2().roomTypeInfoDic) {
    for (const auto& fight : info.floorStyleInfos) {
      cellar.FloorStyle(fight.floorStyleCode);
      cellar.Monsters(IfAny(fight.bossCode));
    }
  }
}

void MazeRoom(const data_maze_dungeon_element& floor, const data_maze_room_element& room) {
  const Row row("maze", room.uid());
  const bool isChest = room.IsRoomType(MazeRoomType::Stage_Reward);
  row.Require(mazeRoomReward().Find(room.uid()), "has no row in maze_reward");
  row.Require(isChest == MazeRewardRoomTable::GetTable().dict.Contains(room.uid()),
              "reward rooms, and only they, have amounts");
  row.Require(room.IsRoomType(MazeRoomType::Stage_Defence) == bool(mazeRoomRewardStat().Find(room.uid())),
              "defence rooms, and only they, stand in maze_rewardstat");
  row.Require(floor.IsEndRoom(&room) || !mazeRoomSpiritUnlock().Find(room.uid()),
              "only an end room can unlock a spirit");
  if (const auto* stories = mazeRoomStory().Find(room.uid())) row.Stories(*stories);
  if (const auto* fight = mazeRoomFight().Find(room.uid())) {
    row.FloorStyle(fight->floorstyleCode);
    row.WorldEffects(fight->worldEffects);
  } else {
    row.Require(isChest, "has no row in maze_fight");
  }
}

void Maze() {
  std::set<std::string> rooms;
  for (int number = 0; const auto* floor : Each(mazeDungeon().list())) {
    Row("maze", floor->name).Require(floor->dungeonFloor() == number++, "floors count from 0 without gaps");
    for (const auto* node : floor->GetPreorderWalk()) {
      rooms.insert(node->data->uid());
      MazeRoom(*floor, *node->data);
    }
  }
  const data_maze_dungeon_element& last = *mazeDungeon().list().back();
  Row("maze", last.name)
      .Require(last.startPoint == data_maze_dungeon_container::kLastRoom && last.GetPreorderWalk().size() == 1,
               "the map shows the last floor as one door, so it is a single room at (2, 2)");
  const auto onlyRooms = [&](std::string_view file, const auto& table) {
    for (const auto* entry : Each(table.list()))
      Row(file, entry->name).Require(rooms.contains(entry->name), "there is no such room");
  };
  onlyRooms("maze_fight", mazeRoomFight());
  onlyRooms("maze_story", mazeRoomStory());
  onlyRooms("maze_reward", mazeRoomReward());
  onlyRooms("maze_rewardstat", mazeRoomRewardStat());
  onlyRooms("maze_spiritunlock", mazeRoomSpiritUnlock());

  for (const auto* mission : Each(mazeMission().list())) {
    const Row row("mazeData_Mission", mission->name);
    if (!mission->story_code.empty()) row.Stories(Extensions_String::Split(mission->story_code, ','));
    if (mission->rewardType == data_maze_mission_element::RewardType::Pet) {
      row.Names(pet(), "pet", mission->rewardName);
    } else {
      row.Names(food(), "food", mission->rewardName);
    }
  }
}

}  // namespace

void Links() {
  for (const auto check : {WhatTheCodeNames, Economy, Skins, Quests, Characters, Skills, FloorStyles, FirstSeason,
                           LaterSeasons, ReturningFights, Maze})
    check();
}

}  // namespace data::check
