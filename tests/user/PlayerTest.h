#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "Data/Tables.h"
#include "User/AllParts.h"
#include "User/UserServices.h"
#include "Utilities/AppServices.h"
#include "support/LogCapture.h"

inline constexpr double kHour = 3600, kDay = 24 * kHour;

using TaskType = UserData::Task::Type;
using StatType = UserData::GlobalStat::StatType;

// Counts the firings of a refresher.
class Firings {
 public:
  explicit Firings(Refresher& refresher) {
    refresher.AddListener([count = count] { ++*count; });
  }
  operator int() const { return *count; }

 private:
  std::shared_ptr<int> count = std::make_shared<int>();
};

// A new player on a Monday morning, with the game's own tables. A test whose numbers rest on a design value pins it
// with Tune, so that balancing the game does not break it.
class PlayerTest : public testing::Test {
 protected:
  PlayerTest();
  ~PlayerTest() override;

  // Replaces the player by the one in this document.
  void Load(std::string_view document);
  void Reload() { Load(user->ToJson()); }
  void Away(double seconds);

  template <class T>
  void Tune(const T& designValue, std::type_identity_t<T> value) {
    T& target = const_cast<T&>(designValue);
    undo.push_back([&target, before = target] { target = before; });
    target = std::move(value);
  }
  // For rows of the test's own. The player starts anew, and the game's tables come back afterwards.
  void UseTables(const std::function<void(data::Tables&)>& change);

  int& Amount(std::string_view code) { return user->currency->Get_element(code)->number; }
  double& BigAmount(std::string_view code) { return user->bigCurrency->Get_element(code)->number; }
  int64_t Counter(std::string_view fullCode) { return user->task->Get_element(fullCode)->progress; }
  void Count(std::string_view fullCode, int progress = 1);
  void Unlock(std::string_view content);
  int Today() const { return user->Get_current_dateIndex(); }
  static const data_currency_element* Row(std::string_view code) { return data::currency().Get_element(code); }
  static const data_skin_element_playable* SkinRow(std::string_view code) {
    return data::skin().Get_element<data_skin_element_playable>(code);
  }

  // The document without counters and elements that were only looked at: equal before and after a refusal.
  std::string Holdings() const;

  LogCapture log;
  const data_global& global = data::global();
  DateTime now{2026, 1, 5, 8};
  std::optional<RunningEvent> event;
  std::unique_ptr<UserData> user;

 private:
  std::vector<std::function<void()>> undo;
};
