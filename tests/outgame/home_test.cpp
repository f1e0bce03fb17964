/*
 * Plays the home screen of the outgame scene through scripted taps, waits and clock jumps, and
 * compares doors, dots, texts, colours and sounds with what the save data calls for. A test loads
 * a named save with Play, or signs in, edits the data and calls Enter when the screen must be
 * built from the edited values. Fields written directly do not announce themselves, so such edits
 * are followed by an Invoke, a frame or a wait before the screen is read.
 */
#include "App/Server/Main_serverStatus.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/Shop.h"
#include "Data/data.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Sound/SoundRecorder.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/hud/outgame_ui_longclick.h"
#include "Scenes/outgame/hud/outgame_ui_top.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "User/Account/ServerData.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Time/UnixTime.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "outgame/Outgame.h"

namespace {

class Home : public Outgame {
 protected:
  // Holds only while the home view is the one shown; do not call it after a tap that leads to
  // another view.
  static outgame_ui_view_home& view() { return *ui().view->Shown()->Get<outgame_ui_view_home>(); }

  // The server's yearly event of that style runs all year.
  void RunEvent(const std::string& style) {
    // The assignment replaces the whole list, so an event from an earlier call does not linger
    // beside the new one.
    Main_serverStatus::ins->cachedEventTableList = {{style, "01-01", "12-31"}};
    MainController_serverAPI::EventStatus::Update();
    // The view gets one frame to react to the updated status before the caller looks at it.
    player.StepFrames(1);
  }
};

TEST_F(Home, BeforeTheFirstWinOnlyTheStoryHasADoor) {
  Play("after_first_story");
  player.Do(
      "until home/story\nabsent home/food\nabsent home/tiles/*\nabsent home/shop\nabsent home/stall\nabsent seasons/*");
}

TEST_F(Home, ALockedDoorNamesTheFloorThatOpensIt) {
  Play("first_floor");
  // The lock carries the bare floor number, while the full sentence comes as a toast after the
  // tap.
  player.Do("absent home/hero\nuntil home/food\nexpect fishing_locked \"2-4\"\ntap fishing_locked");
  EXPECT_EQ(Toast(), "First: Clear floor 2-4");
}

// On the third day nearly every door has something that the player could afford.
TEST_F(Home, OnlyWhatIsNewOrWaitsToBeCollectedIsRed) {
  UserData& user = Play();
  // Collects the dots that carry the waiting sprite, as a dot may also show another one. Cutting
  // off the view's own path leaves door paths such as "/doors/tiles/fishing".
  const auto redDoors = [] {
    std::vector<std::string> doors;
    for (const ui_dot* dot : view().GetNode().GetAllBelow<ui_dot>()) {
      if (dot->GetNode().Get<engine::Image>()->GetSprite() == engine::Sprite::Find("mark/waits"))
        doors.push_back(dot->GetNode().Parent()->Path().substr(view().GetNode().Path().size()));
    }
    return doors;
  };
  EXPECT_THAT(redDoors(), testing::ElementsAre("/doors/tiles/fishing", "/doors/tiles/dungeon/open"));

  // Two changes are checked together: the viewed story takes the red off fishing, and the bench,
  // raised from level 0 while unconfirmed, puts it on furniture.
  user.story->Set_Viewed(data::story().Find("sub_008"));
  auto* bench = user.skin->Get_element("furniture.back.wood.bench");
  bench->lv = 0;
  bench->confirmed = false;
  bench->Upgrade(1, true);
  player.StepFrames(2);
  EXPECT_THAT(redDoors(), testing::ElementsAre("/doors/tiles/furniture", "/doors/tiles/dungeon/open"));
}

TEST_F(Home, TheKitchenCountsDownUntilItIsSoldOut) {
  UserData& user = Play("first_floor");
  for (auto* dish : user.food->All()) dish->number = 0;
  auto& dish = *user.food->All().front();
  // The numbers were written straight into the fields, so the change has to be announced by hand.
  dish.OnChanged.Invoke();
  player.Do("until \"Empty\" 0.1");

  user.task->Set_Once(UserData::Task::Type::food, dish.myData->name);
  dish.number = 1;
  dish.sellProgress = 0;
  dish.OnChanged.Invoke();
  // Guards the script below, which first waits until 3.5 seconds before the sale; a shorter
  // selling time would leave next to nothing to wait for.
  ASSERT_GT(dish.Get_secoundsToSell_one(), 4);

  // The countdown drops fractions: with 3.5 s left it reads 3, and two seconds later, with 1.5 s
  // left, it reads 1. Another two seconds pass the sale.
  player.Do(Concat("wait ", dish.Get_secoundsToSell_one() - 3.5,
                   "\nexpect selling/time \"3\"\nwait 2\nexpect selling/time \"1\""));
  player.Do("wait 2\nabsent food/selling\nuntil \"Sold out\" 0.1");
}

// Umami +200% and a seasoning of +100% come to +500%.
TEST_F(Home, TheSeasoningsShareOfABonusIsWhatTheyGiveTogether) {
  const auto& stats = Play("late").globalStat->Get_StatDic();
  // The shares multiply instead of adding up: (1 + 2) * (1 + 1) - 1 = 5, where a plain sum would
  // give 3.
  const float together =
      (1 + stats.Get_statAmount("miningLv.attackPower")) * (1 + stats.Get_statAmount("miningLv.miningDamage")) - 1;
  player.Do(Format("tap combatPower\nuntil \"Knives*seasoning +{0:0%},*\"", together));
}

TEST_F(Home, TheBannerFollowsOnlyEventsThatTheTablesKnow) {
  Play();
  // Looks the child up anew at each call, because a change of event may replace the node.
  const auto banner = [] { return &view().gachaBannerWrapper->Child(0); };
  for (const auto& [code, event] : data::eventInfoDicionary()) {
    RunEvent(event.skinStyle);
    ASSERT_EQ(view().gachaBannerWrapper->ChildCount(), 1);
    EXPECT_EQ(banner()->Name(), "gachaBanner_" + event.skinStyle);
    player.Do("until home/coupons 0.1");
  }

  // A style made of path steps, which is not an event of the tables, must not become part of a
  // banner's name; the zodiac banner is expected instead.
  RunEvent("x/../../../home");
  EXPECT_EQ(banner()->Name(), "gachaBanner_zodiac");
  // The reference is checked after the same style has run again, so it shows that the banner was
  // kept and not rebuilt.
  const Ref<Node> kept = banner();
  RunEvent("zodiac");
  EXPECT_TRUE(kept);
}

TEST_F(Home, ASeasonStartsWithItsStoryAndOnlyOnce) {
  UserData& user = Play("late");
  // Play has already built the scene, so the story list and the unlock task are set back first and
  // Enter then builds it again from them.
  user.story->viewedList = {"main_035"};
  user.task->Get_element("s3Status.unlocked")->progress = 0;
  Enter();
  player.Do("wait 0.5\nabsent home/season2\ntap home/season3");
  EXPECT_TRUE(user.task->Get_isCleared("s3Status.unlocked", 1));
  // The instance goes away when the scene is left, which is how the start of the story is noticed.
  EXPECT_TRUE(player.StepUntil([] { return !outgame::ins; }, 5));
}

TEST_F(Home, TheDungeonsFollowTheDayAndTheFuel) {
  UserData& user = Play("late");
  // The result of the daily stage shows only while its date index is today's, so the clear is
  // dated today.
  user.dailyStage->clearedDateIndex = user.Get_current_dateIndex();
  user.dailyStage->clearedReward = 500;
  // Far beyond the highest level, so that the tile has to show dailyStage_maxLv instead; the log
  // message about the range is allowed for that reason.
  user.dailyStage->clearedLvPecentage = 1e6f;
  log.Allow("out of its range");
  user.miningStage->fuel = 2;
  user.miningStage->fuelChargedRate = 0;
  player.Do("tap dungeon/open\nuntil dungeonList\nwait 0.6\nuntil fuel/2 0.1\nabsent fuel/3");
  player.Do(Concat("expect dailyStage/today \"500\\nLv.", data::global().dailyStage_maxLv, "\""));
  player.Do(
      "expect dailyStage/time \"Resets in 15 h\"\nexpect weeklyWeapon/time \"Resets in 1 d\"\nexpect weeklyCellar/time "
      "\"Resets in 4 d\"");

  // One day later the stored date is no longer today's, so the result disappears, and the fuel has
  // refilled from 2 to 5.
  player.Do("clock +1d\nwait 0.1\nabsent dailyStage/today\nexpect mine/time \"Full\"\nuntil fuel/5 0.1");
}

TEST_F(Home, GoldRunsUpFromNothingAndTurnsRedAtItsCap) {
  UserData& user = SignIn("after_first_story");
  auto& gold = *user.bigCurrency->gold();
  // Set between SignIn and Enter, so that the counter meets the 900 when it is first built.
  gold.number = 900;
  Enter();
  const engine::Text& counter = *ui().top->GetNode().GetBelow<outgame_ui_top_gold>()->text_number;
  player.StepFrames(1);
  // After one frame the run from 0 has come as far as 75; two seconds are ample for the rest.
  EXPECT_EQ(counter.GetText(), "75");
  player.Do("wait 2");
  EXPECT_EQ(counter.GetText(), "900");

  // Adding the maximum on top of 900 reaches the cap whether or not the surplus is kept.
  gold.Add(gold.myData->maxValue);
  player.StepFrames(1);
  EXPECT_EQ(counter.GetColor(), ColorPalette::GetColor("text_red"));
}

TEST_F(Home, TheTillRingsAsACoinLandsAndRarelyOnceNobodyIsThere) {
  Play("after_first_story");  // whose kitchen sells nothing yet
  const engine::SoundRecorder ear;
  const auto rings = [&] { return ear.StartsOf("sfx/outgame/sfx_coin").size(); };
  // Returns only the rings of its own sales. The 1.1 s after each sale let its coin land, so a
  // ring is counted with the sale that caused it.
  const auto sell = [&](int sales) {
    const size_t before = rings();
    for (int i = 0; i < sales; ++i) {
      User::userData->bigCurrency->gold()->Add(1);
      player.Do("wait 1.1");
    }
    return rings() - before;
  };
  User::userData->bigCurrency->gold()->Add(1);
  player.Do("wait 0.4");
  EXPECT_EQ(rings(), 0u) << "the coin is still on its way";
  player.Do("wait 0.7");
  EXPECT_EQ(rings(), 1u);

  // A tap marks the player as present. Nine sales take 9.9 s and ring each time; the tenth crosses
  // the limit, so its result is left unchecked. Of the next 24 sales 3 ring, one in eight.
  player.Do("tap 640,200");
  EXPECT_EQ(sell(9), 9u);
  sell(1);
  EXPECT_EQ(sell(24), 3u);
  // A new tap brings back a ring for each sale.
  player.Do("tap 640,200");
  EXPECT_EQ(sell(3), 3u);
}

TEST_F(Home, TheMailDotGoesWhenTheLastMailExpires) {
  Play("first_floor");
  auto& mail = User::serverData->mail;
  const int64_t now = UnixTime::GetUnixTimestampMillis(Main_serverStatus::Now());
  // The mail that lasts longer stands first, so the list is not in order of expiry. After 1.5 s
  // one mail is left and the dot stays; after 2.5 s both have expired.
  mail.list = {{.index = 901, .expTimeRaw = now + 2000}, {.index = 902, .expTimeRaw = now + 1000}};
  mail.onListChanged.Invoke();
  player.Do("wait 1.5");
  EXPECT_TRUE(ui().shortcuts->obj_notice_mail->IsActive());
  player.Do("wait 1");
  EXPECT_FALSE(ui().shortcuts->obj_notice_mail->IsActive());
}

TEST_F(Home, AGuestIsAskedToLinkBeforeTheCloudSave) {
  Play();
  User::userAuth->socialType = SocialType::ANONYMOUS;
  // The back key does not dismiss this question, since its yes button is still tapped afterwards.
  player.Do("tap shortcuts/cloud\nuntil \"Link an account to save*\"\nback\ntap warning/yes\nabsent warning");
  // Joining both texts lets one comparison show that neither a window nor a toast appeared.
  EXPECT_EQ(Shown(*ui().window) + Toast(), "");
}

TEST_F(Home, TheIngredientBarShowsAmountsLocksAndOneSelection) {
  UserData& user = Play("first_floor");
  auto& wheat = *user.currency->Get_element("ingredient_000");
  // Switched on by hand, because no kitchen is opened here to bring the bar along.
  ui().bottom->GetNode().SetActive(true);
  wheat.Add(wheat.myData->maxValue);
  ui().bottom->food->Set_Selected(wheat.myData);
  player.StepFrames(1);

  // The first cell is the wheat, full and selected; the last is still locked and shows the floor
  // that unlocks it in place of an amount.
  const auto cells = ui().bottom->GetNode().GetAllBelow<outgame_ui_currencyList_food_element>();
  EXPECT_EQ(cells.front()->text_num->GetColor(), ColorPalette::GetColor("text_red"));
  EXPECT_FALSE(cells.back()->text_num->GetNode().IsActive());
  EXPECT_TRUE(cells.back()->text_unlockStageFloor->GetNode().IsActive());
  EXPECT_TRUE(cells.front()->button->selected);
  EXPECT_FALSE(cells.back()->button->selected);
}

TEST_F(Home, AToastStaysTwoSecondsFromTheLastMessageUnlessTapped) {
  Play();
  ui().toast->Print("one");
  player.Do("wait 1.5");
  ui().toast->Print("two");
  // An empty message must leave "two" standing. That one is still there 2 s after it was printed
  // and gone by 2.8 s, although "one" began 1.5 s earlier.
  ui().toast->Print("");
  player.Do("wait 2\nuntil \"two\" 0.01\nwait 0.8\nabsent toast/line");

  ui().toast->Print_LanguageCode("tryAgainLater_seconds", {5});
  // Gone 0.7 s after printing, long before its two seconds are over, so the tap must have closed
  // it.
  player.Do("wait 0.3\ntap \"Try again in 5 seconds.\"\nwait 0.4\nabsent toast/line");
}

TEST_F(Home, TheRingFadesInOnceUnderTheFinger) {
  Play();
  outgame_ui_longclick& ring = *ui().longclick;
  ring.Show();
  ring.UpdatePos({300, 200, 0});
  player.Do("wait 0.5");
  // A second call in mid-fade must not start over: after 0.5 s the alpha is about 0.5, where a
  // restart would bring it back towards 0.
  ring.Show();
  EXPECT_NEAR(ring.img->GetColor().a, 0.5f, 0.03f);
  EXPECT_NEAR(ring.img->GetRectTransform().ScreenRect()->Center().x, 300, 0.5f);
}

}  // namespace
