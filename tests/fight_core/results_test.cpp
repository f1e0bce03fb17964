// What a verdict writes into the player's data, and where the fight leads from there.

#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "Data/Progress/Story.h"
#include "Data/Stages/Epilogue.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Play/Sight.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Belongings/Weapon.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Progress/Story.h"
#include "User/Stages/MiningStage.h"
#include "User/Stages/Stage.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "arena/Arena.h"

// Stands in for the scenes that a fight leads to, and keeps what it was handed.
class Arrival : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component);
  void Initialize(const Value& value) override { handed = value; }

  Value handed;
};
REGISTER_CLASS(Arrival);

namespace {

class Results : public Arena {
 protected:
  void SetUp() override {
    data = DataFor("heroes=hero_000");
    Main::ins()->sceneSwapper->resourcesPath = "arena/scenes";
  }

  void Begin(std::shared_ptr<FightData::SubOptions> kind) {
    data->subOptions = std::move(kind);
    data->returnSceneInfo = {"outgame", outgame::InitUIState{{}, "view", "stage", "floor", "overlay", "over"}};
    Open(data).beginFight();
  }
  void Win() {
    Fight().referee->NotifyPatternClearedManual();
    ASSERT_TRUE(RunToVerdict(1));
  }
  const Value& ArriveAt(std::string_view scene) {
    EXPECT_TRUE(RunUntil([&] { return Main::ins()->Get_CurrentScene() == scene; }, 5)) << scene;
    return Main::ins()->sceneSwapper->enabledObject()->Get<Arrival>()->handed;
  }
  static auto FirstFloor() { return std::make_shared<FightData::SubOptions_Food>(StageFloorPair("000", 0)); }
  static UserData& player() { return *User::userData; }

  std::shared_ptr<FightData> data;
};

TEST_F(Results, AWonFloorIsPaidBeforeTheBannerAndItsRewardLeadsHome) {
  player().stamina->number = 5;
  Begin(FirstFloor());
  Win();
  EXPECT_EQ(player().stamina->number, 4);
  EXPECT_TRUE(player().stage->Get_stageFloor_isDone({"000", 0}));
  const auto ingredients = [] { return player().currency->Get_element("ingredient_000")->number; };
  const auto paid = ingredients();
  EXPECT_GT(paid, 0);

  const auto showsReward = [] { return engine::sight::Find("reward/*"); };
  ASSERT_TRUE(RunUntil(showsReward, 6));
  RunFor(3);
  engine::Playthrough().Do("tap 640,680");
  EXPECT_EQ(ArriveAt("outgame").As<outgame::InitUIState>()->window, "stage");
  EXPECT_EQ(ingredients(), paid);
}

TEST_F(Results, NeitherADefeatNorADevelopersWinWritesAnything) {
  Begin(FirstFloor());
  const std::string before = player().ToJson();
  Fight().OnClick_Exit();
  Begin(std::make_shared<FightData::SubOptions_Debug>());
  Win();
  EXPECT_EQ(player().ToJson(), before);
}

TEST_F(Results, TheDailyBossPaysForTheFirstDefeatOfADay) {
  for (const bool isFirst : {true, false}) {
    Begin(std::make_shared<FightData::SubOptions_DailyBossS1>(0, 100));
    Fight().OnClick_Exit();
    EXPECT_EQ(RunUntil([] { return engine::sight::Find("reward/*"); }, 6), isFirst);
  }
}

TEST_F(Results, UnseenStoriesComeBetweenAWinAndTheWayOut) {
  player().stamina->number = 5;
  data->afterStories = {data::story().Get_element("main_003")};
  for (const auto& [floorName, scene] : {std::pair{"arena", "outgame"}, {"s4_006", "credit"}}) {
    floor.name = floorName;
    Begin(FirstFloor());
    Win();
    Fight().OnFloorClear_BackToTownButtonClick();
    const auto story = *ArriveAt("story").As<story_InitializeData>();
    EXPECT_EQ(story.storyData, data->afterStories[0]);
    story.OnStoryFinished();
    ArriveAt(scene);
  }

  player().story->Set_Viewed(data->afterStories[0]);
  Begin(FirstFloor());
  Win();
  Fight().OnFloorClear_BackToTownButtonClick();
  ArriveAt("outgame");
}

TEST_F(Results, EachKindOfStagePaysAndTheWayHomeHearsWhetherItDid) {
  using F = FightData;
  const struct {
    std::shared_ptr<F::SubOptions> kind;
    bool isRewarded = true;
  } cases[] = {
      {std::make_shared<F::SubOptions_MiningStage>(0, true, 100)},
      {std::make_shared<F::SubOptions_Weapon>(0)},
      {std::make_shared<F::SubOptions_Weapon>(7), false},  // not the next level
      {std::make_shared<F::SubOptions_S3>(data::s3().list()[0], 1)},
      {std::make_shared<F::SubOptions_S4>(data::s4().list()[0], 1)},
      {std::make_shared<F::SubOptions_S4Challenge>(data::s4Challenge().list()[0], 1)},
      {std::make_shared<F::SubOptions_EpilogueMain>(data::epilogueMain().list()[0], 1)},
  };
  player().miningStage->fuel = 1;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.kind->stageName());
    EXPECT_THAT(c.kind->stageName() + c.kind->stageInfo(), testing::Not(testing::HasSubstr("!!")));
    Begin(c.kind);
    std::optional<bool> heard;
    data->returnSceneInfo.onCleared = [&](const Value&, bool isRewarded) { heard = isRewarded; };
    const std::string before = player().ToJson();
    Win();
    EXPECT_EQ(heard, c.isRewarded);
    EXPECT_EQ(player().ToJson() != before, c.isRewarded);
  }
}

}  // namespace
