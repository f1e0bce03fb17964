/*
 * Answers questions about a collection row from its nested tables, which go from level to option
 * index to stat code. The option queries share OptionAt, which gives null for a missing level or
 * option, so a gap in the data ends as false, an empty string or -1. Get_StatInfo builds on this
 * to put the numbers of one level, and the gain of the next, into a localized text. The container
 * adds filtering by box and passes on the refund rate from the global constants.
 */
#include "Data/Economy/Collection.h"

#include <charconv>
#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Text/VariableText.h"

using namespace data::lookups;

RECORD_KEYS(data_collection_element::LvInfo, needAmount, cpIncreaseAmount, cpIncreaseTarget, statInfo)
ROW_KEYS(data_collection_element, boxName, rank, needCurrencyAmount, useUnknown, unlockInfo, lvInfo)
RECORD_KEYS(data_collection_container::RankInfo, percentage)
RECORD_KEYS(data_collection_container, rankInfo)

namespace {

const data_collection_element::Option* OptionAt(const data_collection_element& row, int lv, int optionIndex) {
  const auto* level = row.Get_LvInfo(lv);
  return level ? level->statInfo.Find(optionIndex) : nullptr;
}

// The number as the designer wrote it: 0.1, not 0.100000001.
double AsWritten(float number) {
  // Seven significant digits are printed and read back as a double: the float 0.1 prints as
  // 1.000000e-01 and returns as the double nearest 0.1. If nothing could be read, the plain
  // conversion would stand.
  char text[32];
  const char* end = std::to_chars(text, std::end(text), number, std::chars_format::scientific, 6).ptr;
  double written = number;
  std::from_chars(text, end, written);
  return written;
}

}  // namespace

const engine::Sprite* data_collection_element::icon() const { return Icon("collection.element.", name); }
std::string data_collection_element::ToString_name() const { return Text("collection", name); }
// Level 1 decides, so an option that is first listed at a later level does not count as existing.
bool data_collection_element::IsExistOption(int index) const { return OptionAt(*this, 1, index) != nullptr; }

std::string data_collection_element::Get_StatName(int optionIndex, int statIndex) const {
  const Option* option = OptionAt(*this, 1, optionIndex);
  // The index is a position within the option at level 1, and must be checked before std::next
  // steps that far.
  if (!option || statIndex < 0 || statIndex >= std::ssize(*option)) return {};
  return std::next(option->begin(), statIndex)->first;
}

std::string data_collection_element::Get_ValueString(std::string_view str) {
  const size_t open = str.find('{'), close = str.find('}');
  // Without an opening brace, open is npos and lies above any close, so the second test covers
  // that case too. "+{atk}%" gives "{atk}".
  if (close == std::string_view::npos || close < open) return {};
  return std::string(str.substr(open, close - open + 1));
}

std::string data_collection_element::Get_StatInfo(int optionIndex, int level, bool isNextText,
                                                  std::string_view valueFormat) const {
  // Levels start at 1, so level 0 shows the numbers of level 1. Its next level is also 1, the
  // values are equal, and no gain is shown.
  const Option* option = OptionAt(*this, level == 0 ? 1 : level, optionIndex);
  if (!option) return {};
  const Option* nextOption = isNextText ? OptionAt(*this, level + 1, optionIndex) : nullptr;

  NamedArguments numbers;
  for (const auto& [code, value] : *option) {
    // The sign is dropped here, so -0.1 reads as 0.1 and the text itself has to say which way it
    // goes.
    VariableText number{.defaultAddValueFormat = " <color=green>({0})</color>",
                        .value = std::abs(AsWritten(value)),
                        .valueFormat = std::string(valueFormat)};
    const float* next = nextOption ? nextOption->Find(code) : nullptr;
    // From 0.1 to 0.15 the doubles differ by slightly less than 0.05, and the outer AsWritten
    // rounds that back to 0.05. A fall of the same size shows the same number.
    if (next && *next != value)
      number.addValue = AsWritten(static_cast<float>(std::abs(AsWritten(*next) - AsWritten(value))));
    numbers.emplace_back(code, number);
  }
  return Extensions_String::FormatDic(Text("collection_statInfo", engine::Concat(name, ".", optionIndex)), numbers);
}

int data_collection_element::Get_OptionUnlockedLv(int optionIndex) const {
  // The level count serves as the last level, so levels must run from 1 without gaps. An option
  // listed with only zeros is still locked: values of 0, 0 and 0.05 give level 3.
  for (int lv = 1; lv <= Get_MaxLv(); ++lv) {
    const Option* option = OptionAt(*this, lv, optionIndex);
    if (!option) continue;
    for (const auto& [code, value] : *option) {
      if (value != 0) return lv;
    }
  }
  return -1;
}

float data_collection_element::Get_IncreaseCombatPower(int lv, std::string_view heroName) const {
  const LvInfo* level = Get_LvInfo(lv);
  // A level that does not exist, or one meant for another hero, adds nothing.
  const bool applies = level && (level->cpIncreaseTarget == "all" || level->cpIncreaseTarget == heroName);
  return applies ? level->cpIncreaseAmount : 0;
}

const engine::Sprite* data_collection_container::Get_Icon_CollectionBox(std::string_view boxName) {
  return Icon("collection.box.", boxName);
}

data_collection_container::List data_collection_container::Get_CollectionList(std::string_view boxName) const {
  return Where(list(), [&](const Row* row) { return row->boxName == boxName; });
}

float data_collection_container::Get_RefundRate() { return data::global().collection_refundRate; }
