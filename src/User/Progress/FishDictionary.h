#pragma once

#include "Data/Economy/Fish.h"
#include "User/Progress/StatusElement.h"

namespace user_element {

class FishPage : public StatusElement<data_fish_element, StepStatus> {
 public:
  static void Describe(engine::Class<FishPage>& c);

  bool Get_isDone() const;
  bool Get_isUnlock() const { return Get_currentTotalNum() != 0; }
  int Get_currentTotalNum() const;
  // Catches from the beginning: up to the end of this step (0 once cleared), and of the one before.
  int Get_totalNeedProgress() const;
  int Get_totalDoneProgress() const;
  // Catches within this step: asked for, and made.
  int Get_currentNeedProgress() const { return Get_totalNeedProgress() - Get_totalDoneProgress(); }
  int Get_currentProgress() const { return Get_currentTotalNum() - Get_totalDoneProgress(); }
  int Get_rewardCurrencyNum() const;
  std::optional<RewardResult> Set_Reward();

  int currentLv = 0;  // steps paid
  bool cleared = false;

 private:
  Status Compute_Status() const override;
};

}  // namespace user_element

// A page for every fish, which pays at each step of its catches.
class UserData::FishDictionary : public Dic<data_fish_element, user_element::FishPage> {
 public:
  static void Describe(engine::Class<FishDictionary>& c);

  void Update_Status_byTask(std::string_view task);
  bool Get_AnyElement_IsDone();
  RewardResult Set_RewardAll();
};
