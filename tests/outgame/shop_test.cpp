#include <random>

#include "Data/Maze/Maze.h"
#include "Data/data.h"
#include "Engine/Ui/Image.h"
#include "Outgame.h"
#include "Purse.h"
#include "Scenes/outgame/selector/outgame_ui_selector_rewardS2.h"
#include "User/Account/ServerData.h"
#include "Utilities/Screenshot/KervoShareScreenshot.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

class Counters : public Outgame {
 protected:
  void Open(std::string_view window, const Value& page = {}) {
    ui().window->Open(window, page);
    player.Do("wait 0.5");
  }
  void DismissPopups() {
    for (player.StepFrames(2); ui().popup->HasAnyData() || ui().popup->Shown(); player.StepFrames(2))
      ui().popup->Next();
  }
  static Node& At(std::string_view path) { return *Ref(ui().window->Shown()->Find(path)); }
  static void Hold(std::string_view currency, int amount) {
    auto* held = User::userData->currency->Get_element(currency);
    held->number = amount;
    held->OnChanged.Invoke();
  }
};

}  // namespace

TEST_F(Counters, ARandomFingerGetsExactlyWhatItPaysFor) {
  UserData& user = Play("day30");
  const std::pair<const char*, const char*> counters[] = {
      {"shop", "ads"},         {"shop", "shop"},         {"currency", "gem"}, {"currency", "package"},
      {"currency", "stamina"}, {"currency", "timeSkip"}, {"alchemy", "melt"}, {"alchemy", "making"}};
  std::mt19937 random(7);
  const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
  int trades = 0;
  for (const auto& [window, page] : counters) {
    for (const char* currency : {"normal_gem", "ingredient_000", "ingredient_003", "normal_alchemy"})
      Hold(currency, 500);
    Open(window, page);
    for (int taps = 0; taps < 80; ++taps) {
      const Purse before = PurseOf(user);
      const bool isAsked = ui().selector->Shown() && Shown(*ui().selector) != "working";
      const std::string point =
          isAsked ? Concat(340 + below(600), ",", 420 + below(140)) : Concat(340 + below(840), ",", 220 + below(430));
      player.Do(below(8) == 0 ? Concat("drag ", point, " ", below(200) - 100, " ", below(100) - 50) : "tap " + point);
      player.StepFrames(below(20));
      if (ui().popup->Shown()) DismissPopups();

      const Purse change = ChangeSince(before, user);
      if (change.empty()) continue;
      ++trades;
      EXPECT_TRUE(IsAFairTrade(change)) << page << ": " << testing::PrintToString(change);
    }
    player.Do("wait 3");
    DismissPopups();
    outgame::ins->ResetView();
  }
  EXPECT_GT(trades, 20);
}

TEST_F(Counters, TheLastPresentStandsForEveryLevelAboveIt) {
  UserData& user = Play();
  while (user.ads->Get_ads_level().level < 20) user.ads->level_experience += 10;
  user.ads->rewarded_level = 16;
  const int gems = user.currency->gem()->number;
  Open("shop", "ads");
  for (const int level : {17, 18, 19, 20}) {
    player.Do(Concat("expect level17/level \"LV.", level, "\"\nabsent level17/done\ntap level17"));
    DismissPopups();
  }
  player.Do("expect level17/level \"LV.20\"\nuntil level17/done 0\ntap level17");
  EXPECT_EQ(user.currency->gem()->number, gems + 4 * 400);
}

TEST_F(Counters, AProductSaysThatThereIsNoStoreAndTheMonthsParcelIsCollectedOnceADay) {
  UserData& user = Play();
  const int gems = user.currency->gem()->number;
  Open("currency", "gem");
  player.Do("tap bundles/gem/buy");
  EXPECT_THAT(Toast(), testing::HasSubstr("Nothing was charged"));

  user.iap->package_gem = 4;
  user.iap->OnChanged.Invoke();
  player.Do("until take/collect 1\ntap month/take");
  DismissPopups();
  player.Do("expect coolTime \"* to go\"\ntap month/take");
  EXPECT_EQ(user.currency->gem()->number, gems + 200);
  player.Do("clock +1d\nuntil take/collect 3");
}

TEST_F(Counters, NothingIsUsedUpForSpareStaminaThatHasNoRoom) {
  UserData& user = Play();
  user.stamina->number_additional = data::global().stamina_add_maxValue;
  const int adverts = user.ads->Get_ads_count_remains(UserData::Ads::kStamina);
  Open("shop", "ads");
  player.Do("tap stamina/watch");
  EXPECT_EQ(Toast(), "Spare Appetite is full.");
  EXPECT_EQ(user.ads->Get_ads_count_remains(UserData::Ads::kStamina), adverts);

  auto& mail = User::serverData->mail;
  mail.list = {{.index = 7, .info = "soup", .expTimeRaw = 4102444800000}};
  mail.list.front().rewardItem.stamina = 5;
  Open("apiMail");
  player.Do("tap new_server/take\nwait 0.2\nuntil new_server/take");
  user.stamina->number_additional = 0;
  player.Do("tap new_server/take\nuntil popup/reward");
  EXPECT_EQ(user.stamina->number_additional, 5);
}

TEST_F(Counters, BoughtParcelsSinkToTheEnd) {
  Play().iap->purchasedLimitedIAP = {"package_mining", "package_stamina"};
  Open("currency", "package");
  std::vector<std::string> order;
  for (const auto& parcel : At("pages/package/content").Children()) order.emplace_back(parcel->Name());
  EXPECT_THAT(order, testing::ElementsAre("rank", "fishing", "fishing_02", "s2", "stamina", "mining"));
}

TEST_F(Counters, TheDaysOfferRunsOutAndComesBackTomorrow) {
  Play();
  Open("shop", "shop");
  player.Do("tap timerDaily/buy\nwait 0.4\ndrag selector/knob 600 0\ntap selector/yes");
  DismissPopups();
  player.Do("expect timerDaily/bought \"10/10\"\nuntil timerDaily/reset 0");
  EXPECT_FALSE(At("timerDaily/buy").Get<ui_button>()->interactable);
  player.Do("clock +1d\nwait 2\nexpect timerDaily/bought \"0/10\"\nabsent timerDaily/reset");

  Hold("normal_gem", 0);
  player.Do("tap timerGem/buy");
  EXPECT_EQ(Toast(), "Not enough Sugar Stars.");
  EXPECT_EQ(Shown(*ui().selector), "");
}

TEST_F(Counters, FreeStaminaIsOfferedOnlyToThoseWhoCanGetIt) {
  UserData& user = Play();
  Open("currency", "stamina");
  player.Do("absent pages/stamina/free\nabsent buttons/stamina/dot\nback\nwait 0.5");

  user.api->usedIAP.push_back("receipt");
  const int spare = user.stamina->number_additional;
  Open("currency", "stamina");
  player.Do("until buttons/stamina/dot 0\ntap pages/stamina/free/buy");
  EXPECT_GT(user.stamina->number_additional, spare);
}

TEST_F(Counters, TheLadleFollowsTheStockAndClosesWhenItRunsDry) {
  UserData& user = Play();
  user.alchemy->potAmount = 0;
  Hold("normal_alchemy", 100'000);
  Open("alchemy", "making");
  player.Do("tap content/making\nwait 0.4\ndrag selector/knob -600 0\nexpect chosen \"30,000\\n1\"");
  player.Do("drag selector/knob 600 0\nexpect chosen \"90,000\\n3\"");
  Hold("normal_alchemy", 70'000);
  player.Do("wait 0.1\nexpect chosen \"60,000\\n2\"");
  Hold("normal_alchemy", 29'999);
  player.Do("gone alchemyMaking 0.1\ntap content/making");
  EXPECT_EQ(Toast(), "Not enough Master Stock.");
}

TEST_F(Counters, ThePotsGaugeOpensAtItsLevelAndThenEases) {
  UserData& user = Play();
  user.alchemy->potAmount = user.alchemy->Get_MaxPotAmount() / 2;
  ui().window->Open("alchemy");
  const engine::Image& soup = *At("soup").Get<engine::Image>();
  EXPECT_EQ(soup.FillAmount(), 0.5f);
  user.alchemy->potAmount = 0;
  user.alchemy->OnChanged.Invoke();
  player.StepFrames(1);
  EXPECT_NEAR(soup.FillAmount(), 0.5 * (1 - 5.0 / 60), 1e-3);
  player.Do("wait 2\nuntil buttons/melt/dot 0");
  EXPECT_EQ(soup.FillAmount(), 0);
}

TEST_F(Counters, ATreasureRoomPaysOnceAndThenPointsToTheShop) {
  UserData& user = Play("late");
  const data_maze_room_element* room = data::mazeDungeon().list()[0]->GetRoomsOfType(MazeRoomType::Stage_Reward).at(0);
  user.mazeStage->roomClearDic[room->name] = false;
  user.ads->stat_s2_chest = false;
  ui().selector->Open("rewardS2", outgame_ui_selector_rewardS2::InitData{"", room});
  player.Do("wait 0.4\nabsent plain/taken\ntap rewardS2/take\nuntil popup/reward");
  DismissPopups();
  EXPECT_TRUE(user.mazeStage->Get_RoomIsCleared(room->name));
  player.Do("absent rewardS2/take\nuntil plain/taken 0\nabsent boost/taken\ntap rewardS2/shop\nuntil pages/ads 1");
  EXPECT_EQ(Shown(*ui().selector), "");
}

TEST_F(Counters, TheAlbumKeepsItsSecretsAndAReplayComesBackToItsPage) {
  Play("after_first_story");
  Open("story");
  player.Do(
      "tap album/content/photo:3\nwait 0.2\nabsent storyIllust\nabsent buttons/Event\ntap buttons/Sub\nuntil Sub/none "
      "1");
  player.Do("tap buttons/Main\ntap entry/replay\ngone window/story\nwait 2\nback\nwait 0.5\ntap yes\nuntil Main/entry");
}

TEST_F(Counters, TwoQuickPhotosAreSharedOnceWhenTheFlashHasFaded) {
  Play();
  player.Do("tap shortcuts/camera\ntap shutter\nwait 0.3\ntap shutter\nwait 0.3\nuntil screenshot/flash 0");
  EXPECT_FALSE(log.Has("screenshot to share"));
  player.Do("gone screenshot/flash 0.5");
  EXPECT_TRUE(log.Has("screenshot to share"));
  EXPECT_TRUE(engine::files::Exists(KervoShareScreenshot::tmpFilePath()));
}
