/*
 * Enters fights from their windows in the town and checks tickets, levels and rewards on both
 * sides of the fight. Visit prepares a party and opens the window, a script presses the button,
 * and Arrive waits for the fight. Its outcome is not played but handed to
 * OnRefereeJudgedPlayerWin, after which the test goes back to town and reads the user data and the
 * window. Arrive has to come before anything that uses fight_manager::ins.
 */
#include "Data/Economy/Global.h"
#include "Data/Economy/MiningLv.h"
#include "Data/Language/Language.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/outgame/window/miningStage/outgame_ui_window_miningStage.h"
#include "User/Growth/MiningLv.h"
#include "User/Stages/OneTimeStage.h"
#include "outgame/Outgame.h"

class Dungeons : public Outgame {
 protected:
  // Copies the normal heroes into the party that the window fights with, before the window opens.
  // That party is looked up by the window's name unless another is given, as for a stage that
  // keeps its party under its own code.
  UserData& Visit(const char* window, const Value& value = {}, std::string_view party = {}) {
    UserData& user = Play("day30");
    user.party->Set_HeroList(std::string(party.empty() ? window : party), user.party->Get_HeroList("normal"));
    ui().window->Open(window, value);
    player.Do("wait 0.4");
    return user;
  }

  static auto& Tickets() { return User::userData->currency->Get_element("normal_timeSkip")->number; }

  // Skipping asks for confirmation, so the warning gets time to open before it is answered.
  void SkipStory() { player.Do("until talkbox\ntap ui/skip\nwait 0.4\ntap warning/yes"); }

  // The manager can exist before play begins, so both are waited for. It throws instead of
  // recording a failure, because the callers go on to use the returned fight.
  fight_manager& Arrive() {
    if (!player.StepUntil([] { return fight_manager::ins && fight_manager::ins->IsPlaying(); }))
      throw std::runtime_error("No fight began");
    player.Do("wait 0.5");
    return *fight_manager::ins;
  }

  void Leave() {
    fight_manager::ins->OnFloorClear_BackToTownButtonClick();
    // The manager vanishes before the scene change is over; only when both are done can the town's
    // screens be used again.
    EXPECT_TRUE(player.StepUntil([] { return !fight_manager::ins && !Main::ins()->isSceneChanging(); }));
  }
};

TEST_F(Dungeons, TheStockpotPaysForTheLevelReached) {
  UserData& user = Visit("dailyStage");
  player.Do("tap window/dailyStage/go");
  SkipStory();
  fight_manager& fight = Arrive();
  // The boss loses exactly the health that level 400 asks for, and the fight is then judged lost.
  // The level comes from the damage done, so a defeat still earns the reward.
  fight.actors->Get_firstBoss()->DecrementHealth(data::dailyStage().Get_LvInfo(400).targetHP, {});
  fight.OnRefereeJudgedPlayerWin(false);
  EXPECT_EQ(static_cast<int>(user.dailyStage->clearedLvPecentage), 400);
  EXPECT_GT(user.dailyStage->Get_clearedReward(user.Get_current_dateIndex()), 0);
  fight.OnFloorClear_BackToTownButtonClick();
  SkipStory();
  player.Do("until window/dailyStage/today/amount");
}

TEST_F(Dungeons, AResetActsOnlyOnTheDayThatItWasAskedFor) {
  UserData& user = Visit("dailyStage");
  const auto earn = [&] { user.dailyStage->Set_Reward(3.7f, user.Get_current_dateIndex()); };
  Tickets() = 10;
  earn();
  // The question is opened on one day and answered on the next, so the reset is refused and all 10
  // tickets stay.
  player.Do("tap reset\nwait 0.4\nclock +1d\nwait 0.2\ntap warning/yes");
  EXPECT_EQ(Toast(), data_language::Get_element("toast", "dailyStage_reset_failed_dateIndexChanged"));
  EXPECT_EQ(Tickets(), 10);

  // Earned again, because a reward is stored with its day and the clock has moved on by one.
  earn();
  player.Do("tap reset\nwait 0.4\ntap warning/yes\nuntil today/nothing 1\nexpect reset/Disabled/time \"Resets in*\"");
  EXPECT_EQ(Tickets(), 10 - data::global().dailyStage_timeSkip_needTimeSkip);
}

TEST_F(Dungeons, TheGuestComesBackOneLevelStronger) {
  UserData& user = Visit("dailyBossS1");
  for (auto* card : user.collection->All()) card->popupViewed = true;  // news of an heirloom would keep the window shut
  const int level = user.dailyBossS1->Get_CurrentStageLv();
  player.Do("tap window/dailyBossS1/go");
  fight_manager& fight = Arrive();
  // For level 3 this gives monsters of level 220.
  EXPECT_EQ(fight.fightData->monsterLv, 190 + 10 * level);
  fight.OnRefereeJudgedPlayerWin(true);
  Leave();
  EXPECT_EQ(user.dailyBossS1->Get_CurrentStageLv(), level + 1);
  // The label counts from one while the stored level counts from zero: a win at level 0 stores 1
  // and shows Lv.2.
  player.Do(Concat("expect window/dailyBossS1/level \"Lv.", level + 2, "\"\nuntil trying/taken 1"));

  user.task->Add_Progress(UserData::Task::Type::dailyBossS1, "lv", data_dailyBossS1::Get_maxStageLevel());
  // The progress was added through the tasks, so the window is told to read it again.
  user.dailyBossS1->OnChanged.Invoke();
  // With every level beaten there is nothing left to enter. The thanks can be taken again only on
  // the next day, and only once.
  player.Do(
      "until thanks/Disabled 1\nabsent window/dailyBossS1/go\nclock +1d\nwait 0.4\ntap thanks\nuntil thanks/Disabled");
  EXPECT_FALSE(user.dailyBossS1->Get_TryRewardEnabled(user.Get_current_dateIndex()));
}

TEST_F(Dungeons, TheMineTakesFuelThenTicketsAndAWinLeadsDeeper) {
  UserData& user = Visit("miningStage");
  const int floor = user.miningStage->Get_latestFloor();
  // One dig uses up the fuel, so the fight after it has to be paid with tickets.
  user.miningStage->fuel = 1;
  Tickets() = 10;
  player.Do("tap search/dig");
  // Asserted, since there must be a popup for Next to dismiss.
  ASSERT_TRUE(player.StepUntil([] { return ui().popup->HasAnyData(); }));
  EXPECT_EQ(user.miningStage->fuel, 0);
  ui().popup->Next();

  player.Do("tap goByTickets\nwait 0.4\ntap warning/yes");
  Arrive().OnRefereeJudgedPlayerWin(true);
  // Checked while still in the fight: the tickets go on entering, not on returning.
  EXPECT_EQ(Tickets(), 10 - data::global().miningStage_fuel_refill_needTimeSkip);
  Leave();
  EXPECT_EQ(user.miningStage->clearedFloor, floor);
  EXPECT_EQ(ui().window->Shown()->Get<outgame_ui_window_miningStage>()->selectedFloor, floor + 1);
}

TEST_F(Dungeons, TheMineSavesForTheCheapestSeasoningAndLeadsToIt) {
  UserData& user = Visit("miningStage");
  user.miningLv->Get_element("miningLv.shield")->lv = 1;
  user.bigCurrency->Get_element("normal_mining")->number = 10;
  // The balance was set directly, so the window needs this call to show 10 on its bar.
  user.miningStage->OnChanged.Invoke();
  const double price = data::miningLv().Get_element("miningLv.shield")->Get_UpgradePrice(1)->second;
  player.Do(Concat("wait 0.1\nexpect wish/bar \"10 / ", price, "\"\ntap wish\nuntil window/upgrade/pages/miningLv"));
}

TEST_F(Dungeons, TheLongTableIsWonBetweenItsStoriesAlsoByASmallParty) {
  const auto* stage = data::oneTimeStage().Get_element("s1");
  UserData& user = Visit("oneTimeStage", stage, stage->Get_FullCode());
  user.task->Add_Progress(UserData::Task::Type::stage, "10-8", 1);
  // Cuts the party that Visit filled down to one hero, which is why the button asks for
  // confirmation.
  user.party->Set_HeroList(stage->Get_FullCode(), {user.party->Get_HeroList("normal").front()});
  player.Do("tap window/oneTimeStage/go\nwait 0.4\ntap warning/yes");
  SkipStory();
  fight_manager& fight = Arrive();
  fight.OnRefereeJudgedPlayerWin(true);
  EXPECT_TRUE(user.oneTimeStage->Get_element(stage)->cleared);
  fight.OnFloorClear_BackToTownButtonClick();
  // A stage can have several stories after its fight, and each has to be skipped by itself.
  for (size_t i = 0; i < stage->stories_afterFight().size(); ++i) SkipStory();
  player.Do("until home/story");
}
