#include <algorithm>
#include <ranges>

#include "Data/Tables.h"
#include "SimulatedPlayer.h"
#include "User/AllParts.h"

namespace {

constexpr int kTicketsKept = 12;  // for the daily stage and the mine
constexpr size_t kHeroesKeptUp = 6;

// Of the items that `wanted` lets through, the one with the least `key`.
template <class Items, class Wanted, class Key>
typename Items::value_type Least(const Items& items, Wanted wanted, Key key) {
  typename Items::value_type least = nullptr;
  for (auto* item : items) {
    if (wanted(*item) && (!least || key(*item) < key(*least))) least = item;
  }
  return least;
}

}  // namespace

void SimulatedPlayer::CollectRewards() {
  const int today = data->Get_current_dateIndex();
  if (choresDay != today) {
    choresDay = today;
    for (int i = 0; i < habit.adverts; ++i) data->ads->Add_ads_reward(i % 3);
  }
  if (data->task->Get_isCleared("stage.1-2", 1)) data->dailyReward->Set_Reward(today);
  if (data->dailyBossS1->Get_IsUnlocked())
    data->dailyBossS1->Set_Defeat(data->dailyBossS1->Get_CurrentStageLv(), today);

  while (data->mainQuest->Get_CurrentMainQuest_IsDone())
    data->mainQuest->Set_Clear(data->mainQuest->Get_CurrentMainQuest());
  for (auto* quest : data->repeatQuest->All()) {
    while (quest->Set_Reward()) continue;
  }
  for (auto* pet : data->pet->All()) {
    if (pet->isShown()) pet->Use_RewardCharged();
  }
  for (auto* item : data->collection->All()) {
    while (item->Get_IsOwnAmountFull()) item->Set_Upgrade();
  }
}

void SimulatedPlayer::CollectSideRewards() {
  while (data->ads->Add_level_reward(data->ads->rewarded_level + 1)) continue;
  for (auto* quest : data->subQuest->All()) quest->Set_Clear();

  if (IsOpen("fishing")) {
    while (data->fishing->Set_FishReward()) continue;
    data->fishDictionary->Set_RewardAll();
  }
  const auto isBuyable = [](const auto& item) { return !item.Get_IsMaxLv() && item.Get_IsKnown(); };
  while (auto* item = Least(data->collection->All(), isBuyable,
                            [](const auto& item) { return item.Get_NeedCurrencyAmount_Upgrade(); })) {
    if (item->Set_Upgrade() != UserData::Collection::Element::ErrorType::None) break;
  }
  for (auto* pet : data->pet->All()) {
    for (const auto& skin : pet->myData->skinInfoList) {
      if (pet->isShown()) pet->UpgradeSkin(&skin);
    }
  }
  for (const auto* skin : data::creamSkin().list()) {
    if (IsOpen("cream")) data->creamSkin->UpgradeSkin(skin, false);
  }
}

void SimulatedPlayer::Cook(int mostRuns) {
  std::vector<const data_currency_element*> known;
  for (const auto& [ingredient, amount] : data->currency->Get_own_FoodDic()) {
    if (data->currency->Get_yieldPerRun(ingredient)) known.push_back(ingredient);
  }
  for (int i = 0; i < std::ssize(known); ++i) {
    data->food->autoAddState.Set_currencyState(known[i], i >= std::ssize(known) - 1 - olderIngredients);
  }
  data->food->AutoAdd(IsOpen("stage.search") ? mostRuns : 0);
}

void SimulatedPlayer::SkipTime() {
  const int tickets = data->currency->timeSkip()->number - kTicketsKept;
  if (tickets <= 0 || !data->food->isSelling() || !IsOpen("cook.timeSkip")) return;
  goldFromSales += data->food->TimeSkip(tickets)->bigCurrency.begin()->second;
}

bool SimulatedPlayer::WantsMore(std::string_view skinCurrency) const {
  return std::ranges::any_of(data->skin->All(), [&](const auto* skin) {
    const auto* row = skin->playable();
    return row && row->currency()->name == skinCurrency && skin->lv < row->maxLv;
  });
}

// Whatever is worth most there.
void SimulatedPlayer::GatherForThePot() {
  if (!IsOpen("alchemy") || habit.forThePot <= 0) return;
  const UserData::Alchemy::Source* best = nullptr;
  int worth = 0;
  for (const auto& source : data->alchemy->Get_MeltSourceList()) {
    const auto yield = data->currency->Get_yieldPerRun(source.currencyData);
    if (yield && yield->second * source.alchemyData->number > worth) {
      worth = yield->second * source.alchemyData->number;
      best = &source;
    }
  }
  if (!best) return;
  const int room = data->alchemy->Get_CanMeltPotAmount(*best) * best->alchemyData->number;
  const int runs = std::min(static_cast<int>(data->stamina->number * habit.forThePot), room / worth);
  if (runs < 1) return;
  data->stamina->Use(runs);
  DataNumPairDic<data_stage_element> trip;
  trip.Add(static_cast<const data_currency_element_food*>(best->currencyData)->stage(), runs);
  data->stage->Set_StageReward_Dic(trip);
  data->alchemy->Melt(*best,
                      std::min(data->alchemy->Get_CanMeltAmount(*best), runs * worth / best->alchemyData->number));
}

// What is left over becomes gems: tickets that the mine doesn't need, the coupons of a party, and thread and timber
// once nothing asks for them any more. When all is drawn, it goes into heirlooms.
void SimulatedPlayer::Melt() {
  if (!IsOpen("alchemy")) return;
  auto& alchemy = *data->alchemy;
  for (const auto& source : std::views::reverse(alchemy.Get_MeltSourceList())) {  // thread and timber come last
    const int kept = source.name() == "normal_timeSkip" ? kTicketsKept : 0;
    const int spare = std::min(alchemy.Get_CanMeltAmount(source), source.ownAmount() - kept);
    if (spare > 0 && !WantsMore(source.name())) alchemy.Melt(source, spare);
  }
  const bool collects = plays == Plays::Everything && IsOpen("collection");
  const bool draws = !collects || WantsMore("skin_hero") || WantsMore("skin_town");
  const std::string_view wanted = draws ? "normal_gem" : "normal_collection";
  std::optional<RewardResult> made;
  for (const auto& source : alchemy.Get_MakingSourceList()) {
    if (source.name() == wanted) alchemy.Making(source, alchemy.Get_CanMakingAmount(source), made);
  }
}

// The cheapest first, with a liking for damage.
void SimulatedPlayer::BuyGoldLevels() {
  const auto isOffered = [](const auto& line) {
    return line.Get_CanUpgradeState() == UserData::GoldLv::Element::CanUpgradeState::idle;
  };
  const auto price = [](const auto& line) {
    return line.myData->Get_LvInfo(line.lv + 1).price / (line.myData->name == "damage" ? 1.25 : 1);
  };
  while (auto* line = Least(data->goldLv->All(), isOffered, price)) {
    if (!line->Get_CanUpgradeAndHasUpgradeGold()) return;
    line->Upgrade();
  }
}

// The newest heroes rise first, the others when those can rise no further. A mining level that wants ether has its turn
// once it costs no more than a rank for the whole party.
void SimulatedPlayer::SpendEther() {
  if (!IsOpen("dailyStage")) return;
  using State = UserData::MiningLv::Element::CanUpgradeState;
  const auto all = data->hero->Get_unlockedHeroList();
  const decltype(all) newest(all.end() - std::min(all.size(), kHeroesKeptUp), all.end());
  const auto canRise = [](const auto& hero) { return !hero.myData->isMaxRank(hero.rank); };
  const auto rank = [](const auto& hero) { return hero.rank; };
  const auto ether = [](const auto& line) { return line.myData->Get_UpgradeEther(line.lv)->second; };
  const auto isOffered = [this](const auto& line) {
    const auto shards = line.myData->Get_UpgradePrice(line.lv);
    return line.Get_CanUpgradeState() >= State::noCurrency && line.myData->Get_UpgradeEther(line.lv) &&
           (!shards || data->bigCurrency->Can_Use(*shards));
  };
  for (;;) {
    auto* hero = Least(newest, canRise, rank);
    if (!hero) hero = Least(all, canRise, rank);
    auto* line = Least(data->miningLv->All(), isOffered, ether);
    if (line && (!hero || ether(*line) <= UserData::Party::maxPartyCount *
                                              hero->myData->Get_rankUpgrade_price(hero->rank)->second)) {
      if (line->Get_CanUpgradeState() != State::canUpgrade) return;
      line->Upgrade();
    } else if (!hero || !hero->Upgrade_rank()) {
      return;
    }
  }
}

void SimulatedPlayer::SpendShards() {
  using State = UserData::MiningLv::Element::CanUpgradeState;
  const auto isBuyable = [](const auto& line) {
    return line.Get_CanUpgradeState() == State::canUpgrade && !line.myData->Get_UpgradeEther(line.lv);
  };
  const auto shards = [](const auto& line) { return line.myData->Get_LvInfo(line.lv)->price; };
  while (auto* line = Least(data->miningLv->All(), isBuyable, shards)) line->Upgrade();
}

void SimulatedPlayer::BuySkins() {
  if (!IsOpen("gacha")) return;
  CurrencyAmount eventCurrency;
  data->skin->Try_FreeGacha({}, eventCurrency);
  while (!data->skin->Try_NormalGacha({}, eventCurrency).empty()) continue;

  const auto isBuyable = [](const auto& skin) { return skin.Can_Upgrade(1); };
  while (auto* skin =
             Least(data->skin->All(), isBuyable, [](const auto& skin) { return skin.playable()->currencyNum(); })) {
    skin->Upgrade(1, false);
  }
  for (auto* skin : data->skin->All()) skin->Set_Confirmed();
}
