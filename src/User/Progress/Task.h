#pragma once

#include <utility>

#include "Engine/Core/NameMap.h"
#include "User/Part.h"

struct UnlockCondition;

// The hub of all progress: counters that the rules raise and that unlocks, quests and tutorials put questions to.
// A counter is named by type and name, or by its full code "<type>.<name>". Asking about one makes it; none ever falls.
class UserData::Task {
 public:
  // Saved and written in the tables by name.
  enum class Type {
    custom,
    stage,
    currency,
    currency_used,
    food,
    oneTimeStage,
    dailyStage,
    miningStage,
    advertise,
    weapon,
    maze,
    spirit,
    mazeStatus,
    dailyBossS1,
    weeklyBossS3,
    alchemyMake,
    s3Status,
    fish,
    s4Status,
    s4ChallengeStatus,
    epilogueMainStatus,
    epilogueSubStatus,
  };

  struct Element {
    static void Describe(engine::Class<Element>& c);
    int progressInt() const;

    int64_t progress = 0;
    Refresher OnChanged;
  };

  struct TypeCode {
    Type type;
    std::string_view name;  // points into the full code
  };

  static void Describe(engine::Class<Task>& c);
  void initialize(UserData* owner) { root = owner; }

  // None for the empty code; none and an error line for a code that names no type.
  static std::optional<TypeCode> Get_typeCode_ByFullCode(std::string_view fullCode);
  static std::string Get_FullCode(Type type, std::string_view name);

  Element* Get_element(Type type, std::string_view name) { return &dic[type][name]; }
  Element* Get_element(std::string_view fullCode);

  void Add_Progress(Type type, std::string_view name, int progress);
  // For counters that mark an event: raises it to 1 unless it is there.
  void Set_Once(Type type, std::string_view name);

  bool Get_isCleared(Type type, std::string_view name, int targetProgress);
  // The empty code is always cleared, a malformed one never.
  bool Get_isCleared(std::string_view fullCode, int targetProgress);

  static std::string Get_Language(std::string_view fullCode);
  static std::string Get_Language(Type type, std::string_view name);
  static std::string Get_Language_WithProgress(std::string_view fullCode, int progress);
  static std::string Get_Language_WithProgress(Type type, std::string_view name, int progress);
  // What a lock asks for, in the words of its row.
  static std::string WhatOpens(const UnlockCondition& lock);
  // A floor's label such as "1-3"; empty for other counters.
  static std::string Get_Language_Short(std::string_view fullCode);
  static std::string Get_Language_Short(Type type, std::string_view name);

  UserData* root = nullptr;
  engine::OrderedMap<Type, engine::OrderedMap<std::string, Element>> dic;
  Refresher OnAnyElementChanged;

 private:
  std::string CheckCatches() const;

  engine::NameMap<Element*> byFullCode;
};
