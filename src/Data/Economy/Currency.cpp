/*
 * Links currency rows to their icons, locks and stages, and gathers the caps of all rows into
 * dictionaries. Whole-number and big currencies are separate tables with separate dictionaries,
 * but both ask UnlockOf for their locks.
 */
#include "Data/Economy/Currency.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Progress/Unlock.h"
#include "Data/Stages/Stage.h"
#include "Data/data.h"

using namespace data::lookups;

ROW_KEYS(data_currency_element, maxValue)
KIND_KEYS(data_currency_element_normal, data_currency_element)
KIND_KEYS(data_currency_element_food, data_currency_element, price, stageCode)
KIND_KEYS(data_currency_element_skin, data_currency_element)
ROW_KEYS(data_bigcurrency_element, maxValue)

namespace {

// Both tables use the prefix "currency.", so a row of each with the same name would share one
// lock. The result must stay a reference, since unlockTask hands out a reference to a string
// inside it.
const UnlockCondition& UnlockOf(const std::string& currency) {
  return data::unlockInfo().ConditionOf("currency." + currency);
}

}  // namespace

// A pure virtual destructor still needs a body, because the destructor of each derived kind calls
// it.
data_currency_element::~data_currency_element() = default;
// The type is part of the key, which keeps the icons of the kinds apart.
const engine::Sprite* data_currency_element::icon() const { return Icon("currency.", type(), ".", name); }
const std::string& data_currency_element::unlockTask() const { return UnlockOf(name).unlockTask; }
int data_currency_element::unlockProgress() const { return UnlockOf(name).unlockProgress; }

const data_stage_element* data_currency_element_food::stage() const { return data::stage().Get_element(stageCode); }

// Built afresh on each call and keyed by row pointer, so a caller that needs it often should keep
// the result.
DataNumPairDic<data_currency_element> data_currency_container::Get_maxDic() const {
  DataNumPairDic<data_currency_element> caps;
  for (const auto* row : list()) caps.Add(row, row->maxValue);
  return caps;
}

const engine::Sprite* data_bigcurrency_element::icon() const { return Icon("currency.big.", name); }
const std::string& data_bigcurrency_element::unlockTask() const { return UnlockOf(name).unlockTask; }
int data_bigcurrency_element::unlockProgress() const { return UnlockOf(name).unlockProgress; }

DataBigNumPairDic<data_bigcurrency_element> data_bigcurrency_container::Get_maxDic() const {
  DataBigNumPairDic<data_bigcurrency_element> caps;
  for (const auto* row : list()) caps.Add(row, row->maxValue);
  return caps;
}
