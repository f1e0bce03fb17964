#include <gmock/gmock.h>

#include "Data/Check/TableCheck.h"
#include "Data/DataSeams.h"
#include "Engine/Assets/AssetCheck.h"
#include "User/Progress/Task.h"
#include "data/EditedFiles.h"
#include "support/LogCapture.h"

namespace {

using namespace data::check;

TEST(TableCheck, FindsWhatADesignerGetsWrong) {
  DataSeams::Get().whatOpens = &UserData::Task::WhatOpens;
  const struct {
    void (*check)();
    const char *file, *text, *finding;
  } cases[] = {
      {Links, "text/dataJson/food.more", R"({"list": [{"name": "f", "need_currencyCode": {"normal_gem": 1}}]})",
       "food: f: no ingredient \"normal_gem\""},
      {Links, "text/dataJson/iap.more",
       R"({"list": [{"name": "p", "rewards": {"collectionBoxList_code": {"s9": 1}}}]})",
       "iap: p: nothing drops from the box \"s9\""},
      {Links, "data/floorstyle/more",
       R"({"waves": [{"patterns": [{"spawn_infos": [{"monster_dataCode": "hero_000"}]}]}]})",
       "floorstyle: more: no monster \"hero_000\""},
      {Links, "data/floorstyle/more",
       R"({"isBoss": true, "waves": [{"patterns": [{"spawn_infos": [{"monster_dataCode": "monster_000_small"}]}]}]})",
       "floorstyle: more: isBoss differs from whether a boss comes"},
      {Links, "text/dataJson/eventInfoDicionary.more", R"({"e": {"gachaTableCode": ["furniture.back.wood.bench"]}})",
       "eventInfoDicionary: e: the rates of its hero bonus draw sum to 0,"},
      {Links, "text/all_skilltables/more",
       R"([{"name": "hero_000_auto_099", "characterID": "hero_000", "skill_type": "Auto", "skillID": 99, "skills":
           [{"actions": [{"subactions": [{"$type": "data_skillsubaction_element_hitbox", "widthField": "breath"}]}]}]}])",
       "hero_000_auto_099: its caster's ranks give auto_099 no breath"},
      {Links, "text/maze/maze_reward", R"({"list": []})", "has no row in maze_reward"},
      {Reach, "text/dataJson/tutorial.more",
       R"({"list": [{"name": "t", "unlockTask": "stage.1-99", "unlockProgress": 1}]})",
       "tutorial: t: cannot be reached, for stage.1-99"},
      {Reach, "text/dataJson/pet.more",
       R"({"list": [{"name": "p", "unlockTask": "s3Status.stage_001", "unlockProgress": 99, "skinInfoList": [{}]}]})",
       "pet: p: cannot be reached"},
      {Reach, "text/dataJson/oneTimeStage.more",
       R"({"list": [{"name": "a", "unlockTask": "oneTimeStage.b", "unlockProgress": 1},
                                                    {"name": "b", "unlockTask": "oneTimeStage.a", "unlockProgress": 1}]})",
       "oneTimeStage: a: cannot be reached"},
      {Reach, "text/dataJson/story.more", R"({"list": [{"name": "s"}]})", "story: s: nothing plays it"},
      {Reach, "text/dataJson/mainQuest", R"({"list": [{"name": "q", "needTask": "s4ChallengeStatus.stage_001"}]})",
       "mainQuest: q: comes before season4Challenge opens"},
      {Reach, "text/dataJson/subQuest.more",
       R"({"list": [{"name": "q", "unlockTask": "stage.2-4", "unlockProgress": 1,
                     "needTask": "currency.ingredient_004", "needProgress": 1}]})",
       "subQuest: q: comes before currency.ingredient_004 opens"},
      {Reach, "text/dataJson/food.more", R"({"list": [{"name": "f", "need_currencyCode": {"ingredient_009": 1}}]})",
       "food: f: comes before currency.ingredient_009 opens"},
      {Reach, "text/dataJson/tutorial.more",
       R"({"list": [{"name": "hero", "unlockTask": "stage.1-2", "unlockProgress": 1}]})",
       "tutorial: hero: comes before hero opens, which waits for stage.1-3"},
      {Texts, "text/dataJson/unlockInfo.more",
       R"({"list": [{"name": "d", "unlockTask": "custom.wait", "unlockProgress": 1}]})",
       "task.json: no text \"custom.wait\", which "},
      {Texts, "text/language/soup", R"({"hot": {"ko": "{0}", "en": "{0:N0}", "zh": "{0}"}})",
       "soup.json:1: hot has no zh-CN"},
      {Texts, "text/language/soup", R"({"hot": {"ko": "{0}", "en": "{1}", "zh": "{0}", "zh-CN": "{0}"}})",
       "soup.json:1: hot: en has other placeholders"},
      {Texts, "text/dataJson/tutorial.more", R"({"list": [{"name": "t"}]})", "tutorial.more.json:1 needs"},
      {Resources, "data/floorstyle/more", R"({"prefab_background_path": "nowhere"})",
       "nowhere.json, which this row needs"},
      {Labels, "prefabs/narrow",
       R"({"Row": {}, "/hint": {"active": false, "size": [30, 30], "Text": {}, "say": "global/retry"}})",
       "narrow.json: hint: global/retry does not fit its place in en"},
      {Labels, "text/textPlaces", R"({"prefabs/ui/button": {"label": "food_info/food_00"}})",
       "label: food_info/food_001 does not fit"},
  };
  for (const auto& [check, file, text, finding] : cases) {
    const EditedFiles files({{file, text}});
    data::Load();
    LogCapture log;
    check();
    EXPECT_THAT(log.Text(), testing::HasSubstr(finding));
  }
  data::Load();
}

TEST(TableCheck, ANumberThatNoRankGivesIsNamedAtItsOwnLine) {
  const EditedFiles files({{"text/all_skilltables/more", R"([
    {"name": "monster_000_boss_auto_009", "extends": "blow", "actions": [
      {"hit": "area", "attackPropertyType": "Melee"},
      {"hit": "area", "attackPropertyType": "Melee",
       "widthField": "breath"}]}])"}});
  data::Load();
  std::string place;
  const engine::LogSink before = engine::SetLogSink([&](engine::LogLevel, std::string_view finding) {
    if (finding.ends_with("no breath")) place = engine::AssetCheck::At::Now();
  });
  Links();
  engine::SetLogSink(before);
  data::Load();
  EXPECT_THAT(place, testing::EndsWith("more.json:5"));
}

TEST(TableCheck, ATableThatDoesNotLoadIsTheOnlyFinding) {
  const EditedFiles files({{"text/dataJson/food.more", R"({"list": [{"name": "f", "sellPrise": 1}]})"}});
  EXPECT_EQ(engine::AssetCheck::RunAll(), 1);
}

}  // namespace
