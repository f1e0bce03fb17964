/*
 * Decides which quests are locked, running, ready to pay or finished, from the counters of the
 * task hub. The current main quest is worked out on demand from clearedList, while side and repeat
 * quests cache a status that the hub refreshes through Update_Status_byTask. Clearing a side quest
 * marks it, refreshes the quests that waited for it and then pays. The quest lists are filtered by
 * the cached status.
 */
#include "User/Progress/Quests.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/SavedRanges.h"

namespace {

// Goes through the quests once per wanted status, so the rows are grouped in the order of the
// statuses given: {done, doing} puts a done quest first even if it comes last in the dictionary.
template <class Quests>
typename Quests::Rows RowsIn(Quests& quests, std::initializer_list<typename Quests::Element::Status> statuses) {
  typename Quests::Rows rows;
  for (const auto status : statuses) {
    for (auto* quest : quests.All()) {
      if (quest->Get_Status() == status) rows.push_back(quest->myData);
    }
  }
  return rows;
}

template <class Quests>
int CountDone(Quests& quests) {
  return static_cast<int>(std::ranges::count_if(
      quests.All(), [](auto* quest) { return quest->Get_Status() == Quests::Element::Status::done; }));
}

}  // namespace

void UserData::MainQuest::Describe(engine::Class<MainQuest>& c) { MEMBERS(clearedList); }

bool UserData::MainQuest::Get_IsCompleted(const data_mainQuest_element* questData) const {
  return std::ranges::find(clearedList, questData->name) != clearedList.end();
}

const data_mainQuest_element* UserData::MainQuest::Get_CurrentMainQuest() const {
  const auto& quests = data::mainQuest().list();
  for (size_t i = 0; i < quests.size(); ++i) {
    // Unless the table has changed, both lists are in the same order and nothing needs to be searched.
    const bool isInPlace = i < clearedList.size() && clearedList[i] == quests[i]->name;
    // A mismatch in place does not prove that the quest is open, as its name may stand elsewhere
    // in the list, so the list is searched before deciding. With a and c cleared and a table of a,
    // b, c, the result is b.
    if (!isInPlace && !Get_IsCompleted(quests[i])) return quests[i];
  }
  return nullptr;
}

bool UserData::MainQuest::Get_CurrentMainQuest_IsDone() const {
  const auto* quest = Get_CurrentMainQuest();
  // Without a current quest nothing is done. Otherwise its counter has to reach 1, and an empty
  // code counts as reached.
  return quest && root->task->Get_isCleared(quest->needTask, 1);
}

std::optional<RewardResult> UserData::MainQuest::Set_Clear(const data_mainQuest_element* questData) {
  // Quests can be cleared in table order only. When none is left, a null argument equals the null
  // current quest, and it is the second test that stops it before the row is read.
  if (questData != Get_CurrentMainQuest() || !Get_CurrentMainQuest_IsDone()) return {};
  // Entered before the payment, so whatever the reward sets off already finds the next quest as
  // the current one.
  clearedList.push_back(questData->name);
  auto result = root->Set_Reward(questData->rewardItem);
  OnChanged.Invoke();
  return result;
}

bool UserData::MainQuest::Get_IsAnyQuestWaitingFor(Task::Type type,
                                                   const std::function<bool(std::string_view)>& matches) const {
  const auto waitsForIt = [&](const auto* quest) {
    const auto code = Task::Get_typeCode_ByFullCode(quest->needTask);
    return code && code->type == type && matches(code->name);
  };
  const auto* current = Get_CurrentMainQuest();
  // A current quest whose counter is full waits for its claim and no longer for the counter, so it
  // doesn't count.
  if (current && !Get_CurrentMainQuest_IsDone() && waitsForIt(current)) return true;
  return std::ranges::any_of(root->subQuest->Get_DoingQuestList(), waitsForIt);
}

namespace user_element {

void SubQuest::Describe(engine::Class<SubQuest>& c) { MEMBERS(cleared); }

bool SubQuest::Get_isUnlock() const {
  if (!root->task->Get_isCleared(myData->unlockTask, myData->unlockProgress)) return false;
  const SubQuest* before = root->subQuest->Get_element(myData->Get_unlockSubQuest());
  // Reads the saved flag of the earlier quest, not its cached status. If no earlier quest is
  // found, the counter alone decides.
  return !before || before->cleared;
}

bool SubQuest::Get_isDone() const { return root->task->Get_isCleared(myData->needTask, myData->needProgress); }

SubQuest::Status SubQuest::Compute_Status() const {
  // The saved flag comes first, so a paid quest stays cleared whatever its conditions say now.
  if (cleared) return Status::cleared;
  if (!Get_isUnlock()) return Status::locked;
  return Get_isDone() ? Status::done : Status::doing;
}

std::optional<RewardResult> SubQuest::Set_Clear() {
  if (Get_Status() != Status::done) return {};
  cleared = true;
  Update_Status();
  // Followers depend on the flag just set and not on a counter alone, so without this call they
  // would keep their cached locked status until one of their counters moved.
  root->subQuest->Update_Status_bySubQuest(myData);
  auto result = root->Set_Reward(myData->rewardItem);
  // The status change above has already notified once, before the payment; this tells listeners
  // that the reward has been handled too.
  OnChanged.Invoke();
  return result;
}

void RepeatQuest::Describe(engine::Class<RepeatQuest>& c) {
  c.Field("currentLv", &RepeatQuest::currentLv).Range(0, saved::kCount);
  MEMBERS(cleared);
}

int RepeatQuest::Counted() const {
  const auto* counter = root->task->Get_element(myData->needTask);
  // An empty or malformed code has no counter and counts as 0.
  return counter ? counter->progressInt() : 0;
}

}  // namespace user_element

void UserData::SubQuest::Describe(engine::Class<SubQuest>& c) { MEMBERS(dic); }

void UserData::SubQuest::Update_Status_All() {
  for (Element* quest : All()) quest->Update_Status();
}

void UserData::SubQuest::Update_Status_byTask(std::string_view task) {
  // An empty code would match the rows that leave a task empty, though no counter of theirs has
  // changed.
  if (task.empty()) return;
  for (Element* quest : All()) {
    if (quest->myData->needTask == task || quest->myData->unlockTask == task) quest->Update_Status();
  }
}

void UserData::SubQuest::Update_Status_bySubQuest(const data_subQuest_element* subQuest) {
  for (Element* quest : All()) {
    if (quest->myData->unlockSubQuest == subQuest->name) quest->Update_Status();
  }
}

bool UserData::SubQuest::Get_AnyElement_IsDone() { return CountDone(*this) > 0; }

UserData::SubQuest::Rows UserData::SubQuest::Get_VisibleQuestList() {
  return RowsIn(*this, {Element::Status::done, Element::Status::doing});
}

UserData::SubQuest::Rows UserData::SubQuest::Get_DoingQuestList() { return RowsIn(*this, {Element::Status::doing}); }

void UserData::RepeatQuest::Describe(engine::Class<RepeatQuest>& c) { MEMBERS(dic); }

void UserData::RepeatQuest::Update_Status_All() {
  for (Element* quest : All()) quest->Update_Status();
}

void UserData::RepeatQuest::Update_Status_byTask(std::string_view task) {
  if (task.empty()) return;
  for (Element* quest : All()) {
    if (quest->myData->needTask == task) quest->Update_Status();
  }
}

int UserData::RepeatQuest::Get_DoneElementCount() { return CountDone(*this); }

UserData::RepeatQuest::Rows UserData::RepeatQuest::Get_VisibleQuestList() {
  return RowsIn(*this, {Element::Status::done, Element::Status::doing});
}

UserData::RepeatQuest::Rows UserData::RepeatQuest::Get_DoingQuestList() {
  return RowsIn(*this, {Element::Status::doing});
}
