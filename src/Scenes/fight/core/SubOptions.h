#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Data/Stages/Stage.h"
#include "Scenes/fight/core/FightData.h"
#include "User/Stages/WeeklyBosses.h"

// The kind of stage that a fight belongs to. It gives the floor intro its title, and knows the one rule of the player's
// data that a win sets off.
class FightData::SubOptions {
 public:
  using Reward = std::optional<RewardResult>;

  virtual ~SubOptions() = default;

  virtual std::string stageName() const = 0;
  virtual std::string stageInfo() const { return {}; }

  // Writes the win into the player's data and asks for a save. None: there is nothing to show.
  virtual Reward OnCleared();
  // The same for a floor that is paid by how far the party has come.
  virtual Reward OnCleared(float lvPercentage) { return OnCleared(); }
  virtual Reward OnDefeat() { return std::nullopt; }
  // Otherwise its end is just that.
  virtual bool isWonOrLost() const { return true; }

 private:
  virtual Reward WriteClear(UserData& player) = 0;
};

// For developers: it writes nothing.
class FightData::SubOptions_Debug : public SubOptions {
 public:
  using SubOptions::OnCleared;
  std::string stageName() const override { return "Debug Mode"; }
  std::string stageInfo() const override { return "....."; }
  Reward OnCleared() override { return std::nullopt; }

 private:
  Reward WriteClear(UserData& player) override { return std::nullopt; }
};

// A floor of a main stage. Only a win costs stamina.
class FightData::SubOptions_Food final : public SubOptions {
 public:
  explicit SubOptions_Food(StageFloorPair stageFloor) : stageFloor(stageFloor) {}
  std::string stageName() const override;
  std::string stageInfo() const override;

  StageFloorPair stageFloor;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_MiningStage final : public SubOptions {
 public:
  SubOptions_MiningStage(int floor, bool useFuel, int currentDateIndex)
      : floor(floor), useFuel(useFuel), currentDateIndex(currentDateIndex) {}
  std::string stageName() const override;
  std::string stageInfo() const override;

  int floor;
  bool useFuel;
  int currentDateIndex;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_DailyStage final : public SubOptions {
 public:
  explicit SubOptions_DailyStage(int currentDateIndex) : currentDateIndex(currentDateIndex) {}
  std::string stageName() const override;
  float clearedLvPercentage() const;
  double clearedReward() const;

  using SubOptions::OnCleared;
  Reward OnCleared(float lvPercentage) override;
  bool isWonOrLost() const override { return false; }

  int currentDateIndex;

 private:
  Reward WriteClear(UserData& player) override;

  float reachedLvPercentage = 0;
};

class FightData::SubOptions_OneTimeStage final : public SubOptions {
 public:
  explicit SubOptions_OneTimeStage(const data_oneTimeStage_element* stage) : stage(stage) {}
  std::string stageName() const override;

  const data_oneTimeStage_element* stage;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_Weapon final : public SubOptions {
 public:
  explicit SubOptions_Weapon(int lv) : lv(lv) {}
  std::string stageName() const override;
  std::string stageInfo() const override;

  int lv;  // the player's, before the fight

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_MazeStage final : public SubOptions {
 public:
  SubOptions_MazeStage(std::string roomID, bool isDefence) : roomID(std::move(roomID)), isDefence(isDefence) {}
  std::string stageName() const override;

  std::string roomID;
  bool isDefence;

 private:
  Reward WriteClear(UserData& player) override;
};

// The first defeat of a day pays, too.
class FightData::SubOptions_DailyBossS1 final : public SubOptions {
 public:
  SubOptions_DailyBossS1(int stageLv, int currentDateIndex) : stageLv(stageLv), currentDateIndex(currentDateIndex) {}
  std::string stageName() const override;
  std::string stageInfo() const override;
  Reward OnDefeat() override;

  int stageLv, currentDateIndex;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_WeeklyBossWeapon final : public SubOptions {
 public:
  using StageInfo = std::shared_ptr<UserData::WeeklyBossWeaponV2::StageInfo>;

  explicit SubOptions_WeeklyBossWeapon(StageInfo tryStageInfo) : tryStageInfo(std::move(tryStageInfo)) {}
  std::string stageName() const override;
  std::string stageInfo() const override;

  StageInfo tryStageInfo;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_WeeklyBossS2 final : public SubOptions {
 public:
  using StageInfo = std::shared_ptr<UserData::WeeklyBossS2V2::StageInfo>;

  explicit SubOptions_WeeklyBossS2(StageInfo tryStageInfo) : tryStageInfo(std::move(tryStageInfo)) {}
  std::string stageName() const override;
  std::string stageInfo() const override;

  StageInfo tryStageInfo;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_WeeklyBossS3V2 final : public SubOptions {
 public:
  explicit SubOptions_WeeklyBossS3V2(int currentWeeklyIndex) : currentWeeklyIndex(currentWeeklyIndex) {}
  std::string stageName() const override;
  std::string stageInfo() const override;

  int currentWeeklyIndex;

 private:
  Reward WriteClear(UserData& player) override;
};

// A stage of any season that is played at rising difficulties.
template <class Row>
class FightData::SubOptions_Season final : public SubOptions {
 public:
  SubOptions_Season(const Row* myData, int difficulty) : myData(myData), difficulty(difficulty) {}
  std::string stageName() const override;
  std::string stageFullCode() const;

  const Row* myData;
  int difficulty;

 private:
  Reward WriteClear(UserData& player) override;
};

class FightData::SubOptions_EpilogueSub final : public SubOptions {
 public:
  explicit SubOptions_EpilogueSub(const data_epilogueSub_element* myData) : myData(myData) {}
  std::string stageName() const override;
  std::string stageFullCode() const;
  // Where the epilogue's map stands after a win: on another street that it has opened, if there is one.
  const data_epilogueSub_element* StageToShowAfterClear() const;

  const data_epilogueSub_element* myData;

 private:
  Reward WriteClear(UserData& player) override;
};
