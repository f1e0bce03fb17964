#pragma once

#include "Data/Economy/Fish.h"
#include "User/Progress/StatusElement.h"

namespace user_element {

class FishPage : public StepElement<data_fish_element> {
 public:
  static void Describe(engine::Class<FishPage>& c);

  bool Get_isUnlock() const { return Get_currentTotalNum() != 0; }
  int Get_currentTotalNum() const;
  // Catches from the beginning: up to the end of this step (0 once cleared), and of the one before.
  int Get_totalNeedProgress() const;
  int Get_totalDoneProgress() const;
  // Catches within this step: asked for, and made.
  int Get_currentNeedProgress() const { return Get_totalNeedProgress() - Get_totalDoneProgress(); }
  int Get_currentProgress() const { return Get_currentTotalNum() - Get_totalDoneProgress(); }
  int Get_rewardCurrencyNum() const;

 private:
  const RewardLadder& Ladder() const override { return myData->rankInfo(); }
  int Counted() const override { return Get_currentTotalNum(); }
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
