#include "User/Shop/Ads.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/Fishing.h"
#include "User/SavedRanges.h"
#include "User/Shop/IAP.h"
#include "Utilities/Time/UnixTime.h"

using Ads = UserData::Ads;

namespace {

constexpr Ads::AdLevelRewardContent kGems{AdLevelRewardType::Gem, 400};

constexpr Ads::AdLevelRewardContent Effect(std::string_view code, bool Ads::*flag, bool Ads::*second = nullptr) {
  return {AdLevelRewardType::Effect, code, {flag, second}};
}

// From level 1.
constexpr std::array<Ads::AdLevelRewardContent, Ads::ExpTable.size()> rewardTable{
    kGems,
    Effect("ad_level_reward_stamina_speed", &Ads::stat_stamina_speed),
    Effect("ad_level_reward_stamina_max", &Ads::stat_stamina_max),
    Effect("ad_level_reward_fish_trap", &Ads::stat_fishing),
    kGems,
    Effect("ad_level_reward_daily_dungeon", &Ads::stat_rank),
    kGems,
    Effect("ad_level_reward_mining_shard", &Ads::stat_mining),
    kGems,
    Effect("ad_level_reward_bait", &Ads::stat_fishing_02),
    kGems,
    Effect("ad_level_reward_dish_price", &Ads::stat_s2_food_price),
    kGems,
    Effect("ad_level_reward_ether_and_mining", &Ads::stat_s2_ether_shard, &Ads::stat_s2_mining),
    kGems,
    Effect("ad_level_reward_s2_chest", &Ads::stat_s2_chest),
    kGems,
};

constexpr std::array kCounts{&Ads::ads_gem_count_remains, &Ads::ads_stamina_count_remains,
                             &Ads::ads_special_count_remains};

}  // namespace

void Ads::Describe(engine::Class<Ads>& c) {
  MEMBERS(dic, stat_stamina_speed, stat_stamina_max, stat_rank, stat_mining, stat_fishing, stat_fishing_02,
          stat_s2_food_price, stat_s2_ether_shard, stat_s2_mining, stat_s2_chest);
  c.Field("rewarded_level", &Ads::rewarded_level).Range(0, saved::kInt);
  c.Field("level_experience", &Ads::level_experience).Range(0, saved::kInt);
  c.Field("expire_time_for_ads_skip", &Ads::expire_time_for_ads_skip).Range(0, saved::kMoment);
  c.Field("expire_time_for_ads_refresh", &Ads::expire_time_for_ads_refresh).Range(0, saved::kMoment);
  c.Field("ads_gem_count_remains", &Ads::ads_gem_count_remains).Range(0, saved::kCount);
  c.Field("ads_stamina_count_remains", &Ads::ads_stamina_count_remains).Range(0, saved::kCount);
  c.Field("ads_special_count_remains", &Ads::ads_special_count_remains).Range(0, saved::kCount);
}

int Ads::Get_ads_count_remains(int index) const {
  return index >= 0 && index < std::ssize(kCounts) ? this->*kCounts[index] : 0;
}

void Ads::Calc_ads_count_remains() {
  if (expire_time_for_ads_refresh >= root->time_calculated) return;
  expire_time_for_ads_refresh = UnixTime::GetUnixTimestampMillis(root->Get_tomorrow());
  ResetAdCount();
}

RewardItem_Dynamic Ads::Get_ads_reward(int index) {
  RewardItem_Dynamic reward;
  if (index == kStamina) {
    reward.stamina = adRewardAmounts[index];
  } else {
    reward.AddCurrency(index == kGem ? "normal_gem" : "normal_timeSkip", adRewardAmounts[index]);
  }
  return reward;
}

std::optional<RewardResult> Ads::Add_ads_reward(int index) {
  if (Get_ads_count_remains(index) < 1) return {};
  --(this->*kCounts[index]);
  Add_Experience(1);
  return root->Set_Reward(Get_ads_reward(index));
}

bool Ads::Can_get_reward() const {
  return Is_remains_gem_ads_count() || Is_remains_stamina_ads_count() || Is_remains_special_ads_count() ||
         Can_get_any_ads_level_reward();
}

Ads::Level Ads::Get_ads_level() const {
  int level = 0, rest = level_experience;
  while (level < Get_max_level() - 1 && rest >= ExpTable[level]) rest -= ExpTable[level++];
  const int need = ExpTable[level];
  return {level + rest / need, rest % need, need, level_experience};
}

void Ads::Add_Experience(int exp) {
  level_experience = std::max(ClampedAmount(int64_t{level_experience} + exp), 0);
  OnChanged.Invoke();
}

bool Ads::Can_get_ads_level_reward(int level) const {
  return Can_get_any_ads_level_reward() && level == rewarded_level + 1;
}

const Ads::AdLevelRewardContent* Ads::Get_level_reward_content(int level) {
  return level < 1 ? nullptr : &rewardTable[std::min(level, Get_max_level()) - 1];
}

int Ads::Get_levelOf(bool Ads::*effect) {
  const auto brings = [effect](const AdLevelRewardContent& each) { return std::ranges::count(each.flags, effect) > 0; };
  return static_cast<int>(std::ranges::find_if(rewardTable, brings) - rewardTable.begin()) + 1;
}

std::optional<RewardResult> Ads::Add_level_reward(int level) {
  if (!Can_get_ads_level_reward(level)) return {};
  rewarded_level = level;
  auto result = ConfirmLevelUpEffect(level);
  OnChanged.Invoke();
  return result;
}

std::optional<RewardResult> Ads::ConfirmLevelUpEffect(int level) {
  const AdLevelRewardContent* content = Get_level_reward_content(level);
  if (!content) return {};
  if (content->rewardType == AdLevelRewardType::Gem) {
    return root->Set_Reward(RewardItem_Dynamic().AddCurrency("normal_gem", std::get<int>(content->rewardData)));
  }

  const bool hadChestBonus = stat_s2_chest;
  for (const auto flag : content->flags) {
    if (flag) this->*flag = true;
  }
  // A treasure room opened before counts as paid in full from now on, so what it lacks comes by mail.
  if (stat_s2_chest && !hadChestBonus) root->iap->SendS2PackageRewardsMailAndProgressTask();
  if (content->flags[0] == &Ads::stat_fishing_02) {
    Fishing& fishing = *root->fishing;
    fishing.bait = std::min(fishing.bait + data::global().fishing_packageAddBaitMaxValue, fishing.baitMaxValue());
  }
  RewardResult result;
  result.effects.emplace_back(
      data::language().Get_element("china_platform", std::get<std::string_view>(content->rewardData)));
  return result;
}

bool Ads::stat_s2_reward_cleared() const {
  return stat_s2_food_price && stat_s2_ether_shard && stat_s2_mining && stat_s2_chest;
}

void Ads::Add_ads_skip_count(int amount) {
  if (amount > 0) {
    const int64_t end = UnixTime::GetUnixTimestampMillis(root->Get_tomorrow().AddDays(amount - 1));
    expire_time_for_ads_skip = std::max(expire_time_for_ads_skip, end);
  }
  OnChanged.Invoke();
}

int64_t Ads::Get_ads_skip_remains() const {
  return std::max<int64_t>(0, expire_time_for_ads_skip - root->time_calculated);
}

void Ads::ResetExp() {
  level_experience = 0;
  OnChanged.Invoke();
}

void Ads::ResetAdCount() {
  for (const auto count : kCounts) this->*count = kAdsPerDay;
  OnChanged.Invoke();
}

void Ads::ResetRewardedLevel() {
  rewarded_level = 0;
  for (const AdLevelRewardContent& content : rewardTable) {
    for (const auto flag : content.flags) {
      if (flag) this->*flag = false;
    }
  }
  OnChanged.Invoke();
}
