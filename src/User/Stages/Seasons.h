#pragma once

#include "Data/Stages/Epilogue.h"
#include "User/Part.h"
#include "User/Progress/Task.h"

namespace user_element {

// A stage that is played at rising difficulties. It saves nothing of its own: the highest difficulty cleared is a task
// counter, which unlocks and quests read directly.
template <class Row>
class SeasonStage : public UserData::DicElement<Row> {
 public:
  static void Describe(engine::Class<SeasonStage>& c) {}

  bool Get_isUnlocked() const;
  int Get_ClearedDifficulty() const;
  bool Get_isCleared(int difficulty = 1) const { return Get_ClearedDifficulty() >= difficulty; }
  bool Get_isAllCleared() const;
  // Pays every difficulty up to this one that was still open; none when it is cleared already.
  std::optional<RewardResult> Set_Clear(int difficulty);

  // The same questions, as the screens of the later seasons spell them.
  bool Get_IsCleared(int difficulty = 1) const { return Get_isCleared(difficulty); }
  bool Get_IsAllCleared() const { return Get_isAllCleared(); }
  bool Get_Is_AllDifficulty_Cleared() const { return Get_isAllCleared(); }
};

// All stages of a season.
template <class Row>
class Season : public UserData::Dic<Row, SeasonStage<Row>> {
 public:
  bool Get_IsAllStageDifficultyCleared();
  bool Get_AllStageCleared() { return Get_IsAllStageDifficultyCleared(); }
};

}  // namespace user_element

class UserData::S3 : public user_element::Season<data_s3_element> {
 public:
  static void Describe(engine::Class<S3>& c);
};

class UserData::S4 : public user_element::Season<data_s4_element> {
 public:
  static void Describe(engine::Class<S4>& c);
  void Try_Set_Task_AllStageDifficultyCleared();
};

class UserData::S4Challenge : public user_element::Season<data_s4Challenge_element> {
 public:
  static void Describe(engine::Class<S4Challenge>& c);
};

class UserData::EpilogueMain : public user_element::Season<data_epilogueMain_element> {
 public:
  static void Describe(engine::Class<EpilogueMain>& c);
};

// What tells one season from another, by the rows of its stages. Whoever adds one begins here.
template <class Row, class Part>
struct SeasonTrait {
  std::unique_ptr<Part> UserData::*part;
  UserData::Task::Type counter;  // how far each stage is cleared
  std::string_view code;         // its stages' full codes begin with it
  std::string_view titles;       // the sheet that names its stages
  std::string Row::*titleCode = &Row::name;
};

template <class Row>
inline constexpr auto kSeason = nullptr;
template <>
inline constexpr SeasonTrait<data_s3_element, UserData::S3> kSeason<data_s3_element>{
    .part = &UserData::s3, .counter = UserData::Task::Type::s3Status, .code = "s3", .titles = "s3_title"};
template <>
inline constexpr SeasonTrait<data_s4_element, UserData::S4> kSeason<data_s4_element>{
    .part = &UserData::s4, .counter = UserData::Task::Type::s4Status, .code = "s4", .titles = "s4"};
template <>
inline constexpr SeasonTrait<data_s4Challenge_element, UserData::S4Challenge> kSeason<data_s4Challenge_element>{
    .part = &UserData::s4Challenge,
    .counter = UserData::Task::Type::s4ChallengeStatus,
    .code = "s4Challenge",
    .titles = "s4"};
// The epilogue's codes begin like those of the season before it.
template <>
inline constexpr SeasonTrait<data_epilogueMain_element, UserData::EpilogueMain> kSeason<data_epilogueMain_element>{
    .part = &UserData::epilogueMain,
    .counter = UserData::Task::Type::epilogueMainStatus,
    .code = "s4",
    .titles = "epilogue_floorstyle_title",
    .titleCode = &data_epilogueMain_element::floorStyleCode};

// What the player has of a stage of any season.
template <class Row>
auto& SeasonStageOf(UserData& player, const Row* row) {
  return *(player.*kSeason<Row>.part)->Get_element(row);
}
