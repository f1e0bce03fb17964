#pragma once

#include "Data/Stages/Epilogue.h"
#include "User/Part.h"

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

}  // namespace user_element

class UserData::S3 : public Dic<data_s3_element, user_element::SeasonStage<data_s3_element>> {
 public:
  static void Describe(engine::Class<S3>& c);
  bool Get_AllStageCleared();
};

class UserData::S4 : public Dic<data_s4_element, user_element::SeasonStage<data_s4_element>> {
 public:
  static void Describe(engine::Class<S4>& c);
  bool Get_IsAllStageDifficultyCleared();
  void Try_Set_Task_AllStageDifficultyCleared();
};

class UserData::S4Challenge
    : public Dic<data_s4Challenge_element, user_element::SeasonStage<data_s4Challenge_element>> {
 public:
  static void Describe(engine::Class<S4Challenge>& c);
  bool Get_IsAllStageDifficultyCleared();
};

class UserData::EpilogueMain
    : public Dic<data_epilogueMain_element, user_element::SeasonStage<data_epilogueMain_element>> {
 public:
  static void Describe(engine::Class<EpilogueMain>& c);
  bool Get_IsAllStageDifficultyCleared();
};
