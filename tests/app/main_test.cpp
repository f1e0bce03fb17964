#include "App/BuildHelper_Asset.h"
#include "App/Main_UI.h"
#include "App/Main_sound.h"
#include "App/SceneTransfer.h"
#include "Data/Tables.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Play/Application.h"
#include "Engine/Ui/Image.h"
#include "Root.h"
#include "User/AllParts.h"
#include "Utilities/Prefabs/IOn_Esc.h"

using engine::Preferences;

namespace {

struct TestScene : Component, IPrefabInitializable, IOn_Esc {
  FIELDS(Component);
  void Initialize(const Value& value) override {
    events += "open " + GetNode().Name() + ";";
    given = value;
  }
  void On_Esc() override { events += "back;"; }

  static inline std::string events;
  static inline Value given;
};
REGISTER_CLASS(TestScene);

class MainTest : public Root {
 protected:
  MainTest() {
    TestScene::events.clear();
    for (const char* name : {"a", "b", "story", "outgame"}) {
      engine::files::Replace(Concat(home.Path(), "/listening/", name, ".json"), R"({"TestScene": {}})");
    }
    engine::Resources::AddRoot(home.Path());
    root().sceneSwapper->resourcesPath = "listening";
  }
  ~MainTest() override { engine::Resources::RemoveRoot(home.Path()); }

  float Cover() {
    const engine::Image& image = *root().ui->fader->img_fader;
    return image.IsEnabled() ? image.GetColor().a : 0;
  }
  void FinishChange() {
    ASSERT_TRUE(player.StepUntil([] { return !root().isSceneChanging(); }));
  }
};

TEST_F(MainTest, ASecondChangeWinsWithoutLiftingTheCover) {
  const struct {
    const char* phase;
    std::function<bool()> isReached;
    const char* events;
  } cases[] = {{"fading out", [&] { return Cover() > 0.5f; }, "open b;"},
               {"between the scenes", [] { return root().Get_CurrentScene().empty(); }, "open b;"},
               {"fading in", [&] { return root().Get_CurrentScene() == "a" && Cover() < 0.5f; }, "open a;open b;"}};

  for (const auto& [phase, isReached, events] : cases) {
    root().sceneSwapper->SwapTo("story");
    TestScene::events.clear();
    root().ChangeScene("a");
    ASSERT_TRUE(player.StepUntil(isReached)) << phase;

    float highest = Cover();
    root().ChangeScene("b", 7);
    while (root().Get_CurrentScene() != "b") {
      ASSERT_GE(Cover(), highest) << phase;
      highest = Cover();
      player.StepFrames(1);
    }
    EXPECT_GT(highest, 0.95f) << phase;
    FinishChange();
    EXPECT_EQ(TestScene::events, events) << phase;
    EXPECT_EQ(TestScene::given, Value(7));
    EXPECT_EQ(Cover(), 0);
  }
}

TEST_F(MainTest, AMissingSceneStillLiftsTheCoverAndSlowMotionStaysBehind) {
  root().Sound->Set_deltaTime(0.2f);
  root().ChangeScene("nowhere");
  FinishChange();
  EXPECT_TRUE(log.Has("NoPrefab : listening/nowhere"));
  EXPECT_EQ(Cover(), 0);
  EXPECT_EQ(root().Sound->audioMixer.GetFloat("Sfx_Pitch"), 1);
}

TEST_F(MainTest, TheBackKeyReachesTheSceneExceptDuringAChange) {
  player.Do("back");
  root().sceneSwapper->SwapTo("a");
  player.Do("back");
  root().ChangeScene("b");
  player.Do("back\nwait 1.5\nback");
  EXPECT_EQ(TestScene::events, "open a;back;open b;");
}

TEST_F(MainTest, TicksOnceASecondAndAtMostOnceAFrame) {
  std::string ticks;
  GlobalRefresher::DestroyCounter.AddListener(&root(), [&] { ticks.back() = 'x'; });
  for (const float seconds : {2.5f, 0.01f, 0.01f, 0.4f, 0.1f}) {
    ticks += '.';
    engine::World::Step(seconds);
  }
  EXPECT_EQ(ticks, "xx..x");
}

TEST_F(MainTest, LeavingSavesOnceAndOnlyAfterPlayHasBegun) {
  const auto leavingSaves = [&](const char* commands) {
    Preferences::Delete(User::KEY_DATA);
    Preferences::Delete(Main_Options::PLAYERPREF_KEY);
    player.Do(commands);
    return Preferences::Has(User::KEY_DATA) && Preferences::Has(Main_Options::PLAYERPREF_KEY);
  };
  SignInWith();
  EXPECT_FALSE(leavingSaves("pause\nresume"));
  root().PreparePlay();
  EXPECT_TRUE(leavingSaves("pause\nresume"));
  EXPECT_FALSE(leavingSaves("pause\nresume"));
  EXPECT_TRUE(leavingSaves("wait 0.5\npause\nresume"));
  EXPECT_TRUE(leavingSaves("close"));
}

TEST_F(MainTest, ANewPlayerSeesTheFirstStoryAndThenTheTown) {
  SignInWith();
  root().StartGame();
  FinishChange();
  const story_InitializeData story = *TestScene::given.As<story_InitializeData>();
  EXPECT_EQ(story.storyData->name, "main_000");
  EXPECT_FALSE(story.isTest);

  story.OnStoryFinished();
  FinishChange();
  EXPECT_EQ(TestScene::events, "open story;open outgame;");
  EXPECT_EQ(TestScene::given, Value(outgame_InitState::isFirstShow));
}

TEST_F(MainTest, TheDevelopersFullGameSkipsStoryAndTutorials) {
  UserData& data = SignInWith();
  BuildHelper_Asset::Current().newGameAsFullItem = true;
  root().StartGame();
  BuildHelper_Asset::Current().newGameAsFullItem = false;
  FinishChange();
  EXPECT_EQ(TestScene::events, "open outgame;");
  for (const auto* tutorial : data.tutorial->All()) EXPECT_TRUE(tutorial->shown);
}

TEST_F(MainTest, AnOldSaveIsTrimmedAndCatchesUpOnWhatItEarned) {
  UserData& data = SignInWith();
  data.Initialize();
  const auto earned = [&] {
    root().PreparePlay();
    std::string names;
    for (const char* name :
         {"anyHeroMaxLv", "allHeroMaxLv", "anyMiningT1LvMax", "allMiningT1LvMax", "miningLvT2Unlock"}) {
      names += std::to_string(data.task->Get_element(UserData::Task::Type::custom, name)->progress);
    }
    return names;
  };
  const auto maxOut = [](auto* hero) {
    while (!hero->myData->isMaxRank(hero->rank)) ++hero->rank;
  };
  auto lines = ::data::miningLv().list();
  std::erase_if(lines, [](const auto* line) { return line->tier != 1; });
  auto& party = data.party->Get_PartyElement("normal")->heroListString;
  party = {"hero_000", "hero_001", "hero_002", "hero_003", "hero_004", "hero_005"};

  EXPECT_EQ(earned(), "00000");
  EXPECT_EQ(party, (std::vector<std::string>{"hero_000", "hero_001", "hero_002", "hero_003"}));
  maxOut(data.hero->All().back());
  data.miningLv->Get_element(lines.front())->lv = lines.front()->Get_MaxLv();
  EXPECT_EQ(earned(), "10100");
  for (auto* hero : data.hero->All()) maxOut(hero);
  EXPECT_EQ(earned(), "11100");
  for (const auto* line : lines) data.miningLv->Get_element(line)->lv = line->Get_MaxLv();
  EXPECT_EQ(earned(), "11111");
}

}  // namespace
