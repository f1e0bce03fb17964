/*
 * Takes heroes from hidden to new to confirmed, raises their rank and works out their notices.
 * Check_NewHeroes makes heroes new once their unlock task is cleared and grants stamina for them;
 * Set_Confirmed ends that state. Upgrade_rank pays in big currency and reports to the tasks.
 * Skins, weapon level and town are only read here.
 */
#include "User/Belongings/Hero.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Belongings/Weapon.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Stamina.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/SavedRanges.h"
#include "User/Town/Town.h"

using TaskType = UserData::Task::Type;

namespace user_element {
namespace {

template <class Test>
bool AnySkin(const Hero& hero, Test test) {
  return std::ranges::any_of(hero.myData->Get_mySkinList(),
                             [&](const auto* row) { return test(*hero.root->skin->Get_element(row)); });
}

// Must run after the rank has gone up, because isMaxRankAll reads the current ranks.
void CountMaxRank(UserData& user) {
  user.task->Set_Once(TaskType::custom, "anyHeroMaxLv");
  if (!user.hero->isMaxRankAll()) return;
  user.task->Set_Once(TaskType::custom, "allHeroMaxLv");
  // The last task needs both all heroes at top rank and the mining task cleared. This covers the
  // case where mining was finished first.
  if (user.task->Get_isCleared(TaskType::custom, "allMiningT1LvMax", 1))
    user.task->Set_Once(TaskType::custom, "miningLvT2Unlock");
}

}  // namespace

void Hero::Describe(engine::Class<Hero>& c) {
  c.Field("hiddenStatus", &Hero::hiddenStatus).Range(0, 2);
  c.Field("rank", &Hero::rank).Range(0, saved::kLevel);
  MEMBERS(weaponChecked);
}

bool Hero::Get_CanUnlock() const {
  // False once the hero is unlocked, which keeps Check_NewHeroes from granting the same hero
  // twice.
  return !Get_isUnlocked() && root->task->Get_isCleared(myData->unlockTask(), myData->unlockProgress());
}

void Hero::Set_Confirmed() {
  // Only a new hero can be confirmed; a hidden one stays hidden.
  if (!Get_isNewHero()) return;
  hiddenStatus = HiddenStatus::confirmed;
  OnChanged.Invoke();
}

bool Hero::Can_Upgrade_rank() const {
  if (!Get_isUnlocked()) return false;
  const auto price = myData->Get_rankUpgrade_price(rank);
  return price && root->bigCurrency->Can_Use(*price);
}

std::optional<Hero::rankUpResult> Hero::Upgrade_rank() {
  // The price belongs to the rank being left, so it is read before the rise. From rank 3, the
  // price of rank 3 is paid and the result carries 3 and 4. Without a price there is no rise.
  const auto price = myData->Get_rankUpgrade_price(rank);
  if (!price || !root->bigCurrency->Can_Use(*price)) return {};

  root->bigCurrency->Use(*price);
  ++rank;
  root->task->Add_Progress(TaskType::custom, "heroRank", 1);
  if (myData->isMaxRank(rank)) CountMaxRank(*root);
  OnChanged.Invoke();
  return rankUpResult{myData, rank - 1, rank};
}

bool Hero::Get_WeaponNeedCheck() const {
  // Due once the weapon level reaches the hero's need, until Try_Set_WeaponChecked records the
  // check.
  return !weaponChecked && Get_isUnlocked() && root->weapon->Get_WeaponLv() >= myData->Get_NeedWeaponLv();
}

void Hero::Try_Set_WeaponChecked() {
  if (!Get_WeaponNeedCheck()) return;
  weaponChecked = true;
  OnChanged.Invoke();
}

UserData::Skin::Element* Hero::Get_skin_equiped() const {
  return root->skin->Get_element(root->town->Get_HeroSkin(myData));
}

bool Hero::Get_HasNewSkin() const {
  return AnySkin(*this, [](const Skin& skin) { return skin.isNew(); });
}

bool Hero::Get_CanUpgradeAnySkin() const {
  return Get_isUnlocked() && AnySkin(*this, [](const Skin& skin) { return skin.Can_Upgrade(1); });
}

bool Hero::Get_HasAnySkinExceptDefault() const {
  // Skins of rank 0 count as defaults, so owning only those gives false.
  return AnySkin(*this, [](const Skin& skin) { return skin.lv > 0 && skin.playable()->rank >= 1; });
}

bool Hero::Get_isNoticeEnabled() const {
  // Only the rank notice waits for "dailyStage"; the skin and weapon notices show without it.
  return (root->unlockInfo->Get_IsUnlocked("dailyStage") && Can_Upgrade_rank()) || Get_HasNewSkin() ||
         Get_CanUpgradeAnySkin() || Get_WeaponNeedCheck();
}

}  // namespace user_element

void UserData::Hero::Describe(engine::Class<Hero>& c) { MEMBERS(dic); }

std::vector<UserData::Hero::Element*> UserData::Hero::Get_unlockedHeroList() {
  std::vector<Element*> heroes = All();
  std::erase_if(heroes, [](const Element* hero) { return !hero->Get_isUnlocked(); });
  return heroes;
}

bool UserData::Hero::isMaxRankAll() {
  // Heroes still locked are tested too, so one below its top rank keeps this false.
  return std::ranges::all_of(All(), [](const Element* hero) { return hero->myData->isMaxRank(hero->rank); });
}

UserData::Hero::Status UserData::Hero::Get_Status() {
  return {
      .canUpgradeRank =
          root->unlockInfo->Get_IsUnlocked("dailyStage") && std::ranges::any_of(All(), &Element::Can_Upgrade_rank),
      .hasNewSkin = root->skin->Get_hasNew(data_skin_element::Category::hero),
      .canUpgradeAnySkin = root->skin->Get_anyHeroSkin_canUpgrade(),
      .weaponNeedCheck = std::ranges::any_of(All(), &Element::Get_WeaponNeedCheck),
  };
}

UserData::Hero::NewHeroResult UserData::Hero::Check_NewHeroes() {
  NewHeroResult result;
  for (Element* hero : All()) {
    if (!hero->Get_CanUnlock()) continue;
    hero->hiddenStatus = HiddenStatus::isNew;
    // The starting rank is set before OnChanged, so listeners see the finished hero.
    hero->rank = hero->myData->rank_initialize;
    hero->OnChanged.Invoke();
    result.newHeroes.push_back(hero->myData);
  }
  // The reward stays unset when nobody is new, which differs from a reward of nothing.
  if (result.newHeroes.empty()) return result;

  // One base maximum of stamina for each new hero: two heroes and a base of 30 give 60.
  const int gift = static_cast<int>(result.newHeroes.size()) * data::global().stamina_maxValue_base;
  result.reward = RewardResult();
  result.reward->stamina = root->stamina->Add_additional(gift);
  return result;
}
