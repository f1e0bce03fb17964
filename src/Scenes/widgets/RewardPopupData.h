#pragma once

#include <functional>

#include "Data/RewardItem.h"
#include "Scenes/widgets/PopupData.h"

// What the reward popup is opened with: the one popup that every scene may show.
struct outgame_ui_popup_reward_InitData : outgame_ui_popup_IInitData {
  explicit outgame_ui_popup_reward_InitData(RewardResult reward)
      : outgame_ui_popup_IInitData("reward", true), reward(std::move(reward)) {}
  RewardResult reward;
  std::function<void()> OnClose_IfNotOutgame;
};
