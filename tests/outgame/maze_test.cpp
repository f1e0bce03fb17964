/*
 * Follows the cellar maze from its map into a fight or story and back. The fixture resets the
 * progress and opens the map on a chosen floor; the tests tap rooms, wait for the fight scene and
 * read the data it was started with. The way home is replayed by passing the fight's return data
 * to Enter, after onCleared when the fight counts as won. The last test covers the weekly guest,
 * which has a window of its own.
 */
#include "Data/Maze/Maze.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2.h"
#include "Scenes/outgame/window/maze/MazeWindows.h"
#include "Scenes/outgame/window/weeklyGuests/WeeklyGuests.h"
#include "outgame/Outgame.h"

namespace {

class Cellar : public Outgame {
 protected:
  void TearDown() override {
    // The selected season is kept in a static and outlives the scene, so it would carry over into
    // the next test.
    outgame_ui_view_mainStory::_cache_seasonSelected.reset();
    Outgame::TearDown();
  }

  UserData::MazeStage& PlayBeforeTheFirstRoom() {
    UserData::MazeStage& maze = *Play("late").mazeStage;
    maze.roomClearDic = {};
    maze.lastClearedFloor.reset();
    // The clears were removed behind the stage's back, so what is derived from them has to be
    // worked out again.
    maze.Recalculate_Stats();
    return maze;
  }
  outgame_ui_view_mainStory_s2& OpenMap(const Value& floor = {}) {
    // The story is marked as viewed before the map is opened for that season.
    User::userData->story->Set_Viewed(data::story().Get_element("main_035"));
    outgame::ins->Swap_View(outgame::ViewType::mainStory,
                            outgame_ui_view_mainStory::InitData{outgame_ui_view_mainStory::Season::s2, floor});
    player.StepFrames(2);
    return *ui().view->GetNode().GetBelow<outgame_ui_view_mainStory_s2>();
  }
  // Builds the script path of a room's tile: {1, 1} becomes "board/y1/x1/tile".
  static std::string CellOf(KervoPoint pos) { return Concat("board/y", pos.y, "/x", pos.x, "/tile"); }
  const FightData& AwaitFight() {
    // An EXPECT, because the fatal ASSERT macros of GoogleTest need a function that returns void.
    EXPECT_TRUE(player.StepUntil([] { return fight_manager::ins != nullptr; }));
    return *fight_manager::ins->fightData;
  }
};

TEST_F(Cellar, EveryRoomOfEveryFloorOpensFromTheMapOnceTheWayToItIsCleared) {
  UserData::MazeStage& maze = PlayBeforeTheFirstRoom();
  for (const auto* floor : data::mazeDungeon().list()) {
    // 99 lies beyond the last floor, so the map settles on the furthest one that is open, which
    // must be the floor whose turn it is.
    ASSERT_EQ(OpenMap(99).selectedFloor(), floor->dungeonFloor());
    // The last floor has a door in place of a board of cells.
    const bool isDoor = floor == data::mazeDungeon().list().back();
    // Preorder visits a room before those behind it, so the way to each room has been cleared by
    // the time it is tapped.
    for (const auto* node : floor->GetPreorderWalk()) {
      const data_maze_room_element* room = node->data;
      SCOPED_TRACE(room->name);
      player.Do("tap " + (isDoor ? "rooms/door" : CellOf(room->pos())));
      if (room->IsRoomType(MazeRoomType::Stage_Reward)) {
        EXPECT_EQ(Shown(*ui().selector), "rewardS2");
      } else {
        ASSERT_EQ(Shown(*ui().window), "mazeStage");
        const auto& window = *ui().window->Shown()->Get<outgame_ui_window_mazeStage>();
        EXPECT_EQ(window.stageInfo.room, room);
        EXPECT_TRUE(window.img_guest->GetSprite());
        EXPECT_EQ(window.obj_reward_defence->IsActive(), room->IsRoomType(MazeRoomType::Stage_Defence));
      }
      player.Do("back");
      // Fatal on failure, since the rooms that follow open only through this clear.
      ASSERT_TRUE(maze.Set_FightRoomCleared(room->name));
    }
  }
}

TEST_F(Cellar, BridgesLeadOnFromClearedRoomsOnlyAndDimOnceWalked) {
  UserData::MazeStage& maze = PlayBeforeTheFirstRoom();
  const Node& map = OpenMap().GetNode();
  // Lists the visible bridges as row and name; a tint other than white means that the bridge has
  // been walked.
  const auto planks = [&] {
    std::vector<std::string> shown;
    for (const auto* image : map.GetAllBelow<engine::Image>()) {
      const Node& bridge = *image->GetNode().Parent();
      if (image->GetNode().Name() != "planks") continue;
      shown.push_back(
          Concat(bridge.Parent()->Name(), "/", bridge.Name(), image->GetColor() == engine::kWhite ? "" : " dim"));
    }
    return shown;
  };
  EXPECT_THAT(planks(), testing::IsEmpty());
  player.Do("absent " + CellOf({1, 1}));

  // 0_3_0 and 0_3_1 are neighbours without a door between them.
  for (const char* room : {"0_0_1", "0_1_1", "0_2_1", "0_3_1", "0_2_0", "0_3_0"}) maze.Set_FightRoomCleared(room);
  player.StepFrames(1);
  // Five bridges join two cleared rooms and are dim. The two in between1 lead from 0_1_1 and 0_3_1
  // to rooms not yet cleared, so they stay bright.
  EXPECT_THAT(planks(), testing::UnorderedElementsAre("y1/bridge0 dim", "y1/bridge1 dim", "y1/bridge2 dim",
                                                      "between0/bridge2 dim", "y0/bridge2 dim", "between1/bridge1",
                                                      "between1/bridge3"));
}

TEST_F(Cellar, AWatchSetsOffAsADefenceAndComesBackToItsWindowAndFloor) {
  Play("late").party->Set_HeroList("mazeStage", User::userData->party->Get_HeroList("normal"));
  // Floors count from zero here but from one on screen: 1 is shown as "Cellar, floor 2", and its
  // room at {1, 1} is 1_1_1.
  OpenMap(1);
  player.Do("tap " + CellOf({1, 1}) + "\ntap mazeStage/go");
  const FightData& fight = AwaitFight();
  // A cast to a reference throws if the fight was started with other options, so a wrong kind
  // cannot pass unnoticed.
  const auto& kind = dynamic_cast<const FightData::SubOptions_MazeStage&>(*fight.subOptions);
  EXPECT_EQ(kind.roomID, "1_1_1");
  EXPECT_TRUE(kind.isDefence);
  EXPECT_EQ(fight.monsterLv, data::mazeRoomFight().Get_element("1_1_1")->monsterLv);

  // onCleared is not called here, as after a fight without a win, so the window of the room opens
  // again.
  Enter(Value(fight.returnSceneInfo.initData));
  player.Do("until mazeStage/watch/done\nexpect facts/title \"Cellar, floor 2\"");
}

TEST_F(Cellar, AWinClosesTheWindowAndThatInTheLastRoomLeadsToTheNextFloor) {
  Play("late").party->Set_HeroList("mazeStage", User::userData->party->Get_HeroList("normal"));
  const auto* floor = data::mazeDungeon().list()[1];
  for (const auto& [pos, title] : {std::pair{KervoPoint{1, 1}, "floor 2"}, {floor->endPoint, "floor 3"}}) {
    OpenMap(1);
    player.Do("tap " + CellOf(pos) + "\ntap mazeStage/go");
    // A copy, because onCleared rewrites the return data that Enter then receives.
    FightData::ReturnSceneInfo home = AwaitFight().returnSceneInfo;
    // The win drops the window from the return data. For the room at {1, 1} the map stays on floor
    // 2, while the floor's endPoint moves it on to floor 3.
    home.onCleared(home.initData, true);
    Enter(home.initData);
    player.Do(Concat("until \"Cellar, ", title, "\"\nabsent mazeStage"));
  }
}

TEST_F(Cellar, AMissionIsClearedWhenItsStoryEndsAndItsWindowComesBack) {
  UserData& user = Play("late");
  const auto* mission = data::mazeMission().list().front();
  user.task->Get_element(UserData::Task::Type::maze, mission->name)->progress = 0;
  OpenMap(2);
  player.Do("until missions/dot\ntap facts/missions\ntap served/collect\nuntil ui/skip");
  // The story is still running here; the mission may count only after it has ended, which skipping
  // it also does.
  EXPECT_FALSE(user.mazeStage->Get_MissionIsCleared(mission));
  player.Do(
      "wait 1\ntap ui/skip\ntap warning/yes\nuntil mazeMission/eaten\nabsent served\nexpect facts/title \"Cellar, "
      "floor 3\"");
  EXPECT_TRUE(user.mazeStage->Get_MissionIsCleared(mission));
}

TEST_F(Cellar, TheWeeksGuestIsTriedOnlyOnceThePartySetsOff) {
  UserData& user = Play("late");
  const auto week = user.weeklyBossS2V2->Get_StageInfo();
  // An empty party must be stopped by a toast, before any question is asked.
  user.party->Set_HeroList("weeklyBossS2", {});
  ui().window->Open("weeklyBossS2", outgame_ui_window_weeklyBossS2::InitData{week});
  player.Do("until strength/nobody\ntap weeklyBossS2/go");
  EXPECT_EQ(Toast(), "Bring at least one hero.");

  user.party->Set_HeroList("weeklyBossS2", {user.party->Get_HeroList("normal").front()});
  player.Do("until strength/monsters\ntap weeklyBossS2/go\nuntil warning");
  // The attempt is not used up while the question is open, only once yes has been tapped and the
  // fight starts.
  EXPECT_FALSE(week->isTry);
  player.Do("tap warning/yes");
  const FightData& fight = AwaitFight();
  EXPECT_TRUE(week->isTry);
  EXPECT_EQ(fight.monsterLv, user.weeklyBossS2V2->GetTargetStageMonsterLv());
  EXPECT_EQ(dynamic_cast<const FightData::SubOptions_WeeklyBossS2&>(*fight.subOptions).tryStageInfo, week);
}

}  // namespace
