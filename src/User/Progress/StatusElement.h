#pragma once

#include "Data/Progress/RewardLadder.h"
#include "User/Part.h"

namespace user_element {

// An element whose status follows from task counters. The status is worked out on first demand and again when the
// task hub says so; OnChanged fires only when it differs.
template <class Row, class StatusEnum>
class StatusElement : public UserData::DicElement<Row> {
 public:
  using Status = StatusEnum;

  Status Get_Status() {
    if (!status_cache) Update_Status();
    return *status_cache;
  }
  void Update_Status() {
    const Status status = Compute_Status();
    if (status_cache == status) return;
    status_cache = status;
    this->OnChanged.Invoke();
  }

 private:
  virtual Status Compute_Status() const = 0;

  std::optional<Status> status_cache;
};

enum class StepStatus { done, doing, cleared };

// Of something that pays at every step of its row's ladder.
template <class Row>
class StepElement : public StatusElement<Row, StepStatus> {
 public:
  bool Get_isDone() const {
    const auto remaining = Ladder().Get_remainingProgress(currentLv, Counted());
    return remaining && *remaining < 1;
  }

  std::optional<RewardResult> Set_Reward() {
    if (this->Get_Status() != StepStatus::done) return {};
    const auto reward = Ladder().Get_reward(currentLv);
    ++currentLv;
    this->Update_Status();
    auto result = reward ? this->root->Set_Reward(*reward) : std::nullopt;
    this->OnChanged.Invoke();
    return result;
  }

  int currentLv = 0;  // steps paid
  bool cleared = false;

 private:
  virtual const RewardLadder& Ladder() const = 0;
  virtual int Counted() const = 0;

  StepStatus Compute_Status() const override {
    if (cleared || Ladder().Get_isClearedOrOutOfIndex(currentLv)) return StepStatus::cleared;
    return Get_isDone() ? StepStatus::done : StepStatus::doing;
  }
};

}  // namespace user_element
