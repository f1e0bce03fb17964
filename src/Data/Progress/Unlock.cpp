/*
 * Looks up unlock conditions by code and the titles of tutorials.
 */
#include "Data/Progress/Unlock.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

ROW_KEYS(data_unlockInfo_element, unlockTask, unlockProgress)
ROW_KEYS(data_tutorial_element, unlockTask, unlockProgress)

const UnlockCondition& data_unlockInfo_container::ConditionOf(std::string_view code) const {
  // Static, because the method returns a reference that must outlive the call.
  static const UnlockCondition kOpen;
  const UnlockCondition* row = Get_element(code);
  return row ? *row : kOpen;
}

std::string data_tutorial_element::ToString_title() const { return data::lookups::Text("tutorial", name); }
