/*
 * Supplies the texts of main, sub and repeat quests and the link from a sub quest to the one
 * before it. Each text is looked up by the quest's name within a group for its kind, so renaming a
 * quest also cuts it off from its texts.
 */
#include "Data/Progress/Quest.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

ROW_KEYS(data_mainQuest_element, needTask, rewardItem, contentsLv)
ROW_KEYS(data_subQuest_element, unlockSubQuest, unlockTask, unlockProgress, needTask, needProgress, rewardItem)
ROW_KEYS(data_repeatQuest_element, isRepeatable, needTask, needProgress, rewardCurrency, rewardCurrencyNum, linkSocialA,
         linkSocialB)
RECORD_KEYS(data_socialAchievement::Element, unlockProgress, storeA, storeB)
RECORD_KEYS(data_socialAchievement, dic)

std::string data_mainQuest_element::ToString_title() const { return Text("mainQuest", name); }
std::string data_mainQuest_element::ToString_info() const { return Text("mainQuest_info", name); }

const data_subQuest_element* data_subQuest_element::Get_unlockSubQuest() const {
  // An empty code means that no other quest has to come first, so it gives null without a lookup.
  return unlockSubQuest.empty() ? nullptr : data::subQuest().Get_element(unlockSubQuest);
}

std::string data_subQuest_element::ToString_title() const { return Text("subQuest", name); }
std::string data_repeatQuest_element::ToString_title() const { return Text("repeatQuest", name); }
