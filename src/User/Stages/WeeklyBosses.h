#pragma once

#include "User/Part.h"

// The three weekly bosses: a new stage every week, a little stronger than the party that enters, paid once. A fight
// keeps the stage info it began with, so a win counts even when the week has turned meanwhile.

// Weeks begin on Wednesday.
class UserData::WeeklyBossWeaponV2 : public Child {
 public:
  static constexpr float STAGE_DIFFICULTY_MULT = 1.25f;
  static constexpr std::string_view PARTY_CODE = "weeklyBossWeapon";

  struct FloorInfo {
    static void Describe(engine::Class<FloorInfo>& c);
    std::string bossName, floorStyle, worldEffectCode;
  };
  struct StageInfo {
    static void Describe(engine::Class<StageInfo>& c);
    void Set_Try() { isTry = true; }
    bool Get_IsTry() const { return isTry; }
    int Get_ClearedFloor() const { return clearedFloor; }
    bool Get_IsAllCleared() const { return clearedFloor > 0; }
    bool Get_isFloorCleared(int targetFloor) const { return targetFloor < clearedFloor; }
    const FloorInfo* Get_FloorInfo() const { return floorInfo.get(); }

    bool isTry = false;
    int weekIndex = 0;
    int clearedFloor = 0;
    float rewardCombatPower = 0;  // fixed when the week begins
    std::unique_ptr<FloorInfo> floorInfo;
  };

  static void Describe(engine::Class<WeeklyBossWeaponV2>& c);

  const std::shared_ptr<StageInfo>& Get_StageInfo() const { return stageInfo; }
  void Try_Set_Update_WeekIndex();
  static FloorInfo Create_FloorInfo(int weekIndex);

  float GetRewardCombatPower() const;
  float GetStageCombatPower() const;
  int GetTargetStageMonsterLv() const;

  static RewardItem_FromJson Get_RewardItem(float rewardCombatPower) { return Get_RewardItem_Json(rewardCombatPower); }
  static RewardItem_FromJson Get_RewardItem_Json(float rewardCombatPower);
  std::optional<RewardItem_FromJson> Get_RewardItem() const;
  std::optional<RewardResult> Set_FloorCleared(const std::shared_ptr<StageInfo>& tryStageInfo);

  std::shared_ptr<StageInfo> stageInfo;  // none while locked
  Refresher OnChanged;
};

// Weeks begin on Saturday.
class UserData::WeeklyBossS2V2 : public Child {
 public:
  static constexpr float STAGE_DIFFICULTY_MULT = 1.25f;
  static constexpr std::string_view PARTY_CODE = "weeklyBossS2";

  struct StageInfo {
    struct RoomInfo {
      static void Describe(engine::Class<RoomInfo>& c);
      // A code that names no world effect leaves a null in its place.
      const WorldEffectList& worldEffects();
      const engine::Sprite* Get_MonsterSprite() const;

      std::string bossCode, floorStyleCode;
      std::vector<std::string> worldEffectCodes;
      RewardItem_FromJson rewardItem;  // fixed when the week begins
      bool isCleared = false;

     private:
      WorldEffectList _worldEffects;
    };

    static void Describe(engine::Class<StageInfo>& c);
    void Set_Try() { isTry = true; }
    bool Get_IsTry() const { return isTry; }
    bool Get_IsCleared() const { return roomInfo && roomInfo->isCleared; }

    bool isTry = false;
    int weekIndex = 0;
    std::unique_ptr<RoomInfo> roomInfo;
  };

  static void Describe(engine::Class<WeeklyBossS2V2>& c);

  const std::shared_ptr<StageInfo>& Get_StageInfo() const { return stageInfo; }
  void Try_Set_Update_WeekIndex();
  static RewardItem_FromJson GetReward(float rewardCombatPower);
  float GetTargetStageCombatPower() const;
  int GetTargetStageMonsterLv() const;
  std::optional<RewardResult> Set_Cleared(const std::shared_ptr<StageInfo>& tried_StageInfo);

  std::shared_ptr<StageInfo> stageInfo;  // none while locked
  Refresher OnChanged;
};

// Weeks begin on Saturday. The reward follows the party's strength at the win, and only this week's win counts.
class UserData::WeeklyBossS3V2 : public Child {
 public:
  static constexpr float STAGE_DIFFICULTY_MULT = 1.25f;
  static constexpr std::string_view PARTY_CODE = "weeklyBossS3";

  static void Describe(engine::Class<WeeklyBossS3V2>& c);

  void Try_Set_Update_WeekIndex();
  float GetTargetStageCombatPower() const;
  int GetTargetStageMonsterLv() const;
  std::optional<RewardResult> Set_Cleared(int targetWeekIndex);

  bool cleared = false;
  int weekIndex = 0;
  std::optional<float> lastAverageCombatPower;  // none while locked
  Refresher OnChanged;
};
