#pragma once

#include <functional>

#include "Data/Progress/Quest.h"
#include "User/Progress/StatusElement.h"
#include "User/Progress/Task.h"

// The main quests, one after another in table order.
class UserData::MainQuest : public Child {
 public:
  static void Describe(engine::Class<MainQuest>& c);

  bool Get_IsCompleted(const data_mainQuest_element* questData) const;
  // None when all are completed.
  const data_mainQuest_element* Get_CurrentMainQuest() const;
  bool Get_CurrentMainQuest_IsDone() const;
  std::optional<RewardResult> Set_Clear(const data_mainQuest_element* questData);

  // Whether the current main quest or a running sub quest still waits for a counter that passes the test.
  bool Get_IsAnyQuestWaitingFor(Task::Type type, const std::function<bool(std::string_view name)>& matches) const;

  std::vector<std::string> clearedList;
  Refresher OnChanged;
};

namespace user_element {

enum class SubQuestStatus { done, doing, locked, cleared };

class SubQuest : public StatusElement<data_subQuest_element, SubQuestStatus> {
 public:
  static void Describe(engine::Class<SubQuest>& c);

  bool Get_isUnlock() const;
  bool Get_isDone() const;
  std::optional<RewardResult> Set_Clear();

  bool cleared = false;

 private:
  Status Compute_Status() const override;
};

class RepeatQuest : public StepElement<data_repeatQuest_element> {
 public:
  static void Describe(engine::Class<RepeatQuest>& c);

 private:
  const RewardLadder& Ladder() const override { return *myData; }
  int Counted() const override;
};

}  // namespace user_element

// Quests on the side, which may wait for one another.
class UserData::SubQuest : public Dic<data_subQuest_element, user_element::SubQuest> {
 public:
  using Rows = std::vector<const data_subQuest_element*>;

  static void Describe(engine::Class<SubQuest>& c);

  void Update_Status_All();
  void Update_Status_byTask(std::string_view task);
  void Update_Status_bySubQuest(const data_subQuest_element* subQuest);

  bool Get_AnyElement_IsDone();
  // Those with a reward waiting, then those that run.
  Rows Get_VisibleQuestList();
  Rows Get_DoingQuestList();
};

// Quests that pay again at every further step of their counter.
class UserData::RepeatQuest : public Dic<data_repeatQuest_element, user_element::RepeatQuest> {
 public:
  using Rows = std::vector<const data_repeatQuest_element*>;

  static void Describe(engine::Class<RepeatQuest>& c);

  void Update_Status_All();
  void Update_Status_byTask(std::string_view task);

  bool Get_AnyElement_IsDone() { return Get_DoneElementCount() > 0; }
  int Get_DoneElementCount();
  Rows Get_VisibleQuestList();
  Rows Get_DoingQuestList();
};
