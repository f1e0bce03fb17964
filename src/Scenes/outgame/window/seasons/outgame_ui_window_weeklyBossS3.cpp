/*
 * Shows the weekly boss of the current week and sends a party to fight it. Initialize stores the
 * week the window was opened for, and OnChanged compares it with the user's week on each redraw,
 * closing the window when they differ. The fight is put together from the same user data and stage
 * table as the display, so both use the same monster level and floor style.
 */
#include "Data/Language/Language.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/Stages/WeeklyBoss.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/window/seasons/SeasonWindows.h"
#include "Scenes/widgets/ui_counters.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"

namespace {

constexpr const char* kWeeklyBossS3 = "weeklyBossS3";  // the window's name and its party's

}  // namespace

DESCRIBE(outgame_ui_window_weeklyBossS3, Observer_MultiRefresher_NeedInitialize, img_monsterIcon, text_monsterName,
         text_noParty, monsterCP, obj_isCleared, pooler_reward, partySelector, tutorialPanel, OnClick_StartFight,
         On_Esc);

// A value of another type, or none, leaves initData empty, and OnChanged then closes the window at
// once instead of drawing it.
void outgame_ui_window_weeklyBossS3::Initialize(const Value& value) {
  Observer_MultiRefresher_NeedInitialize::Initialize();
  const auto* given = value.As<InitData>();
  initData = given ? std::optional(*given) : std::nullopt;
  OnChanged();
}

void outgame_ui_window_weeklyBossS3::Set_refreshers() {
  UserData& user = *User::userData;
  // The collection is watched besides the party, because a change to a hero can alter the party's
  // power while its members stay the same.
  refreshers = {&user.weeklyBossS3V2->OnChanged, &user.party->OnChanged, &user.collection->OnAnyElementChanged};
}

void outgame_ui_window_weeklyBossS3::OnChanged() {
  const UserData::WeeklyBossS3V2& weekly = *User::userData->weeklyBossS3V2;
  const auto* stage = data::weeklyBossS3V2().Get_StageInfo(weekly.weekIndex);
  // A window opened for week 12 closes as soon as the user's week reads 13. The empty check must
  // come first, since the next test dereferences initData.
  if (!initData || initData->weekIndex != weekly.weekIndex || !stage) return On_Esc();

  const int monsterLv = weekly.GetTargetStageMonsterLv();
  const bool hasParty = !User::userData->party->Get_HeroList(kWeeklyBossS3).empty();
  text_noParty->SetActive(!hasParty);
  monsterCP->GetNode().SetActive(hasParty);
  // An empty party has no power to compare, so the text about the missing party takes the place of
  // this display.
  if (hasParty) monsterCP->Draw(monsterLv, ui_partySelector::PowerOf(kWeeklyBossS3));

  img_monsterIcon->SetSprite(stage->Get_Icon());
  text_monsterName->SetText(data_language::Get_element("character", stage->iconCode));
  obj_isCleared->SetActive(weekly.cleared);
  pooler_reward.ClearAndPool(
      ui_rewardElement::Get_uiInitDataList(data::weeklyBossS3V2().Get_ClearRewardItem(monsterLv)));
  partySelector->Refresh(kWeeklyBossS3, {}, stage->floorStyleCode);
}

void outgame_ui_window_weeklyBossS3::OnClick_StartFight() {
  if (SettingOff::NobodyGoes(kWeeklyBossS3)) return;
  const UserData::WeeklyBossS3V2& weekly = *User::userData->weeklyBossS3V2;
  const auto* stage = data::weeklyBossS3V2().Get_StageInfo(weekly.weekIndex);

  // Records the screen to come back to: the dungeon list with this window on it. The callback
  // empties windowInitData whatever its flag says, and Initialize without InitData closes the
  // window.
  FightData::Given fight = SettingOff::WithParty(
      kWeeklyBossS3, {.view = outgame::ViewType::dungeonList, .window = kWeeklyBossS3, .windowInitData = *initData},
      [](outgame::InitUIState& screens, bool) { screens.windowInitData = {}; });
  fight.floorStyle = data::floorstyle().Get_element(stage->floorStyleCode);
  fight.monsterLv = weekly.GetTargetStageMonsterLv();
  fight.subOptions = std::make_shared<FightData::SubOptions_WeeklyBossS3V2>(weekly.weekIndex);
  // Moves the fight away, so its floor, level and options must be set before this line.
  SettingOff::AskIfNotFull(kWeeklyBossS3, SettingOff::StoriesThenFight(std::move(fight)));
}
