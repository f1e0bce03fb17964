/*
 * Fills the two weekly boss windows and sends the party into their fights. Initialize stores what
 * the window was opened for and then calls OnChanged, which compares it with the user's current
 * week and either closes the window through On_Esc or passes a Guest to the shared Draw. The
 * objects listed in Set_refreshers share the user's state with the window. OnClick_StartFight
 * reads the stored week and stage without testing them again, so it relies on OnChanged having
 * closed a window whose week is over.
 */
#include "Scenes/outgame/window/weeklyGuests/WeeklyGuests.h"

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
#include "Scenes/widgets/ui_counters.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"

DESCRIBE(WeeklyGuestWindow, Observer_MultiRefresher_NeedInitialize, img_monsterIcon, text_monsterName, text_noParty,
         monsterCP, obj_isCleared, pooler_reward, partySelector, tutorialPanel, OnClick_StartFight);

// The window's own name is also the key of its party, so the hero list, the power and the party
// selector all refer to the same party. An empty hero list shows text_noParty and hides monsterCP;
// otherwise it is the other way round.
void WeeklyGuestWindow::Draw(const Guest& guest, const RewardItem& reward) {
  const bool hasParty = !User::userData->party->Get_HeroList(name).empty();
  text_noParty->SetActive(!hasParty);
  monsterCP->GetNode().SetActive(hasParty);
  // The party's power is asked for only when somebody is in the party, and the node is already
  // active by the time it is drawn.
  if (hasParty) monsterCP->Draw(guest.monsterLv, ui_partySelector::PowerOf(name));

  img_monsterIcon->SetSprite(guest.picture);
  text_monsterName->SetText(data_language::Get_element("character", guest.code));
  obj_isCleared->SetActive(guest.isCleared);
  pooler_reward.ClearAndPool(ui_rewardElement::Get_uiInitDataList(reward));
  partySelector->Refresh(name, guest.worldEffects, guest.floorStyleCode);
}

DESCRIBE(outgame_ui_window_weeklyBossS2, WeeklyGuestWindow, pooler_worldEffectInfo);

void outgame_ui_window_weeklyBossS2::Initialize(const Value& value) {
  Observer_MultiRefresher_NeedInitialize::Initialize();
  const auto* given = value.As<InitData>();
  // A value that holds no InitData gives a default one, whose null stageInfo makes OnChanged close
  // the window. initData must be set before OnChanged runs, since that reads it.
  initData = given ? *given : InitData();
  OnChanged();
}

void outgame_ui_window_weeklyBossS2::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.weeklyBossS2V2->OnChanged, &user.party->OnChanged, &user.collection->OnAnyElementChanged};
}

void outgame_ui_window_weeklyBossS2::OnChanged() {
  const UserData::WeeklyBossS2V2& weekly = *User::userData->weeklyBossS2V2;
  const auto& week = initData.stageInfo;
  // This compares pointers, not contents: the window closes as soon as the user's data hands out
  // another StageInfo object, even one with equal values. The null test comes first because the
  // last test looks inside the week.
  if (!week || week != weekly.Get_StageInfo() || !week->roomInfo) return On_Esc();
  auto& room = *week->roomInfo;
  pooler_worldEffectInfo.ClearAndPool(room.worldEffects());
  Draw({.code = room.bossCode,
        .picture = room.Get_MonsterSprite(),
        .monsterLv = weekly.GetTargetStageMonsterLv(),
        .isCleared = room.isCleared,
        .floorStyleCode = room.floorStyleCode,
        .worldEffects = room.worldEffects()},
       room.rewardItem);
}

void outgame_ui_window_weeklyBossS2::OnClick_StartFight() {
  if (SettingOff::NobodyGoes(name)) return;
  const auto& week = initData.stageInfo;
  // initData goes into the state by copy, so the shared StageInfo stays alive with it while the
  // fight is on.
  FightData::Given fight =
      SettingOff::WithParty(name, {.view = outgame::ViewType::dungeonList, .window = name, .windowInitData = initData},
                            &SettingOff::LeaveWindow);
  fight.floorStyle = data::floorstyle().Get_element(week->roomInfo->floorStyleCode);
  fight.monsterLv = User::userData->weeklyBossS2V2->GetTargetStageMonsterLv();
  fight.worldEffects = week->roomInfo->worldEffects();
  fight.subOptions = std::make_shared<FightData::SubOptions_WeeklyBossS2>(week);
  // The callback holds its own copy of the shared pointer, so it does not depend on this window's
  // initData. Set_Try waits until the callback runs, so a click alone does not count as a try. The
  // fight is moved away here, which means that all its fields must be filled in above.
  SettingOff::AskIfNotFull(name, [week, toFight = SettingOff::StoriesThenFight(std::move(fight))] {
    week->Set_Try();
    toFight();
  });
}

DESCRIBE(outgame_ui_window_weeklyBossS3, WeeklyGuestWindow);

void outgame_ui_window_weeklyBossS3::Initialize(const Value& value) {
  Observer_MultiRefresher_NeedInitialize::Initialize();
  const auto* given = value.As<InitData>();
  // The default weekIndex is 0, which could pass for a real week. The optional keeps "opened
  // without data" apart from "opened for week 0".
  initData = given ? std::optional(*given) : std::nullopt;
  OnChanged();
}

void outgame_ui_window_weeklyBossS3::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.weeklyBossS3V2->OnChanged, &user.party->OnChanged, &user.collection->OnAnyElementChanged};
}

void outgame_ui_window_weeklyBossS3::OnChanged() {
  const UserData::WeeklyBossS3V2& weekly = *User::userData->weeklyBossS3V2;
  const auto* stage = data::weeklyBossS3V2().Get_StageInfo(weekly.weekIndex);
  // Closes when there was no data, when the week has turned or when the tables have no stage for
  // it. A window opened for week 12 closes at the first OnChanged after weekIndex becomes 13.
  if (!initData || initData->weekIndex != weekly.weekIndex || !stage) return On_Esc();
  // One level serves both the power comparison and the reward lookup, so the reward on show
  // belongs to the level on show. worldEffects is left out below and stays empty.
  const int monsterLv = weekly.GetTargetStageMonsterLv();
  Draw({.code = stage->iconCode,
        .picture = stage->Get_Icon(),
        .monsterLv = monsterLv,
        .isCleared = weekly.cleared,
        .floorStyleCode = stage->floorStyleCode},
       data::weeklyBossS3V2().Get_ClearRewardItem(monsterLv));
}

void outgame_ui_window_weeklyBossS3::OnClick_StartFight() {
  if (SettingOff::NobodyGoes(name)) return;
  const UserData::WeeklyBossS3V2& weekly = *User::userData->weeklyBossS3V2;
  const auto* stage = data::weeklyBossS3V2().Get_StageInfo(weekly.weekIndex);
  // The hook empties windowInitData whatever its bool says, and changes nothing else in the state.
  // Dereferencing initData needs a window that was opened with data.
  FightData::Given fight =
      SettingOff::WithParty(name, {.view = outgame::ViewType::dungeonList, .window = name, .windowInitData = *initData},
                            [](outgame::InitUIState& screens, bool) { screens.windowInitData = {}; });
  fight.floorStyle = data::floorstyle().Get_element(stage->floorStyleCode);
  fight.monsterLv = weekly.GetTargetStageMonsterLv();
  fight.subOptions = std::make_shared<FightData::SubOptions_WeeklyBossS3V2>(weekly.weekIndex);
  SettingOff::AskIfNotFull(name, SettingOff::StoriesThenFight(std::move(fight)));
}
