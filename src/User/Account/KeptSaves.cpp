#include "User/Account/KeptSaves.h"

#include <algorithm>
#include <vector>

#include "Engine/Platform/Files.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "Utilities/Time/TimeText.h"

using engine::Preferences;
using KeptSaves::Game;

namespace {

constexpr const char *kAway = "away", *kLeft = "left";
constexpr size_t kMostAway = 8;

DateTime PlayedUntil(const Game& game) { return game.data->Get_time_calculated(); }

std::optional<Game> Read(Preferences::Copy copy) {
  std::unique_ptr<UserData> data = copy.value.empty() ? nullptr : User::ReadData(copy.value).data;
  if (!data) return std::nullopt;
  return Game{std::move(copy.file), std::move(copy.value), std::move(data)};
}

// Those that read, the latest last.
std::vector<Game> GamesKept(std::string_view reason = {}) {
  std::vector<Game> games;
  for (Preferences::Copy& copy : Preferences::KeptCopies(User::KEY_DATA, reason)) {
    if (auto game = Read(std::move(copy))) games.push_back(std::move(*game));
  }
  std::ranges::stable_sort(games, {}, PlayedUntil);
  return games;
}

bool IsSameGame(const UserData& one, const UserData& other) {
  return !one.time_started || !other.time_started || one.time_started == other.time_started;
}

// An older branch of the same game may have been played last. None of these counters ever falls.
bool HasDoneAllOf(const UserData& game, const UserData& other) {
  for (const auto& [type, counters] : other.task->dic) {
    for (const auto& [name, counter] : counters) {
      if (game.task->Get_element(type, name)->progress < counter.progress) return false;
    }
  }
  // What gold buys raises no counter.
  return std::ranges::all_of(other.bigCurrency->dic, [&](const auto& held) {
    const auto* own = game.bigCurrency->Get_element(held.first);
    return !own || !held.second || own->totalUseNumber >= held.second->totalUseNumber;
  });
}

// A clock may be set back by a week or by years, and is to find a copy from not long before that. So the one goes whose
// neighbours are closest together for its age, and first of all one that is ahead of the clock itself.
void MakeRoomForAnother(DateTime now) {
  const std::vector<Game> copies = GamesKept(kAway);
  if (copies.size() < kMostAway) return;
  const auto loss = [&](size_t i) {
    return (PlayedUntil(copies[i + 1]) - PlayedUntil(copies[i - 1])).TotalDays() /
           (now - PlayedUntil(copies[i])).TotalDays();
  };
  size_t least = 1;
  for (size_t i = 2; i + 1 < copies.size(); ++i) {
    if (loss(i) < loss(least)) least = i;
  }
  engine::files::Remove(copies[least].file);
}

}  // namespace

std::string Game::When() const { return Extensions_DateTime::ToString_Language_Full(PlayedUntil(*this).ToLocalTime()); }

float Game::Power() const {
  data->Initialize();
  return data->combatPower->Get_HeroAverageCombatPower();
}

void KeptSaves::KeepBeforeAbsence(DateTime now) {
  constexpr double kMinutes = 60;
  const UserData& player = *User::userData;
  if (player.time_calculated == 0 || (now - player.Get_time_calculated()).TotalMinutes() <= kMinutes) return;
  Keep(now);
}

void KeptSaves::Keep(DateTime now) {
  MakeRoomForAnother(now);
  if (User::initialized) User::Save_Data();  // The clock may leap in the middle of play.
  Preferences::KeepCopy(User::KEY_DATA, kAway);
}

std::optional<Game> KeptSaves::Stored() { return Read({.file = {}, .value = User::savedData()}); }

bool KeptSaves::MakeWayFor(const UserData* successor) {
  constexpr double kMinutes = 2;
  if (User::savedData().empty()) return true;
  const std::optional<Game> stored = Stored();
  if (!stored) {
    Preferences::KeepAsDamaged(User::KEY_DATA);
    return true;
  }
  // Nobody is asked about a game that merely goes on.
  const bool goesOn = successor && IsSameGame(*stored->data, *successor) &&
                      (PlayedUntil(*stored) - successor->Get_time_calculated()).TotalMinutes() < kMinutes &&
                      HasDoneAllOf(*successor, *stored->data);
  return Preferences::SetAside(User::KEY_DATA, goesOn ? kAway : kLeft);
}

std::optional<Game> KeptSaves::ToOffer(Cause why, DateTime now) {
  if (why == Cause::Damaged) {
    if (auto good = Read({.file = {}, .value = Preferences::LastGood(User::KEY_DATA).value_or("")})) return good;
  }
  const std::string stored = User::savedData();
  std::vector<Game> games = GamesKept(why == Cause::MadeWay ? kLeft : "");
  // One that had to make way since it was ahead of the clock is offered when the clock gets there.
  if (why == Cause::Damaged) {
    for (const Game& left : GamesKept(kLeft)) {
      if (PlayedUntil(left) > now) std::erase_if(games, [&](const Game& game) { return game.file == left.file; });
    }
  }
  // Another computer's clock may be some hours behind, or not be set at all.
  if (why == Cause::Damaged && !games.empty()) {
    now = PlayedUntil(games.front()) > now ? PlayedUntil(games.back()) : now.AddDays(1);
  }
  std::erase_if(games, [&](const Game& game) {
    return PlayedUntil(game) > now || (why == Cause::MadeWay && game.text == stored) ||
           (why == Cause::Ahead && !IsSameGame(*game.data, *User::userData));
  });
  return games.empty() ? std::nullopt : std::optional(std::move(games.back()));
}

void KeptSaves::StopOffering(const std::vector<std::string>& texts) {
  if (!Preferences::Flush()) return;
  const std::vector<Game> games = GamesKept(kLeft);
  const auto isAnswered = [&](const Game& game) { return std::ranges::count(texts, game.text) > 0; };
  for (const Game& game : games) {
    // The answer holds for every earlier game that one of them goes on with, too.
    const auto goesOn = [&](const Game& later) {
      return isAnswered(later) && PlayedUntil(game) <= PlayedUntil(later) && IsSameGame(*later.data, *game.data) &&
             HasDoneAllOf(*later.data, *game.data);
    };
    if (isAnswered(game) || std::ranges::any_of(games, goesOn)) Preferences::DropReason(game.file);
  }
}

void KeptSaves::DeletePlayed() {
  std::vector<Game> others = GamesKept(kLeft);
  std::erase_if(others, [](const Game& game) { return IsSameGame(*game.data, *User::userData); });
  for (const Preferences::Copy& copy : Preferences::KeptCopies(User::KEY_DATA)) {
    if (std::ranges::find(others, copy.file, &Game::file) == others.end()) engine::files::Remove(copy.file);
  }
  Preferences::DeleteWithDamaged(User::KEY_DATA);
}
