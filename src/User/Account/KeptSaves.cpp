#include "User/Account/KeptSaves.h"

#include <algorithm>
#include <vector>

#include "Engine/Platform/Files.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/User.h"

using engine::Preferences;

namespace {

constexpr const char* kAway = "away";
constexpr size_t kMostAway = 8;

struct Kept {
  DateTime until;
  Preferences::Copy copy;
};

// Those of this game, the latest last.
std::vector<Kept> CopiesOfThisGame(std::string_view reason = {}) {
  std::vector<Kept> found;
  for (Preferences::Copy& copy : Preferences::KeptCopies(User::KEY_DATA, reason)) {
    const std::unique_ptr<UserData> data = User::ReadData(copy.value).data;
    if (!data || (data->time_started && data->time_started != User::userData->time_started)) continue;
    found.push_back({data->Get_time_calculated(), std::move(copy)});
  }
  std::ranges::stable_sort(found, {}, &Kept::until);
  return found;
}

// A clock may be set back by a week or by years, and is to find a copy from not long before that. So the one goes whose
// neighbours are closest together for its age, and first of all one that is ahead of the clock itself.
void MakeRoomForAnother(DateTime now) {
  const std::vector<Kept> copies = CopiesOfThisGame(kAway);
  if (copies.size() < kMostAway) return;
  const auto loss = [&](size_t i) {
    return (copies[i + 1].until - copies[i - 1].until).TotalDays() / (now - copies[i].until).TotalDays();
  };
  size_t least = 1;
  for (size_t i = 2; i + 1 < copies.size(); ++i) {
    if (loss(i) < loss(least)) least = i;
  }
  engine::files::Remove(copies[least].copy.file);
}

}  // namespace

void KeptSaves::KeepBeforeLongAbsence(DateTime now) {
  constexpr double kDays = 3;
  if ((now - User::userData->Get_time_calculated()).TotalDays() <= kDays) return;
  MakeRoomForAnother(now);
  Preferences::KeepCopy(User::KEY_DATA, kAway);
}

std::string KeptSaves::FromBefore(DateTime now) {
  std::vector<Kept> copies = CopiesOfThisGame();
  std::erase_if(copies, [now](const Kept& kept) { return kept.until > now; });
  return copies.empty() ? "" : std::move(copies.back().copy.value);
}
