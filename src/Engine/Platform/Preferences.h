#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What outlives a run: one file a key under Device::Home(), readable by its owner only. A value that was set holds at
// once and is written behind the game's back, in order; a crash in between leaves the old one, whole. Values are never
// logged; they may hold tokens.
class Preferences {
 public:
  struct Copy {
    std::string file, value;
  };

  static bool Has(std::string_view key);
  static std::string GetString(std::string_view key, std::string_view fallback = {});
  static int GetInt(std::string_view key, int fallback = 0);

  static void SetString(std::string_view key, std::string_view value);
  static void SetInt(std::string_view key, int value);

  // Forgets the value and its last good one.
  static void Delete(std::string_view key);
  // And the damaged one.
  static void DeleteWithDamaged(std::string_view key);

  // Waits until every value is on the disk. False when that refuses one, which then holds for this run.
  static bool Flush();
  static bool HasRefused();
  // Tries again to write what the disk refused, without waiting for it.
  static void Retry();

  // Whoever has read a value and found it sound says so; LastGood answers with it when a later one is damaged.
  static void KeepAsGood(std::string_view key);
  static std::optional<std::string> LastGood(std::string_view key);

  // Leaves a copy as <key>.damaged, for support to look at, which Delete does not touch.
  static void KeepAsDamaged(std::string_view key);
  // Moves a value that is not empty to <key>.kept-1, -2 … or <key>.kept-<reason>-1, -2 …, where nothing replaces it,
  // and likewise a last good one that differs. False when the disk refuses, or has refused the value itself.
  static bool SetAside(std::string_view key, std::string_view reason = {});
  // Leaves a copy there, and the value in its place.
  static void KeepCopy(std::string_view key, std::string_view reason = {});
  // Makes one that was kept for a reason one without.
  static void DropReason(const std::string& copy);
  // What lies there by now. Without a reason: all of it.
  static std::vector<Copy> KeptCopies(std::string_view key, std::string_view reason = {});
  // Keeps the value as damaged and puts the last good one in its place.
  static bool RestoreLastGood(std::string_view key);
};

}  // namespace engine
