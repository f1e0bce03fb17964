#pragma once

#include "Data/DataContainer.h"

// A fight that is won once.
class data_oneTimeStage_element : public DataElement_Json, public UnlockCondition, public FightStories {
 public:
  static void Describe(engine::Class<data_oneTimeStage_element>& c);

  std::string ToString_name() const;
  std::string Get_FullCode() const { return "oneTimeStage_" + name; }  // its floor style, not its task
  const data_floorstyle_element* Get_floorStyle() const;

  int monsterLv = 0;
};

class data_oneTimeStage_container : public DataContainer_Json<data_oneTimeStage_element> {};
