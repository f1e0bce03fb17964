/*
 * Keeps the progress counters, translates between full codes and pairs of type and name, and words
 * counters for display. Add_Progress changes a counter, passes its full code to the parts that
 * depend on it and then notifies the listeners of the counter and of the hub. Tests look a counter
 * up and compare it with a target, and a valid lookup creates a missing counter at 0. The wording
 * comes from the language sheets, with a subject filled in for the types that have one.
 */
#include "User/Progress/Task.h"

#include <algorithm>
#include <charconv>

#include "Data/Language/Language.h"
#include "Data/Stages/Epilogue.h"
#include "Data/data.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Meta.h"
#include "User/Progress/FishDictionary.h"
#include "User/Progress/Quests.h"
#include "User/Progress/Tutorial.h"
#include "User/SavedRanges.h"
#include "Utilities/Text/Format.h"

using Task = UserData::Task;

namespace {

const std::string& Text(std::string_view sheet, std::string_view code) {
  return data::language().Get_element(sheet, code);
}

// What the text of a counter's type is filled with; none where the counter has a text of its own.
std::optional<std::string> Subject(Task::Type type, std::string_view name) {
  using enum Task::Type;
  // For s4Status and epilogueMainStatus, a name with a leading underscore has no subject, so
  // Get_Language uses the text of its full code.
  const bool isMark = name.starts_with('_');
  switch (type) {
    case stage:
    case weapon:
    case dailyBossS1: return std::string(name);
    case currency: return Text("currency", name);
    case food: return Text("food", name);
    case oneTimeStage: return Text("oneTimeStage", name);
    case s3Status: return Text("s3_title", name);
    case s4Status: return isMark ? std::nullopt : std::optional(Text("s4", name));
    case maze: {
      int floor = 0;
      // The whole name has to be a number. "12a" parses as 12 but stops before the end, and so is
      // not taken for a floor.
      const auto [stop, error] = std::from_chars(name.begin(), name.end(), floor);
      if (error != std::errc() || stop != name.end()) return {};  // a mission
      // Floors count from 0 in the code and from 1 in the text: "0" becomes "1" and "12" becomes
      // "13". The wider type keeps the sum from overflowing at the largest int.
      return std::to_string(int64_t{floor} + 1);
    }
    case epilogueMainStatus: {
      const auto* row = isMark ? nullptr : data::epilogueMain().Get_element(name);
      return row ? std::optional(Text("epilogue_floorstyle_title", row->floorStyleCode)) : std::nullopt;
    }
    default: return {};
  }
}

}  // namespace

void Task::Element::Describe(engine::Class<Element>& c) {
  c.Field("progress", &Element::progress).Range(0, saved::kCounter);
}

int Task::Element::progressInt() const {
  if (progress > INT32_MAX) engine::LogError("Task Progress is int value orver");
  return ClampedAmount(progress);
}

void Task::Describe(engine::Class<Task>& c) {
  MEMBERS(dic);
  c.Validate(&Task::CheckCatches);
}

// The fish dictionary pays catches step by step, which would never end for an invented count.
std::string Task::CheckCatches() const {
  const auto* catches = dic.Find(Type::fish);
  const auto isInvented = [](const auto& counter) { return counter.second.progress > saved::kCatches; };
  return catches && std::ranges::any_of(*catches, isInvented) ? "more fish than anyone can catch" : "";
}

std::optional<Task::TypeCode> Task::Get_typeCode_ByFullCode(std::string_view fullCode) {
  if (fullCode.empty()) return {};
  // The type ends at the first dot and the name at the second, so "stage.1-3.x" gives stage and
  // "1-3". A bare "stage" names a type but is refused for want of a dot.
  const size_t dot = fullCode.find('.');
  const auto type = engine::ParseEnum<Type>(fullCode.substr(0, dot));
  if (!type || dot == fullCode.npos) {
    engine::LogError("\"", fullCode, "\" is no task code");
    return {};
  }
  const std::string_view rest = fullCode.substr(dot + 1);
  return TypeCode{*type, rest.substr(0, rest.find('.'))};
}

std::string Task::Get_FullCode(Type type, std::string_view name) {
  return engine::Concat(engine::EnumName(type), ".", name);
}

Task::Element* Task::Get_element(std::string_view fullCode) {
  // Parsing happens once per code. A malformed code is remembered as null, so asking for it again
  // here logs no second error. The stored pointers rely on the elements of dic staying where they
  // are.
  if (const auto found = byFullCode.find(fullCode); found != byFullCode.end()) return found->second;
  const auto code = Get_typeCode_ByFullCode(fullCode);
  return byFullCode.emplace(fullCode, code ? Get_element(code->type, code->name) : nullptr).first->second;
}

void Task::Add_Progress(Type type, std::string_view name, int progress) {
  const std::string fullCode = Get_FullCode(type, name);
  // Refused before the lookup, so a negative raise changes no counter and notifies nobody. A raise
  // by 0 does go through and notifies as usual.
  if (progress < 0) return engine::LogError("The counter ", fullCode, " cannot go back by ", progress);

  Element* counter = Get_element(type, name);
  counter->progress += progress;
  // Whoever is told of the change must already find every status up to date.
  root->meta->Update_ContentsLv_byTask(fullCode);
  root->subQuest->Update_Status_byTask(fullCode);
  root->repeatQuest->Update_Status_byTask(fullCode);
  root->tutorial->Update_Status_byTask(fullCode);
  root->fishDictionary->Update_Status_byTask(fullCode);
  counter->OnChanged.Invoke();
  OnAnyElementChanged.Invoke();
}

void Task::Set_Once(Type type, std::string_view name) {
  // Spares the notifications as well as the value: once the counter is at 1 or more, a further
  // call refreshes nothing.
  if (!Get_isCleared(type, name, 1)) Add_Progress(type, name, 1);
}

bool Task::Get_isCleared(Type type, std::string_view name, int targetProgress) {
  // Compares the full 64-bit counter, not the clamped progressInt.
  return Get_element(type, name)->progress >= targetProgress;
}

bool Task::Get_isCleared(std::string_view fullCode, int targetProgress) {
  if (fullCode.empty()) return true;
  const Element* counter = Get_element(fullCode);
  // A malformed code has no counter and fails even for a target of 0, which a fresh counter would
  // meet.
  return counter && counter->progress >= targetProgress;
}

std::string Task::Get_Language(std::string_view fullCode) {
  const auto code = Get_typeCode_ByFullCode(fullCode);
  return code ? Get_Language(code->type, code->name) : std::string();
}

std::string Task::Get_Language(Type type, std::string_view name) {
  if (type == Type::epilogueSubStatus) {
    engine::LogError("Epilogue Sub Task 관련 언어파일 데이터가 아직 없습니다!");
    return {};
  }
  const auto subject = Subject(type, name);
  // A stage counter named "1-3" takes the text "stage" and fills in "1-3". A custom counter named
  // "x" has no subject and takes the text "custom.x" as it stands.
  return subject ? Format(Text("task", engine::EnumName(type)), *subject) : Text("task", Get_FullCode(type, name));
}

std::string Task::Get_Language_WithProgress(std::string_view fullCode, int progress) {
  const auto code = Get_typeCode_ByFullCode(fullCode);
  return code ? Get_Language_WithProgress(code->type, code->name, progress) : std::string();
}

std::string Task::Get_Language_WithProgress(Type type, std::string_view name, int progress) {
  // Types other than s3Status have a text per full code, and the number passed in is not used for
  // them.
  if (type != Type::s3Status) return Text("task", Get_FullCode(type, name));
  return Format(Text("task_withProgress", "s3Status"), Text("s3_title", name), progress);
}

std::string Task::WhatOpens(const UnlockCondition& lock) {
  const auto code = Get_typeCode_ByFullCode(lock.unlockTask);
  if (!code) return {};
  // epilogueSubStatus goes by the text with progress at any target, because Get_Language has no
  // text for it. s3Status does so from 2 upward: a target of 1 gets the plain text, a target of 3
  // the one that includes the 3.
  const bool isSideStreet = code->type == Type::epilogueSubStatus;
  const bool countsLevels = isSideStreet || (code->type == Type::s3Status && lock.unlockProgress > 1);
  return countsLevels ? Get_Language_WithProgress(code->type, code->name, lock.unlockProgress)
                      : Get_Language(code->type, code->name);
}

std::string Task::Get_Language_Short(std::string_view fullCode) {
  const auto code = Get_typeCode_ByFullCode(fullCode);
  return code ? Get_Language_Short(code->type, code->name) : std::string();
}

std::string Task::Get_Language_Short(Type type, std::string_view name) {
  return std::string(type == Type::stage ? name : "");
}
