#include <gmock/gmock.h>

#include "Data/Loading/TableLoader.h"
#include "Data/Tables.h"
#include "data/EditedFiles.h"
#include "support/LogCapture.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;

TEST(Loading, TheShippedTablesLoadWithoutAWord) {
  LogCapture log;
  data::Load();
  EXPECT_EQ(log.Text(), "");
  EXPECT_GT(data::mazeDungeon().GetMaxFloor(), 0);
}

// One part of each thing that is packed: a table of one file, a joined table, the texts and the skills.
TEST(Loading, ThePackedFilesSayWhatTheSourcesSay) {
  const auto plain = data::ReadTables(), packed = data::ReadTables(data::TableForm::Packed);
  EXPECT_EQ(AsText(plain->global), AsText(packed->global));
  EXPECT_EQ(AsText(plain->skin), AsText(packed->skin));
  EXPECT_EQ(AsText(plain->skin.list()), AsText(packed->skin.list()));
  EXPECT_EQ(AsText(plain->character.list()), AsText(packed->character.list()));
  EXPECT_EQ(AsText(plain->skilltable.list()), AsText(packed->skilltable.list()));
  for (const auto& [sheet, texts] : packed->language.dic) EXPECT_TRUE(texts == plain->language.dic[sheet]) << sheet;
  EXPECT_GE(packed->language.dic["toast"].size(), 1u);
}

TEST(Loading, RowsOutliveTheirTables) {
  const data_food_element* held = data::food().Get_element("food_000");
  data::Load();
  data::Load();
  EXPECT_NE(data::food().Get_element("food_000"), held);
  EXPECT_EQ(held->name, "food_000");
  EXPECT_GT(held->Get_sellPrice_base(), 0);
}

TEST(Loading, ABrokenTableIsRefusedWholeAndSaysWhere) {
  const struct {
    const char *file, *text, *where, *what;
  } cases[] = {
      {"dataJson/food.more", R"({"list": [{"name": "cut", "need_curr)", ":1:", ""},
      {"dataJson/food.more", R"({"list": [{"name": "f", "need_currencyCode": {"a": "x"}}]})", "f.need_currencyCode.a",
       "whole number"},
      {"dataJson/food.more", R"({"list": [{"name": "f", "need_currencyCode": {"a": 0}}]})", "f: need_currencyCode.a",
       "at least 1"},
      {"dataJson/food.more", R"({"list": [{"name": "food_000", "need_currencyCode": {"a": 1}}]})", "food_000",
       "another row"},
      {"dataJson/food.more", R"({"list": [{"name": "f", "ingredients": {}}]})", "f:", "ingredients"},
      {"dataJson/food.more", R"({"list": [{}]})", ":1:", "needs a name"},
      {"dataJson/character.more", R"({"list": [{"name": "soup_c"}]})", "soup_c:", "no kind of"},
      {"dataJson/character.more", R"({"list": [{"name": "hero_9", "ranks": {
         "hp": "x"}}]})",
       ":2: hero_9.rankInfo", "number"},
      {"dataJson/character.more", R"({"list": [{"name": "c", "$type": "RankInfo_stat"}]})", "c:", "no kind of"},
      {"dataJson/character.more", R"({"list": [{"name": "hero_9", "ranks": {
         "1": {"auto_000": {"cooltime": 5}}, "9": {"auto_000": {"cooltime": -6}}}}]})",
       "hero_9_auto_000.cooltime", "less than 0"},
      {"dataJson/tutorial.more", R"({"list": [{"name": "t", "unlockProgress": -1}]})", "t.unlockProgress", ""},
      {"dataJson/tutorial.more", R"({"list": [{"name": "t", "unlockProgress": 3000000000}]})", "t.unlockProgress",
       "out of range"},
      {"dataJson/story.more", R"({"list": [{"name": "s", "storyType": 9}]})", "s.storyType", "Main"},
      {"dataJson/s4.more",
       R"({"list": [{"name": "s", "difficultyInfos": {"2": {"difficulty": 2, "rewardTypeCode": "currency"}}}]})",
       "s: difficultyInfos", "1 is missing"},
      {"dataJson/food.more", R"({"list": [{"name": "f", "need_currencyCode": {"a": 1, "a": 2}}]})",
       "need_currencyCode.a", "twice"},
      {"dataJson/dailyStage", R"({"worldEffectTable": [[]], "rankUpgradeInfo": {"2": {}}})", "rankUpgradeInfo.2.price",
       "above 0"},
      {"V3_12_0_S2MazeRewardRoomTable", R"({"dict": {"0_1_0": {"goldAmount": "much"}}})", "0_1_0.goldAmount", "number"},
      {"dataJson/dailyReward", R"({"gemReward": []})", "gemReward", "needs a day"},
      {"dataJson/soup", "{}", ":1:", "no table is called soup"},
      {"language/global.more", R"({"retry": {"en": "Again"}})", "retry", "given twice"},
      {"all_skilltables/more", R"([{"name": "hero_000_auto_000", "skills": [null]}])", "hero_000_auto_000", "skills"},
      {"all_skilltables/more", R"([{"name": "hero_000_auto_009", "extends": "mele"}])", ":1:", "\"mele\""},
      {"all_skilltables/more", R"([{"name": "hero_000_auto_009",
         "coltime": 1}])",
       ":2: hero_000_auto_009", "coltime"},
      {"all_skilltables/more", R"([{"name": "hero_000_auto_009", "actions": [
         {"spawn": "drizzle"}]}])",
       ":2:", "hero_000_auto_009_drizzle"},
      {"all_skilltables/more", R"([{"name": "hero_000_auto_009", "actions": [
         {"spawn": "hero_003_active_shield", "on": "lobb"}]}])",
       ":2:", "lobb"},
      {"all_skilltables/more", R"([{"name": "hero_000_auto_009", "actions": [
         {"hit": "area", "effect": "own"}]}])",
       ":2:", "called hero_000_auto_009"},
  };
  const data_global* before = &data::global();
  for (const auto& [file, text, where, what] : cases) {
    const EditedFiles edited({{std::string("text/") + file, text}});
    MazeRewardRoomTable::Unload();
    // The start-up calls ReadTables, everybody else Load.
    EXPECT_THAT([] { data::ReadTables(); },
                testing::ThrowsMessage<data::LoadError>(
                    AllOf(HasSubstr(std::string(file) + ".json"), HasSubstr(where), HasSubstr(what))))
        << text;
    EXPECT_THROW(data::Load(), data::LoadError);
    EXPECT_EQ(&data::global(), before);
  }
}

TEST(Loading, AShortRowMeansItsBaseItsNameAndTheUsualPlaces) {
  const EditedFiles edited({
      {"text/all_skilltables/short", R"([
        {"base": "wide", "extends": "melee", "targetConditionData": {"distanceField": 3}},
        {"name": "hero_000_auto_007", "extends": "wide", "lookSkillTarget": false, "count_cooltime_oninit_sec": 5,
         "actions": [{"hit": "area", "effect": "hit_Melee", "damage_effectiveness_rate": 1}, {"subactions": [{"hit": "targets"}]}]}])"},
      {"text/all_skilltables/whole", R"([
        {"name": "hero_000_auto_008", "characterID": "hero_000", "skill_type": "Auto", "skillID": 7, "skills": [{
          "cooltimeField": "cooltime", "count_cooltime_oninit": true, "initialCooltimeType": "Seconds",
          "count_cooltime_oninit_sec": 5, "totalDamageEffectivenessField": "damageEffectiveness",
          "animationInfos": [{"animation_name": "Attack_Melee", "skillActionEventCounts": 1}],
          "targetConditionData": {"target_condition": "inside_range", "targetLayerInfoName": "monster_default",
            "targetCountsField": 1, "distanceField": 3},
          "actions": [
            {"damage_effectiveness_rate": 1, "subactions": [{"$type": "data_skillsubaction_element_hitbox",
              "widthField": "area", "summonInfo": {"summon_at_type": "At_Targets", "snap_ground": true},
              "spawnFX": true, "fxPivotInsideHitbox": "Bottom", "fxFollowHitboxWidth": true,
              "fx_prefab_path": "prefabs/effect/public/hit_Melee"}]},
            {"subactions": [{"$type": "data_skillsubaction_element_targeting"}]}]}]}])"},
  });
  const auto tables = data::ReadTables();
  const auto text = [&](const char* skill) { return AsText(*tables->skilltable.Find(skill)); };
  std::string whole = text("hero_000_auto_008");
  EXPECT_EQ(text("hero_000_auto_007"), whole.replace(whole.find("_008"), 4, "_007"));
}

TEST(Loading, ASkillObjectInARowIsWhatItsFileWouldBe) {
  const EditedFiles edited({{"text/all_skilltables/more", R"([
    {"name": "monster_000_boss_auto_009", "actions": [{"subactions": [
      {"spawn": "hero_003_active_shield", "with": {"durationField": 3, "shieldFxPrefab": "hero_003_active_000"}},
      {"spawn": "hero_001_active_arrowshower", "on": "area", "with": {"effect_term": 0.2, "PreloadCounts": 7}},
      {"spawn": "shot", "with": {"projectileSpeed": 8,
        "skinPrefab": "nothing"}}]}]}])"}});
  const auto tables = data::ReadTables();
  std::vector<const engine::Template*> objects = tables->skilltable.Find("monster_000_boss_auto_009")->ObjectsInRow();
  ASSERT_EQ(objects.size(), 3u);
  const auto field = [&](int object, const char* component, const char* member) {
    for (const auto& each : objects[object]->Root().Components()) {
      const engine::ClassInfo& info = *engine::ClassInfo::Of(*each);
      if (!info.IsA(*engine::ClassInfo::Named(component))) continue;
      const engine::FieldInfo* found = info.FindField(member);
      return found->ops->write(found->In(engine::ClassInfo::Whole(*each))).ToString();
    }
    return std::string("no such component");
  };
  EXPECT_THAT(field(0, "fight_actorcomp_control_skill_hero_003_active_shield", "durationField"), HasSubstr("3"));
  EXPECT_EQ(field(1, "fight_actorcomp_control_skill_shared_AOE", "effect_term"), "0.2");
  EXPECT_EQ(field(1, "ResourcePreloadInfo", "PreloadCounts"), "7");
  LogCapture log;
  EXPECT_EQ(field(2, "fight_actorcomp_control_skill_shared_projectile", "projectileSpeed"), "8");
  EXPECT_TRUE(log.Has("/all_skilltables/more.json:6: "));
}

TEST(Loading, ABrokenMazeFileCostsOnlyTheMazeTablesFromThereOn) {
  const EditedFiles edited({{"text/maze/maze_reward", R"({"list": [{"name": "0_0_1"}, {"name": "0_0_1"}]})"}});
  LogCapture log;
  const auto tables = data::ReadTables();
  EXPECT_TRUE(log.Has("Maze data file not found!"));
  EXPECT_FALSE(tables->mazeRoomStory.list().empty());
  EXPECT_TRUE(tables->mazeRoomReward.list().empty());
  EXPECT_TRUE(tables->mazeRoomSpiritUnlock.list().empty());
  EXPECT_FALSE(tables->weeklyBossS2Layout.list().empty());
}

TEST(Loading, ABoardWithAnUnreachableRoomIsRefused) {
  const EditedFiles edited({{"text/mazeweekly/mazeweekly", R"({"list": [{"name": "0", "endPoint": {"x": 1},
      "board": [[{"name": "0_0_0", "type": 1, "od": 1}, {"name": "0_1_0", "type": 3}]]}]})"}});
  LogCapture log;
  EXPECT_TRUE(data::ReadTables()->weeklyBossS2Layout.list().empty());
  EXPECT_THAT(log.Text(), AllOf(HasSubstr("Maze weekly data file not found!"), HasSubstr("to 0_1_0")));
}

TEST(Containers, FindRowsByNameAndByExactClass) {
  LogCapture log;
  const auto& characters = data::character();
  EXPECT_EQ(characters.Find("nobody"), nullptr);
  EXPECT_EQ(log.Text(), "");
  EXPECT_EQ(characters.Get_element("nobody"), nullptr);
  EXPECT_EQ(log.Text(), "Element Not found key: nobody\n");
  EXPECT_EQ(characters.Get_element<data_character_element_hero>("spirit_ice"), nullptr);
  EXPECT_EQ(characters.Get_listOfType<data_character_element_hero>().at(3)->name, "hero_003");
  EXPECT_TRUE(data::skin().Get_listOfType<data_skin_element_playable>().empty());
}

TEST(Rows, DeriveTheirWordsFromClassAndName) {
  const auto& hero = *data::character().Get_element("hero_010");
  EXPECT_EQ(hero.path_prefix(), "character/hero");
  EXPECT_EQ(hero.family(), "character");
  EXPECT_EQ(hero.type(), "hero");
  EXPECT_EQ(hero.index(), 10);
  EXPECT_EQ(hero.path_name(), "hero/010");
  EXPECT_EQ(data_statuseffect().type(), "");
  EXPECT_EQ(data_weeklyBossS2Layout_element_room().prefix(), "weeklyBossS2Layout_room");
  EXPECT_EQ(data::character().Get_element("monster_s2_boss001")->index(), 0);
}

}  // namespace
