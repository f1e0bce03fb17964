#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "Data/Rows.h"

namespace engine {
template <class Key, class Mapped>
class OrderedMap;
}

class data_alchemy_container;
class data_bigcurrency_container;
class data_character_container;
class data_collection_container;
class data_creamSkin_container;
class data_currency_container;
class data_dailyBossS1;
class data_dailyReward;
class data_dailyStage;
class data_epilogueMain_container;
class data_epilogueSub_container;
class data_fightLayerInfo;
class data_fish_container;
class data_floorstyle_container;
class data_food_container;
class data_global;
class data_goldLv_container;
class data_iap_container;
class data_language;
class data_mainQuest_container;
class data_maze_dungeon_container;
class data_maze_mission_container;
class data_maze_rewardstat;
class data_maze_rewardtable;
class data_maze_room_fight_container;
class data_maze_room_reward_container;
class data_maze_room_rewardstat_container;
class data_maze_room_spiritunlock_container;
class data_maze_room_story_container;
class data_miningLv_container;
class data_miningStage;
class data_oneTimeStage_container;
class data_pet_container;
class data_recommendHeroInfo;
class data_repeatQuest_container;
class data_s3_container;
class data_s4_container;
class data_s4Challenge_container;
class data_skill_targetLayerInfo_container;
class data_skilltable_container;
class data_skin_container;
class data_stage_container;
class data_statuseffect_container;
class data_story_container;
class data_storyIllust_container;
class data_subQuest_container;
class data_townBackground_container;
class data_tutorial_container;
class data_unlockInfo_container;
class data_url;
class data_weaponStage;
class data_weeklyBossS2;
class data_weeklyBossS2Layout_container;
class data_weeklyBossS3V2;
class data_weeklyBossWeapon;
class data_eventInfo;
struct dataJsonClass;
using EventInfoDictionary = engine::OrderedMap<std::string, data_eventInfo>;

// The root of all design tables. They are read once, at the latest when the first is asked for, and never changed.
// Include the header of a table to look into it, or Data/Tables.h for all of them.
namespace data {

struct Tables;

// Says which file, row and member could not be read.
struct LoadError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Reads everything anew. A broken table throws LoadError and leaves the current tables as they were.
void Load();
bool IsLoaded();

// Makes these the current tables. Rows of the former ones stay valid for whoever holds them.
void Install(std::unique_ptr<Tables> tables);

const dataJsonClass& jsonClass();

const data_global& global();
const data_currency_container& currency();
const data_bigcurrency_container& bigcurrency();
const data_food_container& food();
const data_character_container& character();
const data_stage_container& stage();
const data_recommendHeroInfo& recommendHeroInfo();
const data_skin_container& skin();
const data_story_container& story();
const data_storyIllust_container& storyIllust();
const data_language& language();
const data_statuseffect_container& statusEffect();
const data_iap_container& iap();
const data_mainQuest_container& mainQuest();
const data_subQuest_container& subQuest();
const data_repeatQuest_container& repeatQuest();
const data_tutorial_container& tutorial();
const data_dailyStage& dailyStage();
const data_oneTimeStage_container& oneTimeStage();
const data_unlockInfo_container& unlockInfo();
const EventInfoDictionary& eventInfoDicionary();
const data_goldLv_container& goldLv();
const data_fish_container& fish();
const data_miningLv_container& miningLv();
const data_miningStage& miningStage();
const data_dailyReward& dailyReward();
const data_weaponStage& weaponStage();
const data_townBackground_container& townBackground();
const data_maze_rewardstat& mazeData_RewardStat();
const data_maze_rewardtable& mazeData_RewardTable();
const data_maze_mission_container& mazeMission();
const data_pet_container& pet();
const data_dailyBossS1& dailyBossS1();
const data_url& url();
const data_collection_container& collection();
const data_creamSkin_container& creamSkin();
const data_weeklyBossWeapon& weeklyBossWeapon();
const data_weeklyBossS2& weeklyBossS2();
const data_weeklyBossS3V2& weeklyBossS3V2();
const data_alchemy_container& alchemy();
const data_s3_container& s3();
const data_s4_container& s4();
const data_s4Challenge_container& s4Challenge();
const data_epilogueMain_container& epilogueMain();
const data_epilogueSub_container& epilogueSub();

const data_skilltable_container& skilltable();
const data_floorstyle_container& floorstyle();
const data_fightLayerInfo& fightLayerInfo();
const data_skill_targetLayerInfo_container& targetLayerInfo();

// A maze file that could not be read leaves its table empty.
const data_maze_dungeon_container& mazeDungeon();
const data_maze_room_fight_container& mazeRoomFight();
const data_maze_room_story_container& mazeRoomStory();
const data_maze_room_reward_container& mazeRoomReward();
const data_maze_room_rewardstat_container& mazeRoomRewardStat();
const data_maze_room_spiritunlock_container& mazeRoomSpiritUnlock();
const data_weeklyBossS2Layout_container& weeklyBossS2Layout();

}  // namespace data
