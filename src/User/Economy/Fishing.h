#pragma once

#include "Data/Economy/Fish.h"
#include "User/Part.h"

// Baits, the trap, and the charge by which catches become stamina. The fishing scene plays; this decides what bites.
class UserData::Fishing : public Child {
 public:
  enum class TrapState { locked, idle, installed, caught };

  struct Tutorial {
    static void Describe(engine::Class<Tutorial>& c);
    bool tutorial_new_000_done = false, tutorial_new_001_done = false, tutorial_trap_000_done = false;
  };
  struct FishRewardResult {
    const data_fish_element* fish = nullptr;
    std::optional<int> staminaAdded;
    std::optional<CurrencyAmount> currencyAdded;
  };
  struct FishTrapRewardResult {
    DataNumPairDic<data_fish_element> fishs;
    int staminaAdded = 0;
    DataNumPairDic<data_currency_element> currencyAddedList;
  };

  static void Describe(engine::Class<Fishing>& c);

  int baitMaxValue() const;
  int trapBaitMaxValue() const;
  const data_fish_element* Get_randomFish();
  // One cast; none without bait.
  std::optional<FishRewardResult> Set_FishReward();

  TrapState Get_TrapState() const;
  bool Get_IsTrapInstalled() const;
  bool Get_isTrapDateIndexPassed() const;
  bool Get_isTrapCaughtAnyFish() const { return Get_IsTrapInstalled() && Get_isTrapDateIndexPassed(); }
  bool Set_InstallTrap(int value);
  bool Set_UninstallTrap();
  std::optional<FishTrapRewardResult> Set_TrapReward();

  int bait = 0;
  int baitChargedDateIndex = 0;
  int staminaCharge = 0;  // every hundred is a point
  bool vibrate = true, sleep_forceMute = false, sleep_appQuit = false;
  Tutorial tutorial;
  int trapDateIndex = 0;
  int trapBait = 0;
  Refresher OnChanged;

 private:
  bool Check_TrapCanBeEmptied() const;
  // The stamina that the catch completes, if it does.
  std::optional<int> Land(const data_fish_element& fish);
};
