/*
 * Drives the real home screen from saved games by scripts of taps and waits, and checks the town
 * against the user data and what is on screen. Each test starts with the furnished save loaded and
 * the home screen settled. Pointers into the street and the user data then watch what the scripts
 * do. They belong to the current visit, so a test that changes player leaves first, visits another
 * save and fetches them anew.
 */
#include <gmock/gmock.h>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Main_sound.h"
#include "App/Server/LocalServer.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/hud/outgame_ui_longclick.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/actors/town_pet.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_eventCurrency.h"
#include "Scenes/town/town_facility.h"
#include "Scenes/town/town_furniture.h"
#include "User/Account/User.h"
#include "User/AllParts.h"
#include "Utilities/Encoding/KervoGZipHelper.h"
#include "Utilities/Time/UnixTime.h"
#include "support/LogCapture.h"
#include "support/TemporaryHome.h"

// The furnished town behind the real home screen, at ten in the morning, with three hours of food on sale.
class TownAtHome : public testing::Test {
 protected:
  TownAtHome() { Visit("furnished"); }
  ~TownAtHome() override { Leave(); }

  void Visit(std::string_view name) {
    const std::string save = Concat(engine::Resources::ProjectFolder(), "/tests/fixtures/saves/", name, ".json");
    QuickStart::Run(nullptr, engine::files::Read(save));
    player.Do("until home\nwait 3");
  }
  // Runs from the destructor and also between two visits in one test, so it clears the shared
  // state that would carry over. The world goes first, because its scenes read the user data
  // dropped after it.
  static void Leave() {
    engine::World::Reset();
    MainController_serverAPI::EventStatus::Reset();
    User::Forget(false);
    MarketVendorDelegator::strategySettable.reset();
    LocalServer::Kill();
  }

  static town& street() { return *outgame::ins->town; }

  // Declared first, so it is in place before the log and the player and outlives them both.
  TemporaryHome home;
  LogCapture log;
  engine::Playthrough player;
};

TEST_F(TownAtHome, KitchenMusicAndNpcsFollowTheStockTheHourAndTheOption) {
  const auto* kitchen = street().GetNode().GetBelow<town_skin_facility_cook>();
  // The balloon is hidden while there is food, so the search has to include inactive nodes.
  const auto* balloon = street().GetNode().GetBelow<town_ui_facility_balloon>(Inactive::Include);
  Main_sound& sound = *Main::ins()->Sound;
  EXPECT_EQ(kitchen->state, town_skin_facility_cook::State::cooking);
  EXPECT_FALSE(balloon->GetNode().IsActive());
  EXPECT_EQ(sound.bgm_loop->clip, sound.LoadBGMLoop("town_day"));

  // Forty minutes past the three hours of food, and late enough for the night music.
  player.Do("clock +3h40m\nwait 10");
  EXPECT_EQ(kitchen->state, town_skin_facility_cook::State::idle);
  EXPECT_TRUE(balloon->GetNode().IsActive());
  EXPECT_EQ(sound.bgm_loop->clip, sound.LoadBGMLoop("town_night"));

  Main::ins()->options->Set_graphic_hideNpc(true);
  EXPECT_FALSE(street().IsLineActive(town::LineType::NPC));
}

TEST_F(TownAtHome, AFingerOnAPieceGetsARingUntilItLeaves) {
  const engine::Image& ring = *outgame::Ui().longclick->img;
  const Vec2 cat(street().cam()->cam->WorldToScreen({3.75f, 0.2f, 0}));
  engine::Input::PressPointer(cat);
  // The ring comes about a second into the press: not yet after 0.9 seconds, but by 1.1. Letting
  // go removes it within a frame and leaves the town idle.
  player.Do("wait 0.9");
  EXPECT_FALSE(ring.IsEnabled());
  player.Do("wait 0.2");
  EXPECT_TRUE(ring.IsEnabled());
  engine::Input::ReleasePointer(cat);
  player.StepFrames(1);
  EXPECT_FALSE(ring.IsEnabled());
  EXPECT_EQ(street().mode(), town::Mode::idle);
}

TEST_F(TownAtHome, APetHandsOverWholeUnitsAndOnlyOutsideTheEditor) {
  const data_pet_element* row = data::pet().Get_element("pet_001");
  town_pet_prefab& pet = *street().GetNode().GetBelow<town_pet>()->pets[row];
  auto& gathered = User::userData->pet->Get_element(row)->reward_charged;
  // A reference, so it follows the payment, while the copy below keeps the old amount.
  const auto& timber = User::userData->currency->Get_element("skin_town")->number;
  const auto before = timber;
  // Of 2.7 units, two are paid out and 0.7 stays with the pet.
  gathered = 2.7f;
  player.Do("tap home/furniture\ntap edit\ngone pet_001/gift 1\nback\nback");
  pet.GetNode().SetLocalPosition({0, 0, 0});
  player.Do("expect pet_001/gift \"2/16\"\ntap pet_001/touch\nuntil reward");
  EXPECT_EQ(timber, before + 2);
  EXPECT_NEAR(*gathered, 0.7f, 0.01f);
  EXPECT_FALSE(pet.petCollider->IsActiveSelf());
}

TEST_F(TownAtHome, APastedLayoutIsTakenWholeOrRefused) {
  UserData::TownState& layouts = *User::userData->townState;
  User::userData->skin->Get_element("furniture.back.kingdom.castle")->lv = 1;
  player.Do("tap home/furniture\ntap edit\ntap saved\ntap copy");
  const std::string copied = engine::Device::Clipboard();
  const size_t pieces = street().furniture->Get_ObjectList("back").size();
  street().Mode_RemoveAll();
  // The town with everything removed; each refused paste has to leave exactly this.
  const std::string bare = layouts.GetCurrentTownStateAsZippedString();

  const auto zip = [](const std::string& text) { return *KervoGZipHelper::ZipToString(text); };
  // In turn: plain words, a good copy cut in half, a megabyte of one letter, a packed object that
  // unpacks to a megabyte of blanks, and packed JSON of the wrong shape.
  for (const std::string& text :
       {std::string("have you eaten?"), copied.substr(0, copied.size() / 2), std::string(1 << 20, 'A'),
        zip("{" + std::string(1 << 20, ' ') + "}"), zip(R"({"furniture": [[[7]]]})")}) {
    engine::Device::SetClipboard(text);
    // The long wait gives the toast of the round before time to go, as the same words are awaited
    // again.
    player.Do("wait 4\ntap paste\nwait 0.2\nabsent warning");
    player.Do(Concat("until \"", data_language::Get_element("toast", "saveTown_clipboard_wrongData"), "\" 1"));
    EXPECT_EQ(layouts.GetCurrentTownStateAsZippedString(), bare);
  }
  log.Text();

  engine::Device::SetClipboard(copied);
  // Back is pressed while the cloth is up, and the full count at the end shows that loading goes
  // on regardless.
  player.Do("tap paste\nhold parting/yes 1.6\nuntil loadTownState/cloth\nback");
  EXPECT_TRUE(street().furniture->Get_ObjectList("back").empty()) << "not before the screen is covered";
  player.Do("gone loadTownState 1");
  EXPECT_EQ(street().furniture->Get_ObjectList("back").size(), pieces);
}

TEST_F(TownAtHome, AStyleWithoutCartsLeavesThePageEmpty) {
  player.Do("tap home/furniture\nuntil info/piece");
  player.Do(Concat("tap filter\ntap \"", data_language::Get_element("skinStyle", "zodiac"), "\"\nback"));
  // The filter outlives the page: closed and opened again, it still shows nothing until another
  // style is chosen.
  player.Do("until info/nothing 1\nback\ntap home/furniture\nuntil info/nothing 1");
  player.Do("tap filter\ntap styles/style\nback\nuntil info/piece 1");
}

TEST_F(TownAtHome, EachWholeBoxOfAnEventIsOneParcelAndPaysOnce) {
  using EventStatus = MainController_serverAPI::EventStatus;
  const auto& parcels = street().GetNode().GetBelow<town_eventCurrency>()->elements;
  const auto& coupons = User::userData->currency->Get_element("normal_event")->number;
  // Lasts from the first to the last day of the year, so the event runs whenever the test does.
  Main_serverStatus::ins->cachedEventTableList = {{"picnic", "01-01", "12-31"}};
  EventStatus::Update();
  auto& boxes = *User::userData->api->eventState.Get_Element(EventStatus::currentEventCode());
  // 3.7 boxes make three parcels; the fraction makes none.
  boxes.box_charged = 3.7f;
  boxes.time_boxAdded = UnixTime::GetUnixTimestampMillis(Main_serverStatus::Now());
  player.Do("wait 2");
  ASSERT_EQ(parcels.size(), 3);

  const auto before = coupons;
  town_eventCurrency_element& parcel = *parcels[0];
  parcel.GetNode().SetLocalPosition({2, 0, 0});
  player.Do("tap @2,-0.2");
  const auto paid = coupons;
  EXPECT_GT(paid, before);
  // A second click on the parcel already paid out must add nothing and take no other parcel.
  parcel.OnClick();
  EXPECT_EQ(coupons, paid);
  EXPECT_EQ(parcels.size(), 2);

  Main_serverStatus::ins->cachedEventTableList = {};
  EventStatus::Update();
  player.Do("wait 2.1\nabsent parcels/parcel");
  EXPECT_EQ(coupons, paid);
}

TEST_F(TownAtHome, AnotherPlayerGetsWhatTheyOwnOfACopiedTownAndBuysMore) {
  player.Do("tap home/furniture\ntap edit\ntap saved\ntap copy");
  Leave();
  Visit("day3");
  const auto* bench = data::skin().Get_element<data_skin_element_furniture>("furniture.back.wood.bench");
  const auto* tree = data::skin().Get_element<data_skin_element_furniture>("furniture.back.picnic.tree");
  // At level 0 the bench is not owned, so the pasted town is loaded without it and the toast says
  // so.
  User::userData->skin->Get_element(bench->name)->lv = 0;
  player.Do("tap home/furniture\ntap edit\ntap saved\ntap paste\nhold parting/yes 1.6");
  player.Do(Concat("until \"", data_language::Get_element("toast", "saveTown_fullLoadFailed"), "\" 1"));
  EXPECT_EQ(User::userData->town->furniture.Get_setupAmount(tree), 1);
  EXPECT_EQ(User::userData->town->furniture.Get_setupAmount(bench), 0);

  // Just enough for one bench, which is then owned but not yet placed.
  User::userData->currency->Get_element("skin_town")->number = bench->currencyNum();
  player.Do(
      "gone loadTownState\nback\nback\ntap buttons/back\ntap piece/buy\ntap townSkinMultiCraft/yes\nuntil skinUpgrade");
  player.Do("wait 3\nback\ngone skinUpgrade\nexpect piece/place/count \"(0/1)\"");
}
