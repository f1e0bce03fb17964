/*
 * Whole stories are followed here from opening to the completion callback: played through,
 * skipped, chained, started in test mode, or given a broken script. The rule behind most of the
 * checks is that a story calls back exactly once, however it ends. The last test plays nothing; it
 * hands rewritten scripts to the script check and looks for its findings in the log.
 */
#include "Engine/Ui/Image.h"
#include "Scenes/story/ScriptCheck.h"
#include "Scenes/story/story_ui.h"
#include "User/Account/User.h"
#include "User/Progress/Story.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "story/Story.h"

namespace {

TEST_F(Story, EveryStoryPlaysToItsEndUnderAFingerThatTapsEveryFrame) {
  for (const data_story_element* row : data::story().list()) {
    // Clearing the log for each row ties a message to the story that caused it.
    log.Clear();
    Open(row->name);
    // The limit is 120 * 60 = 7200 frames, two minutes of play. A story that hangs leaves finished
    // at 0 and fails below instead of blocking the run.
    for (int frame = 0; frame < 120 * 60 && !finished; ++frame) {
      Tap();
      player.StepFrames(1);
    }
    EXPECT_EQ(finished, 1) << row->name;
    EXPECT_EQ(log.Text(), "") << row->name;
  }
}

TEST_F(Story, TestModePlaysItsStoryOnceAlsoWhenSwappedIn) {
  const auto preview = Template::FromText(
      "preview", R"({"extends": "prefabs/scenes/story", "story": {"isTestMode": true, "storyID": "main_002"}})");
  Node& node = preview->Instantiate(engine::World::Root());
  // The data is empty, yet the manager ends up with main_002: in test mode the story comes from
  // the prefab's storyID. A single manager below the node shows that the stage was built once.
  node.Get<story>()->Initialize({});
  ASSERT_EQ(node.GetAllBelow<story_manager>().size(), 1u);
  EXPECT_EQ(node.Get<story>()->manager()->storyData, Row("main_002"));
  engine::World::Reset();
}

TEST_F(Story, AScriptThatEndsAfterASkipFinishesOnce) {
  Play(kDialogue, "yield wait(2);");
  player.Do("tap skip");
  player.Do("tap warning/yes");
  player.StepFrames(2);
  EXPECT_EQ(finished, 1);
  // The skip calls back at once, but the script is still inside its wait(2). When it ends later
  // the status changes to Finish, and that must not call back a second time.
  EXPECT_EQ(scene->manager()->cutscene_status, StoryStatus::Running);
  Wait(2);
  EXPECT_EQ(scene->manager()->cutscene_status, StoryStatus::Finish);
  EXPECT_EQ(finished, 1);
}

TEST_F(Story, NoMistakeInAScriptKeepsThePlayerFromTheGame) {
  for (const char* script : {"this is no script;", "OnClickScreen(); dance(3);", "yield wait(soon);", "",
                             R"(insert_portrait(0, "nobody", "default/none"); yield hide_portrait_with_anim(5);)"}) {
    log.Clear();
    Play(kDialogue, script);
    Wait(0.2f);
    EXPECT_EQ(finished, 1) << script;
    // Only the empty script may pass in silence. The others have to leave a message as well as
    // finish.
    EXPECT_EQ(log.Text().empty(), *script == 0) << script;
  }
}

TEST_F(Story, AScriptThatHangsInTheDarkCanBeSkipped) {
  // The screen is black and cut 99 never begins, so the script cannot go on. The skip button has
  // to work here in spite of disable_skip, or the player would have no way out.
  Play(kCutscene, "disable_skip(); yield fadeout(0); yield wait_cut_begin(99);");
  EXPECT_EQ(The<story_ui_fader>().img_fader->GetColor(), engine::kBlack);
  player.Do("tap skip");
  player.Do("tap warning/yes");
  player.StepFrames(2);
  EXPECT_EQ(finished, 1);
}

TEST_F(Story, AChainIsViewedStoryByStoryAndFinishesAfterTheLast) {
  const std::vector rows = {Row("main_001"), Row("main_002"), Row("main_003")};
  EXPECT_FALSE(story::InitializeData::BuildStorySequenceData({}, {}, false));
  for (const bool isTest : {true, false}) {
    User::userData = User::ReadData("").data;
    finished = 0;
    Main::ins()->ChangeScene("story", *story::InitializeData::BuildStorySequenceData(
                                          rows, [this] { ++finished; }, isTest));
    for (size_t i = 0; i < rows.size(); ++i) {
      // The change of scene takes several frames and brings a new story node for each link of the
      // chain, so the reference is fetched again every time round.
      player.StepUntil([] { return !Main::ins()->isSceneChanging(); });
      scene = Main::ins()->sceneSwapper->enabledObject()->Get<story>();
      EXPECT_EQ(scene->initData.storyData, rows[i]);
      // A view is recorded when a story opens and not when it ends: the first one already counts
      // before it is skipped. Test runs record none.
      EXPECT_EQ(User::userData->story->viewedList.size(), isTest ? 0 : i + 1);
      EXPECT_EQ(finished, 0);
      scene->manager()->OnSkipClicked();
    }
    EXPECT_EQ(finished, 1);
  }
  User::userData.reset();
}

TEST_F(Story, TheCheckNamesWhatAScriptCallsForInVain) {
  const std::tuple<const char*, const char*, const char*> kCases[] = {
      {kDialogue, "dance();", "dance"},
      {kDialogue, "no script;", "main_001.txt"},
      {kDialogue, R"(print("hero_999", "main_001_01");)", "main_001.txt:2: no talker \"hero_999\""},
      {kDialogue, R"(print("", "main_001_99");)", "no line \"main_001_99\""},
      {kDialogue, R"(k = insert_portrait(0, "hero_000", "smug", "default/hop");)", "no face \"smug\""},
      {kDialogue, R"(insert_portrait(0, "hero_000", "default/spin");)", "no clip"},
      {kDialogue, R"(set_portrait_image(0, "hero_999");)", "no character"},
      {kDialogue, R"(play_emoticon(0, "love");)", "no emoticon"},
      {kDialogue, R"(play_bgm("polka");)", "no music"},
      {kDialogue, R"(play_sfx("work/whistle");)", "no sound"},
      {kDialogue, "wait(1);", "without yield"},
      {kCutscene, R"(actor_look("brie", Left);)", "no actor"},
      {kCutscene, R"(play_actor_anim("pottle", "Juggle", true);)", "no animation"},
      {kCutscene, "yield wait_cut_end(7);", "no cut_end"},
  };
  for (const auto& [name, script, finding] : kCases) {
    log.Clear();
    Rewrite(name, Concat("stop_bgm();\n", script));
    CheckStoryScript(*Row(name));
    EXPECT_TRUE(log.Has(finding)) << script << "\n" << log.Text();
  }
}

}  // namespace
