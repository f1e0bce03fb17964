#include "Scenes/outgame/window/miningStage/outgame_ui_window_miningStage.h"

#include <algorithm>

#include "App/Server/MainController_autoSave.h"
#include "Data/Characters/Character.h"
#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Economy/Currency.h"
#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/Stages/MiningStage.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/view/FuelGauge.h"
#include "Scenes/widgets/RewardPopupData.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Growth/CombatPower.h"
#include "User/Growth/GlobalStat.h"
#include "User/Growth/MiningLv.h"
#include "User/RandomStreams.h"
#include "User/Shop/Ads.h"
#include "User/Stages/MiningStage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

using MineWindow = outgame_ui_window_miningStage;

// The name of the window and of its party.
constexpr const char* kMine = "miningStage";

UserData& Player() { return *User::userData; }
UserData::MiningStage& Mine() { return *Player().miningStage; }
const std::string& Global(std::string_view code) { return data_language::Get_element("global", code); }

// The same until the next trip has been paid out.
WorldEffectList NextTroubles() {
  return data::miningStage().Get_RandomWorldEffects(Player().random->mining_worldEffect.lastKey());
}

std::string DepthText(int floor) {
  return Format(Global("miningStage_depthInfo"), data_miningStage::Get_FloorInfo(floor).meter);
}

double Reward(int floor) {
  const float mult = Player().globalStat->Get_total(UserData::GlobalStat::StatType::miningMult_exceptMiningPackage);
  return data_miningStage::Get_FloorInfo(floor).Get_RewardAmount(false, mult);
}

std::string RewardText(int floor) { return BigNumToString::ToString_BigNum(Reward(floor)); }

const data_floorstyle_element* NextPlace() {
  const int style = data_miningStage::Get_RandomFloorStyleIndex(Player().random->mining_floorStyle.lastKey());
  return data::floorstyle().Get_element(Concat("miningStage_", style));
}

// The seasoning to save salt for: the cheapest of those that lack nothing else, if there are any.
const UserData::MiningLv::Element* NextSeasoning() {
  using enum UserData::MiningLv::Element::CanUpgradeState;
  const auto cost = [](const UserData::MiningLv::Element& line) {
    const auto aroma = line.myData->Get_UpgradeEther(line.lv);
    return std::pair(aroma && !Player().bigCurrency->Can_Use(*aroma), line.myData->Get_UpgradePrice(line.lv)->second);
  };
  const UserData::MiningLv::Element* next = nullptr;
  for (const auto* row : data::miningLv().list()) {
    const auto* line = Player().miningLv->Get_element(row);
    const auto state = line->Get_CanUpgradeState();
    if ((state != noCurrency && state != canUpgrade) || !row->Get_UpgradePrice(line->lv)) continue;
    if (!next || cost(*line) < cost(*next)) next = line;
  }
  return next;
}

void AskForTickets(const char* question, std::function<void()> pay) {
  const CurrencyAmount price = data::global().Get_MiningStage_Refill_NeedCurrency();
  outgame::Ui().selector->Show_Warning(
      {.text_code = question,
       .action_ok = std::move(pay),
       .param = {price.second, Mine().Get_RefillCount(Player().Get_current_dateIndex()),
                 data::global().miningStage_fuel_refill_dailyLimit,
                 Player().currency->Get_element(price.first)->number}});
}

void DrawOffer(ui_button& button, engine::Text& price, bool isShown, bool canPay, bool canGo = true) {
  button.GetNode().SetActive(isShown);
  button.interactable = canPay && canGo;
  price.SetColor(Offers::PriceColor(canPay));
}

}  // namespace

void MineWindow::Describe(Class<MineWindow>& c) {
  c.Base<Observer_MultiRefresher>();
  MEMBERS(floorList, img_fuel_fill, img_fuel, text_fuel_needTime, text_fight_title, text_fight_combatPower,
          img_fight_combatPower, party, text_fight_rewardAmount, obj_rewardPackage, text_fight_message,
          pooler_worldEffect, button_fight_startFight_fuel, text_fight_needCurrency_fuel,
          button_fight_startFight_timeSkip, text_fight_needCurrency_timeSkip);
  MEMBERS(obj_search_locked, obj_search_enabled, text_search_rewardAmount, obj_search_rewardPackage,
          button_search_startSearch_fuel, text_search_needCurrency_fuel, button_search_startSearch_timeSkip,
          text_search_needCurrency_timeSkip, tutorial_panel, tutorial_left, tutorial_fuel);
  MEMBERS(img_fight_guest, text_fight_gain, img_wish_icon, text_wish_title, text_wish_amount, img_wish_fill,
          OnClick_Wish);
  MEMBERS(OnClick_Fight_Fuel, OnClick_Fight_TimeSkip, OnClick_Search_Fuel, OnClick_Search_TimeSkip);
}
REGISTER_CLASS(outgame_ui_window_miningStage);

void MineWindow::Initialize(const Value& value) {
  SelectFloor(value.As<int>().value_or(Mine().Get_latestFloor()));
  AppServices::Play_SFX(isEnabled ? "outgame/sfx_paper_pos" : "outgame/sfx_wood_low");
  const std::string price = Concat(data::global().miningStage_fuel_refill_needTimeSkip);
  text_fight_needCurrency_timeSkip->SetText(price);
  text_search_needCurrency_timeSkip->SetText(price);
  isEnabled = true;
}

void MineWindow::Disabled() {
  Observer_MultiRefresher::Disabled();
  isEnabled = false;
  if (outgame::ins) outgame::Ui().bottom->food->Set_Selected(nullptr);
}

void MineWindow::Set_refreshers() {
  refreshers = {&Mine().OnChanged, &Player().party->OnChanged, &Player().ads->OnChanged,
                &Player().collection->OnAnyElementChanged};
}

void MineWindow::SelectFloor(int floor) {
  selectedFloor = floor;
  floorList->SelectFloor(floor);
  OnChanged();
}

void MineWindow::OnChanged() {
  const auto floor = data_miningStage::Get_FloorInfo(selectedFloor);
  const HeroList heroes = Player().party->Get_HeroList(kMine);
  hasHeroes = !heroes.empty();
  // What a shut button answers; whether it is shut changes with the clock.
  const auto reason = [this](const char* ifNobodyIsMissing) {
    return data_language::Get_element("toast", hasHeroes ? ifNobodyIsMissing : "stage_needHeroes");
  };
  button_fight_startFight_fuel->Set_Lock(reason("miningStage_fuel_lack"));
  button_fight_startFight_timeSkip->Set_Lock(reason("timeSkip_lack"));
  button_search_startSearch_fuel->Set_Lock(data_language::Get_element("toast", "miningStage_fuel_lack"));
  button_search_startSearch_timeSkip->Set_Lock(data_language::Get_element("toast", "timeSkip_lack"));

  text_fight_title->SetText(DepthText(selectedFloor));
  text_fight_rewardAmount->SetText(RewardText(selectedFloor));
  obj_rewardPackage->SetActive(Player().ads->stat_mining);
  ui_monsterCombatPower::Draw(floor.monsterLv, Player().combatPower->Get_HeroAverageCombatPower(heroes),
                              *text_fight_combatPower, *img_fight_combatPower);
  const char* message = selectedFloor >= data::global().miningStage_maxFloor ? "thisFloor_isMax"
                        : Mine().clearedFloor >= selectedFloor               ? "thisFloor_completed"
                                                                             : nullptr;
  text_fight_message->SetText(message ? Global(message) : "");
  DrawWhatWaits(!message);
  DrawWish();

  const WorldEffectList troubles = NextTroubles();
  pooler_worldEffect.ClearAndPool(troubles);
  party->Refresh({}, data::recommendHeroInfo().GetRecommendedHeros_ByWorldEffectList(troubles), kMine,
                 UserData::Party::maxPartyCount);

  const std::optional<int> searched = Mine().Get_Search_RewardFloor();
  obj_search_locked->SetActive(!searched);
  obj_search_enabled->SetActive(searched.has_value());
  if (searched) text_search_rewardAmount->SetText(RewardText(*searched));
  obj_search_rewardPackage->SetActive(Player().ads->stat_mining);

  floorList->Redraw();
  RefreshFuelAndButtons();
}

// Who is down there, and what a deeper floor brings for good.
void MineWindow::DrawWhatWaits(bool isNew) {
  const auto* guest = NextPlace()->Guest();
  img_fight_guest->SetSprite(guest ? engine::Sprite::Find("guest/" + guest->name) : nullptr);
  const std::optional<int> searched = Mine().Get_Search_RewardFloor();
  const double gain = isNew && searched ? Reward(selectedFloor) - Reward(*searched) : 0;
  text_fight_gain->SetText(
      gain > 0 ? Format(data_language::Get_element("label", "mine.gain"), BigNumToString::ToString_BigNum(gain)) : "");
}

void MineWindow::DrawWish() {
  const data_bigcurrency_element* salt = data::bigcurrency().Get_element("normal_mining");
  const double owned = Player().bigCurrency->Get_element(salt)->number;
  const std::string amount = BigNumToString::ToString_BigNum(owned);
  const auto* next = NextSeasoning();
  const double price = next ? next->myData->Get_UpgradePrice(next->lv)->second : 0;
  img_wish_icon->SetSprite(next ? next->myData->GetIcon(next->lv) : salt->icon());
  text_wish_title->SetText(next ? next->myData->ToString_StatInfo(next->lv + 1)
                                : data_language::Get_element("currency", salt->name));
  text_wish_amount->SetText(next ? Concat(amount, " / ", BigNumToString::ToString_BigNum(price)) : amount);
  img_wish_fill->SetFillAmount(next && owned < price ? static_cast<float>(owned / price) : 1);
}

void MineWindow::OnClick_Wish() { outgame::Ui().window->Open("upgrade", "miningLv"); }

void MineWindow::RefreshFuelAndButtons() {
  if (!User::userData) return;
  DrawFuelGauge(*img_fuel_fill, img_fuel, *text_fuel_needTime, countdown);
  DrawButtons();
}

void MineWindow::DrawButtons() {
  const bool hasFuel = Mine().fuel >= 1;
  const bool byTickets = !hasFuel && !Mine().Get_Refill_isLimited(Player().Get_current_dateIndex());
  const bool canPay = byTickets && Player().currency->Can_Use(data::global().Get_MiningStage_Refill_NeedCurrency());
  DrawOffer(*button_fight_startFight_fuel, *text_fight_needCurrency_fuel, !byTickets, hasFuel, hasHeroes);
  DrawOffer(*button_search_startSearch_fuel, *text_search_needCurrency_fuel, !byTickets, hasFuel);
  DrawOffer(*button_fight_startFight_timeSkip, *text_fight_needCurrency_timeSkip, byTickets, canPay, hasHeroes);
  DrawOffer(*button_search_startSearch_timeSkip, *text_search_needCurrency_timeSkip, byTickets, canPay);
}

void MineWindow::OnClick_Fight_TimeSkip() {
  AskForTickets("miningStage_fight_timeSkip", [window = Ref<MineWindow>(this)] {
    if (window) window->StartFight(false);
  });
}

void MineWindow::OnClick_Search_TimeSkip() {
  AskForTickets("miningStage_search_timeSkip", [] { StartSearch(false); });
}

// Only a win is paid for.
void MineWindow::StartFight(bool useFuel) const {
  if (SettingOff::NobodyGoes(kMine)) return;
  const auto floor = data_miningStage::Get_FloorInfo(selectedFloor);
  FightData::Given fight = SettingOff::WithParty(
      kMine, {.view = outgame::ViewType::dungeonList, .window = kMine, .windowInitData = selectedFloor},
      [](outgame::InitUIState& screens, bool) { screens.windowInitData = {}; });
  fight.floorStyle = NextPlace();
  fight.monsterLv = floor.monsterLv;
  fight.worldEffects = NextTroubles();
  fight.afterStories = floor.stories_afterFight();
  fight.subOptions =
      std::make_shared<FightData::SubOptions_MiningStage>(selectedFloor, useFuel, Player().Get_current_dateIndex());
  SettingOff::AskIfNotFull(kMine, SettingOff::StoriesThenFight(std::move(fight), floor.stories_beforeFight()));
}

void MineWindow::StartSearch(bool useFuel) {
  const auto collect = [useFuel] {
    const auto reward = Mine().Set_SearchSuccess(useFuel, Player().Get_current_dateIndex());
    if (!reward) return;
    outgame::ins->ShowReward(*reward);
    MainController_autoSave::TrySave_LocalAndSever();
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::stage, .action_onFinished = collect});
}

class outgame_ui_window_miningStage_floorList_blockElement : public engine::Widget, public IPrefabInitializable {
 public:
  struct InitData {
    int floor = 0;
    bool selected = false;
    Vec2 sizeDelta{}, anchoredPosition{};
  };

  FIELDS(engine::Widget, button, img_icon, text_floorInfo, OnClick);

  void Initialize(const Value& value) override {
    const auto* initData = value.As<InitData>();
    if (!initData) return;
    if (floor != initData->floor) {
      floor = initData->floor;
      text_floorInfo->SetText(Concat(data_miningStage::Get_FloorInfo(*floor).meter, "m"));
    }
    GetRectTransform().SetSizeDelta(initData->sizeDelta);
    GetRectTransform().SetAnchoredPosition(initData->anchoredPosition);

    const bool isPlayable = *floor <= Mine().clearedFloor.value_or(-1) + 1;
    button->Set_Lock(isPlayable ? std::string() : Offers::First(DepthText(*floor - 1)));
    button->selected = initData->selected;
    const Color color = isPlayable ? engine::kWhite : Color(0.3f, 0.3f, 0.3f, 1);
    img_icon->SetColor(color);
    text_floorInfo->SetColor(color);
    text_floorInfo->SetRim(button->selected ? 3 : 0);  // white on honey needs one
  }

  void OnClick() {
    GetNode().GetAbove<MineWindow>()->SelectFloor(*floor);
    AppServices::Play_SFX("outgame/sfx_paper_pos");
  }

 private:
  Ref<ui_button_selectable> button;
  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_floorInfo;

  std::optional<int> floor;
};
REGISTER_CLASS(outgame_ui_window_miningStage_floorList_blockElement);

class outgame_ui_window_miningStage_floorList_lineElement : public outgame_ui_window_stage_floorList_lineElement {
 public:
  FIELDS(outgame_ui_window_stage_floorList_lineElement);
};
REGISTER_CLASS(outgame_ui_window_miningStage_floorList_lineElement);

// Its template turns it upside down, so that deeper is lower.
class outgame_ui_window_miningStage_floorList : public FloorLadder {
 public:
  FIELDS(FloorLadder);

 private:
  int block_totalCount() const override { return data::global().miningStage_maxFloor + 1; }
  std::optional<int> ClearedFloor() const override { return Mine().clearedFloor; }
  Value BlockData(int floor, const BlockPlace& place) override {
    return outgame_ui_window_miningStage_floorList_blockElement::InitData{floor, place.selected, place.sizeDelta,
                                                                          place.anchoredPosition};
  }
};
REGISTER_CLASS(outgame_ui_window_miningStage_floorList);
