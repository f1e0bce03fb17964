#pragma once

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

// Of something that pays again at every further step of a counter.
enum class StepStatus { done, doing, cleared };

}  // namespace user_element
