// Quests, promotion panels and the search of a floor.

#include "Data/Tables.h"
#include "Engine/Ui/Control.h"
#include "Scenes/outgame/advertise/outgame_ui_advertise.h"
#include "Scenes/outgame/hud/outgame_ui_mission.h"
#include "Scenes/outgame/hud/outgame_ui_top.h"
#include "Utilities/Text/BigNumToString.h"
#include "outgame/Outgame.h"

namespace {

// Brings a player to town and gives short ways to the gems and the promotion panels. Gems reads
// the current number at each call, so a test has to keep the old one itself to see what was paid.
class Errands : public Outgame {
 protected:
  static int Gems() { return User::userData->currency->Get_element("normal_gem")->number; }
  static auto& Panels() { return static_cast<outgame_ui_advertise&>(*ui().advertise); }

  // Popups would lie over the panels, so they are all closed first. The few frames after that give
  // a panel time to appear.
  void Arrive() {
    Enter();
    player.Do("wait 0.3");
    while (ui().popup->HasAnyData()) ui().popup->Next();
    player.StepFrames(4);
  }
};

TEST_F(Errands, TheMainQuestPaysOnceAndTheNextOneTakesItsPlace) {
  UserData& user = Play("first_floor");
  // With nothing collected the first quest is up again, and this save has already fulfilled it.
  user.mainQuest->clearedList.clear();
  const int gems = Gems();
  player.Do(
      "tap box/mainQuest\nwait 0.5\nexpect slip/task \"*(Done)\"\ntap slip/collect\nuntil popup/reward\nwait 1\nback");
  // The next quest is not done yet, so its collect button must neither pay nor open a popup. The
  // gems are up by the 20 of the first quest only.
  player.Do("wait 0.5\nexpect slip/title \"Make It Crunch\"\nabsent buttons/mainQuest/dot\ntap slip/collect\nwait 0.1");
  EXPECT_EQ(Gems(), gems + 20);
  EXPECT_FALSE(ui().popup->HasAnyData());

  // When all quests are collected, both the list and the box have to cope with there being no next
  // one.
  for (const auto* quest : data::mainQuest().list()) user.mainQuest->clearedList.push_back(quest->name);
  user.mainQuest->OnChanged.Invoke();
  player.Do("until mainQuest/none\nback\nuntil box/none\nabsent box/mainQuest");
}

TEST_F(Errands, TheBoxListsFourFavoursAndTheRailAllWithThePaidOneGone) {
  UserData& user = Play("late");
  // All favours are made collectable again and their status is worked out anew. There must be more
  // than four of them, or the limit of the box would not show.
  for (auto* favour : user.subQuest->All()) favour->cleared = false;
  user.subQuest->Update_Status_All();
  const auto favours = user.subQuest->Get_VisibleQuestList();
  ASSERT_GT(favours.size(), 4u);
  player.StepFrames(2);
  EXPECT_EQ(ui().mission->GetAllBelow<outgame_ui_mission_subQuestElement>().size(), 4u);

  player.Do("tap box/favours\nwait 0.6\ntap favour/collect\nuntil popup/reward");
  // The list was fetched before the payment, so its first entry is still the favour that was paid.
  // The list fetched afterwards has to begin with another one.
  EXPECT_TRUE(user.subQuest->Get_element(favours[0])->cleared);
  player.Do("wait 1\nback\nwait 0.5\nexpect favour/title \"" +
            user.subQuest->Get_VisibleQuestList()[0]->ToString_title() + "\"");
}

TEST_F(Errands, AHabitCountsFromItsLastLevel) {
  UserData& user = Play("first_floor");
  user.task->Add_Progress(UserData::Task::Type::custom, "explore", 45);  // the levels take 20, then 80 more
  // Level 1 uses up 20 of the 45, and level 2 starts with the other 25 of its 80. That is not
  // enough to collect, so the box no longer shows the habits.
  player.Do(
      "tap box/habits\nwait 0.6\nexpect habit/progress \"*45/20\"\ntap habit/collect\nuntil popup/reward\nwait "
      "1\nback");
  player.Do("wait 0.5\nexpect habit/title \"*Lv.2\"\nexpect habit/progress \"*25/80\"\nback\nabsent box/habits");
}

TEST_F(Errands, TheDailyRewardComesOnceADayAndTheAdviceToSaveOnceForALinkedAccount) {
  UserData& user = SignIn("day30");
  // A tutorial that is still due would get in the way of the panels.
  for (auto* tutorial : user.tutorial->All()) tutorial->Set_Clear();
  QuickStart::Prompt("all");
  User::userAuth->socialType = SocialType::ANONYMOUS;
  user.dailyReward->rewardedDateIndex = 0;
  // The day lies two past the full length of the list, so the count has to start over: n + 2 gives
  // index 2, which is the third reward.
  user.dailyReward->Dday = std::ssize(data::dailyReward().gemReward) + 2;
  Arrive();
  const int gems = Gems();
  // A key pressed as soon as the panel appears must not close it, or the reward could be missed.
  player.Do("back");
  EXPECT_EQ(Shown(Panels()), "dailyReward") << "a hasty key";
  player.Do("wait 1\nuntil day:2/done\nabsent day:3/done\nuntil day:3/today\nback");
  EXPECT_EQ(Gems(), gems + data::dailyReward().gemReward[2]);
  EXPECT_FALSE(Panels().isSearchAndPlaying()) << "a guest gets no advice";

  // Today's reward is already taken, so the linked account comes straight to the advice. Closing
  // that must also release the blocker that holds back input.
  User::userAuth->socialType = SocialType::CHANNEL;
  Arrive();
  EXPECT_EQ(Shown(Panels()), "saveData");
  player.Do("back");
  EXPECT_EQ(Shown(Panels()), "");
  EXPECT_FALSE(Panels().obj_inputBlocker->IsActive());

  // On the next day the reward is due again, but the advice has been given and must not return.
  player.Do("clock +1d\nwait 1");
  Arrive();
  EXPECT_EQ(Shown(Panels()), "dailyReward");
}

TEST_F(Errands, NothingLiesOverTheGoldThatANightHasBrought) {
  UserData& user = SignIn("day30");
  for (auto* tutorial : user.tutorial->All()) tutorial->Set_Clear();
  QuickStart::Prompt("dailyReward");
  user.dailyReward->rewardedDateIndex = 0;
  // There has to be food in store, since the gold of the night comes from selling it.
  user.food->All().front()->number = 100;
  const double before = user.bigCurrency->gold()->number;
  // The clock moves before the town is entered, so the eight hours count as time away.
  player.Do("clock +8h");
  Enter(outgame::InitState::isFirstShow);
  const engine::Text& counter = *ui().top->GetNode().GetBelow<outgame_ui_top_gold>()->text_number;
  player.Do("until dailyReward 10\nwait 0.3");  // from here on the panel can be seen
  const double after = user.bigCurrency->gold()->number;
  EXPECT_GT(after, before);
  // The counter must already show the full amount when the panel appears. If it were still
  // counting, the panel would cover it.
  EXPECT_EQ(counter.GetText(), BigNumToString::ToString_BigNum(after));
}

TEST_F(Errands, EverySuggestionCanBeLeftAndOnlyTheFirstShareIsPaid) {
  Play();
  // Pictures are saved only if this variable names a folder. The checks are the same without it.
  const char* shots = std::getenv("TUTORIAL_SHOTS");
  if (shots) player.shotsFolder = shots;
  for (const std::string name :
       {"saveData", "socialLogin", "rating", "iap_package_mining", "iap_package_rank", "iap_package_stamina", "sns"}) {
    Panels().Play(name);
    player.Do("wait 0.7");
    if (shots) player.SaveShot("panel_" + name);
    // The share panel is left with the back key and a confirmation, and the others with their own
    // no button.
    player.Do(name == "sns" ? "back\ntap warning/yes" : "tap advertise/no");
    EXPECT_FALSE(Panels().isSearchAndPlaying()) << name;
  }

  const int gems = Gems();
  // Two shares are made through different buttons, but the gems may grow by one reward only.
  for (const std::string network : {"a", "yes"}) {
    Panels().Play("sns");
    player.Do("wait 0.7\ntap sns/" + network + "\nwait 0.1");
    while (ui().popup->HasAnyData()) ui().popup->Next();
  }
  EXPECT_EQ(Gems(), gems + data::global().sns_share_gem_rewardAmount);
}

TEST_F(Errands, ASearchSpendsStaminaFirstThenSpareAndStopsAtAFullStore) {
  UserData& user = Play();
  auto& stage = *user.stage->Get_element("000");
  const auto [ingredient, perRun] = *stage.Get_rewardPerRun();
  auto& held = *user.currency->Get_element(ingredient);
  held.number = 0;
  // There is stamina for 5 runs and spare for 3 more, and the spare is switched off at first. The
  // slider must therefore end at 5.
  user.stamina->number = 5;
  user.stamina->number_additional = 3;
  user.stage->searchUseAddStamina = false;
  const auto open = [&] {
    ui().selector->Open("stageSearch", StageFloorPair(stage.myData, *stage.floor_cleared));
    player.Do("wait 0.4");
    // The window is opened anew each time, so the slider has to be fetched again and an older
    // pointer must not be used.
    return ui().selector->Shown()->GetBelow<engine::Slider>();
  };

  engine::Slider* slider = open();
  EXPECT_EQ(slider->GetValue(), 0);
  EXPECT_EQ(slider->MaxValue(), 5);
  player.Do("tap use_spare");
  // The value is far too high on purpose and gets cut to 5 + 3 = 8 runs. The price shows that
  // stamina is used first and the spare only for what is left.
  slider->SetValue(100);
  player.Do("expect stageSearch/price \"5\"\nexpect stageSearch/spare \"3\"\ntap stageSearch/yes\nuntil popup/reward");
  EXPECT_EQ(user.stamina->number_additional, 0);
  EXPECT_GE(held.number, 8 * perRun);

  ui().popup->Next();
  user.stamina->number = 5;
  // There is room for one more piece, so a single run fills the store. The slider must stop at 1
  // although the stamina would allow 5.
  held.number = ingredient->maxValue - 1;
  EXPECT_EQ(open()->MaxValue(), 1);
}

}  // namespace
