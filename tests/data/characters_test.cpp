/*
 * Checks how a character's numbers, skills and texts come out of the tables, largely on a hero
 * made up for it. The fixture's JSON holds a few rank rows, skills and texts, and its tests
 * compare what the hero answers with figures that follow from them. The other tests read single
 * records from JSON text or ask for characters by name, and the last brings its own files and
 * templates.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "data/EditedFiles.h"
#include "data/Reading.h"
#include "support/LogCapture.h"

// Stands in for the actor of a fight template.
class RootedActor : public engine::Component, public IFightTemplateActor {
 public:
  FIELDS(Component);
  bool IsSpawnPointFixed() const override { return true; }
  engine::Vec2 SpawnPoint() const override { return {3, 1}; }
};
// The template text in the last test names this class as its JSON key, which needs the
// registration.
REGISTER_CLASS(RootedActor);

namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::UnorderedElementsAre;

// A hero of its own, whose numbers no balancing changes.
class Cook : public testing::Test {
 protected:
  // The order of the members counts: the files have to stand before `tables` reads them, the log
  // has to listen by then, and `hero` is looked up in the new tables.
  const EditedFiles files{
      {"text/dataJson/character.more", R"({"list": [{"$type": "data_character_element_hero", "name": "hero_099",
          "weaponSkillInfo": {"hero_099_auto_000": {"area": 0.5, "cooltime": -1}}, "rankInfo": [
        {"$type": "RankInfo_stat", "rank": 3, "variable": "damage", "value": 5},
        {"$type": "RankInfo_stat", "rank": 1, "variable": "damage", "value": 10},
        {"$type": "RankInfo_stat", "rank": 1, "variable": "hp", "value": 100},
        {"$type": "RankInfo_skill", "rank": 1, "skillName": "hero_099_auto_000", "variable": "damage", "value": 7},
        {"$type": "RankInfo_skill", "rank": 5, "skillName": "hero_099_auto_000", "variable": "damage", "value": -2},
        {"$type": "RankInfo_skill", "rank": 1, "skillName": "hero_099_auto_001", "variable": "area", "value": 9}]}]})"},
      {"text/all_skilltables/more", R"([
        {"name": "hero_099_auto_001", "characterID": "hero_099", "skill_type": 2, "skills": [{}, {"typeID": 2}]},
        {"name": "hero_099_auto_000", "characterID": "hero_099", "skill_type": 2, "skills": [{"actions": [{"subactions": [
          {"$type": "data_skillsubaction_element_hitbox", "decorations": [
            {"$type": "data_skillsubaction_decoration_element_statuseffect",
             "statusEffectData": {"effType": 8, "statsDict": {"slow": {"rawValue": -0.5}}}}]}]}]}]},
        {"name": "monster_999_x_auto_000", "characterID": "monster_999_x", "skills": [{}]}])"},
      {"text/language/rankInfo", R"({"skill.damage.minus": {"en": "{0} loses {1}"}})"},
      {"text/language/skill.more", R"({"hero_099_auto_000": {"en": "Stir"}})"},
      {"text/language/weapon_skillInfo.more", R"({"hero_099_auto_000": {"en": "{0}: {1} wider, {2} s sooner"}})"}};
  LogCapture log;
  const EditedTables tables;
  const data_character_element_hero& hero = *data::character().Get_element<data_character_element_hero>("hero_099");
};

TEST_F(Cook, RankRowsAddUpAndSkillRowsStayApart) {
  // Rank 3 brings 10 + 5 = 15, though its row comes first in the list. Going back to rank 2 at the
  // end shows that earlier questions leave no trace.
  for (const auto& [rank, damage] : {std::pair(0, 0), {1, 10}, {2, 10}, {3, 15}, {9, 15}, {2, 10}})
    EXPECT_EQ(hero.Get_RankInfo_Stat(rank, "damage"), damage) << rank;
  // Only the rows of this skill count: 7 - 2 = 5, without the hero's own 15.
  EXPECT_EQ(RankInfoListExtension::Get_Value(hero.rankInfo, 5, "hero_099", "auto_000", "damage"), 5);
}

TEST_F(Cook, StrengthMultipliesGoldRankAndBonuses) {
  struct Bonuses : IStatDictionary {
    // Each bonus enters as 1 + amount, and codes not named here answer 0.
    float Get_statAmount(std::string_view code) const override {
      return code == "miningLv.miningDamage"  ? 1
             : code == "miningLv.miningHp"    ? 2
             : code == "miningLv.attackPower" ? 4
                                              : 0;
    }
    float Get_collection_total_damage() const override { return 6; }
    float Get_collection_total_hp() const override { return 10; }
  } const bonuses;
  tables->global.rank_statMult_perLv = 0.25f;
  EXPECT_EQ(hero.Get_damage(1, 1, 2), 20);
  // Rank 3 multiplies by 1 + 2 * 0.25 = 1.5; with the bonuses of 1, 4 and 6 that is 15 * 1.5 * 2 *
  // 5 * 7 = 1575.
  EXPECT_EQ(hero.Get_damage(1, 3, 1, &bonuses), 15 * 1.5f * 2 * 5 * 7);
  EXPECT_EQ(hero.Get_hp(1, 3, 1, &bonuses), 100 * 1.5f * 3 * 5 * 11);
  // Level 2 brings the factor 1.212. It holds in the next line as well, where rank 5 doubles: 10 *
  // 3 * 2 * 1.212 = 72.72.
  EXPECT_FLOAT_EQ(hero.Get_hp(2, 1, 1), 121.2f);
  EXPECT_FLOAT_EQ(hero.Get_hp_hardcoded(2, 5, 3, 10), 72.72f);
}

TEST_F(Cook, TheLastRankHasNoPrice) {
  // The entry stands under the rank it leads to: rank 2 costs 4, asked for from rank 1. With no
  // entry for 3, rank 2 is the last.
  tables->dailyStage.rankUpgradeInfo = {{2, {4}}};
  EXPECT_EQ(hero.Get_rankUpgrade_price(1), BigCurrencyAmount(data::bigcurrency().Find("normal_ether"), 4));
  EXPECT_TRUE(!hero.isMaxRank(1) && hero.isMaxRank(2) && !hero.Get_rankUpgrade_price(2));
}

TEST_F(Cook, AFieldReadsTheRankOfItsActor) {
  struct Actor : IRankedCharacter {
    const data_character_element* data_character() const override { return data::character().Find("hero_099"); }
    int CharacterRank() const override { return 3; }
  } const actor;
  // The raw value 1 is not used while the field reads from the ranks, which give 10 + 5 = 15 at
  // rank 3. Without an actor the answer is 0, not the raw value.
  const auto field = FromText<RankInfoField>(R"({"fromRankInfo": true, "statID": "damage", "rawValue": 1})");
  EXPECT_EQ(field.GetValue(&actor), 15);
  EXPECT_EQ(field.GetValue(nullptr), 0);
  EXPECT_TRUE(log.Has("This is not a character actor!"));
  EXPECT_EQ(RankInfoField(2.5f).GetValue(&actor), 2.5f);
}

TEST_F(Cook, RanksAndWeaponAreToldWithoutSigns) {
  const Reading english("en");
  // The value is -2: its sign picks the text for minus, and the number is told as 2. The weapon's
  // cooltime of -1 likewise becomes "1 s sooner".
  EXPECT_EQ(hero.rankInfo[4]->ToString_info(), "Stir loses 2");
  EXPECT_EQ(hero.Get_WeaponInfoList().at(0).Get_Language(), "Stir: 0.5 wider, 1 s sooner");
}

TEST_F(Cook, SkillsStandInNameOrderAndThoseOfNobodyAreSkipped) {
  EXPECT_THAT(Names(hero.auto_skill_tables()), ElementsAre("hero_099_auto_000", "hero_099_auto_001"));
  EXPECT_EQ(hero.active_skill_table(), nullptr);
  EXPECT_EQ(data::skilltable().GetTableFromID("monster_999_x_auto_000"), nullptr);
  EXPECT_TRUE(log.Has("monster_999_x 캐릭터 데이터가 존재하지 않습니다."));

  const auto& levels = *hero.auto_skill_tables()[1];
  // Levels count from 1: 5 goes past the two entries and gets the last, and -1 gets none.
  EXPECT_EQ(levels.skill(1)->typeID, 0);
  EXPECT_EQ(levels.skill(5)->typeID, 2);
  EXPECT_EQ(levels.skill(-1), nullptr);
}

TEST_F(Cook, EveryPieceOfASkillKnowsItsOwner) {
  const auto* table = hero.auto_skill_tables()[0];
  const auto& decoration = dynamic_cast<const data_skillsubaction_decoration_element_statuseffect&>(
      *table->skill(0)->actions[0]->subactions[0]->decorations[0]);
  EXPECT_EQ(decoration.parent_subaction->parent_action->parent_skill->parent, table);
  EXPECT_EQ(decoration.statusEffectData->effType, StatusEffectType::Slow);
  EXPECT_EQ(decoration.statusEffectData->statsDict.Find("slow")->GetValue(nullptr), -0.5f);
}

TEST_F(Cook, TheWeaponAddsToASkillFromItsLevelOn) {
  tables->weaponStage.floorInfoDic[2].unlockWeaponHero_raw = "hero_099";
  const auto& skill = *hero.auto_skill_tables()[0];
  // The weapon is unlocked at 2 and counts only above it: at 2 there is just the skill's 7, at 3
  // its area and cooltime join. Rank 5 also brings the -2, so damage falls to 5.
  EXPECT_THAT(skill.Get_SkillStat(4, 2), ElementsAre(Pair("damage", 7)));
  EXPECT_THAT(skill.Get_SkillStat(5, 3),
              UnorderedElementsAre(Pair("damage", 5), Pair("area", 0.5f), Pair("cooltime", -1)));

  const auto area = FromText<SkillStatField>(R"({"fromSkillStat": true, "statID": "area", "rawValue": 8})");
  EXPECT_EQ(area.GetValue(skill.Get_SkillStat(5, 3)), 0.5f);
  EXPECT_EQ(area.GetValue(skill.Get_SkillStat(4, 2)), 0);
}

TEST(SkillIds, NameTheirCharacterAndType) {
  using Skills = data_skilltable_container;
  LogCapture log;
  EXPECT_EQ(Skills::GetCharacterID("monster_001_boss_auto_000"), "monster_001_boss");
  EXPECT_EQ(Skills::GetCharacterID("hero_004_active_000"), "hero_004");
  // An id without a type word names nobody and leaves a line in the log, while asking for the type
  // of such an id throws.
  EXPECT_EQ(Skills::GetCharacterID("boss_000"), "");
  EXPECT_EQ(log.Text(), "Skill ID Format Wrong : boss_000\n");
  EXPECT_EQ(Skills::GetSkillTypeFromID("hero_008_default_000"), SkillType::Default);
  EXPECT_THROW(Skills::GetSkillTypeFromID("hero_008"), std::out_of_range);
  EXPECT_EQ(
      FromText<data_skilltable_element>(R"({"characterID": "hero_002", "skill_type": 1, "skillID": 7})").RefreshName(),
      "hero_002_special_007");
}

TEST(Layers, OfOnePriorityMergeAndTheHighestComesFirst) {
  const auto info = FromText<data_skill_targetLayerInfo_element>(R"({"heroPriorityPairsData": [
      {"layers": "DefenceObject", "priority": -5}, {"layers": "Main"}, {"layers": "None", "priority": 20}, {"layers": "Minion"}]})");
  // Main and Minion give no priority, so they share the default and merge, although None stands
  // between them. None falls out despite its 20, and -5 comes last.
  EXPECT_THAT(info.GetHeroPriorities(), ElementsAre(HeroLayer::Main | HeroLayer::Minion, HeroLayer::DefenceObject));
}

TEST(Layers, ASetOfLayersHasNoLimitOfItsOwn) {
  const auto info = FromText<data_fightLayerInfo>(R"({"monsterLayerInfo": [{"layer": 8, "maxMonsterLimit": 6}]})");
  LogCapture log;
  EXPECT_EQ(info.GetMaxSpawnNumber(MonsterLayer::Minion_Big), 6);
  // The row for layer 8 answers for Minion_Big; a set without a row of its own gets -1 and a log
  // line.
  EXPECT_EQ(info.GetMaxSpawnNumber(MonsterLayer::All_Except_Sleep), -1);
  EXPECT_EQ(log.Text(), "Maximum spawn number of MonsterLayer All_Except_Sleep Not defined!\n");
}

TEST(Characters, EachKindHasItsFolderOfTemplates) {
  const std::string root = "prefabs/scenes/fight/character/";
  EXPECT_EQ(data::character().Find("spirit_ice")->prefabPath(), root + "spirit/spirit_ice");
  EXPECT_EQ(data::character().Find("monster_002_boss")->prefabPath(), root + "monster/002/monster_002_boss");
  EXPECT_EQ(data::character().Find("worldeffect_countable_003")->prefabPath(),
            root + "worldeffect/countable/worldeffect_countable_003");
}

TEST(Characters, AFixedPlaceInTheTemplateHoldsOverThatOfAWave) {
  const EditedFiles files({{"text/dataJson/character.more",
                            R"({"list": [{"$type": "data_character_element_monster", "name": "monster_t_root"},
                                {"$type": "data_character_element_monster", "name": "monster_t_free"}]})"},
                           {"prefabs/scenes/fight/character/monster/t/monster_t_root", R"({"RootedActor": {}})"},
                           {"prefabs/scenes/fight/character/monster/t/monster_t_free", "{}"}});
  const EditedTables tables;
  auto spawn =
      FromText<data_fightspawninfo_element>(R"({"monster_dataCode": "monster_t_root", "wave_spawn_at": {"x": 6}})");
  spawn.Set_wave_spawn_at({9, 9});
  // The template holds (3, 1), so (9, 9) is not taken over. It is not stored either: with the free
  // template the place from the JSON is back, x 6 and the default y 0.
  EXPECT_EQ(spawn.wave_spawn_at(), engine::Vec2(3, 1));
  spawn.monster_dataCode = "monster_t_free";
  EXPECT_EQ(spawn.wave_spawn_at(), engine::Vec2(6, 0));
}

}  // namespace
