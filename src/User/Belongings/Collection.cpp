/*
 * Draws collection items from boxes and manages their copies and levels. DoDropBox only draws,
 * using the random stream of the box. The caller passes the copies to Set_Add, which lifts a new
 * item to level 1, keeps the copies that later levels can use and refunds the rest in collection
 * currency. Set_Upgrade then spends copies on a level, or currency for those that are missing.
 */
#include "User/Belongings/Collection.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Data/Characters/Character.h"
#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Amounts.h"
#include "User/Economy/Currency.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/RandomStreams.h"
#include "User/SavedRanges.h"
#include "Utilities/Text/Strings.h"

namespace {

constexpr std::string_view kCurrency = "normal_collection";

struct Weighted {
  const data_collection_element* row;
  double weight;
};

// By rising rank; the rows of a rank share its chance equally.
std::vector<Weighted> ContentsOf(std::string_view boxName) {
  std::map<int, std::vector<const data_collection_element*>> byRank;
  // The map sorts by rank, so the contents have a steady order and the same draw finds the same
  // row.
  for (const auto* row : data::collection().Get_CollectionList(boxName)) byRank[row->rank].push_back(row);

  std::vector<Weighted> contents;
  for (const auto& [rank, rows] : byRank) {
    const auto* chance = data::collection().rankInfo.Find(rank);
    if (!chance) {
      engine::LogError("컬렉션 랭크 확률 정보가 없습니다 : ", rank);
      // The chance of a skipped rank is not shared out among the others. The weights then add up
      // to less, and more draws can miss.
      continue;
    }
    // A rank chance of 0.2 over four rows gives each row 0.05.
    for (const auto* row : rows) contents.push_back({row, chance->percentage / static_cast<float>(rows.size())});
  }
  return contents;
}

// Takes the first row whose running sum exceeds the draw. With weights 0.5, 0.3 and 0.2, a draw of
// 0.5 gives the second row. The strict comparison keeps a row of weight 0 from being drawn, and a
// draw at or above the total gives null.
const data_collection_element* Pick(const std::vector<Weighted>& contents, double draw) {
  double sum = 0;
  for (const auto& [row, weight] : contents) {
    sum += weight;
    if (sum > draw) return row;
  }
  return nullptr;
}

}  // namespace

namespace user_element {

void Collection::Describe(engine::Class<Collection>& c) {
  c.Field("lv", &Collection::lv).Range(0, saved::kLevel);
  c.Field("ownAmount", &Collection::ownAmount).Range(0, saved::kCount);
  MEMBERS(popupViewed);
}

std::string_view Collection::Get_ErrorText(ErrorType type) {
  switch (type) {
    case ErrorType::AlreadyMaxLevel: return "collection_error_AlreadyMaxLevel";
    case ErrorType::NotEnoughCurrency: return "collection_error_NotEnoughCurrency";
    default: return "ERROR";
  }
}

bool Collection::Get_IsMaxLv() const { return lv >= myData->Get_MaxLv(); }

// Level 0 needs a single copy. A level without a row answers 0, so Set_Upgrade and
// Get_IsOwnAmountFull rule out the top level first.
int Collection::Get_NeedAmount_Upgrade() const {
  if (lv < 1) return 1;
  const auto* level = myData->Get_LvInfo(lv);
  return level ? level->needAmount : 0;
}

int Collection::Get_NeedCurrencyAmount_Upgrade() const {
  // Only missing copies cost: with 10 needed, 7 owned and a price of 50, this is 150. The product
  // is taken in 64 bits so that it cannot overflow before it is clamped.
  return ClampedAmount(int64_t{myData->needCurrencyAmount} * std::max(Get_NeedAmount_Upgrade() - ownAmount, 0));
}

int Collection::Get_NeedAmount_TotalFromNow() const {
  int total = 0;
  for (const auto& [level, info] : myData->lvInfo) {
    // The current level counts too, since its row holds the price of leaving it. At level 2 with
    // needs of 5 and 10 left and 4 copies owned, the answer is 11.
    if (level >= lv) total += info.needAmount;
  }
  return total - ownAmount;
}

bool Collection::Get_IsOwnAmountFull() const {
  return lv >= 1 && !Get_IsMaxLv() && ownAmount >= Get_NeedAmount_Upgrade();
}

bool Collection::Get_IsKnown() const {
  if (!myData->useUnknown) return true;
  // An item that uses the unknown state but has a blank unlock condition stays unknown.
  return !Extensions_String::Trim(myData->unlockInfo).empty() && root->unlockInfo->Get_IsUnlocked(myData->unlockInfo);
}

RewardResult Collection::Set_Add(int amount) {
  RewardResult result;
  if (amount < 1) {
    engine::LogWarning("Reward of ", myData->name, " skipped: its amount is ", amount);
    return result;
  }

  // The first copy of a new item becomes level 1 itself and is not counted in ownAmount.
  const int spare = lv < 1 ? amount - 1 : amount;
  lv = std::max(lv, 1);
  // The level must be raised before this line, because the remaining need depends on it. For a new
  // item given 10 copies with 6 still useful, spare is 9, excess is 3 and 7 copies are reported as
  // gained.
  const int excess = std::max(ClampedAmount(int64_t{spare} - Get_NeedAmount_TotalFromNow()), 0);
  ownAmount += spare - excess;
  if (excess > 0) {
    // Rounded down per copy before multiplying: a rate of 0.5 on a price of 25 gives 12 each, so 3
    // copies refund 36 and not 37.
    const float each =
        std::floor(data::global().collection_refundRate * static_cast<float>(myData->needCurrencyAmount));
    const int refund = WholeAmount(static_cast<double>(each) * excess);
    auto* currency = root->currency->Get_element(kCurrency);
    currency->Add(refund);
    result.currency.Add(currency->myData, refund);
  }
  result.collection.Add(myData, amount - excess);
  OnChanged.Invoke();
  root->task->Set_Once(UserData::Task::Type::custom, "anyCollectionRewarded");
  return result;
}

Collection::ErrorType Collection::Set_Upgrade() {
  if (Get_IsMaxLv()) return ErrorType::AlreadyMaxLevel;

  if (const int needed = Get_NeedAmount_Upgrade(); ownAmount >= needed) {
    ownAmount -= needed;
  } else {
    // An unknown item cannot be bought to level 1; it needs a real copy.
    if (lv < 1 && !Get_IsKnown()) return ErrorType::UnknownCanNotUpgrade;
    // The cost depends on ownAmount, so it is worked out before the copies are cleared. A refusal
    // leaves copies and currency as they were.
    const int cost = Get_NeedCurrencyAmount_Upgrade();
    auto* currency = root->currency->Get_element(kCurrency);
    if (!currency->Can_Use(cost)) return ErrorType::NotEnoughCurrency;
    ownAmount = 0;
    currency->Use(cost);
  }
  ++lv;
  OnChanged.Invoke();
  return ErrorType::None;
}

}  // namespace user_element

void UserData::Collection::Describe(engine::Class<Collection>& c) { MEMBERS(dic); }

DataNumPairDic<data_collection_element> UserData::Collection::DoDropBox(std::string_view boxName, int amount) {
  DataNumPairDic<data_collection_element> drops;
  Random::Element* stream = root->random->Get_CollectionBox(boxName);
  if (!stream) {
    engine::LogWarning("Reward of box ", boxName, " skipped: it has no random stream");
    return drops;
  }

  const std::vector<Weighted> contents = ContentsOf(boxName);
  for (int i = 0; i < amount; ++i) {
    // A miss moves the stream too, or every later single box would repeat it.
    if (const auto* row = Pick(contents, stream->NextDouble())) {
      drops.Add(row, 1);
    } else {
      engine::LogError("뽑을 컬렉션이 없습니다!");
    }
  }
  return drops;
}

float UserData::Collection::Get_IncreaseCombatPower(const data_character_element_hero* hero) const {
  float mult = 1;
  // Bonuses multiply: 0.1 and 0.2 give 1.32, not 1.3.
  for (const Element* item : Held()) mult *= 1 + item->myData->Get_IncreaseCombatPower(item->lv, hero->name);
  return mult;
}

// Does not set popupViewed, so an item is reported again until the flag is set elsewhere.
std::vector<const data_collection_element*> UserData::Collection::Check_NewCollection() {
  std::vector<const data_collection_element*> found;
  for (const Element* item : All()) {
    if (item->lv >= 1 && !item->popupViewed) found.push_back(item->myData);
  }
  return found;
}

bool UserData::Collection::Get_AnyElement_CanUpgrade() const {
  return std::ranges::any_of(Held(), &Element::Get_IsOwnAmountFull);
}
