// Holds the skills of every caster that has a template against what the fight can do with them.
#include "Data/Characters/Character.h"
#include "Data/Check/Each.h"
#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Scenes/fight/skills/SkillStat.h"
#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"

namespace {

// Rows that load, and then do something else than they say.
void CheckSubaction(const data_skill_element& level, const data_skillsubaction_element& subaction) {
  using enum TargetConditionType;
  const std::string& name = level.parent->name;
  const auto* targeting = dynamic_cast<const data_skillsubaction_element_targeting*>(&subaction);
  if (targeting && targeting->ignore_damage && targeting->applyDOT)
    LogError("all_skilltables: ", name, " hits nobody, so its applyDOT does nothing: take ignore_damage away");

  const auto* spawning = dynamic_cast<const data_skillsubaction_element_objectspawn*>(&subaction);
  const Template* object = spawning ? spawning->objectprefab_to_spawn() : nullptr;
  const bool isInRow = spawning && spawning->objectInRow.made;
  if (isInRow) object->Check();
  const auto* thrown = object ? object->Get<ArcingShot>() : nullptr;
  const TargetConditionType meant = level.targetConditionData.target_condition;
  if (thrown && !thrown->FliesOverHeads() && (meant == furthest || meant == random))
    LogError(isInRow ? Concat("the shot of ", name) : engine::Resources::DisplayName(object->Path() + ".json"),
             ": bursts on whoever stands in front, and not on the ", engine::EnumName(meant),
             " one: needs preciseCheck");
}

void CheckSkillLevel(const data_skill_element& level) {
  const std::string& name = level.parent->name;
  const bool playerAims = level.parent->skill_type == SkillType::Active;
  if (level.skill_cast_target_type == TargetType::Point && !playerAims && level.pointing_position == Vec2(0) &&
      level.skill_cast_target_point_type == TargetPointType::Manual)
    LogError("all_skilltables: ", name, " always aims at x 0: needs a skill_cast_target_point_type");
  if (!fight_skill_castcondition::RequireConditionChecker(level) &&
      fight_skill_castcondition::GetConditionChecker(name))
    LogError("all_skilltables: ", name, " may be cast at any time, though there is a cast condition of its name");
  for (const auto& action : level.actions) {
    for (const auto& subaction : action->subactions) {
      CheckSubaction(level, *subaction);
      const bool isHitbox = subaction->subaction_type() == data_skill_subaction_type::hitbox;
      if (isHitbox && level.targetConditionData.targetLayerInfoName.empty())
        LogError("all_skilltables: ", name, " has a hit box, but names no layers to search");
    }
  }
}

// A slow is a negative number: one above 0 would do nothing, without a word.
void CheckSlows(const data_skilltable_element& table) {
  const SkillStat numbers(table.Get_SkillStat(1, 0));
  for (const std::string_view name : {"slow", "slowFactor"}) {
    const float factor = numbers.Get(name);
    if (factor > 0) LogError("character: the ", name, " of ", table.name, " is ", factor, ", but must be below 0");
  }
}

const engine::AssetCheck castersCheck("casters", [] {
  for (const data_skilltable_element* table : data::check::Each(data::skilltable().list())) {
    const std::string path = table->skill_caster_data()->prefabPath();
    const Template* caster = Template::Exists(path) ? Template::Load(path) : nullptr;
    if (!caster) continue;
    if (!caster->Get<fight_actorcomp_skill>()) LogError(path, ": needs a skill component to cast ", table->name);
    for (const auto& level : table->skills) CheckSkillLevel(*level);
    CheckSlows(*table);
  }
});

}  // namespace
