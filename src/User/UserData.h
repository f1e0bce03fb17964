#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Data/RewardItem.h"
#include "Utilities/Time/DateTime.h"

// One player's whole state: a root with a part for every area of the game, each with the rules that change it.
// `User` owns the live one. Parts are only declared here; include the header of the part you use.
// A root that was just made or read is not usable before Initialize.
class UserData {
 public:
  class Child;
  template <class Row>
  class DicElement;
  template <class Row, class RowElement>
  class Dic;

  // clang-format off
  class Meta; class Random;
  class Currency; class BigCurrency; class Stamina; class Food; class Alchemy; class Fishing; class FishDictionary;
  class Hero; class Party; class Skin; class CreamSkin; class Collection; class Pet; class Weapon;
  class GoldLv; class MiningLv; class GlobalStat; class CombatPower;
  class Stage; class DailyStage; class OneTimeStage; class MiningStage; class MazeStage; class DailyBossS1;
  class WeeklyBossWeapon; class WeeklyBossS2; class WeeklyBossS3;
  class WeeklyBossWeaponV2; class WeeklyBossS2V2; class WeeklyBossS3V2;
  class S3; class S4; class S4Challenge; class EpilogueMain; class EpilogueSub;
  class Task; class UnlockInfo; class ContentProgress;
  class MainQuest; class SubQuest; class RepeatQuest; class Tutorial; class Story;
  class Ads; class API; class IAP; class LocalMail; class DailyPurchase; class DailyReward;
  class Town; class TownState; class TownBackground;
  // clang-format on

  enum class Problem {
    none,
    unreadable,    // cut short, or not JSON at all
    implausible,   // a member of the wrong kind, or a value that no rule produces
    newerVersion,  // last played by a later build, whose members this one would drop
  };
  struct Loaded {
    std::unique_ptr<UserData> data;  // none exactly when there is a problem
    Problem problem = Problem::none;
    std::string detail;  // where and what; safe to log, it quotes no stored value
  };

  // Day indexes of the first Wednesday and the first Saturday after the epoch.
  static constexpr int OFFSET_WEDDAY = 6;
  static constexpr int OFFSET_SATDAY = 2;

  UserData();
  ~UserData();
  static void Describe(engine::Class<UserData>& c);

  // The empty text and "null" give a new player. Without a running version no document counts as newer.
  static Loaded FromJson(std::string_view text, std::string_view runningVersion = {});
  std::string ToJson() const;

  // Joins the parts and applies the defaults and repairs that every player needs. A second call does nothing.
  void Initialize();
  bool initialized() const { return isInitialized; }

  // None for an absent or empty reward. The result lists what was offered, also where a cap cut it short.
  std::optional<RewardResult> Set_Reward(const RewardItem& reward);
  std::optional<RewardResult> Set_Reward(const RewardItem* reward);

  // The game's today is the day up to which progress has been computed, never the device's.
  DateTime Get_time_calculated() const;
  int Get_current_dateIndex() const;
  DateTime Get_tomorrow() const;
  int Get_current_weekIndex(int offset) const;
  int Get_current_weekIndex_forWed() const { return Get_current_weekIndex(OFFSET_WEDDAY); }
  int Get_current_weekIndex_forSat() const { return Get_current_weekIndex(OFFSET_SATDAY); }
  DateTime Get_NextWeek(int offset) const;
  DateTime Get_NextWeek_forWed() const { return Get_NextWeek(OFFSET_WEDDAY); }
  DateTime Get_NextWeek_forSat() const { return Get_NextWeek(OFFSET_SATDAY); }

  int csVersion = 0;
  std::unique_ptr<Meta> meta;
  std::unique_ptr<Party> party;
  std::unique_ptr<Stamina> stamina;
  std::unique_ptr<Random> random;
  std::unique_ptr<Currency> currency;
  std::unique_ptr<BigCurrency> bigCurrency;
  std::unique_ptr<Food> food;
  std::unique_ptr<Hero> hero;
  std::unique_ptr<Stage> stage;
  std::unique_ptr<Skin> skin;
  std::unique_ptr<Town> town;
  std::unique_ptr<TownState> townState;
  std::unique_ptr<IAP> iap;
  std::unique_ptr<Ads> ads;
  std::unique_ptr<Task> task;
  std::unique_ptr<MainQuest> mainQuest;
  std::unique_ptr<SubQuest> subQuest;
  std::unique_ptr<RepeatQuest> repeatQuest;
  std::unique_ptr<Tutorial> tutorial;
  std::unique_ptr<DailyStage> dailyStage;
  std::unique_ptr<OneTimeStage> oneTimeStage;
  std::unique_ptr<Story> story;
  std::unique_ptr<API> api;
  std::unique_ptr<GoldLv> goldLv;
  std::unique_ptr<Fishing> fishing;
  std::unique_ptr<FishDictionary> fishDictionary;
  std::unique_ptr<MiningLv> miningLv;
  std::unique_ptr<MiningStage> miningStage;
  std::unique_ptr<DailyReward> dailyReward;
  std::unique_ptr<DailyPurchase> dailyPurchase;
  std::unique_ptr<Weapon> weapon;
  std::unique_ptr<TownBackground> townBackground;
  std::unique_ptr<MazeStage> mazeStage;
  std::unique_ptr<Pet> pet;
  std::unique_ptr<DailyBossS1> dailyBossS1;
  std::unique_ptr<WeeklyBossWeapon> weeklyBossWeapon;
  std::unique_ptr<WeeklyBossWeaponV2> weeklyBossWeaponV2;
  std::unique_ptr<WeeklyBossS2> weeklyBossS2;
  std::unique_ptr<WeeklyBossS2V2> weeklyBossS2V2;
  std::unique_ptr<WeeklyBossS3> weeklyBossS3;
  std::unique_ptr<WeeklyBossS3V2> weeklyBossS3V2;
  std::unique_ptr<Collection> collection;
  std::unique_ptr<Alchemy> alchemy;
  std::unique_ptr<LocalMail> localMail;
  std::unique_ptr<S3> s3;
  std::unique_ptr<S4> s4;
  std::unique_ptr<S4Challenge> s4Challenge;
  std::unique_ptr<EpilogueMain> epilogueMain;
  std::unique_ptr<EpilogueSub> epilogueSub;
  std::unique_ptr<CreamSkin> creamSkin;
  std::optional<int64_t> time_started;  // Unix milliseconds, like every saved moment
  int64_t time_calculated = 0;
  int64_t time_skipped_godmode = 0;

  // Derived from the parts above, never saved.
  std::unique_ptr<GlobalStat> globalStat;
  std::unique_ptr<CombatPower> combatPower;
  std::unique_ptr<UnlockInfo> unlockInfo;

 private:
  bool isInitialized = false;
};
