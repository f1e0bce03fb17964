#pragma once

#include "Data/Stages/Epilogue.h"
#include "User/Part.h"

namespace user_element {

class EpilogueSub : public UserData::DicElement<data_epilogueSub_element> {
 public:
  static void Describe(engine::Class<EpilogueSub>& c);

  bool isNew() const { return !confirmed; }
  void Set_Confirmed();
  bool Get_isUnlocked() const;
  bool Get_IsCleared() const;
  // Lower difficulties count as cleared from then on, but only this one is paid.
  std::optional<RewardResult> Set_Clear();

  bool confirmed = false;
};

}  // namespace user_element

// The side stages of the epilogue, a row for each stage and difficulty: each pays once and raises an income for good.
class UserData::EpilogueSub : public Dic<data_epilogueSub_element, user_element::EpilogueSub> {
 public:
  static void Describe(engine::Class<EpilogueSub>& c);

  int Get_ClearedDifficulty(std::string_view stageId) const;
  bool Is_StageCleared(std::string_view stageId) const { return Get_ClearedDifficulty(stageId) > 0; }
  bool Get_Is_AllDifficulty_Cleared(std::string_view stageId) const;
  bool Get_Is_AllStageDifficulty_Cleared();
  float Get_RewardStatAmountTotal(data_epilogueSub_element::RewardStatType statType);
};
