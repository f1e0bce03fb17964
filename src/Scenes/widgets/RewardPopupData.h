#pragma once

#include <functional>

#include "Data/RewardItem.h"
#include "Data/Rows.h"
#include "Scenes/widgets/PopupData.h"

// What the reward popup is opened with: the one popup that every scene may show.
struct outgame_ui_popup_reward_InitData : outgame_ui_popup_IInitData {
  explicit outgame_ui_popup_reward_InitData(RewardResult reward)
      : outgame_ui_popup_IInitData("reward", true), reward(std::move(reward)) {}
  RewardResult reward;
  HeroList friends;  // who was there and cheers; none: those who are at home
  std::function<void()> OnClose_IfNotOutgame;
};
