#include "User/Account/KeptSaves.h"

#include "Engine/Platform/Preferences.h"
#include "User/Account/User.h"

using engine::Preferences;

void KeptSaves::KeepBeforeLongAbsence(DateTime now) {
  constexpr double kDays = 3;
  if ((now - User::userData->Get_time_calculated()).TotalDays() > kDays) Preferences::KeepCopy(User::KEY_DATA);
}

std::string KeptSaves::FromBefore(DateTime now) {
  std::string latest;
  int64_t latestMoment = 0;
  for (std::string& text : Preferences::KeptCopies(User::KEY_DATA)) {
    const std::unique_ptr<UserData> copy = User::ReadData(text).data;
    if (!copy || copy->Get_time_calculated() > now || copy->time_calculated <= latestMoment) continue;
    if (copy->time_started && copy->time_started != User::userData->time_started) continue;  // another game
    latestMoment = copy->time_calculated;
    latest = std::move(text);
  }
  return latest;
}
