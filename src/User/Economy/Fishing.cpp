/*
 * Decides what a cast or a trap catches and turns catches into stamina. Both ways draw from the
 * same weighted table and pass each fish to Land, which adds to one shared charge and pays out the
 * points it completes. A trap takes its bait when it is set, can be taken back while the date
 * index is unchanged, and can only be emptied once the index has moved on. Methods that change
 * state notify listeners once, after the last change.
 */
#include "User/Economy/Fishing.h"

#include <utility>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/Stamina.h"
#include "User/Progress/Task.h"
#include "User/RandomStreams.h"
#include "User/SavedRanges.h"
#include "User/Shop/Ads.h"

namespace {

constexpr int kChargePerStamina = 100;

// Returns false so that a failed check can log its reason and leave in one statement.
bool Refuse(std::string_view reason) {
  engine::LogWarning(reason);
  return false;
}

}  // namespace

void UserData::Fishing::Tutorial::Describe(engine::Class<Tutorial>& c) {
  MEMBERS(tutorial_new_000_done, tutorial_new_001_done, tutorial_trap_000_done);
}

void UserData::Fishing::Describe(engine::Class<Fishing>& c) {
  c.Field("bait", &Fishing::bait).Range(0, saved::kCount);
  c.Field("baitChargedDateIndex", &Fishing::baitChargedDateIndex).Range(0, saved::kCount);
  c.Field("staminaCharge", &Fishing::staminaCharge).Range(0, saved::kCount);
  MEMBERS(vibrate, sleep_forceMute, sleep_appQuit, tutorial);
  c.Field("trapDateIndex", &Fishing::trapDateIndex).Range(0, saved::kCount);
  c.Field("trapBait", &Fishing::trapBait).Range(0, saved::kLevel);
}

// The larger bait cap and the trap hang on different flags, so a player can have either without
// the other.
int UserData::Fishing::baitMaxValue() const {
  const auto& global = data::global();
  return global.fishing_baitMaxValue + (root->ads->stat_fishing_02 ? global.fishing_packageAddBaitMaxValue : 0);
}

int UserData::Fishing::trapBaitMaxValue() const {
  return root->ads->stat_fishing ? data::global().fishing_trapBaitMaxValue : 0;
}

// Walks the running sum of the rates until it passes the draw. With rates 0.5, 0.3 and 0.2, a draw
// of 0.6 passes over the first sum, 0.5, and stops at 0.8, the second fish. If the rates add up to
// no more than the draw, the first fish is taken; null means an empty table.
const data_fish_element* UserData::Fishing::Get_randomFish() {
  const double draw = root->random->fishing.NextDouble();
  const auto& fishes = data::fish().list();
  double sum = 0;
  for (const data_fish_element* fish : fishes) {
    sum += fish->rate();
    if (draw < sum) return fish;
  }
  return fishes.empty() ? nullptr : fishes.front();
}

// The charge left over carries to the next catch: 80 held plus a fish worth 150 makes 230, which
// pays 2 points and keeps 30. It does not raise OnChanged, so the caller must, which lets a trap
// with many fish notify once.
std::optional<int> UserData::Fishing::Land(const data_fish_element& fish) {
  std::optional<int> staminaAdded;
  staminaCharge += fish.rankInfo().rewardValue;
  if (const int points = staminaCharge / kChargePerStamina; points > 0) {
    staminaCharge %= kChargePerStamina;
    staminaAdded = root->stamina->Add_additional(points);
  }
  root->task->Add_Progress(Task::Type::fish, fish.name, 1);
  return staminaAdded;
}

std::optional<UserData::Fishing::FishRewardResult> UserData::Fishing::Set_FishReward() {
  if (bait <= 0) return {};
  const data_fish_element* fish = Get_randomFish();
  if (!fish) return {};

  // Taken only after a fish is drawn, so an empty table costs no bait.
  --bait;
  root->task->Add_Progress(Task::Type::custom, "bait_used", 1);
  const FishRewardResult result{.fish = fish, .staminaAdded = Land(*fish)};
  OnChanged.Invoke();
  return result;
}

UserData::Fishing::TrapState UserData::Fishing::Get_TrapState() const {
  if (!root->ads->stat_fishing) return TrapState::locked;
  if (trapBait < 1) return TrapState::idle;
  return Get_isTrapDateIndexPassed() ? TrapState::caught : TrapState::installed;
}

bool UserData::Fishing::Get_IsTrapInstalled() const { return root->ads->stat_fishing && trapBait != 0; }

// The comparison is strict: a trap set on index 20 is caught from index 21. This looks at the date
// alone and can be true with no trap set, so pair it with Get_IsTrapInstalled.
bool UserData::Fishing::Get_isTrapDateIndexPassed() const {
  return root->ads->stat_fishing && trapDateIndex < root->Get_current_dateIndex();
}

bool UserData::Fishing::Set_InstallTrap(int value) {
  if (!root->ads->stat_fishing) return Refuse("Not Buy Package Fishing");
  if (value < 1 || value > bait) return Refuse("Not Enough Set Trap Bait");
  if (value > trapBaitMaxValue()) return Refuse("Over Maximum Trap Bait");
  if (Get_IsTrapInstalled()) return Refuse("Already Install Trap.");

  // The bait leaves the player's stock now, so emptying the trap later only has to clear trapBait.
  bait -= value;
  trapBait = value;
  trapDateIndex = root->Get_current_dateIndex();
  OnChanged.Invoke();
  return true;
}

bool UserData::Fishing::Set_UninstallTrap() {
  if (!root->ads->stat_fishing) return Refuse("Not Buy Package Fishing");
  if (!Get_IsTrapInstalled()) return Refuse("Not Install Trap");
  // After the index has moved on the bait counts as used, and Set_TrapReward is the way to clear
  // the trap.
  if (Get_isTrapDateIndexPassed()) return Refuse("Already Caught Trap");

  bait += std::exchange(trapBait, 0);
  trapDateIndex = root->Get_current_dateIndex();
  OnChanged.Invoke();
  return true;
}

bool UserData::Fishing::Check_TrapCanBeEmptied() const {
  if (!root->ads->stat_fishing) return Refuse("Not Buy Package Fishing");
  if (!Get_IsTrapInstalled()) return Refuse("Not Install Trap!");
  if (!Get_isTrapDateIndexPassed()) return Refuse("Not Caught Trap!");
  return true;
}

std::optional<UserData::Fishing::FishTrapRewardResult> UserData::Fishing::Set_TrapReward() {
  if (!Check_TrapCanBeEmptied()) return {};

  // Reads the count and empties the trap in one step; the loop below needs the old number.
  const int baits = std::exchange(trapBait, 0);
  root->task->Add_Progress(Task::Type::custom, "bait_used", baits);
  root->task->Add_Progress(Task::Type::custom, "trapBait_used", baits);
  root->task->Add_Progress(Task::Type::custom, "trapReward", 1);

  FishTrapRewardResult result;
  for (int i = 0; i < baits; ++i) {
    const data_fish_element* fish = Get_randomFish();
    if (!fish) {
      engine::LogError("fish random is null");
      // Only this draw is dropped; the remaining baits still get theirs.
      continue;
    }
    result.fishs.Add(fish, 1);
    // Land gives none for a catch that completes no point, which counts as 0 here.
    result.staminaAdded += Land(*fish).value_or(0);
  }
  trapDateIndex = root->Get_current_dateIndex();
  OnChanged.Invoke();
  return result;
}
