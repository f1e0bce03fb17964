#include <gmock/gmock.h>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Main_sound.h"
#include "App/Server/LocalServer.h"
#include "App/SignIn/MarketVendor.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/hud/outgame_ui_longclick.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_facility.h"
#include "User/Account/User.h"
#include "support/LogCapture.h"
#include "support/TemporaryHome.h"

// The furnished town behind the real home screen, at ten in the morning, with three hours of food on sale.
class TownAtHome : public testing::Test {
 protected:
  TownAtHome() {
    const std::string save = engine::Resources::ProjectFolder() + "/tests/fixtures/saves/furnished.json";
    QuickStart::Run(nullptr, engine::files::Read(save));
    player.Do("until home\nwait 3");
  }
  ~TownAtHome() override {
    engine::World::Reset();
    User::Forget(false);
    MarketVendorDelegator::strategySettable.reset();
    LocalServer::Kill();
  }

  static town& street() { return *outgame::ins->town; }

  TemporaryHome home;
  LogCapture log;
  engine::Playthrough player;
};

TEST_F(TownAtHome, KitchenMusicAndNpcsFollowTheStockTheHourAndTheOption) {
  const auto* kitchen = street().GetNode().GetBelow<town_skin_facility_cook>();
  const auto* balloon = street().GetNode().GetBelow<town_ui_facility_balloon>(Inactive::Include);
  Main_sound& sound = *Main::ins()->Sound;
  EXPECT_EQ(kitchen->state, town_skin_facility_cook::State::cooking);
  EXPECT_FALSE(balloon->GetNode().IsActive());
  EXPECT_EQ(sound.bgm_loop->clip, sound.LoadBGMLoop("town_day"));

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
  player.Do("wait 0.9");
  EXPECT_FALSE(ring.IsEnabled());
  player.Do("wait 0.2");
  EXPECT_TRUE(ring.IsEnabled());
  engine::Input::ReleasePointer(cat);
  player.StepFrames(1);
  EXPECT_FALSE(ring.IsEnabled());
  EXPECT_EQ(street().mode(), town::Mode::idle);
}
