#pragma once

#include <array>
#include <variant>

#include "User/Economy/Currency.h"

// Rewarded adverts: the day's allowances, the advert level with its rewards, and the lasting bonuses that a level or a
// bought package turns on. Showing an advert is the caller's business. The keyed base is only there for the save
// format.
class UserData::Ads : public Dic<data_currency_element, user_element::Currency> {
 public:
  // The index of a kind of advert.
  enum Kind { kGem, kStamina, kSpecial };
  enum class AdLevelRewardType { Gem, Effect };

  struct AdLevelRewardContent {
    AdLevelRewardType rewardType;
    std::variant<int, std::string_view> rewardData;  // gems, or the text code of the effect
    std::array<bool Ads::*, 2> flags{};
  };
  struct Level {
    int level = 0;
    int experience = 0, needExperience = 0;  // within the level
    int totalExperience = 0;
  };

  static constexpr std::array<int, 17> ExpTable{10, 20, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30};
  static constexpr std::array<int, 3> adRewardAmounts{40, 10, 3};
  static constexpr int kAdsPerDay = 10;

  static void Describe(engine::Class<Ads>& c);

  int Get_ads_count_remains(int index) const;
  bool Is_remains_gem_ads_count() const { return ads_gem_count_remains > 0; }
  bool Is_remains_stamina_ads_count() const { return ads_stamina_count_remains > 0; }
  bool Is_remains_special_ads_count() const { return ads_special_count_remains > 0; }
  DateTime Get_ads_refresh_date() const { return root->Get_tomorrow(); }
  void Calc_ads_count_remains();
  static RewardItem_Dynamic Get_ads_reward(int index);
  std::optional<RewardResult> Add_ads_reward(int index);
  bool Can_get_reward() const;

  // Levels go on beyond the table, each like its last.
  Level Get_ads_level() const;
  static int Get_max_level() { return ExpTable.size(); }
  int Get_target_experience() const { return Get_ads_level().needExperience; }
  void Add_Experience(int exp);
  // Levels are claimed one at a time, in order.
  bool Can_get_ads_level_reward(int level) const;
  bool Can_get_any_ads_level_reward() const { return rewarded_level < Get_ads_level().level; }
  static const AdLevelRewardContent* Get_level_reward_content(int level);
  // The level that brings an effect, such as &Ads::stat_fishing.
  static int Get_levelOf(bool Ads::*effect);
  std::optional<RewardResult> Add_level_reward(int level);
  std::optional<RewardResult> ConfirmLevelUpEffect(int level);
  bool stat_s2_reward_cleared() const;

  // Rewards need no advert until so many midnights have passed; a longer period that is running stays.
  void Add_ads_skip_count(int amount);
  bool Is_ads_skip_expired() const { return expire_time_for_ads_skip < root->time_calculated; }
  int64_t Get_ads_skip_remains() const;  // milliseconds

  // For developers.
  void ResetExp();
  void ResetAdCount();
  void ResetRewardedLevel();

  bool stat_stamina_speed = false, stat_stamina_max = false, stat_rank = false, stat_mining = false;
  bool stat_fishing = false, stat_fishing_02 = false;
  bool stat_s2_food_price = false, stat_s2_ether_shard = false, stat_s2_mining = false, stat_s2_chest = false;
  int rewarded_level = 0;
  int level_experience = 0;
  int64_t expire_time_for_ads_skip = 0, expire_time_for_ads_refresh = 0;
  int ads_gem_count_remains = 0, ads_stamina_count_remains = 0, ads_special_count_remains = 0;
  Refresher OnChanged;
};
using AdLevelRewardType = UserData::Ads::AdLevelRewardType;
