/*
 * Writes five skills with mistakes in their spawn actions, one after the other, into an edited
 * table file and expects CheckSkill to log a telling message for each. The tables must be loaded
 * after each edit, and once more at the end.
 */
#include <gmock/gmock.h>

#include "Scenes/fight/skills/casting/SkillCheck.h"
#include "data/EditedFiles.h"
#include "support/LogCapture.h"

TEST(SkillCheck, NamesWhatWouldFlyUnseenOrCountAsNothing) {
  const struct {
    const char *action, *finding;
  } cases[] = {
      {R"({"spawn": "shot", "with": {"projectileSpeed": 8}})", "needs a skinPrefab"},
      {R"({"spawn": "default_projectile"})", "spawn it \"on\" a shot"},
      {R"({"spawn": "shot", "with": {"skinPrefab": "shot"}, "summonInfo": {"summon_at_type": "Self"}})",
       "flies from the ground"},
      {R"({"spawn": "area", "with": {"widthField": "aera"}})", "widthField: its caster's ranks give auto_009 no aera"},
      {R"({"spawn": "area", "with": {"widthFeild": 4}})", "more.json:2: "},
  };
  for (const auto& [action, finding] : cases) {
    const EditedFiles edited(
        {{"text/all_skilltables/more", engine::Concat(R"([{"name": "monster_000_boss_auto_009", "extends": "blow",
      "actions": [)",
                                                      action, "]}]")}});
    data::Load();
    // Begins after the loading, so only messages of the check itself are caught.
    LogCapture log;
    CheckSkill(*data::skilltable().Find("monster_000_boss_auto_009"));
    EXPECT_THAT(log.Text(), testing::HasSubstr(finding)) << action;
  }
  // The last edited file is out of scope here, so later tests do not see its skill.
  data::Load();
}
