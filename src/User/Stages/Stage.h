#pragma once

#include "Data/Stages/Stage.h"
#include "User/Part.h"

namespace user_element {

class Stage : public UserData::DicElement<data_stage_element> {
 public:
  static void Describe(engine::Class<Stage>& c);

  // The floor to play next; the last one stays playable.
  int Get_latestFloor() const;
  StageFloorPair Get_LatestStageFloor() const { return {myData, Get_latestFloor()}; }
  // What a replay or a search of the best floor brings; none before the first win.
  std::optional<CurrencyAmount> Get_rewardPerRun() const;
  bool Get_isUnlocked() const;
  bool isNew() const { return Get_isUnlocked() && !confirmed; }
  void Set_Confirmed();
  bool Get_HasQuestTarget() const;

  bool confirmed = false;
  std::optional<int> floor_cleared;
};

}  // namespace user_element

// The main stages of the first season: floors won in order, and searches that repeat the best floor without a fight.
// Whoever asks for a reward here has already taken the stamina.
class UserData::Stage : public Dic<data_stage_element, user_element::Stage> {
 public:
  static void Describe(engine::Class<Stage>& c);

  bool Get_stageFloor_isDone(StageFloorPair stageFloor);
  bool Get_stageFloor_AllDone();
  bool HasNew();
  bool HasAnyQuestTarget() const;

  // Records a won floor.
  RewardResult Set_StageReward(StageFloorPair stageFloor);

  // The searches that it takes to reach the cap of the stage's ingredient.
  int Get_canSearchCount(StageFloorPair stageFloor);
  std::optional<RewardItem_Dynamic> Get_StageSearchReward(StageFloorPair stageFloor, int clearCount);
  std::optional<RewardResult> Set_StageSearchReward(StageFloorPair stageFloor, int clearCount);
  // The runs of automatic cooking, a count for each stage.
  RewardResult Set_StageReward_Dic(const DataNumPairDic<data_stage_element>& stageDic);

  // Every run, in the mine too, has a small chance of something extra.
  void DrawBonuses(int runs, DataNumPairDic<data_currency_element>& reward);

  bool searchUseAddStamina = false;
};
