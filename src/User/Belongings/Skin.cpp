/*
 * Raises skins level by level, through purchase, draws or event currency, and keeps the sum of
 * their stats. The three paths meet in Skin::Upgrade, which checks the room left, charges unless
 * the level is a reward, drops the cached total and notifies. A gacha call checks its tables and
 * its payment or free turn first, lets DoGacha apply the draws, then has FinishGacha pay event
 * currency and count the tasks.
 */
#include "User/Belongings/Skin.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Economy/Shop.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Belongings/Hero.h"
#include "User/Economy/Currency.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"

using Category = data_skin_element::Category;
using TaskType = UserData::Task::Type;

namespace user_element {

void Skin::Describe(engine::Class<Skin>& c) {
  c.Field("lv", &Skin::lv).Range(0, saved::kLevel);
  MEMBERS(confirmed);
}

const data_skin_element_playable* Skin::playable() const {
  return dynamic_cast<const data_skin_element_playable*>(myData);
}

void Skin::Set_Confirmed() {
  if (!isNew()) return;
  confirmed = true;
  OnChanged.Invoke();
}

Skin::State Skin::Get_state() const {
  if (lv < 1 || !playable()) return State::locked;
  return lv < playable()->maxLv ? State::normal : State::max;
}

// The level is subtracted from maxLv and not added to addLv, so a huge addLv cannot overflow. At
// level 8 of 10, 2 fits and 3 does not; 0 passes.
bool Skin::HasRoomFor(int addLv) const { return playable() && addLv >= 0 && addLv <= playable()->maxLv - lv; }

bool Skin::Can_Upgrade(int addLv) const {
  if (!HasRoomFor(addLv)) return false;
  // A hero's skin is offered for upgrade only once the hero has joined. DoGacha does not ask this,
  // so a skin may already have levels by then.
  if (myData->category() == Category::hero) {
    const Hero* wearer = root->hero->Get_element(myData->skinType);
    if (!wearer || !wearer->Get_isUnlocked()) return false;
  }
  return root->currency->Can_Use(playable()->Get_totalNeedPrice(addLv));
}

std::optional<Skin::UpgradeResult> Skin::Upgrade(int addLv, bool isReward) {
  if (!HasRoomFor(addLv)) return {};
  if (!isReward) {
    // The room was tested before, so an upgrade refused for lack of it costs nothing, and a
    // payment that fails leaves the level as it was.
    if (!root->currency->Try_Use(playable()->Get_totalNeedPrice(addLv))) return {};
    root->task->Add_Progress(TaskType::custom, myData->category() == Category::hero ? "anyHeroSkin" : "anyTownSkin",
                             addLv);
  }
  const UpgradeResult result{playable(), lv, lv + addLv};
  lv += addLv;
  // Before the notice, so that a listener asking for Get_totalStat gets the new sum.
  root->skin->Reset_totalStatCache();
  OnChanged.Invoke();
  return result;
}

std::optional<CurrencyAmount> Skin::Can_Reward() const {
  if (!playable() || playable()->Get_isRewardable(lv)) return {};
  return playable()->Get_BasePrice();
}

}  // namespace user_element

namespace {

// One normal purchase is paid once and makes 9 + 1 = 10 draws.
constexpr int kNormalDraws = 9, kHeroBonusDraws = 1;

bool IsOf(const data_skin_element& skin, Category category, std::string_view skinType) {
  return skin.category() == category && (skinType.empty() || skin.skinType == skinType);
}

template <class Rows>
bool AnyCanUpgrade(UserData::Skin& skins, const Rows& rows) {
  return std::ranges::any_of(rows, [&](const auto* row) { return skins.Get_element(row)->Can_Upgrade(1); });
}

// Asked at every sale while home is shown, so it makes no list.
bool AnyCanUpgrade(UserData::Skin& skins, Category category) {
  return std::ranges::any_of(data::skin().list(), [&](const data_skin_element* row) {
    return row->category() == category && skins.Get_element(row)->Can_Upgrade(1);
  });
}

CurrencyAmount EventCurrency(int amount) { return {data::currency().Get_element("normal_event"), amount}; }

}  // namespace

void UserData::Skin::Describe(engine::Class<Skin>& c) {
  MEMBERS(dic);
  c.Field("freeGachaDateIndex", &Skin::freeGachaDateIndex).Range(0, saved::kCount);
}

// The sum is kept until Reset_totalStatCache, which Upgrade calls. Code that sets lv in another
// way must call it too, or the old total stays.
float UserData::Skin::Get_totalStat() {
  if (totalStatCache) return *totalStatCache;
  float total = 0;
  for (const Element* skin : Held()) {
    if (const auto* row = skin->playable()) total += row->Get_stat(skin->lv);
  }
  return totalStatCache.emplace(total);
}

bool UserData::Skin::Get_hasNew(Category category, std::string_view skinType) const {
  return std::ranges::any_of(
      Held(), [&](const Element* skin) { return skin->isNew() && IsOf(*skin->myData, category, skinType); });
}

bool UserData::Skin::Get_hasNewOrCanUpgrade(Category category, std::string_view skinType) const {
  return std::ranges::any_of(Held(), [&](const Element* skin) {
    return IsOf(*skin->myData, category, skinType) && (skin->isNew() || skin->Can_Upgrade(1));
  });
}

bool UserData::Skin::Get_anyHeroSkin_canUpgrade() { return AnyCanUpgrade(*this, Category::hero); }

bool UserData::Skin::Get_anyHeroSkin_canUpgrade(const data_character_element_hero* hero) {
  return AnyCanUpgrade(*this, hero->Get_mySkinList());
}

bool UserData::Skin::Get_anyFurniture_canUpgrade() { return AnyCanUpgrade(*this, Category::furniture); }

bool UserData::Skin::Get_anyElement_canUpgrade() {
  return Get_anyHeroSkin_canUpgrade() || Get_anyFurniture_canUpgrade() || AnyCanUpgrade(*this, Category::facility);
}

// Each draw takes effect before the next is made. A skin one level short of its limit and drawn
// twice gets the level first and its base price the second time. An empty table ends the call
// before Pick.
UserData::Skin::Draws UserData::Skin::DoGacha(int number, const GachaTable& gachaTable, Random::Element& random) {
  Draws draws;
  if (gachaTable.table.empty()) return draws;
  for (int i = 0; i < number; ++i) {
    const auto* row = gachaTable.Pick(random.NextDouble());
    Element* skin = Get_element(row);
    const auto compensation = skin->Can_Reward();
    if (compensation) {
      root->currency->Add(*compensation);
    } else {
      skin->Upgrade(1, true);
    }
    draws.push_back({row, compensation, &row->rankInfo()});
  }
  return draws;
}

// The named counter goes up by 1 for a whole purchase, gacha_total by the draws in it. With 3
// event currency per draw, 10 draws bring 30.
CurrencyAmount UserData::Skin::FinishGacha(std::string_view counter, int draws) {
  const CurrencyAmount bonus = EventCurrency(draws * data::global().event_currency_perGacha);
  root->currency->Add(bonus);
  root->task->Add_Progress(TaskType::custom, counter, 1);
  root->task->Add_Progress(TaskType::custom, "gacha_total", draws);
  return bonus;
}

UserData::Skin::Draws UserData::Skin::Try_NormalGacha(std::string_view skinStyle, CurrencyAmount& eventCurrency) {
  eventCurrency = EventCurrency(0);
  const GachaTable& normal = GachaTable::Get_NormalTable(skinStyle);
  const GachaTable& heroBonus = GachaTable::Get_HeroBonusTable(skinStyle);
  // Tested before the payment: with one table empty nothing would be drawn from it, yet the full
  // price would be gone.
  if (normal.table.empty() || heroBonus.table.empty()) return {};
  if (!root->currency->Try_Use(data::global().Get_NormalGachaPrice())) return {};

  Draws draws = DoGacha(kNormalDraws, normal, root->random->gacha_normal);
  for (const auto& draw : DoGacha(kHeroBonusDraws, heroBonus, root->random->gacha_heroBonus)) draws.push_back(draw);
  eventCurrency = FinishGacha("gacha_normal", kNormalDraws + kHeroBonusDraws);
  return draws;
}

UserData::Skin::Draws UserData::Skin::Try_FreeGacha(std::string_view skinStyle, CurrencyAmount& eventCurrency) {
  eventCurrency = EventCurrency(0);
  const GachaTable& table = GachaTable::Get_FreeTable(skinStyle);
  if (!Get_FreeGachaEnabled() || table.table.empty()) return {};

  // Get_FreeGachaEnabled looks only at whether an index is present, not at its date, so the draw
  // stays used until the field is cleared.
  freeGachaDateIndex = root->Get_current_dateIndex();
  OnFreeGachaStateChanged.Invoke();
  Draws draws = DoGacha(1, table, root->random->gacha_free);
  eventCurrency = FinishGacha("gacha_free", 1);
  return draws;
}

// Furniture is sold level by level, anything else once.
bool UserData::Skin::Can_BuyWithEventCurrency(const data_skin_element_playable* skin) {
  if (!skin) return false;
  // Furniture with maxLv 10 can be bought up to level 10; another skin with maxLv 10 only while
  // its level is 0. The min keeps a skin with maxLv 0 from being sold.
  const int mostLevels = skin->category() == Category::furniture ? skin->maxLv : std::min(skin->maxLv, 1);
  return Get_element(skin)->lv < mostLevels && root->currency->Can_Use(EventCurrency(skin->currencyNum()));
}

std::optional<RewardResult> UserData::Skin::BuySkin_WithEventCurrency(const data_skin_element_playable* targetSkin) {
  if (!Can_BuyWithEventCurrency(targetSkin)) return {};
  root->currency->Use(EventCurrency(targetSkin->currencyNum()));
  // Passed as a reward, since the event currency has paid: no second price and no upgrade task.
  Get_element(targetSkin)->Upgrade(1, true);
  // The level is already given, so this result only tells what was bought.
  RewardResult result;
  result.skin.Add(targetSkin, 1);
  return result;
}

bool UserData::Skin::Get_CanBuyAnyEventSkin(std::string_view skinStyle) {
  const data_eventInfo* event = data::eventInfoDicionary().Find(skinStyle);
  return event && std::ranges::any_of(event->Get_StoreTable(), [this](const auto* row) {
           return Can_BuyWithEventCurrency(Get_element(row)->playable());
         });
}

void UserData::Skin::Set_StyleFilter(std::string_view code) {
  styleFilter = code;
  OnChanged_StyleFilter.Invoke();
}
