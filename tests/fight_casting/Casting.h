#pragma once

#include <gmock/gmock.h>

#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/Arena.h"

// Monsters that know only the skills which a test writes for them, and cast only when it says so.
class Casting : public Arena {
 protected:
  using Skill = std::shared_ptr<fight_skill>;

  // It faces right. A boss's "Cast" performs the actions 0 and 1; everybody's "Attack_Melee" performs 0.
  fight_actor_animate* Caster(float x = 0, std::string_view id = "monster_000_small");

  // `members` are those of a skill's level, as in the tables. Unless they say otherwise it is aimed at the closest
  // hero.
  Skill Build(fight_actor* caster, std::string_view members, std::string_view name = "skill",
              SkillType type = SkillType::Auto);
  // Built and registered.
  fight_skill* Teach(fight_actor* caster, std::string_view members, std::string_view name = "skill",
                     SkillType type = SkillType::Auto);
  // An instant skill that is one subaction of that kind: "hitbox", "targeting", "objectspawn".
  Skill BuildOne(fight_actor* caster, std::string_view kind, std::string_view subaction, std::string_view members = "");
  static bool Cast(const Skill& skill) { return skill->caster->skill->CastRuntimeSkill(skill, nullptr); }

  // The heroes that were hit since the last time this was asked, in order.
  std::vector<int> Struck();
  // The seconds until its timeline skill is over.
  float RunOut(const fight_actor* caster);
  fight_manager_globalskillcooltime& Queue() { return *Fight().globalSkillCooltime; }

 private:
  size_t hitsSeen = 0;
};
