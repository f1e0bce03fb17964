/*
 * Drives the developer scenes without an account: the fight launcher, the test stage, the story
 * list, and the export and import of player files. Show swaps to a scene and lets a few frames
 * pass; after that a test reaches widgets by path with At or sends commands such as tap, until and
 * wait through player. Launcher compares settings as JSON text, before and after a paste or a
 * fight. PlayerFiles starts with different values in the exported file and in the live player,
 * which shows which of the two a call has used.
 */
#include "App/Main.h"
#include "Data/Tables.h"
#include "DevTools/Launcher/fightdebug_manager.h"
#include "DevTools/QuickStart.h"
#include "DevTools/UserDataUtils.h"
#include "Engine/Assets/Template.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/testmode/TestMode.h"
#include "User/Account/User.h"
#include "User/Progress/Story.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "Utilities/Widgets/ui_button.h"
#include "doubles/GameTest.h"
#include "support/FakeHttp.h"

namespace {

class DeveloperScene : public GameTest {
 protected:
  void Show(std::string_view path) {
    QuickStart::RunWithoutAccount();
    Main::ins()->sceneSwapper->SwapTo(Template::Load(path));
    player.StepFrames(4);
  }
  template <class T>
  static T& At(std::string_view path) {
    // The path must exist in the scene now shown and hold a T, as both pointers are followed
    // directly.
    return *engine::World::Root().Find(path)->Get<T>();
  }

  engine::Playthrough player;
};

class Launcher : public DeveloperScene {
 protected:
  void SetUp() override { Show("prefabs/scenes/fightdebug"); }
  static fightdebug_manager& Root() { return *fightdebug_manager::ins; }
  static std::string Settings() { return fightdebug_manager::DumpToJson(Root().DumpCurrentSettings()); }
  static void Paste(std::string_view text) {
    // Goes by way of the device's clipboard, so that reading and refusing the text are tested too.
    engine::Device::SetClipboard(text);
    Root().RestoreFromClipboard();
  }
};

}  // namespace

TEST_F(Launcher, EveryKindOfStageGivesItsFloorAndComesBackFromTheClipboard) {
  // list is the dropdown that picks the stage, null where the type is tested without one, and
  // floor a part of the floor style's name expected for its value 1. Type 9 takes its floor from
  // the code field set below.
  const struct {
    int type;
    const char *list, *floor;
  } cases[] = {{0, "food/stage", "001_000"},
               {1, nullptr, "oneTimeStage_s1"},
               {2, nullptr, "daily_000"},
               {3, "mining/floor", "miningStage_1"},
               {4, "weapon/floor", "weapon"},
               {5, "maze/floor", "maze"},
               {6, "dailyBossS1/stage", "dailyBossS1_001"},
               {7, "s3/stage", "s3_002"},
               {9, nullptr, "004_boss"}};
  At<engine::TextField>("custom/code").SetText("004_boss");
  const std::string atFirst = Settings();
  for (const auto& [type, list, floor] : cases) {
    At<engine::Dropdown>("selectors/type").SetValue(type);
    if (list) At<engine::Dropdown>(list).SetValue(1);
    const auto fight = Root().BuildFightData();
    EXPECT_THAT(fight->floorStyle->name, testing::HasSubstr(floor));

    const std::string chosen = Settings();
    if (list) At<engine::Dropdown>(list).SetValue(0);
    // Going back to the first settings gives the second paste something to restore; otherwise the
    // comparison would hold even if pasting did nothing.
    Paste(atFirst);
    Paste(chosen);
    EXPECT_EQ(Settings(), chosen);
    EXPECT_EQ(Root().BuildFightData()->floorStyle, fight->floorStyle);
  }
}

TEST_F(Launcher, AFightComesBackToItsSettings) {
  player.Do("tap party/hero_000\ntap party/hero_003\ntap status/default");
  for (const int type : {0, 1, 2, 3, 4, 5, 6, 7, 9}) {
    SCOPED_TRACE(type);
    // Filled in on each turn, as the fight in between has taken the launcher away.
    At<engine::TextField>("custom/code").SetText("004_boss");
    At<engine::Dropdown>("selectors/type").SetValue(type);
    const std::string chosen = Settings();
    // Waiting for the pause button makes sure that the fight is running before its manager is used
    // below.
    player.Do("tap design/fight\nuntil pauseButton\nwait 2");
    fight_manager::ins->OnClick_Exit();
    player.Do("tap ways/finish\nuntil selectors\nwait 1");
    EXPECT_EQ(Settings(), chosen);
  }
}

TEST_F(Launcher, TheNumbersOfThePanelReachTheFightWithinTheirLimits) {
  EXPECT_EQ(Root().BuildFightData()->heroCombatPower, 0);
  player.Do("tap party/hero_003\ntap status/default");
  const float plain = Root().CalculateHeroAvgCp();
  // Takes the first collection that raises the power of hero_003 at level 1. The tables must hold
  // one, as the result is dereferenced at once.
  const data_collection_element& heirloom = **std::ranges::find_if(
      data::collection().list(), [](auto* row) { return row->Get_IncreaseCombatPower(1, "hero_003") > 0; });
  auto& level = At<engine::TextField>(heirloom.name + "/lv");
  level.SetText("999");
  At<engine::TextField>("status/damage").SetText("0");
  At<engine::Toggle>("ownTroubles").SetOn(true);

  const auto fight = Root().BuildFightData();
  // Both limits are at work: 999 is cut to the collection's maximum, in the field as well, and the
  // damage of 0 becomes 1.
  EXPECT_EQ(level.GetText(), std::to_string(heirloom.Get_MaxLv()));
  EXPECT_EQ(std::tuple(fight->monsterLv, fight->heroHPLv, fight->heroDamageLv, fight->heroWeaponLv),
            std::tuple(230, 200, 1, 20));
  EXPECT_EQ(fight->hero_rank(fight->heroes().at(0).hero), 41);
  EXPECT_GT(fight->TryGetHeroGlobalStat("miningLv.shield"), 0);
  EXPECT_EQ(fight->spirits.size(), 1u);
  EXPECT_FALSE(fight->useDebugMonster());
  // The damage goes up from 1 first, as a weaker hero could hide what the collection adds to the
  // power measured before.
  At<engine::TextField>("status/damage").SetText("200");
  EXPECT_GT(Root().CalculateHeroAvgCp(), plain);
}

TEST_F(Launcher, ABrokenOrHostilePasteIsRefusedAndChangesNothing) {
  const std::string before = Settings();
  // The last two texts are well-formed JSON, one with a Main state beside stage type 2 and one
  // asking for two billion monsters. The settings must not change at all, so a paste has to be
  // judged as a whole before any part of it is applied.
  for (const std::string& text :
       {std::string(), before.substr(0, 80), std::string("{}"), std::string("[1]"),
        std::string(R"({"stageType": 2, "stageSelectState": {"$type": "Main"}})"),
        std::string(R"({"stageType": 2, "stageStatusState": {}, "customMonsters": [{"count": 2000000000}]})")}) {
    log.Clear();
    Paste(text);
    EXPECT_TRUE(log.Has("클립보드 데이터에서")) << text;
    log.Text();
    EXPECT_EQ(Settings(), before);
  }
}

TEST_F(DeveloperScene, TestModeCastsEverySkillThatItOffers) {
  log.Allow("Iceberg InitData NULL!");  // Set down by itself, the ice cup has no hero to hold.
  Show("prefabs/dev/teststage");
  for (const std::string place : {"panel/hero", "panel/monster"}) {
    auto& who = At<engine::Dropdown>(place + "/who");
    for (int i = 0; i < std::ssize(who.Options()); ++i) {
      who.SetValue(i);
      player.StepFrames(4);
      // Looked up on each turn, since a choice in the dropdown puts another actor on the stage,
      // which the frames above give time to appear.
      const auto helpers = fight_manager::ins->Fight_World_Parent->GetAllBelow<fight_testmode_helper>();
      fight_testmode_helper& helper = **std::ranges::find(
          helpers, who.Options()[i], [](auto* one) { return one->actor_character->data_character()->name; });
      for (const data_skilltable_element* table : helper.valid_skills) {
        // No frame runs between the two counts, so the one added is this cast. The frames after it
        // let the skill get going before the next.
        const int before = helper.actor_character->skill->GetSkillCount(table->name);
        helper.PlayAction(table->name);
        EXPECT_EQ(helper.actor_character->skill->GetSkillCount(table->name), before + 1) << table->name;
        player.StepFrames(10);
      }
    }
  }
}

TEST_F(DeveloperScene, TestModeCastsEveryWorldEffect) {
  Show("prefabs/dev/teststage");
  auto& who = At<engine::Dropdown>("panel/trouble/who");
  for (int i = 0; i < std::ssize(who.Options()); ++i) {
    who.SetValue(i);
    // A new monster sends off the minions so far, too many of whom would hold a summoning back.
    At<engine::Dropdown>("panel/monster/who").SetValue(i % 2);
    player.StepFrames(4);
    player.Do("tap trouble/play\nwait 1");
    const fight_actor& effect = *fight_manager::ins->Fight_World_Parent->Find(who.Options()[i])->Get<fight_actor>();
    const std::string& table = data::character().Find(who.Options()[i])->default_skill_tables().front()->name;
    // The actor was set down for this choice, so its count starts at 0 and one tap must make it
    // exactly 1.
    EXPECT_EQ(effect.skill->GetSkillCount(table), 1) << table;
  }
}

TEST_F(DeveloperScene, EveryStoryStartsFromTheListAndDoesNotCountAsSeen) {
  Show("prefabs/scenes/storydebug");
  for (const auto* row : data::story().list()) {
    SCOPED_TRACE(row->name);
    At<ui_button>("storydebug/" + row->name).OnClick.Invoke();
    // The list has to be back before the next row's button is looked up.
    player.Do("tap ui/skip\ntap warning/yes\nuntil storydebug/design\nwait 1");
    EXPECT_FALSE(User::userData->story->Get_isViewed(row));
  }
}

class PlayerFiles : public DeveloperScene {
 protected:
  void SetUp() override {
    QuickStart::RunWithoutAccount();
    // The export holds 7, the live player and the save hold 8, so the number tells which of them a
    // later call has read.
    User::userData->time_skipped_godmode = 7;
    UserDataUtils::ExportUserDataToFile("seven.txt");
    User::userData->time_skipped_godmode = 8;
    User::Save_Data();
  }
};

TEST_F(PlayerFiles, AnExportComesBackAsACopyOrAsTheLivePlayer) {
  // Loading gives a separate object, and the live player keeps its 8 until the import. That one is
  // given no name, seven.txt being the one export so far.
  EXPECT_EQ(UserDataUtils::LoadSavedUserData("seven", true)->time_skipped_godmode, 7);
  EXPECT_EQ(User::userData->time_skipped_godmode, 8);
  EXPECT_TRUE(UserDataUtils::ImportSavedUserData(false));
  EXPECT_EQ(User::userData->time_skipped_godmode, 7);
  EXPECT_TRUE(User::userData->initialized());
}

TEST_F(PlayerFiles, ABrokenFileOrAPathIsRefusedAndTheSaveStays) {
  const std::string saved = User::savedData();
  UserDataUtils::ExportUserDataToFile("cut.txt", saved.substr(0, 500));
  UserDataUtils::ExportUserDataToFile("empty.txt", "");
  // The path is refused for its form, not because the file is missing. Whatever the reason, both
  // the saved text and the live player must stay as they were.
  const std::pair<std::string, const char*> cases[] = {{"cut.txt", "no player data"},
                                                       {"empty.txt", "no player data"},
                                                       {"none.txt", "File Not Exists!"},
                                                       {"../UserData/seven.txt", "not a plain file name"}};
  for (const auto& [name, reason] : cases) {
    log.Clear();
    EXPECT_FALSE(UserDataUtils::ImportSavedUserData(name, false)) << name;
    EXPECT_TRUE(log.Has(reason)) << name;
    EXPECT_EQ(User::savedData(), saved);
    EXPECT_EQ(User::userData->time_skipped_godmode, 8);
  }
  EXPECT_FALSE(UserDataUtils::ExportUserDataToFile("../out.txt"));
}

TEST_F(PlayerFiles, ADownloadKeepsABackupAndAFailedOneFallsBackOnTheLast) {
  FakeHttp http;
  std::string outcomes;
  const auto fetch = [&] {
    UserDataUtils::ImportSavedUserDataFromServer(
        *Main::ins(), "https://files.example/", "theirs.txt", [&] { outcomes += "+"; }, [&] { outcomes += "-"; },
        false);
    player.StepFrames(2);
  };
  http.Once("/theirs.txt", engine::HttpResponse::Failed("no way through"));
  // The first request fails, and with no earlier theirs.txt to fall back on it ends in a minus.
  // The second has no answer yet and stays open; the third is turned away meanwhile and calls
  // neither function.
  fetch();
  fetch();
  fetch();
  EXPECT_TRUE(log.Has("File is already loading!!"));
  // This answers the second request, which is still waiting, and brings the first plus. The player
  // it replaces is kept in the file that starts with userdata-.
  http.Answer("/theirs.txt", *engine::files::Read(UserDataUtils::targetDir() + "seven.txt"));
  player.StepFrames(2);
  EXPECT_EQ(User::userData->time_skipped_godmode, 7);
  EXPECT_THAT(engine::files::List(UserDataUtils::targetDir()),
              testing::ElementsAre("seven.txt", "theirs.txt", testing::StartsWith("userdata-")));

  http.Once("/theirs.txt", engine::HttpResponse::Failed("no way through"));
  fetch();
  // The last download fails but falls back on the theirs.txt of the one before, so it counts as a
  // success.
  EXPECT_EQ(outcomes, "-++");
  EXPECT_TRUE(log.Has("no way through") && log.Has("File Not Exists!"));
}
