/*
 * Keeps the current set of tables and hands out its parts by const reference. Every accessor goes
 * through Current, which loads the tables on first use, so callers need no set-up call. Install
 * makes another set current but keeps the former ones in memory, so references and row pointers
 * taken earlier still work, though they go on reading the older data. No lock guards the switch,
 * so loading and installing must be finished before other threads use the accessors.
 */
#include "Data/data.h"

#include "Data/Loading/TableLoader.h"
#include "Data/Tables.h"

namespace data {
namespace {

// Points into the list kept by Install and owns nothing. Null means that no set has been installed
// yet.
const Tables* current = nullptr;

const Tables& Current() {
  // If reading throws, the exception passes to the caller of the accessor and current stays null,
  // so the next call tries again.
  if (!current) [[unlikely]]
    Load();
  return *current;
}

}  // namespace

// ReadTables runs to its end before Install sets current. Code that it calls must therefore not
// use the accessors below, since they would find null and start another Load inside the first.
// Calling Load again reads everything anew and switches to the new set.
void Load() { Install(ReadTables()); }

// Just looks, and unlike the accessors never starts a load.
bool IsLoaded() { return current != nullptr; }

void Install(std::unique_ptr<Tables> tables) {
  // Never freed: rows must outlive even the objects that end with the program.
  static auto& everInstalled = *new std::vector<std::unique_ptr<Tables>>;
  // The address is that of the Tables object, so it stays right when the vector grows and moves
  // its owning pointers. Rows of different sets have different addresses: a StageFloorPair made
  // before a switch does not equal one made after it for the same floor. A null argument would
  // make IsLoaded false and cause the next accessor to load.
  current = everInstalled.emplace_back(std::move(tables)).get();
}

// The whole set rather than one table, for which Tables must convert to dataJsonClass.
const dataJsonClass& jsonClass() { return Current(); }

// This and the accessors below each pick one member of the current set. Call them again after
// Install instead of keeping the reference, which would stay with the older set.
const data_global& global() { return Current().global; }
const data_currency_container& currency() { return Current().currency; }
const data_bigcurrency_container& bigcurrency() { return Current().bigcurrency; }
const data_food_container& food() { return Current().food; }
const data_character_container& character() { return Current().character; }
const data_stage_container& stage() { return Current().stage; }
const data_recommendHeroInfo& recommendHeroInfo() { return Current().recommendHeroInfo; }
const data_skin_container& skin() { return Current().skin; }
const data_story_container& story() { return Current().story; }
const data_storyIllust_container& storyIllust() { return Current().storyIllust; }
const data_language& language() { return Current().language; }
const data_statuseffect_container& statusEffect() { return Current().statusEffect; }
const data_iap_container& iap() { return Current().iap; }
const data_mainQuest_container& mainQuest() { return Current().mainQuest; }
const data_subQuest_container& subQuest() { return Current().subQuest; }
const data_repeatQuest_container& repeatQuest() { return Current().repeatQuest; }
const data_tutorial_container& tutorial() { return Current().tutorial; }
const data_dailyStage& dailyStage() { return Current().dailyStage; }
const data_oneTimeStage_container& oneTimeStage() { return Current().oneTimeStage; }
const data_unlockInfo_container& unlockInfo() { return Current().unlockInfo; }
const EventInfoDictionary& eventInfoDicionary() { return Current().eventInfoDicionary; }
const data_goldLv_container& goldLv() { return Current().goldLv; }
const data_fish_container& fish() { return Current().fish; }
const data_miningLv_container& miningLv() { return Current().miningLv; }
const data_miningStage& miningStage() { return Current().miningStage; }
const data_dailyReward& dailyReward() { return Current().dailyReward; }
const data_weaponStage& weaponStage() { return Current().weaponStage; }
const data_townBackground_container& townBackground() { return Current().townBackground; }
const data_maze_rewardstat& mazeData_RewardStat() { return Current().mazeData_RewardStat; }
const data_maze_rewardtable& mazeData_RewardTable() { return Current().mazeData_RewardTable; }
// The member is called mazeData_Mission, unlike the accessor.
const data_maze_mission_container& mazeMission() { return Current().mazeData_Mission; }
const data_pet_container& pet() { return Current().pet; }
const data_dailyBossS1& dailyBossS1() { return Current().dailyBossS1; }
// The methods of data_url are static, so calling data_url::Get_StorePage directly gives the same
// address without loading the tables, which going through this accessor would do.
const data_url& url() { return Current().url; }
const data_collection_container& collection() { return Current().collection; }
const data_creamSkin_container& creamSkin() { return Current().creamSkin; }
const data_weeklyBossWeapon& weeklyBossWeapon() { return Current().weeklyBossWeapon; }
const data_weeklyBossS2& weeklyBossS2() { return Current().weeklyBossS2; }
const data_weeklyBossS3V2& weeklyBossS3V2() { return Current().weeklyBossS3V2; }
const data_alchemy_container& alchemy() { return Current().alchemy; }
const data_s3_container& s3() { return Current().s3; }
const data_s4_container& s4() { return Current().s4; }
const data_s4Challenge_container& s4Challenge() { return Current().s4Challenge; }
const data_epilogueMain_container& epilogueMain() { return Current().epilogueMain; }
const data_epilogueSub_container& epilogueSub() { return Current().epilogueSub; }
const data_skilltable_container& skilltable() { return Current().skilltable; }
const data_floorstyle_container& floorstyle() { return Current().floorstyle; }
const data_fightLayerInfo& fightLayerInfo() { return Current().fightLayerInfo; }
const data_skill_targetLayerInfo_container& targetLayerInfo() { return Current().targetLayerInfo; }
const data_maze_dungeon_container& mazeDungeon() { return Current().mazeDungeon; }
const data_maze_room_fight_container& mazeRoomFight() { return Current().mazeRoomFight; }
const data_maze_room_story_container& mazeRoomStory() { return Current().mazeRoomStory; }
const data_maze_room_reward_container& mazeRoomReward() { return Current().mazeRoomReward; }
const data_maze_room_rewardstat_container& mazeRoomRewardStat() { return Current().mazeRoomRewardStat; }
const data_maze_room_spiritunlock_container& mazeRoomSpiritUnlock() { return Current().mazeRoomSpiritUnlock; }
// A table apart from weeklyBossS2, though data_weeklyBossS2::Get_RewardJson reads it to total the
// rewards of a week.
const data_weeklyBossS2Layout_container& weeklyBossS2Layout() { return Current().weeklyBossS2Layout; }

}  // namespace data
