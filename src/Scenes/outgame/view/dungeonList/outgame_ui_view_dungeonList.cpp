/*
 * Draws the entries of the places that come round again, and opens their windows. Set_refreshers
 * names the player data an entry listens to, and OnChanged redraws from it; most entries begin
 * there with DrawLock and stop if it returns false. Time runs on a separate path: Frame calls
 * DrawTime while obj_unlocked is active, so what DrawLock sets also decides whether the countdown
 * is written. The weekly entries reduce their different records to the three arguments of
 * DrawWeek.
 */
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/Progress/Unlock.h"
#include "Data/Stages/Daily.h"
#include "Data/Stages/MiningStage.h"
#include "Data/Stages/WeeklyBoss.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/FuelGauge.h"
#include "Scenes/outgame/window/window_data.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Growth/CombatPower.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Shop/Ads.h"
#include "User/Stages/DailyBossS1.h"
#include "User/Stages/DailyStage.h"
#include "User/Stages/MiningStage.h"
#include "User/Stages/WeeklyBosses.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

using Task = UserData::Task;

// Dereferences without a test, so a user must exist before anything here is called. Frame checks
// this for itself, as it can run without one.
UserData& Player() { return *User::userData; }
bool IsUnlocked(std::string_view code) { return Player().unlockInfo->Get_IsUnlocked(code); }
const UnlockCondition& ConditionOf(std::string_view code) { return data::unlockInfo().ConditionOf(code); }
std::string UnlockText(std::string_view code) { return Task::WhatOpens(ConditionOf(code)); }
const std::string& Global(std::string_view code) { return data_language::Get_element("global", code); }

}  // namespace

DESCRIBE(outgame_ui_view_dungeonList, Component, tutorial_scrollRect, On_Esc);

void outgame_ui_view_dungeonList::On_Esc() { outgame::ins->Swap_View(outgame::ViewType::home); }

void outgame_ui_view_dungeonList_entry::Describe(Class<outgame_ui_view_dungeonList_entry>& c) {
  c.Base<Observer_MultiRefresher>();
  // An entry may go without the two optional members. One that has no text_resetTime must override
  // DrawTime, because the base version dereferences it; the mining entry does so.
  MEMBERS(button, obj_locked, obj_unlocked, obj_notice, text_unlockInfo, OPTIONAL(text_resetTime), OPTIONAL(img_guest),
          OnClick_Button);
}

// Exactly one of obj_locked and obj_unlocked is active afterwards. Callers draw the rest of the
// entry only on true, so whatever must also be right on a locked entry has to be set here or
// before they return.
bool outgame_ui_view_dungeonList_entry::DrawLock(std::string_view unlockCode, std::string_view unlockInfo) {
  const bool isUnlocked = IsUnlocked(unlockCode);
  button->Set_Lock(Offers::NotYet(unlockCode));
  obj_unlocked->SetActive(isUnlocked);
  obj_locked->SetActive(!isUnlocked);
  text_unlockInfo->SetText(unlockInfo);
  // The dot is only ever turned off here. On an open entry it keeps its state until the caller
  // decides, since each place has its own reason for one.
  if (!isUnlocked) obj_notice->SetActive(false);
  return isUnlocked;
}

void outgame_ui_view_dungeonList_entry::Frame() {
  // The user is tested first because DrawTime reaches Player() through ResetMoment.
  if (User::userData && obj_unlocked->IsActiveSelf()) DrawTime();
}

// Subclasses change the moment through ResetMoment, or replace the whole method if they count
// towards something else. The countdown member keeps the label from being rewritten every frame.
void outgame_ui_view_dungeonList_entry::DrawTime() { countdown.WriteResetTime(*text_resetTime, ResetMoment()); }

DateTime outgame_ui_view_dungeonList_entry::ResetMoment() const { return Player().Get_tomorrow(); }

DESCRIBE(outgame_ui_view_dungeonList_dailyBossS1, outgame_ui_view_dungeonList_entry, obj_tryRewardEnabled,
         text_currentLv, monsterCP, obj_isOver, obj_isServing);

void outgame_ui_view_dungeonList_dailyBossS1::Set_refreshers() {
  // The date is watched as well, because both the stage and the reward for trying are looked up by
  // today's index, and can change without any change to the boss record.
  refreshers = {&Player().dailyBossS1->OnChanged, &GlobalRefresher::OnDateIndexChanged};
}

void outgame_ui_view_dungeonList_dailyBossS1::OnChanged() {
  const UserData::DailyBossS1& boss = *Player().dailyBossS1;
  if (!DrawLock("dailyBossS1", UnlockText("dailyBossS1"))) return;

  // The level counts from zero and is held at the last stage. If the last is 29 and the player
  // stands at 30, stage 29 is looked up and the label reads "Lv.30".
  const int level = std::min(boss.Get_CurrentStageLv(), data_dailyBossS1::Get_maxStageLevel());
  const bool paysForTrying = boss.Get_TryRewardEnabled(Player().Get_current_dateIndex());
  // If no stage is found, the picture stays as it was.
  if (const auto stage = data::dailyBossS1().Get_StageInfo(level, Player().Get_current_dateIndex()))
    img_guest->SetSprite(stage->Get_StageCard());
  text_currentLv->SetText(Concat("Lv.", level + 1));
  obj_isOver->SetActive(boss.Get_IsOver());
  for (Node* part : obj_isServing) part->SetActive(!boss.Get_IsOver());
  // One flag drives both the reward mark and the dot, so the dot goes once trying no longer pays
  // today.
  obj_tryRewardEnabled->SetActive(paysForTrying);
  obj_notice->SetActive(paysForTrying);
  monsterCP->Draw(data::dailyBossS1().Get_MonsterLv_byStageLv(level),
                  Player().combatPower->Get_HeroAverageCombatPower());
}

void outgame_ui_view_dungeonList_dailyBossS1::OnClick_Button() { outgame::Ui().window->Open("dailyBossS1"); }

DESCRIBE(outgame_ui_view_dungeonList_dailyStage, outgame_ui_view_dungeonList_entry, obj_noTodayReward,
         obj_hasTodayReward, text_rewardedCurrency, text_lv);

void outgame_ui_view_dungeonList_dailyStage::Set_refreshers() {
  refreshers = {&Player().dailyStage->OnChanged, &GlobalRefresher::OnDateIndexChanged};
}

// A reward of zero or less counts as not yet earned today: that turns the dot on and leaves the
// reward and level texts untouched. DrawLock is not called, so this entry's lock nodes are not set
// here.
void outgame_ui_view_dungeonList_dailyStage::OnChanged() {
  const int today = Player().Get_current_dateIndex();
  const double reward = Player().dailyStage->Get_clearedReward(today);
  obj_noTodayReward->SetActive(reward <= 0);
  obj_notice->SetActive(reward <= 0);
  obj_hasTodayReward->SetActive(reward > 0);
  if (reward <= 0) return;

  text_rewardedCurrency->SetText(BigNumToString::ToString_BigNum(reward));
  text_lv->SetText(Concat("Lv.", Player().dailyStage->Get_LastShownLv()));
}

void outgame_ui_view_dungeonList_dailyStage::OnClick_Button() { outgame::Ui().window->Open("dailyStage"); }

DESCRIBE(outgame_ui_view_dungeonList_miningStage, outgame_ui_view_dungeonList_entry, text_title, text_rewardAmount,
         text_fuel_needTime, obj_hasPackage, img_fuel_fill, img_fuel);

void outgame_ui_view_dungeonList_miningStage::Set_refreshers() {
  // The ads are watched for stat_mining, which decides whether obj_hasPackage is shown.
  refreshers = {&Player().miningStage->OnChanged, &Player().ads->OnChanged};
}

void outgame_ui_view_dungeonList_miningStage::OnChanged() {
  // A locked entry shows the bare name as its title, and returns before the floor and reward are
  // looked up. Without this the title would keep any depth line written earlier.
  if (!DrawLock("miningStage", Task::Get_Language_Short(ConditionOf("miningStage").unlockTask))) {
    return text_title->SetText(Global("miningStage"));
  }

  const auto info = data_miningStage::Get_FloorInfo(Player().miningStage->Get_latestFloor());
  const float mult = Player().globalStat->Get_total(UserData::GlobalStat::StatType::miningMult_exceptMiningPackage);
  text_title->SetText(
      Format("{0}\n<size=30>{1}</size>", Global("miningStage"), Format(Global("miningStage_depthInfo"), info.meter)));
  text_rewardAmount->SetText(info.Get_RewardAmountText(false, mult));
  obj_hasPackage->SetActive(Player().ads->stat_mining);
  // Fuel that is not known yet does not compare as more than zero, so it gives no dot.
  ui_dot::Show(*obj_notice, Player().miningStage->fuel > 0, false);
}

// Counts towards the next unit of fuel instead of a reset. It runs every frame, so the bar and
// pips are kept up here and not in OnChanged. It uses the base's countdown, which must serve one
// label only: two labels sharing it would take each other's ticks.
void outgame_ui_view_dungeonList_miningStage::DrawTime() {
  DrawFuelGauge(*img_fuel_fill, img_fuel, *text_fuel_needTime, countdown);
}

void outgame_ui_view_dungeonList_miningStage::OnClick_Button() { outgame::Ui().window->Open("miningStage"); }

void outgame_ui_view_dungeonList_weekly::Describe(Class<outgame_ui_view_dungeonList_weekly>& c) {
  c.Base<outgame_ui_view_dungeonList_entry>();
  MEMBERS(text_noRewardYet, text_rewardComplete);
}

// Without a guest the last picture stays. Cleared and waiting are separate arguments because a
// boss can be neither: once tried but not beaten, the S2 boss still shows text_noRewardYet, but
// has no dot.
void outgame_ui_view_dungeonList_weekly::DrawWeek(const engine::Sprite* guest, bool isCleared, bool isWaiting) {
  if (guest) img_guest->SetSprite(guest);
  text_rewardComplete->SetActive(isCleared);
  text_noRewardYet->SetActive(!isCleared);
  obj_notice->SetActive(isWaiting);
}

// The default for weekly entries; the weapon boss overrides it with another weekday.
DateTime outgame_ui_view_dungeonList_weekly::ResetMoment() const { return Player().Get_NextWeek_forSat(); }

DESCRIBE(outgame_ui_view_dungeonList_WeeklyBossS2, outgame_ui_view_dungeonList_weekly);

void outgame_ui_view_dungeonList_WeeklyBossS2::Set_refreshers() { refreshers = {&Player().weeklyBossS2V2->OnChanged}; }

void outgame_ui_view_dungeonList_WeeklyBossS2::OnChanged() {
  if (!DrawLock("weeklyBossS2", UnlockText("weeklyBossS2"))) return;
  // There may be no week yet. Every argument then falls back: no new picture, not cleared, and no
  // dot.
  const auto& week = Player().weeklyBossS2V2->Get_StageInfo();
  DrawWeek(week && week->roomInfo ? week->roomInfo->Get_MonsterSprite() : nullptr, week && week->Get_IsCleared(),
           week && !week->isTry);
}

void outgame_ui_view_dungeonList_WeeklyBossS2::OnClick_Button() {
  // The week is read again at the click, so the window gets the current one and not the one last
  // drawn.
  outgame::Ui().window->Open("weeklyBossS2",
                             outgame_ui_window_weeklyBossS2_InitData{Player().weeklyBossS2V2->Get_StageInfo()});
}

DESCRIBE(outgame_ui_view_dungeonList_WeeklyBossS3, outgame_ui_view_dungeonList_weekly);

void outgame_ui_view_dungeonList_WeeklyBossS3::Set_refreshers() { refreshers = {&Player().weeklyBossS3V2->OnChanged}; }

void outgame_ui_view_dungeonList_WeeklyBossS3::OnChanged() {
  const UnlockCondition& condition = ConditionOf("weeklyBossS3");
  // This lock text includes the progress made towards the unlock, so it needs the condition itself
  // and not just UnlockText.
  if (!DrawLock("weeklyBossS3", Task::Get_Language_WithProgress(condition.unlockTask, condition.unlockProgress)))
    return;
  const UserData::WeeklyBossS3V2& weekly = *Player().weeklyBossS3V2;
  const auto* stage = data::weeklyBossS3V2().Get_StageInfo(weekly.weekIndex);
  // Trying makes no difference here: the dot stays until the boss is cleared.
  DrawWeek(stage ? stage->Get_Icon() : nullptr, weekly.cleared, !weekly.cleared);
}

void outgame_ui_view_dungeonList_WeeklyBossS3::OnClick_Button() {
  outgame::Ui().window->Open("weeklyBossS3",
                             outgame_ui_window_weeklyBossS3_InitData{Player().weeklyBossS3V2->weekIndex});
}

DESCRIBE(outgame_ui_view_dungeonList_WeeklyBossWeapon, outgame_ui_view_dungeonList_weekly);

void outgame_ui_view_dungeonList_WeeklyBossWeapon::Set_refreshers() {
  refreshers = {&Player().weeklyBossWeaponV2->OnChanged};
}

void outgame_ui_view_dungeonList_WeeklyBossWeapon::OnChanged() {
  if (!DrawLock("weeklyBossWeapon", UnlockText("weeklyBossWeapon"))) return;
  const auto& week = Player().weeklyBossWeaponV2->Get_StageInfo();
  // Cleared means all of the week's parts, while the dot already goes after a try. The picture is
  // found by the boss name of the week's floor.
  DrawWeek(week ? data_weeklyBossWeapon::Get_MonsterSprite(week->floorInfo->bossName) : nullptr,
           week && week->Get_IsAllCleared(), week && !week->Get_IsTry());
}

// This boss turns over on the Wednesday moment, not on the Saturday one its base class gives.
DateTime outgame_ui_view_dungeonList_WeeklyBossWeapon::ResetMoment() const { return Player().Get_NextWeek_forWed(); }

void outgame_ui_view_dungeonList_WeeklyBossWeapon::OnClick_Button() { outgame::Ui().window->Open("weeklyBossWeapon"); }
