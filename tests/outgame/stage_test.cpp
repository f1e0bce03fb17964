#include "Data/data.h"
#include "Engine/Play/Sight.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/ui/DefeatAdvice.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s1.h"
#include "Scenes/outgame/window/stage/outgame_ui_window_stage.h"
#include "Scenes/outgame/window/stage/outgame_ui_window_stage_info.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "outgame/Outgame.h"

namespace {

class StageWindow : public Outgame {
 protected:
  void SetUp() override { outgame_ui_view_mainStory::_cache_seasonSelected.reset(); }

  outgame_ui_window_stage& Open(std::string_view stage) {
    outgame::ins->Swap_View(outgame::ViewType::mainStory);
    ui().window->Open("stage", data::stage().Get_element(stage));
    player.Do("wait 1");
    return *ui().window->Shown()->Get<outgame_ui_window_stage>();
  }
  const FightData& AwaitFight() {
    EXPECT_TRUE(player.StepUntil([] { return fight_manager::ins != nullptr; }));
    return *fight_manager::ins->fightData;
  }
  static std::vector<std::string> Party() { return User::userData->party->Get_PartyElement("normal")->heroListString; }
};

TEST_F(StageWindow, TheMapLeadsIntoOpenStagesAndSaysWhatOpensTheOthers) {
  Play("first_floor");
  outgame::ins->Swap_View(outgame::ViewType::mainStory,
                          outgame_ui_view_mainStory::InitData{outgame_ui_view_mainStory::Season::s2});
  player.Do("until seats\nuntil bottom\nexpect seats/000/next/floor \"1-2\"\nexpect seats/001/locked \"1-5\"");
  player.Do("absent doors/weapon/there\ntap seats/001");
  EXPECT_THAT(Toast(), testing::HasSubstr("1-5"));
  player.Do("tap seats/000\nuntil stage/go\nexpect line/floor \"1-2\"\nback\nback\nuntil home/story\nabsent bottom");
}

TEST_F(StageWindow, AnEarlierFloorPaysAsTheBestOneAndALaterOneCannotBePicked) {
  UserData& user = Play("day3");
  for (const int floor : {0, 1}) user.stage->Set_StageReward({data::stage().Get_element("008"), floor});
  auto& window = Open("008");
  EXPECT_EQ(window.selectedFloor, 2);
  player.Do("tap \"9-4\"");
  EXPECT_EQ(window.selectedFloor, 2);

  player.Do("tap \"9-2\"\nremember stage/reward/amount\nwait 1\ntap \"9-1\"\nunchanged stage/reward/amount");
  player.Do("until first/done 0.1");
  EXPECT_EQ(window.selectedFloor, 0);
  EXPECT_EQ(window.floorList->camera_y_target, window.floorList->camera_y_min());

  const auto* ingredient = window.myData()->rewardCurrency();
  user.currency->Get_element(ingredient)->number = ingredient->maxValue;
  window.info_search->OnClick_Search();
  EXPECT_EQ(Toast(), data_language::Get_element("toast", "stageSearch_rewardCurrencyFull"));
}

TEST_F(StageWindow, APressPicksItsFloorThoughTheListGlidesOnUnderIt) {
  Play("late");
  auto& window = Open("009");
  FloorLadder& ladder = *window.floorList;
  const int pressed = window.selectedFloor - 1;
  const Node* block = engine::sight::FindText(StageFloorPair(window.myData(), pressed).ToString_info());
  ASSERT_TRUE(block);
  auto& button = *block->GetAbove<ui_button>();
  button.PointerDown({});
  ladder.camera_y_target -= ladder.Get_blockPos(1).y;
  player.Do("wait 0.5");
  button.PointerUp({});
  EXPECT_EQ(window.selectedFloor, pressed);
}

TEST_F(StageWindow, NobodySetsOffWithoutStaminaOrAParty) {
  UserData& user = Play("first_floor");
  auto& panel = *Open("000").info_fight;
  user.party->Set_HeroList("normal", {});
  panel.OnClick_StartFight();
  EXPECT_EQ(Toast(), "Bring at least one hero.");

  user.party->Set_HeroList("normal", data::character().Get_Heroes({"hero_000", "hero_001"}));
  user.stamina->number = 0;
  panel.OnClick_StartFight();
  EXPECT_FALSE(Main::ins()->isSceneChanging());
}

TEST_F(StageWindow, APartyWithRoomIsAskedAndTheFightLeadsBackToThisWindow) {
  UserData& user = Play("day3");
  user.stamina->number = 5;
  user.party->Set_HeroList("normal", data::character().Get_Heroes({"hero_000", "hero_001", "hero_002", "hero_003"}));
  Open("000").SelectFloor(1);
  player.Do("tap party/party_seat\nwait 0.5\ntap heroes/entry:5");
  EXPECT_EQ(Party().size(), 4);
  player.Do("tap heroes/entry:1\ntap heroes/entry:4\ntap heroes/entry:1\nwait 0.1\nexpect count \"3 / 4\"\nback");
  EXPECT_THAT(Party(), testing::ElementsAre("hero_000", "hero_001", "hero_002"));

  player.Do("tap stage/go\ntap warning/no");
  EXPECT_FALSE(Main::ins()->isSceneChanging());
  player.Do("tap stage/go\ntap warning/yes");
  const FightData& fight = AwaitFight();
  EXPECT_EQ(fight.heroes().size(), 3);
  EXPECT_EQ(fight.monsterLv, data::stage().Get_element("000")->Get_FloorInfo(1)->monsterLv);
  EXPECT_EQ(fight.heroDamageLv, user.goldLv->Get_element("damage")->lv);
  const auto& back = *fight.returnSceneInfo.initData.As<outgame::InitUIState>();
  EXPECT_EQ(back.view, outgame::ViewType::mainStory);
  EXPECT_EQ(back.window, "stage");
}

TEST_F(StageWindow, ADefeatIsFollowedByWhatThisPlayerLacks) {
  UserData& user = Play("day3");
  const auto advice = [](const char* troubles, const Codes& party) {
    FightData::Given lost{.statDic = &User::userData->globalStat->Get_StatDic()};
    if (*troubles) {
      lost.worldEffects = {
          dynamic_cast<const data_character_element_worldeffect*>(data::character().Get_element(troubles))};
    }
    for (const auto* hero : data::character().Get_Heroes(party)) lost.heroes.push_back({hero});
    return DefeatAdvice(FightData(std::move(lost)));
  };
  const auto levels = [&](int damage, int hp, double gold) {
    user.goldLv->Get_element("damage")->lv = damage;
    user.goldLv->Get_element("hp")->lv = hp;
    user.bigCurrency->gold()->number = gold;
  };
  const Codes full{"hero_000", "hero_001", "hero_002", "hero_003"};

  levels(15, 3, 0);
  EXPECT_THAT(advice("", full), testing::HasSubstr("health. Spend gold on “Eat Properly”"));
  EXPECT_THAT(advice("", {"hero_000"}), testing::HasSubstr("empty seat"));
  levels(3, 15, 0);
  EXPECT_THAT(advice("", full), testing::HasSubstr("damage. Spend gold on “Sharpen the Knives”"));
  levels(15, 14, 1e9);
  EXPECT_THAT(advice("", full), testing::HasSubstr("gold at hand. Spend it on “Eat Properly”"));

  // Without gold it is the kitchen's turn.
  levels(15, 14, 0);
  user.bigCurrency->Get_element("normal_ether")->number = 0;
  for (auto* dish : user.food->All()) dish->number = 0;
  for (const auto& [ingredients, says] : {std::pair{100, "nothing to sell. Cook"}, {0, "Explore a floor"}}) {
    for (const auto* stage : data::stage().list())
      user.currency->Get_element(stage->rewardCurrency())->number = ingredients;
    EXPECT_THAT(advice("", full), testing::HasSubstr(says));
  }
}

TEST_F(StageWindow, AFloorWithItsOwnHeroesTakesThemAndTellsItsStoryFirst) {
  Play("fresh");
  Open("000").info_fight->OnClick_StartFight();
  EXPECT_THAT(Party(), testing::ElementsAre("hero_000", "hero_001"));
  EXPECT_TRUE(player.StepUntil([] { return Main::ins()->Get_CurrentScene() == "story"; }));
}

TEST_F(StageWindow, EveryFloorOfTheFirstSeasonOpensInTurnPaysWhatItShowsAndTellsItsStories) {
  UserData& user = Play("after_first_story");
  const auto skipStoriesUntil = [&](std::string_view scene) {
    const auto isIn = [](std::string_view name) {
      return !Main::ins()->isSceneChanging() && Main::ins()->Get_CurrentScene() == name;
    };
    while (player.StepUntil([&] { return isIn(scene) || isIn("story"); }) && !isIn(scene))
      player.Do("tap ui/skip\ntap warning/yes\nwait 0.1");
    return isIn(scene);
  };

  for (const data_stage_element* stage : data::stage().list()) {
    for (int floor = 0; floor < stage->totalFloorsCount(); ++floor) {
      SCOPED_TRACE(StageFloorPair(stage, floor).ToString_info());
      const FloorInfo& info = *stage->Get_FloorInfo(floor);
      int& held = user.currency->Get_element(stage->rewardCurrency())->number;
      held = 0;
      user.stamina->number = 1;
      const auto& panel = *Open(stage->name).info_fight;
      const std::string promised = panel.text_reward_main_currency->GetText();
      player.Do("tap stage/go");
      if (ui().selector->Shown()) player.Do("tap warning/yes");

      ASSERT_TRUE(skipStoriesUntil("fight"));
      EXPECT_TRUE(user.story->Get_AllStoryViewed(info.stories_beforeFight()));
      ASSERT_TRUE(player.StepUntil([] { return fight_manager::ins->IsPlaying(); }));
      EXPECT_EQ(fight_manager::ins->fightData->floorStyle, info.floorStyle());
      EXPECT_EQ(fight_manager::ins->fightData->worldEffects, info.worldEffectList());
      fight_manager::ins->OnRefereeJudgedPlayerWin(true);
      player.Do("until reward/*\nwait 2\ntap 640,690");

      ASSERT_TRUE(skipStoriesUntil("outgame"));
      EXPECT_TRUE(user.story->Get_AllStoryViewed(info.stories_afterFight()));
      EXPECT_EQ(Concat(held), promised);
      EXPECT_EQ(user.stage->Get_element(stage)->floor_cleared, floor);
      player.Do("wait 0.3");
      while (ui().popup->HasAnyData()) ui().popup->Next();
      player.StepFrames(4);
    }
  }
}

TEST_F(StageWindow, PickingTheChosenSpiritAgainLeavesItAtHome) {
  UserData& user = Play("late");
  user.party->Set_Spirit("normal", nullptr);
  Open("000");
  player.Do("tap party/spirit\nuntil nobody\ntap left/fire\nuntil somebody 0.1");
  EXPECT_EQ(user.party->Get_Spirit("normal")->name, "spirit_fire");
  player.Do("tap left/fire\nuntil nobody 0.1");
  EXPECT_EQ(user.party->Get_Spirit("normal"), nullptr);
}

}  // namespace
