/*
 * Shows a maze room's treasure and the extra reward of the boost package, and hands out the
 * treasure. Initialize keeps the room it was opened with, and OnChanged redraws everything from
 * the player's maze and ads data whenever either changes. Claiming changes only the maze data and
 * saves. The buttons and "received" marks are derived from the data at each redraw, so no state of
 * their own has to be kept in step.
 */
#include "Scenes/outgame/selector/outgame_ui_selector_rewardS2.h"

#include "App/Server/MainController_autoSave.h"
#include "Data/Maze/Maze.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Shop/Ads.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(outgame_ui_selector_rewardS2, Observer_MultiRefresher_NeedInitialize, pooler_reward, pooler_s2boostReward,
         text_info, rewardReceiveButton, gotoShopButton, buttonListObject, text_allRewardsReceived, obj_rewardReceived,
         obj_boostRewardReceived, OnClickReceiveReward, OnClickGotoShop);

const data_maze_dungeon_element* outgame_ui_selector_rewardS2::InitData::dungeon() const {
  return data::mazeDungeon().Get_element(dungeonUID);
}

void outgame_ui_selector_rewardS2::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  // OnChanged dereferences the room and its reward without asking again, so an opening without
  // either has to end here.
  if (!given || !given->room || !given->room->GetReward()) return On_Esc();

  // Stored before the base is initialized and OnChanged runs, because the redraw reads the room
  // from it.
  initData = *given;
  AppServices::Play_SFX("outgame/sfx_wood_low");
  Observer_MultiRefresher_NeedInitialize::Initialize();
  OnChanged();
}

void outgame_ui_selector_rewardS2::Set_refreshers() {
  // The maze data tells what has been received, the ads data which bonuses are owned; a purchase
  // in the shop thus shows here too.
  refreshers = {&User::userData->mazeStage->OnChanged, &User::userData->ads->OnChanged};
}

void outgame_ui_selector_rewardS2::OnChanged() {
  const UserData::MazeStage& maze = *User::userData->mazeStage;
  const UserData::Ads& ads = *User::userData->ads;
  const bool isCleared = maze.Get_RoomIsCleared(initData.room->name);
  const bool hasBoost = maze.Get_BoostPackageRewardReceived(initData.room->name);
  // One missing bonus out of the four is enough to keep the shop button and its hint visible.
  const bool hasAllBonuses =
      ads.stat_s2_food_price && ads.stat_s2_ether_shard && ads.stat_s2_mining && ads.stat_s2_chest;

  rewardReceiveButton->GetNode().SetActive(!isCleared);
  rewardReceiveButton->interactable = !isCleared;
  gotoShopButton->GetNode().SetActive(!hasAllBonuses);
  text_info->SetActive(!hasAllBonuses);
  obj_rewardReceived->SetActive(isCleared);
  obj_boostRewardReceived->SetActive(hasBoost);
  text_allRewardsReceived->SetActive(isCleared && hasBoost);
  // The button row goes only when both rewards are in. If the room is cleared but the boost reward
  // is still out, the row stays and just the receive button is hidden.
  buttonListObject->SetActive(!(isCleared && hasBoost));

  const data_maze_room_reward_element& treasure = *initData.room->GetReward();
  pooler_reward.ClearAndPool(ui_rewardElement::Get_uiInitDataList(treasure.GetRewardItem()));
  // A room without a boost reward gives an empty item instead of skipping the call, so that cells
  // of an earlier room are cleared away.
  pooler_s2boostReward.ClearAndPool(
      ui_rewardElement::Get_uiInitDataList(treasure.GetBoostPackageRewardItem().value_or(RewardItem_Dynamic())));
}

void outgame_ui_selector_rewardS2::OnClickReceiveReward() {
  UserData::MazeStage& maze = *User::userData->mazeStage;
  // Asked again at the click, so a second tap that comes before the button disappears does not
  // claim twice.
  if (maze.Get_RoomIsCleared(initData.room->name)) return;

  const std::optional<RewardResult> result = maze.Set_FightRoomCleared(initData.room->name);
  // Saved before the reward is shown, and also when there is no result to show.
  MainController_autoSave::TrySave_LocalAndSever();
  if (result) outgame::ins->ShowReward(*result);
}

void outgame_ui_selector_rewardS2::OnClickGotoShop() {
  outgame::Ui().window->Open("shop", "ads");
  On_Esc();
}
