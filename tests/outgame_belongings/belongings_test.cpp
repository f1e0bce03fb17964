/*
 * Buys, draws and wears things through the game's own screens and checks what was paid and what is
 * then owned or worn. A test starts with Play, writes balances and levels straight into the user
 * data, lets the player act out a script, and compares the same data afterwards. References taken
 * before the script stay bound to the live data, so they show what the game has written meanwhile.
 * Popups that a purchase brings up have to be read before the screen beneath can be tapped again.
 */
#include <map>

#include "App/Server/Main_serverStatus.h"
#include "Data/Tables.h"
#include "Scenes/outgame/overlay/outgame_gacha.h"
#include "Scenes/outgame/overlay/outgame_skinPreview.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Utilities/Widgets/ui_button.h"
#include "outgame/Outgame.h"

namespace {

class Belongings : public Outgame {
 protected:
  // Returns a reference, so a test can set a balance as well as read it. The lookup goes through
  // User::userData at each call, so Play must have run first.
  static int& Held(std::string_view currency) { return User::userData->currency->Get_element(currency)->number; }

  // Frames run before the loop so that popups still on their way are in the queue, and after it so
  // that the screen beneath is ready for the next tap. Next is called until the queue is empty, so
  // popups that follow one another are all read.
  void ReadPopups() {
    player.StepFrames(4);
    while (ui().popup->HasAnyData()) ui().popup->Next();
    player.StepFrames(4);
  }
};

TEST_F(Belongings, ARankIsPaidOnlyWhenItsWorkIsDoneAndOnlyWithEnoughEther) {
  UserData& user = Play("day30");
  auto& hero = *user.hero->Get_element("hero_000");
  double& ether = user.bigCurrency->Get_element("normal_ether")->number;
  const int rank = hero.rank;
  // Read before anything is raised, because the price belongs to the rank that is passed in.
  const double price = hero.myData->Get_rankUpgrade_price(rank)->second;
  ether = 0;
  player.Do("tap home/hero\ntap buttons/rank\ntap rank/raise\nuntil \"Not enough Aroma.*\" 1\nabsent selector/working");

  ether = price;
  // Going back while the work runs must call it off. The wait of 4 gives work that was wrongly
  // left running the time to finish and change the rank or the ether.
  player.Do("wait 0.1\ntap rank/raise\nuntil selector/working\nback\nwait 4");
  EXPECT_EQ(hero.rank, rank);
  EXPECT_EQ(ether, price);

  // The same press, now left to finish. Exactly one price was held, so the ether must come out at
  // exactly 0.
  player.Do("tap rank/raise\nuntil popup/heroRankUpgrade");
  EXPECT_EQ(hero.rank, rank + 1);
  EXPECT_EQ(ether, 0);
}

TEST_F(Belongings, AnOutfitIsBoughtAndThenWorn) {
  UserData& user = Play("day30");
  const auto* hero = user.hero->Get_element("hero_000")->myData;
  const auto* skin = hero->Get_mySkinList()[1];
  // The first outfit is worn to begin with, so wearing the second is a real change that the last
  // check can see.
  user.town->Set_HeroSkin(hero, hero->Get_mySkinList()[0]);
  // At level 0 the outfit is not owned yet, which is why the script first expects no wear button.
  user.skin->Get_element(skin)->lv = 0;
  Held("skin_hero") = skin->currencyNum();
  player.Do(
      "tap home/hero\ntap buttons/skin\ntap skins/skin_cell:3\nabsent info/wear\ntap info/raise\nuntil "
      "popup/skinUpgrade");
  ReadPopups();
  player.Do("tap info/wear\nwait 0.1\nexpect info/wear \"Wearing\"");
  EXPECT_EQ(Held("skin_hero"), 0);
  EXPECT_EQ(user.town->Get_HeroSkin(hero), skin);
}

TEST_F(Belongings, ADrawIsPaidOnceHoweverItsLidComesOff) {
  UserData& user = Play("day30");
  // Dates the free draw today, so that the draws below are paid ones.
  user.skin->freeGachaDateIndex = user.Get_current_dateIndex();
  const int price = data::global().gacha_normal_price;
  // Enough for one payment in each of the three passes: with a price of 30, the 90 gems go to 60,
  // 30 and 0. The press after the loop then finds an empty purse.
  Held("normal_gem") = 3 * price;
  player.Do("tap home/stall");
  // The lid is left alone, lifted by hand and tapped, or skipped with back. Each way has to end in
  // the same result popup and the same single payment.
  for (const char* way : {"wait 0.1", "tap drawing/lift\ntap 640,360", "back\nback"}) {
    const int gems = Held("normal_gem");
    player.Do("tap gacha/paid\ntap warning/yes\nuntil drawing/lid");
    // Nothing is taken while the lid is still on; the price is gone once the result shows.
    EXPECT_EQ(Held("normal_gem"), gems) << way;
    player.Do(Concat(way, "\nuntil popup/gachaResult 4"));
    EXPECT_EQ(Held("normal_gem"), gems - price) << way;
    ReadPopups();
  }
  player.Do("tap gacha/paid\nuntil warning\nback\nwait 1");
  EXPECT_FALSE(outgame::ins->gacha->isPlaying());
}

TEST_F(Belongings, AnEventThatThisBuildDoesNotKnowStillHasPrizes) {
  UserData& user = Play("day30");
  // The yearly span from 01-01 to 12-31 keeps the event running on whatever day the test is run.
  // Update comes after the list is replaced, so that it works from the new entry.
  Main_serverStatus::ins->cachedEventTableList = {
      {.code = "../unheard_of", .startTimeYearly = "01-01", .endTimeYearly = "12-31"}};
  MainController_serverAPI::EventStatus::Update();
  user.skin->freeGachaDateIndex = user.Get_current_dateIndex();
  Held("normal_gem") = data::global().gacha_normal_price;
  player.Do("tap home/stall\ntap gacha/paid\ntap warning/yes\nuntil popup/gachaResult 5");
  ReadPopups();

  // The balance is copied into an int, so it still holds the starting amount after the purchase.
  const int coupons = Held("normal_event") = 10'000;
  player.Do("tap buttons/eventStore\ntap offers/offer:3\ntap warning/yes\nuntil popup/reward");
  // An unknown event is expected to sell what the zodiac table holds. The script counts offers
  // from one, so offer:3 is index 2 here, and that row must be a playable skin for the cast to
  // give a price.
  const auto* bought =
      dynamic_cast<const data_skin_element_playable*>(data::eventInfoDicionary().Find("zodiac")->Get_StoreTable()[2]);
  EXPECT_EQ(Held("normal_event"), coupons - bought->currencyNum());
}

TEST_F(Belongings, TheOddsShownAreThoseOfAHundredThousandDraws) {
  constexpr int kDraws = 100'000;
  UserData& user = Play("day30");
  for (const char* style : {"", "zodiac", "picnic", "snow"}) {
    const GachaTable& table = GachaTable::Get_NormalTable(style);
    std::map<const data_skin_element_playable*, int> drawn;
    std::map<int, int> drawnOfRank;
    for (const auto& draw : user.skin->DoGacha(kDraws, table, user.random->gacha_normal)) {
      ++drawn[draw.skin];
      ++drawnOfRank[draw.skin->rank];
    }
    // Allows five standard deviations plus half of a hundredth of a percent for rounding in the
    // label. For a shown 1 % that is 0.00158 + 0.00005, so between 837 and 1163 of the 100,000
    // draws pass. The text is a percentage, hence the division by 100; stod stops at the first
    // character that is not part of the number.
    const auto expectShown = [](Node* label, int count) {
      const double rate = std::stod(label->Get<engine::Text>()->GetText()) / 100;
      EXPECT_NEAR(static_cast<double>(count) / kDraws, rate, 5 * std::sqrt(rate / kDraws) + 0.00005);
    };

    ui().window->Open("gachaRate", style);
    Node& window = *ui().window->Shown();
    for (const auto& [rank, count] : drawnOfRank) {
      player.Do(Concat("tap gachaRate/buttons/", rank, "\nwait 0.1"));
      expectShown(window.Find(Concat("buttons/", rank, "/Selected/rate")), count);
      // Counts only the rows of the open rank, since the page lists just those, in the order of
      // the table. A skin that was never drawn gets 0 from the map and is compared all the same.
      int cell = 0;
      for (const auto& element : table.table) {
        if (element.skin->rank == rank)
          expectShown(window.Find("content")->Child(cell++).Find("info"), drawn[element.skin]);
      }
    }
  }
}

TEST_F(Belongings, AnHeirloomThatHasRisenLeadsBackToItsSelector) {
  UserData& user = Play("late");
  auto& card = *user.collection->Get_element(data::collection().list().front());
  card.lv = 1;
  // Set after the level, so that it is the amount needed to leave level 1, enough for a single
  // rise.
  card.ownAmount = card.Get_NeedAmount_Upgrade();
  Held("normal_collection") = 0;
  ui().selector->Open("collection", card.myData);
  // The second press comes after the popup has been closed. It must find the selector open again,
  // and must not raise the card past level 2.
  player.Do("tap collection/raise\nuntil popup/collection\nwait 1.5\nback\nwait 0.5\ntap collection/raise\nwait 0.1");
  EXPECT_EQ(card.lv, 2);
  EXPECT_EQ(Shown(*ui().selector), "collection");
}

TEST_F(Belongings, APetsOutfitLeadsBackToItsListWhetherBoughtOrNot) {
  UserData& user = Play("late");
  auto& pet = *user.pet->Get_element("pet_000");
  const auto* skin = &pet.myData->skinInfoList[1];
  pet.skinList.clear();
  user.town->Set_PetSkin(pet.myData, pet.myData->GetDefaultSkinInfo());
  // Exactly one price for two attempts: if the one that is broken off took anything, the second
  // could not be paid.
  Held(skin->currencyName) = skin->currencyNum;
  player.Do(
      "tap home/upgrade\ntap buttons/pet\ntap pet/outfits\ntap pet_skin:2\ntap petSkin/buy\nuntil "
      "selector/working\nback");
  // The outfit is tapped in the list again, which works only if going back led there.
  player.Do("wait 0.5\ntap pet_skin:2\ntap petSkin/buy\nuntil popup/petSkinUpgrade");
  ReadPopups();
  player.Do("tap petSkin/wear");
  EXPECT_EQ(Held(skin->currencyName), 0);
  EXPECT_EQ(user.town->Get_PetSkin(pet.myData), skin);
}

TEST_F(Belongings, ACreamSkinThatCanNoLongerBePaidIsNotCelebrated) {
  UserData& user = Play("late");
  const auto* skin = data::creamSkin().list()[1];
  std::erase(user.creamSkin->skinList, skin->name);
  Held("skin_hero") = skin->currencyNum;
  player.Do("tap home/upgrade\ntap buttons/cream\ntap cream_cell:2\ntap cream/buy\nuntil selector/working");
  // The price was there when the work began and is one short when it ends, so no popup may follow.
  --Held("skin_hero");
  player.Do("gone selector/working\nwait 0.1");
  EXPECT_FALSE(ui().popup->HasAnyData());

  // Gives back the missing one, so the next attempt has exactly the price.
  user.currency->Get_element("skin_hero")->Add(1);
  player.Do("tap cream/buy\nuntil popup/creamSkinUpgrade");
  ReadPopups();
  player.Do("tap cream/wear\ntap cream/preview\nuntil skinPreviewCream/style\nback");
  EXPECT_EQ(user.town->Get_CreamSkin(), skin);
  EXPECT_EQ(Shown(*ui().window), "upgrade");
}

TEST_F(Belongings, FurnitureIsPreviewedInEachLookAndMadeAsOftenAsItCanBePaid) {
  UserData& user = Play();
  const auto* lantern = data::skin().Get_element<data_skin_element_playable>("furniture.back.night_market.lantern");
  outgame::ins->skinPreview->Show(lantern);
  player.Do(
      "tap skinPreview/right\ntap skinPreview/right\ntap skinPreview/right\nexpect skinPreview/style \"3\"\nback");
  EXPECT_FALSE(outgame::ins->skinPreview->button_right->interactable);

  auto& owned = *user.skin->Get_element(lantern);
  owned.lv = 0;
  // One short of three, so only two can be paid. With a price of 100, 299 buys two and leaves 99.
  Held("skin_town") = 3 * lantern->currencyNum() - 1;
  ui().selector->Open("townSkinMultiCraft", lantern);
  // The knob is dragged to both ends: the left one still makes 1, the right one makes 2.
  player.Do(
      "wait 0.5\ndrag knob -600 0\nexpect chosen/amount \"1 / 2\"\ndrag knob 600 0\ntap panel/yes\nuntil "
      "popup/skinUpgrade");
  EXPECT_EQ(owned.lv, 2);
  // What is left does not pay for another, so the selector must not open.
  ui().selector->Open("townSkinMultiCraft", lantern);
  EXPECT_EQ(Shown(*ui().selector), "");
}

TEST_F(Belongings, TheStyleFilterStaysOpenWhileStylesAreTried) {
  UserData& user = Play();
  ui().selector->Open("skinStyleFilter");
  player.Do("tap styles/style:3");
  EXPECT_EQ(user.skin->styleFilter, "wood");
  // This tap finds its target only if the selector stayed open after the first choice.
  player.Do("tap styles/style:1");
  EXPECT_EQ(user.skin->styleFilter, "");
}

TEST_F(Belongings, AdvertExperienceRollsOverEveryLevelThatItPasses) {
  Play();
  // 5 and 32 make 37, which fills a level of 30 and leaves the 7 expected below.
  outgame::ins->ShowAdsLevel(0, 5, 32);
  player.Do("until popup/adsLv\nwait 1.1\nexpect adsLv/level \"2 Lv\"\nexpect adsLv/experience \"7 / 30\"");
}

}  // namespace
