#pragma once

#include "Data/Progress/Unlock.h"
#include "User/Progress/StatusElement.h"

namespace user_element {

enum class TutorialStatus { locked, doing, shown };

class Tutorial : public StatusElement<data_tutorial_element, TutorialStatus> {
 public:
  static void Describe(engine::Class<Tutorial>& c);

  bool Get_isUnlocked() const;
  using StatusElement::Update_Status;
  // Only when this is the counter that the tutorial waits for.
  void Update_Status(std::string_view task);
  void Set_Clear();

  bool shown = false;

 private:
  Status Compute_Status() const override;
};

}  // namespace user_element

// Which tutorials are due and which have been shown.
class UserData::Tutorial : public Dic<data_tutorial_element, user_element::Tutorial> {
 public:
  static void Describe(engine::Class<Tutorial>& c);

  void Update_Status_byTask(std::string_view task);
};
