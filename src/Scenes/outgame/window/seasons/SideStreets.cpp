/*
 * Runs the window of a side stage and the display of the bonuses that such stages add up to. The
 * stage window keeps its row in `initData`, redraws when the party, the collection or the tasks
 * change, and starts a fight whose win leads the map on to the next stage. There is no difficulty
 * to choose: level, floor and rewards come straight from the row. Each silverDragon element shows
 * the total for one kind of bonus and whether it is open yet.
 */
#include "Scenes/outgame/window/seasons/SideStreets.h"

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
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
#include "User/Progress/Task.h"
#include "User/Stages/EpilogueSub.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"

using RewardStatType = data_epilogueSub_element::RewardStatType;

namespace {

constexpr const char* kParty = "epilogueSub";

// The map's page after a win.
outgame_ui_view_mainStory_InitData StreetAfter(const data_epilogueSub_element& won) {
  // The result is used unchecked, so there must be a stage to show even after the last one is won.
  const data_epilogueSub_element& next = *FightData::SubOptions_EpilogueSub(&won).StageToShowAfterClear();
  return {outgame_ui_view_mainStory_Season::epilogue,
          outgame_ui_view_mainStory_epilogue_InitData{outgame_ui_view_mainStory_epilogue_stageElement_StageType::sub,
                                                      next.name}};
}

std::string BonusText(RewardStatType type, float amount) {
  // Whatever is neither of the two named types is shown as the mining bonus, so a new type needs a
  // case of its own here.
  const char* code = type == RewardStatType::foodSellPriceMult ? "foodPrice"
                     : type == RewardStatType::etherMult       ? "etherMult"
                                                               : "miningMult";
  return Format(data_language::Get_element("globalStat", code), amount);
}

}  // namespace

DESCRIBE(outgame_ui_window_stageEpilogueSub, Observer_MultiRefresher_NeedInitialize, text_title,
         text_monster_combatPower, text_statReward, img_monster_combatPower, party, reward_gold, reward_ether,
         reward_mining, reward_gold_received, reward_ether_received, reward_mining_received,
         reward_silverDragon_received, obj_isCleared, tutorial_reward, OnClickFight);

void outgame_ui_window_stageEpilogueSub::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given || !given->data) {
    LogError("The window ", GetNode().Name(), " needs a side stage");
    return On_Esc();
  }
  // `OnChanged` and `OnClickFight` use `initData.data` without a check, so it is only taken over
  // once it is known to be there.
  initData = *given;
  AppServices::Play_SFX("outgame/sfx_wood_low");
  Observer_MultiRefresher_NeedInitialize::Initialize();
  // Draws the new stage at once, without waiting for a change in the user's data.
  OnChanged();
}

void outgame_ui_window_stageEpilogueSub::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.party->OnChanged, &user.collection->OnAnyElementChanged, &user.task->OnAnyElementChanged};
}

void outgame_ui_window_stageEpilogueSub::OnChanged() {
  const data_epilogueSub_element& row = *initData.data;
  text_title->SetText(data_language::Get_element("epilogue_floorstyle_title", row.floorStyleCode));
  ui_monsterCombatPower::Draw(row.monsterLv, ui_partySelector::PowerOf(kParty), *text_monster_combatPower,
                              *img_monster_combatPower);
  text_statReward->SetText(BonusText(row.rewardStatType(), row.rewardStatAmount));
  // The empty braces mean that a side stage has no world effects.
  party->Refresh(kParty, {}, row.floorStyleCode);

  const auto offer = [](ui_rewardElement& cell, std::string_view currency, double amount) {
    cell.Initialize(ui_rewardElement::InitData_BigCurrency{{data::bigcurrency().Get_element(currency), amount}});
  };
  offer(*reward_gold, "normal_gold", row.rewardGold);
  offer(*reward_mining, "normal_mining", row.rewardMining);
  offer(*reward_ether, "normal_ether", row.rewardEther);

  const bool isCleared = User::userData->epilogueSub->Get_element(&row)->Get_IsCleared();
  // The rewards are received together with the clear, so one answer switches all five marks.
  for (const auto& mark : {reward_gold_received, reward_mining_received, reward_ether_received,
                           reward_silverDragon_received, obj_isCleared})
    mark->SetActive(isCleared);
}

void outgame_ui_window_stageEpilogueSub::OnClickFight() {
  if (SettingOff::NobodyGoes(kParty)) return;
  const data_epilogueSub_element& row = *initData.data;
  // The screens named here are the map page and this window, with what each was opened with. The
  // function after them edits that state for a win: the window is taken off, and the page is
  // replaced by the one for the next stage.
  FightData::Given fight = SettingOff::WithParty(
      kParty,
      {.view = outgame::ViewType::mainStory,
       .viewInitData =
           outgame_ui_view_mainStory_InitData{outgame_ui_view_mainStory_Season::epilogue, initData.viewInitData},
       .window = Concat("stageEpilogueSub.", row.stageId),
       .windowInitData = initData},
      [&row](outgame::InitUIState& screens, bool) {
        SettingOff::LeaveWindow(screens);
        screens.viewInitData = StreetAfter(row);
      });
  fight.floorStyle = row.floorStyle();
  fight.monsterLv = row.monsterLv;
  fight.afterStories = row.stories_afterFight();
  fight.subOptions = std::make_shared<FightData::SubOptions_EpilogueSub>(&row);
  // The stories before the fight are read from the row, so moving the fight in the same call does
  // not touch them.
  SettingOff::AskIfNotFull(kParty, SettingOff::StoriesThenFight(std::move(fight), row.stories_beforeFight()));
}

DESCRIBE(outgame_ui_window_silverDragon, Component, tutorial_panel);

DESCRIBE(outgame_ui_window_silverDragon_element, Observer_MultiRefresher, rewardStatType, text, locked, unlocked);

void outgame_ui_window_silverDragon_element::Set_refreshers() {
  // The total and the lock can both change with a clear of some side stage, so the element watches
  // them all.
  refreshers = {&User::userData->epilogueSub->OnAnyElementChanged};
}

void outgame_ui_window_silverDragon_element::OnChanged() {
  text->SetText(BonusText(rewardStatType, User::userData->epilogueSub->Get_RewardStatAmountTotal(rewardStatType)));
  const bool isOpen = IsStageIdOfRewardTypeCleared();
  unlocked->SetActive(isOpen);
  locked->SetActive(!isOpen);
}

// Looks for the first stage whose row 1 gives this element's kind of bonus, and answers for that
// stage alone. If the first stage gives ether and the second gives mining, a mining element asks
// only about the second. Stages without a row 1 are passed over, and a kind that no stage gives
// stays locked.
bool outgame_ui_window_silverDragon_element::IsStageIdOfRewardTypeCleared() const {
  for (const std::string& stageId : data::epilogueSub().GetAllStageIds()) {
    const auto* row = data::epilogueSub().Get_element(stageId, 1);
    if (row && row->rewardStatType() == rewardStatType) return User::userData->epilogueSub->Is_StageCleared(stageId);
  }
  return false;
}
