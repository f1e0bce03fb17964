/*
 * Fills the two panels beside a stage's floors and acts on their buttons. Each Refresh stores the
 * stage it is given and draws rewards, price and locks from it; the click handlers work from that
 * stored state and return early while there is none. A fight goes from the floor's demands and the
 * party into a FightData::Given that SettingOff sends on its way, while a search opens a selector
 * for the cleared floor. The helpers at the top serve both panels, so they show rewards and the
 * stamina price alike.
 */
#include "Scenes/outgame/window/stage/outgame_ui_window_stage_info.h"

#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/view/view_data.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Party.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Growth/CombatPower.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Stages/Stage.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// Drawing, checking and setting off all look the party up under this one key, so the heroes that
// are shown are the ones that go.
constexpr const char* kStoryParty = "normal";

// The amount depends on the player's foodCurrencyMult total as well as on the floor, so it holds
// for the moment of drawing only.
data_stage_element::RewardInfo RewardsOf(const data_stage_element& stage, int floor) {
  return stage.Get_RewardInfo(floor,
                              User::userData->globalStat->Get_total(UserData::GlobalStat::StatType::foodCurrencyMult));
}

void DrawReward(const CurrencyAmount& reward, engine::Image& icon, engine::Text& amount) {
  icon.SetSprite(reward.first->icon());
  amount.SetText(BigNumToString::ToString_BigNum(reward.second));
}

bool CanPayStamina() { return User::userData->stamina->Can_Use(1); }

void DrawStaminaPrice(engine::Text& price) {
  // The price is written here as text and in CanPayStamina as a number; a new price has to go into
  // both.
  price.SetText("1");
  price.SetColor(Offers::PriceColor(CanPayStamina()));
}

const std::string& Toast(std::string_view code) { return data_language::Get_element("toast", code); }

}  // namespace

DESCRIBE(outgame_ui_window_stage_info_fight, Component, panel_enabled, panel_error, text_stageFloor, img_combatPower,
         text_combatPower, heroList, text_message, button_startFight, text_needStamina, icon_reward_main_currency,
         text_reward_main_currency, icon_reward_firstTime_currency, text_reward_firstTime_currency,
         obj_reward_firstTime_isDone, panel_locked, text_needStageFloor, pooler_worldEffect, OnClick_StartFight);

void outgame_ui_window_stage_info_fight::Refresh(int targetFloor, user_element::Stage& stage) {
  userStage = &stage;
  const int floors = stage.myData->totalFloorsCount();
  panel_enabled->SetActive(targetFloor < floors);
  panel_error->SetActive(targetFloor >= floors);
  // Valid floors run from 0 to floors - 1. With 30 floors, 29 is drawn, while 30 shows panel_error
  // and stops here, before the data is asked for a floor that does not exist.
  if (targetFloor >= floors) return;

  UserData& user = *User::userData;
  stageFloor = {stage.myData, targetFloor};
  stageFloorInfo = stageFloor.Get_floorInfo();
  // With no floor cleared the optional is empty, and an empty optional compares as less than any
  // number, so even floor 0 is not completed. With 4 cleared, floors 0 to 4 are completed and 5 is
  // not.
  const bool completed = stage.floor_cleared >= targetFloor;
  const HeroList needHeroes = stageFloorInfo->needHeroes();
  // Heroes that the floor prescribes take the place of the player's own party, so the power
  // comparison and the missing-party check below are about those who would really fight.
  const HeroList party = needHeroes.empty() ? user.party->Get_HeroList(kStoryParty) : needHeroes;

  text_stageFloor->SetText(stageFloor.ToString_info());
  ui_monsterCombatPower::Draw(stageFloorInfo->monsterLv, user.combatPower->Get_HeroAverageCombatPower(party),
                              *text_combatPower, *img_combatPower);
  // The last floor's message wins over the completed one: with 30 floors, floor 29 reads
  // "thisFloor_isMax" whether it is cleared or not.
  const char* message = targetFloor == floors - 1 ? "thisFloor_isMax" : completed ? "thisFloor_completed" : nullptr;
  text_message->SetText(message ? data_language::Get_element("global", message) : "");
  DrawRewards(completed);
  DrawStaminaPrice(*text_needStamina);
  // An empty string leaves the button open; any other text is the reason for the lock.
  button_startFight->Set_Lock(WhatIsMissing(party));
  pooler_worldEffect.ClearAndPool(stageFloorInfo->worldEffectList());
  heroList->Refresh(needHeroes, data::recommendHeroInfo().GetRecommendedHeros_ByStageFloor(stageFloor), kStoryParty,
                    UserData::Party::maxPartyCount);

  panel_locked->SetActive(IsLocked());
  if (IsLocked()) {
    text_needStageFloor->SetText(
        Format(data_language::Get_element("global", "unlockInfo_stage"), UserData::Task::WhatOpens(*stageFloorInfo)));
  }
}

void outgame_ui_window_stage_info_fight::DrawRewards(bool completed) {
  // A completed floor shows the main reward of the cleared floor on record, not its own. With
  // floor 12 cleared and floor 5 picked, the main reward is that of 12 and the first-time reward
  // that of 5. The optional can be read here because completed is true only when it holds a value.
  const int payingFloor = completed ? *userStage->floor_cleared : stageFloor.floor;
  DrawReward(RewardsOf(*stageFloor.stage, payingFloor).main, *icon_reward_main_currency, *text_reward_main_currency);
  DrawReward(RewardsOf(*stageFloor.stage, stageFloor.floor).firstTime, *icon_reward_firstTime_currency,
             *text_reward_firstTime_currency);
  obj_reward_firstTime_isDone->SetActive(completed);
}

std::string outgame_ui_window_stage_info_fight::WhatIsMissing(const HeroList& party) const {
  // Only the first obstacle is told, so the order matters: on a locked floor the player reads how
  // to open it, even if heroes and stamina are lacking too.
  if (IsLocked()) return Offers::NotYet(*stageFloorInfo);
  if (party.empty()) return Toast("stage_needHeroes");
  return CanPayStamina() ? std::string() : Toast("stamina_lack");
}

bool outgame_ui_window_stage_info_fight::IsLocked() const {
  return !User::userData->task->Get_isCleared(stageFloorInfo->unlockTask, stageFloorInfo->unlockProgress);
}

// A tutorial calls this without the button, so it asks for itself what the button's look has asked.
void outgame_ui_window_stage_info_fight::OnClick_StartFight() {
  // The null test has to stand first, since IsLocked reads stageFloorInfo without asking.
  if (!stageFloorInfo || IsLocked() || !CanPayStamina()) return;
  const HeroList needHeroes = stageFloorInfo->needHeroes();
  // Prescribed heroes are written into the stored party before the next lines, because those are
  // given only the party's key and not a list of heroes.
  if (!needHeroes.empty()) User::userData->party->Set_HeroList(kStoryParty, needHeroes);
  if (SettingOff::NobodyGoes(kStoryParty)) return;

  FightData::Given fight = SettingOff::WithParty(kStoryParty, ReturnState());
  fight.floorStyle = stageFloorInfo->floorStyle();
  fight.monsterLv = stageFloorInfo->monsterLv;
  fight.worldEffects = stageFloorInfo->worldEffectList();
  fight.afterStories = stageFloorInfo->stories_afterFight();
  fight.subOptions = std::make_shared<FightData::SubOptions_Food>(stageFloor);
  // The fight is moved away here, so all its fields must be set above. The stories for afterwards
  // travel inside it, and those for before are passed beside it.
  const auto start = SettingOff::StoriesThenFight(std::move(fight), stageFloorInfo->stories_beforeFight());
  // The question about a party with free places is asked only where the player chose the heroes; a
  // prescribed party sets off at once.
  needHeroes.empty() ? SettingOff::AskIfNotFull(kStoryParty, start) : SettingOff::Now(start);
}

outgame::InitUIState outgame_ui_window_stage_info_fight::ReturnState() const {
  // After the first boss floor the player returns to outgame with a default state; after any other
  // floor, to this stage's window in the first season's view.
  if (data_stage_container::Get_IsFirstBossFloor(stageFloor)) return {};
  return SettingOff::BackTo("stage", stageFloor.stage,
                            outgame_ui_view_mainStory_InitData{outgame_ui_view_mainStory_Season::s1});
}

DESCRIBE(outgame_ui_window_stage_info_search, Component, panel_enabled, panel_disabled, icon_reward_main_currency,
         text_reward_main_currency, button_startFight, text_needStamina, text_unlockStageFloor, OnClick_Search);

void outgame_ui_window_stage_info_search::Refresh(user_element::Stage& stage) {
  userStage = &stage;
  const bool unlocked = User::userData->unlockInfo->Get_IsUnlocked("stage.search");
  // floor_cleared is tested for holding a value, not for being above zero, so having cleared only
  // floor 0 is enough for a search.
  const bool isOffered = unlocked && stage.floor_cleared;
  panel_enabled->SetActive(isOffered);
  panel_disabled->SetActive(!isOffered);
  if (!isOffered) {
    const std::string firstFloor = StageFloorPair(stage.myData, 0).ToString_info();
    // Two different locks: with the function unlocked, the player still has to clear the stage's
    // first floor once; otherwise the reason is the condition of "stage.search" itself.
    panel_disabled->Get<ui_button>()->Set_Lock(unlocked ? Offers::NotYet({"stage." + firstFloor, 1})
                                                        : Offers::NotYet("stage.search"));
    return text_unlockStageFloor->SetText(
        unlocked ? firstFloor
                 : UserData::Task::Get_Language_Short(data::unlockInfo().ConditionOf("stage.search").unlockTask));
  }

  // isOffered has made sure that there is a cleared floor to read.
  DrawReward(RewardsOf(*stage.myData, *stage.floor_cleared).main, *icon_reward_main_currency,
             *text_reward_main_currency);
  DrawStaminaPrice(*text_needStamina);
  button_startFight->Set_Lock(CanPayStamina() ? std::string() : Toast("stamina_lack"));
}

void outgame_ui_window_stage_info_search::OnClick_Search() {
  if (!userStage || !userStage->floor_cleared) return;
  const data_currency_element* ingredient = userStage->myData->rewardCurrency();
  // A full store turns the search away before the selector opens. With a maxValue of 500, a stock
  // of 499 goes on and 500 gets the toast.
  if (User::userData->currency->Get_element(ingredient)->number >= ingredient->maxValue)
    return outgame::Ui().toast->Print_LanguageCode("stageSearch_rewardCurrencyFull");
  outgame::Ui().selector->Open("stageSearch", StageFloorPair(userStage->myData, *userStage->floor_cleared));
}
