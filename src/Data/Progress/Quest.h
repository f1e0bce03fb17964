#pragma once

#include "Data/DataContainer.h"
#include "Data/Progress/RewardLadder.h"

// A step of the main chain, which runs in the order of the table.
class data_mainQuest_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_mainQuest_element>& c);

  std::string ToString_title() const;
  std::string ToString_info() const;

  std::string needTask;
  RewardItem_FromJson rewardItem;
  int contentsLv = 0;  // how far the player has come with this step
};

class data_subQuest_element : public DataElement_Json, public UnlockCondition {
 public:
  static void Describe(engine::Class<data_subQuest_element>& c);

  const data_subQuest_element* Get_unlockSubQuest() const;
  std::string ToString_title() const;

  std::string unlockSubQuest;  // must be done first
  std::string needTask;
  int needProgress = 0;
  RewardItem_FromJson rewardItem;
};

class data_repeatQuest_element : public DataElement_Json, public RewardLadder {
 public:
  static void Describe(engine::Class<data_repeatQuest_element>& c);

  std::string Get_Link(std::string_view languageCode) const { return {}; }  // we have no social pages
  std::string ToString_title() const;

  std::string needTask;
  bool linkSocialA = false, linkSocialB = false;
};

class data_mainQuest_container : public DataContainer_Json<data_mainQuest_element> {};
class data_subQuest_container : public DataContainer_Json<data_subQuest_element> {};
class data_repeatQuest_container : public DataContainer_Json<data_repeatQuest_element> {};

// The achievements of the stores, by code. No table holds any yet.
struct data_socialAchievement {
  static void Describe(engine::Class<data_socialAchievement>& c);

  struct Element {
    static void Describe(engine::Class<Element>& c);

    int unlockProgress = 0;
    std::string storeA, storeB;
  };

  engine::OrderedMap<std::string, std::vector<Element>> dic;
};
