/*
 * Works out what older versions paid: totals over ranges of levels, a stage's rewards up to a
 * difficulty, and the monster level and boss flag of a season 1 floor. The level and stage sums
 * read only their own dict. The season 1 table is one shared copy, read on first use and kept
 * until Unload. The Set methods fill single rows from CSV cells and throw when a numeric cell does
 * not parse.
 */
#include "Data/Progress/RewardFixTables.h"

#include <charconv>
#include <stdexcept>

#include "Data/Loading/Keys.h"

RECORD_KEYS(HeroRankFixRow, lv, rewardAmount)
RECORD_KEYS(MiningRewardFixRow, lv, hpRewardAmount, damageRewardAmount)
RECORD_KEYS(MiningPriceFixRow, lv, price)
RECORD_KEYS(S3RewardFixRow, stageName, difficulty, rewardType, rewardName, rewardAmount)
RECORD_KEYS(RewardFixTable_V330_HeroRank, dict)
RECORD_KEYS(RewardFixTable_V330_Mining, dict)
RECORD_KEYS(RewardFixTable_V350_Mining, dict)
RECORD_KEYS(RewardFixTable_V330_s3Reward, dict)
RECORD_KEYS(S1RewardFixTable::Row, monsterLv, isBoss)
RECORD_KEYS(S1RewardFixTable, dict)

namespace {

// GetTable hands out a reference into this, so none may be used after Unload.
std::optional<S1RewardFixTable> heldS1Table;

// The whole cell has to be the number: "12" gives 12, while "12a", " 12", an empty cell or a value
// too big for the type throws.
template <class Number>
Number NumberIn(const std::string& cell) {
  Number number{};
  const auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), number);
  if (error != std::errc() || end != cell.data() + cell.size()) throw std::invalid_argument(cell + " is no number");
  return number;
}

// The member pointer picks the column to sum. Levels are compared by map key, not by the row's own
// lv, and a level without a row adds nothing.
template <class Row>
double SumBetween(const engine::OrderedMap<int, Row>& rows, double Row::*amount, int lvA, int lvB) {
  double sum = 0;
  for (const auto& [lv, row] : rows) {
    if (lv >= std::min(lvA, lvB) && lv <= std::max(lvA, lvB)) sum += row.*amount;
  }
  return sum;
}

// The test comes first because to[code] creates a missing entry at 0. The addition runs in 64 bits
// so that it cannot overflow before ClampedAmount: 30 held and a sum of 20 give 50.
void AddPositive(const DataNumPairDic<std::string>& sums, engine::OrderedMap<std::string, int>& to) {
  for (const auto& [code, sum] : sums) {
    if (sum > 0) to[code] = ClampedAmount(int64_t{to[code]} + sum);
  }
}

const S1RewardFixTable::Row& RowOf(const S1RewardFixTable& table, std::string_view stageIndex, int floorCleared) {
  const auto* floors = table.dict.Find(stageIndex);
  if (const auto* row = floors ? floors->Find(floorCleared) : nullptr) return *row;
  throw std::out_of_range(engine::Concat("Key not found: ", stageIndex, "/", floorCleared));
}

}  // namespace

// The "key" column becomes lv. Values must stand in the order of the fields, and a bad cell throws
// before the row is changed.
void HeroRankFixRow::Set(const KervoCSV::Row& row) {
  *this = {NumberIn<int>(row["key"]), NumberIn<double>(row["rewardAmount"])};
}

void MiningRewardFixRow::Set(const KervoCSV::Row& row) {
  *this = {NumberIn<int>(row["key"]), NumberIn<double>(row["hpRewardAmount"]),
           NumberIn<double>(row["damageRewardAmount"])};
}

void MiningPriceFixRow::Set(const KervoCSV::Row& row) {
  *this = {NumberIn<int>(row["key"]), NumberIn<double>(row["price"])};
}

void S3RewardFixRow::Set(const KervoCSV::Row& row) {
  *this = {row["stageName"], NumberIn<int>(row["difficulty"]), row["rewardType"], row["rewardName"],
           NumberIn<int>(row["rewardAmount"])};
}

double RewardFixTable_V330_HeroRank::GetTotalRewardAmount(int currentLv, int targetLv) const {
  return SumBetween(dict, &Row::rewardAmount, currentLv, targetLv);
}

double RewardFixTable_V330_Mining::GetHpTotalRewardAmount(int currentLv, int targetLv) const {
  return SumBetween(dict, &Row::hpRewardAmount, currentLv, targetLv);
}

double RewardFixTable_V330_Mining::GetDamageTotalRewardAmount(int currentLv, int targetLv) const {
  return SumBetween(dict, &Row::damageRewardAmount, currentLv, targetLv);
}

double RewardFixTable_V350_Mining::GetTotalPriceRewardAmount(int currentLv) const {
  double sum = 0;
  for (const auto& [lv, row] : dict) {
    // At level 3 the rows of 1 and 2 count, and that of 3 does not.
    if (lv < currentLv) sum += row.price;
  }
  return sum;
}

void RewardFixTable_V330_s3Reward::GetTotalReward(std::string_view stageName, int difficulty,
                                                  RewardItem_FromJson& rewardItem) const {
  // Difficulty 0 gets nothing, even from rows of difficulty 0, which do count towards higher ones.
  if (difficulty == 0) return;
  DataNumPairDic<std::string> currencies, collections;
  for (const auto& [key, row] : dict) {
    if (row.stageName != stageName || row.difficulty > difficulty) continue;
    if (row.rewardType == "currency") currencies.Add(row.rewardName, row.rewardAmount);
    if (row.rewardType == "collection") collections.Add(row.rewardName, row.rewardAmount);
  }
  AddPositive(currencies, rewardItem.currencyList_code);
  AddPositive(collections, rewardItem.collectionList_code);
}

const S1RewardFixTable& S1RewardFixTable::GetTable() {
  Load();
  return *heldS1Table;
}

void S1RewardFixTable::Load() {
  // If reading throws, nothing is held and the next call tries again.
  if (!heldS1Table) heldS1Table = data::ReadScrambledTable<S1RewardFixTable>("text/V290_s1Reward_fixTable");
}

void S1RewardFixTable::Unload() { heldS1Table.reset(); }

// The try block spans the whole body, so a missing floor is logged before the same exception goes
// on to the caller.
int S1RewardFixTable::GetMonsterLv(std::string_view stageIndex, int floorCleared) const try {
  return RowOf(*this, stageIndex, floorCleared).monsterLv;
} catch (const std::out_of_range& missing) {
  engine::LogError(missing.what());
  throw;
}

bool S1RewardFixTable::GetIsBoss(std::string_view stageIndex, int floorCleared) const {
  return RowOf(*this, stageIndex, floorCleared).isBoss;
}
