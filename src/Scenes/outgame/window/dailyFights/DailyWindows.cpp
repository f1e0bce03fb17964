#include "Scenes/outgame/window/dailyFights/DailyWindows.h"

#include <algorithm>

#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/Stages/Daily.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/widgets/ui_counters.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Economy/Currency.h"
#include "User/Shop/Ads.h"
#include "User/Stages/DailyBossS1.h"
#include "User/Stages/DailyStage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// Each is the name of a window and of its party.
constexpr const char *kDailyStage = "dailyStage", *kDailyBoss = "dailyBossS1";
constexpr double kLastMinutesOfTheDay = 5;

UserData& Player() { return *User::userData; }
void Toast(std::string_view code) { outgame::Ui().toast->Print_LanguageCode(code); }

FightData::Given FromDungeonList(const char* name) {
  return SettingOff::WithParty(name, {.view = outgame::ViewType::dungeonList, .window = name});
}

template <class Kind>
const Kind* CharacterRow(std::string_view name) {
  return dynamic_cast<const Kind*>(data::character().Get_element(name));
}

}  // namespace

DESCRIBE(outgame_ui_window_dailyStage, Observer_MultiRefresher, pooler_worldEffectInfos, text_noRewardYet,
         text_rewardNumber, text_info_resetTime, obj_hasPackage_enabled, obj_hasPackage_disabled, partySelector,
         button_reset, img_reset, img_start, text_reset_resetTime, text_reset_needAmount, tutorial_totalReward,
         tutorial_button_start, OnClick_Start, OnClick_Reset, OnClick_PurchasePackage);

void outgame_ui_window_dailyStage::Initialize(const Value& value) {
  AppServices::Play_SFX(isEnabled ? "outgame/sfx_paper_pos" : "outgame/sfx_wood_low");
  isEnabled = true;
}

void outgame_ui_window_dailyStage::Disabled() {
  Observer_MultiRefresher::Disabled();
  isEnabled = false;
}

void outgame_ui_window_dailyStage::Set_refreshers() {
  UserData& user = Player();
  refreshers = {&user.dailyStage->OnChanged,          &user.party->OnChanged,
                &GlobalRefresher::OnDateIndexChanged, &user.ads->OnChanged,
                &user.currency->OnAnyElementChanged,  &user.collection->OnAnyElementChanged};
}

void outgame_ui_window_dailyStage::OnChanged() {
  const int today = Player().Get_current_dateIndex();
  worldEffects = data::dailyStage().Get_WorldEffects(today);
  pooler_worldEffectInfos.ClearAndPool(worldEffects);
  DrawReward(today);
  partySelector->Refresh({}, data::recommendHeroInfo().GetRecommendedHeros_ByWorldEffectList(worldEffects), kDailyStage,
                         UserData::Party::maxPartyCount);
  obj_hasPackage_enabled->SetActive(Player().ads->stat_rank);
  obj_hasPackage_disabled->SetActive(!Player().ads->stat_rank);
  DrawReset(today);
  RefreshTime();
}

void outgame_ui_window_dailyStage::DrawReward(int today) {
  const double reward = Player().dailyStage->Get_clearedReward(today);
  text_noRewardYet->GetNode().SetActive(reward <= 0);
  text_rewardNumber->GetNode().SetActive(reward > 0);
  if (reward <= 0) return DrawLastTime();
  text_rewardNumber->SetText(Format("{0} <color=#3298E9><size=20>Lv.{1}</size></color>",
                                    BigNumToString::ToString_BigNum(reward), Player().dailyStage->Get_LastShownLv()));
}

void outgame_ui_window_dailyStage::DrawLastTime() {
  const auto words = [](const char* code) -> const std::string& { return data_language::Get_element("label", code); };
  const int level = Player().dailyStage->Get_LastShownLv();
  const std::string last = level > 0 ? Concat("\n<size=20>", Format(words("stockpot.last"), level), "</size>") : "";
  text_noRewardYet->SetText(words("stockpot.nothingYet") + last);
}

void outgame_ui_window_dailyStage::DrawReset(int today) {
  using enum UserData::DailyStage::ResetState;
  const auto state = Player().dailyStage->Get_ResetState(today);
  button_reset->GetNode().SetActive(state != notRewardedYet);
  button_reset->interactable = state == enabled;
  // Honey marks what pays: once the pot has been emptied, that is another pot.
  const engine::Sprite *honey = engine::Sprite::Find("ui/button_primary"),
                       *paper = engine::Sprite::Find("ui/button_secondary");
  img_reset->SetSprite(state == enabled ? honey : paper);
  img_start->SetSprite(state == enabled ? paper : honey);
  if (state != enabled) return;
  const CurrencyAmount cost = data::global().Get_DailyStage_Reset_NeedCurrency();
  text_reset_needAmount->SetText(Concat(cost.second));
  text_reset_needAmount->SetColor(Offers::PriceColor(Player().currency->Can_Use(cost)));
}

void outgame_ui_window_dailyStage::RefreshTime() {
  if (!User::userData) return;
  countdown.WriteResetTime(*text_info_resetTime, Player().Get_tomorrow());
  if (!button_reset->interactable) resetCountdown.WriteResetTime(*text_reset_resetTime, Player().Get_tomorrow());
}

void outgame_ui_window_dailyStage::OnClick_Reset() {
  if ((Player().Get_tomorrow() - Player().Get_time_calculated()).TotalMinutes() < kLastMinutesOfTheDay)
    return Toast("dailyStage_reset_failed_dateIndexLeftTime");
  const CurrencyAmount cost = data::global().Get_DailyStage_Reset_NeedCurrency();
  if (!Player().currency->Can_Use(cost)) return Toast("timeSkip_lack");

  const auto reset = [day = Player().Get_current_dateIndex()] {
    if (day < Player().Get_current_dateIndex()) return Toast("dailyStage_reset_failed_dateIndexChanged");
    Player().dailyStage->Reset_ClearedInfo(day);
  };
  outgame::Ui().selector->Show_Warning({.text_code = "resetDailyStage",
                                        .action_ok = reset,
                                        .param = {cost.second, Player().currency->Get_element(cost.first)->number}});
}

void outgame_ui_window_dailyStage::OnClick_PurchasePackage() { outgame::Ui().window->Open("shop", std::string("ads")); }

void outgame_ui_window_dailyStage::OnClick_Start() {
  if (SettingOff::NobodyGoes(kDailyStage)) return;
  FightData::Given fight = FromDungeonList(kDailyStage);
  fight.floorStyle = data::floorstyle().Get_element("daily_000");
  fight.worldEffects = worldEffects;
  fight.afterStories = {data::story().Get_element("sub_007")};
  fight.subOptions = std::make_shared<FightData::SubOptions_DailyStage>(Player().Get_current_dateIndex());
  SettingOff::AskIfNotFull(kDailyStage,
                           SettingOff::StoriesThenFight(std::move(fight), {data::story().Get_element("sub_006")}));
}

DESCRIBE(outgame_ui_window_dailyBossS1, Observer_MultiRefresher, img_monsterIcon, text_monsterName, text_stageLv,
         monsterCP, worldEffectInfo, obj_tryReward_disabled, obj_isOver, obj_isServing,
         text_tryReward_resetRemainingTime, pooler_tryReward, pooler_clearReward, text_statInfo_next,
         text_statInfo_total, partySelector, button_start, button_basket, tutorial_rewardInfos,
         tutorial_reward_dailyTry, tutorial_bossInfo, OnClick_StartFight, OnClick_TakeBasket);

void outgame_ui_window_dailyBossS1::Set_refreshers() {
  refreshers = {&Player().dailyBossS1->OnChanged, &GlobalRefresher::OnDateIndexChanged, &Player().party->OnChanged,
                &Player().collection->OnAnyElementChanged};
}

void outgame_ui_window_dailyBossS1::OnChanged() {
  using Record = UserData::DailyBossS1;
  const Record& record = *Player().dailyBossS1;
  const int today = Player().Get_current_dateIndex();
  const int stageLv = std::min(record.Get_CurrentStageLv(), data_dailyBossS1::Get_maxStageLevel());
  const bool isOver = record.Get_IsOver();
  const auto stage = data::dailyBossS1().Get_StageInfo(stageLv, today);
  if (!stage) return;
  const auto* worldEffect = CharacterRow<data_character_element_worldeffect>(stage->worldEffectCode);
  const auto* boss = CharacterRow<data_character_element_monster>(stage->bossName);

  img_monsterIcon->SetSprite(stage->Get_StageCard());
  text_monsterName->SetText(data_language::Get_element("character", stage->bossName));
  text_stageLv->SetText(Concat("Lv.", stageLv + 1));
  monsterCP->Draw(data_dailyBossS1::Get_MonsterLv_byStageLv(stageLv), ui_partySelector::PowerOf(kDailyBoss));
  worldEffectInfo.Instantiate(worldEffect);
  obj_tryReward_disabled->SetActive(!record.Get_TryRewardEnabled(today));
  pooler_tryReward.ClearAndPool(ui_rewardElement::Get_uiInitDataList(Record::Get_TryRewardItem(stageLv)));
  pooler_clearReward.ClearAndPool(ui_rewardElement::Get_uiInitDataList(Record::Get_ClearRewardItem(stageLv)));

  const std::string& bonus = data_language::Get_element("globalStat", "dailyBossS1");
  text_statInfo_next->SetText(isOver ? data_language::Get_element("global", "isMaxLv")
                                     : Format(bonus, data_dailyBossS1::Get_stat_perStageLv()));
  text_statInfo_total->SetText(
      Concat(data_language::Get_element("global", "total"), " : ", Format(bonus, record.Get_StatAmount_Current())));
  partySelector->Refresh({}, data::recommendHeroInfo().GetRecommendedHeros_ByBossAndWe(boss, worldEffect), kDailyBoss,
                         UserData::Party::maxPartyCount);
  obj_isOver->SetActive(isOver);
  for (Node* part : obj_isServing) part->SetActive(!isOver);
  button_basket->Set_Lock(record.Get_TryRewardEnabled(today) ? "" : data_language::Get_element("label", "guest.later"));
  RefreshTime();
}

void outgame_ui_window_dailyBossS1::RefreshTime() {
  if (User::userData) countdown.WriteResetTime(*text_tryReward_resetRemainingTime, Player().Get_tomorrow());
}

void outgame_ui_window_dailyBossS1::OnClick_StartFight() {
  const int today = Player().Get_current_dateIndex(), stageLv = Player().dailyBossS1->Get_CurrentStageLv();
  const auto stage = data::dailyBossS1().Get_StageInfo(stageLv, today);
  if (!stage || Player().dailyBossS1->Get_IsOver() || SettingOff::NobodyGoes(kDailyBoss)) return;

  FightData::Given fight = FromDungeonList(kDailyBoss);
  fight.floorStyle = data::floorstyle().Get_element(stage->floorStyle);
  fight.monsterLv = data_dailyBossS1::Get_MonsterLv_byStageLv(stageLv);
  fight.worldEffects = {CharacterRow<data_character_element_worldeffect>(stage->worldEffectCode)};
  fight.subOptions = std::make_shared<FightData::SubOptions_DailyBossS1>(stageLv, today);
  SettingOff::AskIfNotFull(kDailyBoss, SettingOff::StoriesThenFight(std::move(fight)));
}

void outgame_ui_window_dailyBossS1::OnClick_TakeBasket() {
  UserData::DailyBossS1& record = *Player().dailyBossS1;
  if (!record.Get_IsOver()) return;
  const auto basket = record.Set_Defeat(record.Get_CurrentStageLv(), Player().Get_current_dateIndex());
  if (basket) outgame::ins->ShowReward(*basket);
}
