#pragma once

#include "Data/DataContainer.h"

// When a feature opens, or the "hero.", "currency." or "food." of that code.
class data_unlockInfo_element : public DataElement_Json, public UnlockCondition {
 public:
  static void Describe(engine::Class<data_unlockInfo_element>& c);
};

class data_unlockInfo_container : public DataContainer_Json<data_unlockInfo_element> {
 public:
  // A code without a row is logged, and open from the start.
  const UnlockCondition& ConditionOf(std::string_view code) const;
};

// When a tutorial becomes due.
class data_tutorial_element : public DataElement_Json, public UnlockCondition {
 public:
  static void Describe(engine::Class<data_tutorial_element>& c);

  std::string ToString_title() const;
};

class data_tutorial_container : public DataContainer_Json<data_tutorial_element> {};
