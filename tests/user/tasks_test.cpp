#include "Engine/Assets/Resources.h"
#include "PlayerTest.h"

namespace {

using Tasks = PlayerTest;
using Quests = PlayerTest;
using Task = UserData::Task;
using SubStatus = UserData::SubQuest::Element::Status;

TEST_F(Tasks, WhoeverHearsOfACounterFindsEverythingUpToDate) {
  auto* tutorial = user->tutorial->Get_element("firstCook");
  EXPECT_EQ(tutorial->Get_Status(), UserData::Tutorial::Element::Status::locked);
  std::vector<std::string> heard;
  user->task->OnAnyElementChanged.AddListener([&] { heard.push_back("any"); });
  user->task->Get_element("stage.1-1")->OnChanged.AddListener([&] {
    heard.push_back("counter");
    EXPECT_EQ(tutorial->Get_Status(), UserData::Tutorial::Element::Status::doing);
    EXPECT_EQ(user->meta->contentsLv, data::mainQuest().list()[0]->contentsLv);
  });
  Count("stage.1-1");
  EXPECT_THAT(heard, testing::ElementsAre("counter", "any"));
  EXPECT_EQ(user->food->Check_NewElement().size(), 1u);
  EXPECT_TRUE(user->food->Check_NewElement().empty());
}

TEST_F(Tasks, CodesThatMakeNoSenseOpenNothing) {
  for (const char* expected : {"Task Progress is int", "is no task code", "cannot go back"}) log.Allow(expected);
  EXPECT_TRUE(user->task->Get_isCleared("", 5));
  EXPECT_FALSE(user->task->Get_isCleared("nonsense.1", 0));
  EXPECT_FALSE(user->task->Get_isCleared("stage", 0));
  EXPECT_FALSE(user->unlockInfo->Get_IsUnlocked("nonsense"));
  EXPECT_EQ(user->task->Get_element("stage.1-3.more"), user->task->Get_element(TaskType::stage, "1-3"));

  Count("custom.explore", INT32_MAX);
  Count("custom.explore", INT32_MAX);
  Count("custom.explore", -5);
  EXPECT_EQ(Counter("custom.explore"), 2LL * INT32_MAX);
  EXPECT_EQ(user->task->Get_element("custom.explore")->progressInt(), INT32_MAX);
}

TEST_F(Tasks, ADoorThatWasOpenStaysOpenWhenItsRowAsksForMore) {
  Unlock("gacha");
  EXPECT_TRUE(user->unlockInfo->Get_IsUnlocked("gacha"));
  Tune(data::unlockInfo().Get_element("gacha")->unlockProgress, 99);
  Reload();
  EXPECT_TRUE(user->unlockInfo->Get_IsUnlocked("gacha"));

  // Saves from before doors were written down had the Pot from 4-2 on.
  Load(R"({"task": {"dic": {"stage": {"4-2": {"progress": "1"}}}}})");
  EXPECT_TRUE(user->unlockInfo->Get_IsUnlocked("alchemy"));
  Load(R"({"task": {"dic": {"stage": {"4-2": {"progress": "1"}}}}, "meta": {"openedDoors": []}})");
  EXPECT_FALSE(user->unlockInfo->Get_IsUnlocked("alchemy"));
}

TEST_F(Tasks, EveryConditionThatAScreenExplainsHasWords) {
  for (const auto* row : data::unlockInfo().list())
    EXPECT_THAT(Task::Get_Language(row->unlockTask), testing::Not(testing::HasSubstr("!!"))) << row->name;
  EXPECT_THAT(Task::Get_Language("maze.0"), testing::HasSubstr("1"));
  EXPECT_THAT(Task::Get_Language("food.food_000"),
              testing::HasSubstr(data::food().Get_element("food_000")->ToString_name()));
  EXPECT_EQ(Task::Get_Language_Short("stage.1-3"), "1-3");
  EXPECT_EQ(Task::Get_Language_Short("food.food_000"), "");
}

TEST_F(Tasks, ContentProgressRunsFromLittleToItsTotal) {
  using Content = UserData::ContentProgress;
  EXPECT_EQ(Content::GetCurrentProgress(*user, Content::Type::s1), 0);
  EXPECT_FALSE(Content::IsContentUnlocked(*user, Content::Type::s2));
  Load(engine::Resources::Read("saves/late.json").value());
  for (const auto type : engine::EnumValues<Content::Type>()) {
    EXPECT_LE(Content::GetCurrentProgress(*user, type), Content::GetMaxProgress(type)) << engine::EnumName(type);
  }
  for (const auto type : {Content::Type::s1, Content::Type::weapon, Content::Type::s2, Content::Type::s3}) {
    EXPECT_TRUE(Content::IsContentUnlocked(*user, type));
    EXPECT_EQ(Content::GetCurrentProgress(*user, type), Content::GetMaxProgress(type))
        << engine::EnumName(type) << ": after a new floor, write the saves again (docs/player-data.md)";
  }
}

TEST_F(Quests, ARewardMayCompleteTheNextQuestWhileTheFirstIsCleared) {
  UseTables([](data::Tables& tables) {
    tables.subQuest = {};
    // The one that waits stands first, so its element is made in the middle of the walk.
    for (const auto& [name, before, task] : {std::array{"second", "first", "currency.normal_gem"}, {"first", "", ""}}) {
      auto quest = std::make_unique<data_subQuest_element>();
      quest->name = name;
      quest->unlockSubQuest = before;
      quest->needTask = task;
      quest->needProgress = 5;
      quest->rewardItem.currencyList_code["normal_gem"] = 5;
      tables.subQuest.Add(std::move(quest));
    }
  });
  auto* second = user->subQuest->Get_element("second");
  EXPECT_EQ(second->Get_Status(), SubStatus::locked);
  EXPECT_FALSE(second->Set_Clear());
  std::vector<SubStatus> seen;
  second->OnChanged.AddListener([&] {
    seen.push_back(second->Get_Status());
    user->subQuest->Get_element("first")->Set_Clear();
  });

  EXPECT_TRUE(user->subQuest->Get_element("first")->Set_Clear());
  EXPECT_THAT(seen, testing::ElementsAre(SubStatus::doing, SubStatus::done));
  EXPECT_THAT(user->subQuest->Get_VisibleQuestList(), testing::ElementsAre(second->myData));
  EXPECT_TRUE(second->Set_Clear());
  EXPECT_EQ(Amount("normal_gem"), 10);
}

TEST_F(Quests, MainQuestsAreTakenInOrderAndPointToTheirStage) {
  const auto& quests = data::mainQuest().list();
  auto& chain = *user->mainQuest;
  EXPECT_TRUE(user->stage->Get_element("000")->Get_HasQuestTarget());
  EXPECT_FALSE(user->stage->Get_element("001")->Get_HasQuestTarget() || user->weapon->Get_HasQuestTarget());
  Count(quests[1]->needTask);
  EXPECT_FALSE(chain.Set_Clear(quests[1]) || chain.Set_Clear(quests[0]));
  Count(quests[0]->needTask);
  EXPECT_FALSE(user->stage->HasAnyQuestTarget());
  EXPECT_TRUE(chain.Set_Clear(quests[0]) && chain.Set_Clear(quests[1]));
  EXPECT_FALSE(chain.Set_Clear(quests[1]));

  Tune(quests[2]->needTask, "weapon.1");
  EXPECT_TRUE(user->weapon->Get_HasQuestTarget());
}

TEST_F(Quests, ARepeatQuestPaysEveryStepThatTheCounterRanAhead) {
  auto* quest = user->repeatQuest->All()[0];
  Tune(quest->myData->needProgress, {2, 5});
  Tune(quest->myData->isRepeatable, true);
  EXPECT_FALSE(user->repeatQuest->Get_AnyElement_IsDone());
  Count(quest->myData->needTask, 16);
  EXPECT_EQ(user->repeatQuest->Get_VisibleQuestList()[0], quest->myData);
  while (quest->Set_Reward()) continue;
  EXPECT_EQ(quest->currentLv, 3);

  Tune(quest->myData->isRepeatable, false);
  user->repeatQuest->Update_Status_All();
  EXPECT_EQ(quest->Get_Status(), UserData::RepeatQuest::Element::Status::cleared);
}

}  // namespace
