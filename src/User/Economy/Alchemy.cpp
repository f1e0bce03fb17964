/*
 * Trades currencies for one alchemy currency and back, each way over its own list of sources. Melt
 * takes a source currency and fills potAmount, not the holding; Making spends the holding at once
 * and gives the target currency as a reward. Both run their Can_ check first and change nothing
 * when it reports an error. The sources are built in initialize from the tables and the owner's
 * currencies, so they belong to that one owner.
 */
#include "User/Economy/Alchemy.h"

#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Amounts.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/SavedRanges.h"

namespace {

using Source = UserData::Alchemy::Source;

// The one currency that waits for its content to open.
constexpr std::string_view kCollectionCurrency = "normal_collection", kCollectionContent = "collection";

// A row whose name matches no currency holding gets no source, so lookups for it give null.
template <class Rows>
std::vector<Source> MakeSources(UserData* root, const Rows& rows) {
  std::vector<Source> sources;
  for (const data_alchemy_element* row : rows) {
    if (auto* holding = root->currency->Get_element(row->name)) sources.emplace_back(root, row, holding);
  }
  return sources;
}

// Matches by row address. The pointer leads into the vector, so it must not be kept once
// InitailizeSource builds the list anew.
const Source* FindSource(const std::vector<Source>& sources, const data_alchemy_element* row) {
  const auto found = std::ranges::find(sources, row, &Source::alchemyData);
  return found == sources.end() ? nullptr : &*found;
}

// Widened before the product: 2,000,000 units at 2,000 each make 4,000,000,000, more than a 32-bit
// int holds.
int64_t Worth(const Source& source, int units) { return int64_t{units} * source.alchemyData->number; }

}  // namespace

bool UserData::Alchemy::CurrencySource::isUnlocked() const {
  return name() != kCollectionCurrency || root->unlockInfo->Get_IsUnlocked(kCollectionContent);
}

std::string UserData::Alchemy::CurrencySource::unlockInfoText() const {
  if (name() != kCollectionCurrency) return {};
  const auto* unlock = data::unlockInfo().Get_element(kCollectionContent);
  return unlock ? Task::Get_Language(unlock->unlockTask) : std::string();
}

// Goes through Set_Reward, whose result Making hands on to its caller.
std::optional<RewardResult> UserData::Alchemy::CurrencySource::Add(int num) const {
  RewardItem_Dynamic reward;
  reward.currencyList.Add(currencyData, num);
  return root->Set_Reward(reward);
}

// A holding above its maximum gives 0, not a negative room.
int UserData::Alchemy::CurrencySource::Get_PossibleMakingNumber() const {
  return std::max(0, currencyData->maxValue - ownAmount());
}

void UserData::Alchemy::Describe(engine::Class<Alchemy>& c) {
  c.Field("potAmount", &Alchemy::potAmount).Range(0, saved::kCount);
  c.Field("potLeftTime", &Alchemy::potLeftTime).Range(0, saved::kCount);
}

// The owner's currency must exist by the time this runs, as the sources look up their holdings in
// it.
void UserData::Alchemy::initialize(UserData* owner) {
  Child::initialize(owner);
  InitailizeSource(owner);
}

void UserData::Alchemy::InitailizeSource(UserData* owner) {
  meltSource = MakeSources(owner, data::alchemy().Get_MeltList());
  makingSource = MakeSources(owner, data::alchemy().Get_MakingList());
}

const Source* UserData::Alchemy::Get_MeltSource(const data_alchemy_element* row) const {
  return FindSource(meltSource, row);
}

const Source* UserData::Alchemy::Get_MakingSource(const data_alchemy_element* row) const {
  return FindSource(makingSource, row);
}

const data_currency_element* UserData::Alchemy::Get_CurrencyData() const {
  return data::currency().Get_element("normal_alchemy");
}

UserData::Currency::Element* UserData::Alchemy::Get_UserCurrency() const {
  return root->currency->Get_element(Get_CurrencyData());
}

std::string_view UserData::Alchemy::Get_ErrorText(ErrorType type) {
  switch (type) {
    case ErrorType::NotEnoughSource: return "alchemy_error_NotEnoughSource";
    case ErrorType::NotEnoughCurrency: return "alchemy_error_NotEnoughCurrency";
    case ErrorType::SourceIsFull: return "alchemy_error_SourceIsFull";
    case ErrorType::CurrencyIsFull: return "alchemy_error_CurrencyIsFull";
    case ErrorType::AlreadyPotFull: return "alchemy_error_AlreadyPotFull";
    default: return "ERROR";
  }
}

int UserData::Alchemy::Get_MaxPotAmount() const { return data::global().alchemy_pot_max; }

double UserData::Alchemy::Get_needTime() const { return data::global().alchemy_pot_needTime; }

// potLeftTime is counted in pot units, not seconds: 10 in the pot, 0.25 there and 2 seconds per
// unit give 9.75 * 2 = 19.5 seconds.
TimeSpan UserData::Alchemy::Get_TotalMeltLeftTime() const {
  return TimeSpan::FromSeconds((potAmount - potLeftTime) * Get_needTime());
}

int UserData::Alchemy::Get_TotalMeltAmount(const Source& source, int number) const {
  return ClampedAmount(Worth(source, number));
}

// What waits in the pot needs room in the currency too, so potAmount is taken off the smaller of
// the two limits. With a pot of 100, currency room 60, 15.5 in the pot and a rate of 10, 44.5 / 10
// gives 4. The room can fall below zero, and Get_CanMeltAmount cuts that off at 0.
int UserData::Alchemy::Get_CanMeltPotAmount(const Source& source) const {
  const int currencyRoom = Get_CurrencyData()->maxValue - Get_UserCurrency()->number;
  const double room = static_cast<double>(std::min(Get_MaxPotAmount(), currencyRoom)) - potAmount;
  return WholeAmount(std::floor(room / source.alchemyData->number));
}

int UserData::Alchemy::Get_CanMeltAmount(const Source& source) const {
  return std::max(0, std::min(Get_CanMeltPotAmount(source), source.ownAmount()));
}

// The first test that fails names the error, so a locked source is reported as locked even when
// the pot is full.
UserData::Alchemy::ErrorType UserData::Alchemy::Can_Melt(const Source& source, int value) const {
  if (!source.isUnlocked()) return ErrorType::SourceLocked;
  // Comes before Get_CanMeltPotAmount, which divides by this number.
  if (source.alchemyData->number == 0) return ErrorType::SourceInvalid;
  if (Get_CanMeltPotAmount(source) < value) return ErrorType::AlreadyPotFull;
  if (!source.Can_Use(value)) return ErrorType::NotEnoughSource;
  if (!Get_UserCurrency()->Can_Add(Worth(source, value) + potAmount)) return ErrorType::CurrencyIsFull;
  return ErrorType::None;
}

UserData::Alchemy::ErrorType UserData::Alchemy::Melt(const Source& source, int value) {
  if (const ErrorType error = Can_Melt(source, value); error != ErrorType::None) return error;
  source.Use(value);
  potAmount += Get_TotalMeltAmount(source, value);
  OnChanged.Invoke();
  return ErrorType::None;
}

int UserData::Alchemy::Get_TotalMakingAmount(const Source& source, int value) const {
  return ClampedAmount(Worth(source, value));
}

int UserData::Alchemy::Get_CanMakingCurrencyAmount(const Source& source) const {
  const int price = source.alchemyData->number;
  // A price of 0 or less makes nothing, which also avoids dividing by zero. 250 held at a price of
  // 100 makes 2.
  return price > 0 ? Get_UserCurrency()->number / price : 0;
}

int UserData::Alchemy::Get_CanMakingAmount(const Source& source) const {
  return std::max(0, std::min(source.Get_PossibleMakingNumber(), Get_CanMakingCurrencyAmount(source)));
}

UserData::Alchemy::ErrorType UserData::Alchemy::Can_Making(const Source& source, int value) const {
  if (!source.isUnlocked()) return ErrorType::SourceLocked;
  if (source.alchemyData->number == 0) return ErrorType::SourceInvalid;
  if (!Get_UserCurrency()->Can_Use(Worth(source, value))) return ErrorType::NotEnoughCurrency;
  if (!source.Can_Add(value)) return ErrorType::SourceIsFull;
  return ErrorType::None;
}

UserData::Alchemy::ErrorType UserData::Alchemy::Making(const Source& source, int value,
                                                       std::optional<RewardResult>& result) {
  // Cleared first, so a refused call does not leave an earlier result behind.
  result.reset();
  if (const ErrorType error = Can_Making(source, value); error != ErrorType::None) return error;
  // Can_Making has tested both the full price and the room for the target, so the price is not
  // taken for goods that do not fit.
  Get_UserCurrency()->Use(Get_TotalMakingAmount(source, value));
  result = source.Add(value);
  root->task->Add_Progress(Task::Type::alchemyMake, source.name(), value);
  return ErrorType::None;
}
