/*
 * Gives each kind of fight its titles and writes a won fight into the player's data. A win goes
 * through OnCleared, which calls the WriteClear of the kind at hand with the current user's data,
 * saves, and hands back the reward, which may be empty. The kinds differ mainly in which part of
 * the player's data takes the result and in the fields they pass to it, such as floor, level or
 * date index. The seasons share one template that reads its differences from kSeason.
 */
#include "Scenes/fight/core/SubOptions.h"

#include "App/Server/MainController_autoSave.h"
#include "Data/Language/Language.h"
#include "Data/Stages/Epilogue.h"
#include "Data/Stages/MiningStage.h"
#include "Data/Stages/OneTimeStage.h"
#include "Data/data.h"
#include "User/Account/User.h"
#include "User/Belongings/Weapon.h"
#include "User/Economy/Stamina.h"
#include "User/Stages/DailyBossS1.h"
#include "User/Stages/DailyStage.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/MazeStage.h"
#include "User/Stages/MiningStage.h"
#include "User/Stages/OneTimeStage.h"
#include "User/Stages/Seasons.h"
#include "User/Stages/Stage.h"
#include "Utilities/Text/Format.h"

namespace {

using StageReward = FightData::SubOptions::Reward;

const std::string& StageWords(std::string_view code) { return data_language::Get_element("global", code); }

// The prefix "s4", a stage "a" and difficulty 2 make "s4_a_2".
std::string FullStageCode(std::string_view prefix, std::string_view stage, int difficulty) {
  return engine::Concat(prefix, "_", stage, "_", difficulty);
}

}  // namespace

// Saves only after the clear is written, so that the save contains it. The reward is kept aside
// meanwhile and returned even when it is empty.
StageReward FightData::SubOptions::OnCleared() {
  Reward reward = WriteClear(*User::userData);
  MainController_autoSave::TrySave_LocalAndSever();
  return reward;
}

std::string FightData::SubOptions_Food::stageName() const { return stageFloor.stage->ToString_name(); }
std::string FightData::SubOptions_Food::stageInfo() const { return stageFloor.ToString_info(); }
// The stamina is spent here, with the clear and before the reward is set.
StageReward FightData::SubOptions_Food::WriteClear(UserData& player) {
  player.stamina->Use(1);
  return player.stage->Set_StageReward(stageFloor);
}

std::string FightData::SubOptions_MiningStage::stageName() const { return StageWords("miningStage"); }
std::string FightData::SubOptions_MiningStage::stageInfo() const {
  // The text shows the depth in meters from the floor's row, not the floor number.
  return Format(StageWords("miningStage_depthInfo"), data_miningStage::Get_FloorInfo(floor).meter);
}
// The date index is the one held by these options; it is not looked up again at the end of the
// fight.
StageReward FightData::SubOptions_MiningStage::WriteClear(UserData& player) {
  return player.miningStage->Set_FightSuccess(floor, useFuel, currentDateIndex);
}

std::string FightData::SubOptions_DailyStage::stageName() const { return StageWords("dailyStage"); }
float FightData::SubOptions_DailyStage::clearedLvPercentage() const {
  return User::userData->dailyStage->Get_ClearedLvPercentage(currentDateIndex);
}
double FightData::SubOptions_DailyStage::clearedReward() const {
  return User::userData->dailyStage->Get_clearedReward(currentDateIndex);
}
// WriteClear takes nothing but the player, so the level reached has to be stored in the field
// before the common path starts.
StageReward FightData::SubOptions_DailyStage::OnCleared(float lvPercentage) {
  reachedLvPercentage = lvPercentage;
  return OnCleared();
}
StageReward FightData::SubOptions_DailyStage::WriteClear(UserData& player) {
  // Both levels are read before Set_Reward, so that the text compares with what was shown before
  // this clear.
  const int before = player.dailyStage->Get_LastShownLv(), now = player.dailyStage->Get_ShownLv(reachedLvPercentage);
  Reward reward = player.dailyStage->Set_Reward(reachedLvPercentage, currentDateIndex);
  // Without a reward there is nothing to attach the text to, and dereferencing it below would be
  // invalid.
  if (!reward) return reward;
  // From 10 to 14 counts as further, with 14 and 4 for the text. With nothing shown before, or no
  // progress, the other text is used; from 0 to 14 it is given 14 and 14.
  const bool isFurther = before > 0 && now > before;
  const std::string& words = data_language::Get_element("label", isFurther ? "stockpot.further" : "stockpot.upTo");
  reward->effects.push_back(Format(words, now, now - before));
  return reward;
}

std::string FightData::SubOptions_OneTimeStage::stageName() const { return stage->ToString_name(); }
// The clear is recorded and then saved by OnCleared, but there is no reward to show.
StageReward FightData::SubOptions_OneTimeStage::WriteClear(UserData& player) {
  player.oneTimeStage->Get_element(stage)->Set_StageClear();
  return std::nullopt;
}

std::string FightData::SubOptions_Weapon::stageName() const { return StageWords("weaponStage"); }
// lv counts from 0 and players see it from 1: lv 0 is shown as floor 1.
std::string FightData::SubOptions_Weapon::stageInfo() const { return Format(StageWords("weaponStageFloor"), lv + 1); }
// Clearing the fight at lv raises the weapon to lv + 1. If Set_UpgradeLv answers nothing, there is
// no reward either.
StageReward FightData::SubOptions_Weapon::WriteClear(UserData& player) {
  const auto upgrade = player.weapon->Set_UpgradeLv(lv + 1);
  return upgrade ? upgrade->rewardResult : std::nullopt;
}

std::string FightData::SubOptions_MazeStage::stageName() const { return StageWords("mazeStage"); }
StageReward FightData::SubOptions_MazeStage::WriteClear(UserData& player) {
  return player.mazeStage->Set_FightRoomCleared(roomID);
}

std::string FightData::SubOptions_DailyBossS1::stageName() const { return StageWords("dailyBossS1_title"); }
// Shown from 1, so a stageLv of 4 reads "Lv.5". The calls below pass the stageLv that counts from
// 0.
std::string FightData::SubOptions_DailyBossS1::stageInfo() const { return engine::Concat("Lv.", stageLv + 1); }
StageReward FightData::SubOptions_DailyBossS1::WriteClear(UserData& player) {
  return player.dailyBossS1->Set_Clear(stageLv, currentDateIndex);
}
// A defeat can bring a reward too. It does not pass through OnCleared, so nothing is saved in this
// method.
StageReward FightData::SubOptions_DailyBossS1::OnDefeat() {
  return User::userData->dailyBossS1->Set_Defeat(stageLv, currentDateIndex);
}

std::string FightData::SubOptions_WeeklyBossWeapon::stageName() const { return StageWords("weeklyBossWeapon_title"); }
std::string FightData::SubOptions_WeeklyBossWeapon::stageInfo() const {
  return StageWords("weeklyBossWeapon_subTitle");
}
StageReward FightData::SubOptions_WeeklyBossWeapon::WriteClear(UserData& player) {
  return player.weeklyBossWeaponV2->Set_FloorCleared(tryStageInfo);
}

std::string FightData::SubOptions_WeeklyBossS2::stageName() const { return StageWords("weeklyBossS2_title"); }
std::string FightData::SubOptions_WeeklyBossS2::stageInfo() const { return StageWords("weeklyBossS2_subTitle"); }
StageReward FightData::SubOptions_WeeklyBossS2::WriteClear(UserData& player) {
  return player.weeklyBossS2V2->Set_Cleared(tryStageInfo);
}

std::string FightData::SubOptions_WeeklyBossS3V2::stageName() const { return StageWords("weeklyBossS3_title"); }
std::string FightData::SubOptions_WeeklyBossS3V2::stageInfo() const { return StageWords("weeklyBossS3_subTitle"); }
StageReward FightData::SubOptions_WeeklyBossS3V2::WriteClear(UserData& player) {
  return player.weeklyBossS3V2->Set_Cleared(currentWeeklyIndex);
}

// kSeason holds the name of the season's title table and a pointer to the row's member with the
// title code, so one body serves rows of different types.
template <class Row>
std::string FightData::SubOptions_Season<Row>::stageName() const {
  return data_language::Get_element(kSeason<Row>.titles, myData->*kSeason<Row>.titleCode);
}
template <class Row>
std::string FightData::SubOptions_Season<Row>::stageFullCode() const {
  return FullStageCode(kSeason<Row>.code, myData->name, difficulty);
}
// The type of myData decides which of the player's season records SeasonStageOf finds.
template <class Row>
StageReward FightData::SubOptions_Season<Row>::WriteClear(UserData& player) {
  return SeasonStageOf(player, myData).Set_Clear(difficulty);
}

// The template's bodies are in this source file, so other files can link only against the kinds
// instantiated here. A new season row needs its own line.
template class FightData::SubOptions_Season<data_s3_element>;
template class FightData::SubOptions_Season<data_s4_element>;
template class FightData::SubOptions_Season<data_s4Challenge_element>;
template class FightData::SubOptions_Season<data_epilogueMain_element>;

// The title belongs to the floor style, so stages of the same style share it.
std::string FightData::SubOptions_EpilogueSub::stageName() const {
  return data_language::Get_element("epilogue_floorstyle_title", myData->floorStyleCode);
}
// Uses the fixed prefix "s4" and the row's own difficulty, where the seasons take both from
// elsewhere.
std::string FightData::SubOptions_EpilogueSub::stageFullCode() const {
  return FullStageCode("s4", myData->stageId, myData->difficulty);
}
StageReward FightData::SubOptions_EpilogueSub::WriteClear(UserData& player) {
  return player.epilogueSub->Get_element(myData)->Set_Clear();
}

// Prefers the first unlocked row with another stageId, so that the player moves on. If all
// unlocked rows belong to the same stage, the first of them is shown, and if nothing was unlocked,
// the stage just cleared.
const data_epilogueSub_element* FightData::SubOptions_EpilogueSub::StageToShowAfterClear() const {
  const auto unlocked = data::epilogueSub().Get_StagesUnlockedAfterClear(myData);
  for (const data_epilogueSub_element* stage : unlocked) {
    if (stage->stageId != myData->stageId) return stage;
  }
  return unlocked.empty() ? myData : unlocked.front();
}
