#pragma once

#include "Data/Loading/TableFile.h"
#include "Data/RewardItem.h"
#include "Utilities/Text/KervoCSV.h"

// What earlier versions of the game paid, level by level, for making up the difference to players who got less. No
// version has needed that yet, so there are no such files. A row can also be filled from a designer's CSV sheet.
template <class Key, class RowType>
struct RewardFixTable {
  using Row = RowType;

  // Throws data::LoadError.
  template <class Table>
  static Table Load(std::string_view assetPath) {
    return data::ReadScrambledTable<Table>(assetPath);
  }

  const Row* GetRow(const Key& key) const { return dict.Find(key); }

  engine::OrderedMap<Key, Row> dict;
};

struct HeroRankFixRow {
  static void Describe(engine::Class<HeroRankFixRow>& c);
  void Set(const KervoCSV::Row& row);

  int lv = 0;
  double rewardAmount = 0;
};

// Sums run over both levels and all between them, in either order.
struct RewardFixTable_V330_HeroRank : RewardFixTable<int, HeroRankFixRow> {
  static void Describe(engine::Class<RewardFixTable_V330_HeroRank>& c);

  double GetTotalRewardAmount(int currentLv, int targetLv) const;
};

struct MiningRewardFixRow {
  static void Describe(engine::Class<MiningRewardFixRow>& c);
  void Set(const KervoCSV::Row& row);

  int lv = 0;
  double hpRewardAmount = 0, damageRewardAmount = 0;
};

struct RewardFixTable_V330_Mining : RewardFixTable<int, MiningRewardFixRow> {
  static void Describe(engine::Class<RewardFixTable_V330_Mining>& c);

  double GetHpTotalRewardAmount(int currentLv, int targetLv) const;
  double GetDamageTotalRewardAmount(int currentLv, int targetLv) const;
};

struct MiningPriceFixRow {
  static void Describe(engine::Class<MiningPriceFixRow>& c);
  void Set(const KervoCSV::Row& row);

  int lv = 0;
  double price = 0;
};

struct RewardFixTable_V350_Mining : RewardFixTable<int, MiningPriceFixRow> {
  static void Describe(engine::Class<RewardFixTable_V350_Mining>& c);

  double GetTotalPriceRewardAmount(int currentLv) const;  // of the levels below
};

struct S3RewardFixRow {
  static void Describe(engine::Class<S3RewardFixRow>& c);
  void Set(const KervoCSV::Row& row);

  std::string stageName;
  int difficulty = 0;
  std::string rewardType, rewardName;
  int rewardAmount = 0;
};

struct RewardFixTable_V330_s3Reward : RewardFixTable<std::string, S3RewardFixRow> {
  static void Describe(engine::Class<RewardFixTable_V330_s3Reward>& c);

  // Adds what the stage paid up to that difficulty.
  void GetTotalReward(std::string_view stageName, int difficulty, RewardItem_FromJson& rewardItem) const;
};

// The floors of season 1 as they once were.
struct S1RewardFixTable {
  static void Describe(engine::Class<S1RewardFixTable>& c);

  struct Row {
    static void Describe(engine::Class<Row>& c);

    int monsterLv = 0;
    bool isBoss = false;
  };

  static const S1RewardFixTable& GetTable();
  static void Load();
  static void Unload();

  // Both throw for a floor without a row.
  int GetMonsterLv(std::string_view stageIndex, int floorCleared) const;
  bool GetIsBoss(std::string_view stageIndex, int floorCleared) const;

  engine::OrderedMap<std::string, engine::OrderedMap<int, Row>> dict;
};
