/*
 * Turns the catch counters of the task hub into pages that pay at the steps of a ladder. The hub
 * hands over a full code, Update_Status_byTask finds the page by the fish name behind the prefix
 * and refreshes its cached status. Claiming reads that cache, so a raised counter has to pass
 * through here before its step can be paid.
 */
#include "User/Progress/FishDictionary.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"

namespace user_element {

void FishPage::Describe(engine::Class<FishPage>& c) {
  c.Field("currentLv", &FishPage::currentLv).Range(0, saved::kCount);
  MEMBERS(cleared);
}

int FishPage::Get_currentTotalNum() const {
  return root->task->Get_element(UserData::Task::Type::fish, myData->name)->progressInt();
}

int FishPage::Get_totalNeedProgress() const { return myData->rankInfo().Get_totalNeedProgress(currentLv).value_or(0); }

int FishPage::Get_totalDoneProgress() const {
  return myData->rankInfo().Get_totalNeedProgress(currentLv - 1).value_or(0);
}

int FishPage::Get_rewardCurrencyNum() const {
  const auto& amounts = myData->rankInfo().rewardCurrencyNum;
  // Levels beyond the list keep its last amount: with amounts 10 and 20, level 0 gives 10 and
  // level 5 gives 20.
  return amounts.empty() ? 0 : amounts[std::min<size_t>(currentLv, amounts.size() - 1)];
}

}  // namespace user_element

void UserData::FishDictionary::Describe(engine::Class<FishDictionary>& c) { MEMBERS(dic); }

void UserData::FishDictionary::Update_Status_byTask(std::string_view task) {
  constexpr std::string_view kPrefix = "fish.";
  if (!task.starts_with(kPrefix)) return;
  if (Element* page = Get_element(data::fish().Find(task.substr(kPrefix.size())))) page->Update_Status();
}

bool UserData::FishDictionary::Get_AnyElement_IsDone() {
  return std::ranges::any_of(All(), [](Element* page) { return page->Get_Status() == Element::Status::done; });
}

RewardResult UserData::FishDictionary::Set_RewardAll() {
  RewardResult total;
  // One pass pays a page one step at most. A page whose catches cover three steps is still done
  // after the first pass, so the passes repeat until none is.
  while (Get_AnyElement_IsDone()) {
    for (Element* page : All()) {
      if (const auto result = page->Set_Reward()) total += *result;
    }
  }
  return total;
}
