// Holds the skills of every caster that has a template against what the fight can do with them.
#include "Scenes/fight/skills/casting/SkillCheck.h"

#include "Data/Characters/Character.h"
#include "Data/Check/Each.h"
#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/fight/skills/SkillStat.h"
#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"

namespace {

using engine::Json;

// Passed for both ranks, so that a stat which comes only at a high rank is not reported as
// lacking.
constexpr int kLastRank = 1'000'000;

// A number that no rank of the caster has would count as 0, without a word.
void CheckNumbers(const Json& json, std::string_view member, const data_skilltable_element& table) {
  const std::string& name = json["statID"].Text();
  // Only objects that set `fromSkillStat` are tested; a flag that is missing or no boolean counts
  // as false.
  if (json["fromSkillStat"].AsBool().value_or(false) && !table.Get_SkillStat(kLastRank, kLastRank).contains(name)) {
    // Needs its name: a temporary would be gone before the error below is logged.
    const engine::AssetCheck::At here(data::check::PlaceOf(table.written, name));
    // Cuts the character's ID and one separator off the name: with the ID "abc", "abc_slash"
    // becomes "slash". The name therefore has to be longer than the ID.
    LogError("all_skilltables: ", table.name, ": ", member, ": its caster's ranks give ",
             table.name.substr(table.characterID.size() + 1), " no ", name);
  }
  // Items of a list keep the name of the list, while members of an object pass on their own. The
  // error thus names the nearest key above the number, such as "damage" for an object inside a
  // list called "damage".
  for (const Json& item : json.Items()) CheckNumbers(item, member, table);
  for (const auto& [own, value] : json.Members()) CheckNumbers(value, own, table);
}

void CheckObject(const data_skillsubaction_element_objectspawn& spawning, const data_skill_element& level) {
  using enum TargetConditionType;
  const Template* object = spawning.objectprefab_to_spawn();
  if (!object) return;
  const std::string& skill = level.parent->name;
  // An object from the row itself is checked here and named after the skill; any other goes by the
  // name of its file.
  const bool isInRow = spawning.objectInRow.made != nullptr;
  if (isInRow) object->Check();
  const std::string name =
      isInRow ? Concat("what ", skill, " spawns") : engine::Resources::DisplayName(object->Path() + ".json");
  // Writes each component back to Json, so that one walk finds its numbers whatever its class. A
  // component without class info is passed over.
  for (const auto& component : object->Root().Components()) {
    if (const engine::ClassInfo* info = engine::ClassInfo::Of(*component))
      CheckNumbers(info->Write(engine::ClassInfo::Whole(*component)), name, *level.parent);
  }

  const auto* skin = object->Get<KervoSkinManager>();
  // A missing prefab matters only to a skin that is taken from one.
  if (skin && skin->skinType == KervoSkinManager::SkinType::SkinFromPrefab && !skin->skinPrefab)
    LogError(name, ": nobody would see it: needs a skinPrefab");
  const SummonInfo& place = spawning.summonInfo;
  const bool flies = object->Get<fight_actorcomp_control_skill_shared_projectile>();
  if (flies && !skin) LogError(name, ": nobody would see it: spawn it \"on\" a shot");
  if (flies && place.summon_at_type == SummonInfo::summon_at::Self && place.offset.y <= 0)
    LogError(name, ": flies from the ground, where it ends at once: needs a summonInfo");
  const auto* thrown = object->Get<ArcingShot>();
  const TargetConditionType meant = level.targetConditionData.target_condition;
  // All three conditions must meet: a shot that flies over heads may aim at anybody.
  if (thrown && !thrown->FliesOverHeads() && (meant == furthest || meant == random))
    LogError(name, ": bursts on whoever stands in front, and not on the ", engine::EnumName(meant),
             " one: needs preciseCheck");
}

// Rows that load, and then do something else than they say.
void CheckSubaction(const data_skill_element& level, const data_skillsubaction_element& subaction) {
  // The cast gives null for other kinds of subaction, which then skip this test.
  const auto* targeting = dynamic_cast<const data_skillsubaction_element_targeting*>(&subaction);
  if (targeting && targeting->ignore_damage && targeting->applyDOT)
    LogError("all_skilltables: ", level.parent->name,
             " hits nobody, so its applyDOT does nothing: take ignore_damage away");
  const auto* spawning = dynamic_cast<const data_skillsubaction_element_objectspawn*>(&subaction);
  if (spawning) CheckObject(*spawning, level);
}

void CheckSkillLevel(const data_skill_element& level) {
  const std::string& name = level.parent->name;
  // Active skills are left out of the test below, as the player does the aiming. For the others, a
  // manual point is just the position in the row, and that is zero here.
  const bool playerAims = level.parent->skill_type == SkillType::Active;
  if (level.skill_cast_target_type == TargetType::Point && !playerAims && level.pointing_position == Vec2(0) &&
      level.skill_cast_target_point_type == TargetPointType::Manual)
    LogError("all_skilltables: ", name, " always aims at x 0: needs a skill_cast_target_point_type");
  // Only this mismatch is reported: a condition exists under the skill's name, but the row does
  // not ask for it.
  if (!fight_skill_castcondition::RequireConditionChecker(level) &&
      fight_skill_castcondition::GetConditionChecker(name))
    LogError("all_skilltables: ", name, " may be cast at any time, though there is a cast condition of its name");
  for (const auto& action : level.actions) {
    for (const auto& subaction : action->subactions) {
      CheckSubaction(level, *subaction);
      const bool isHitbox = subaction->subaction_type() == data_skill_subaction_type::hitbox;
      // The layers belong to the level and not to the hit box, so a level with two hit boxes logs
      // this twice.
      if (isHitbox && level.targetConditionData.targetLayerInfoName.empty())
        LogError("all_skilltables: ", name, " has a hit box, but names no layers to search");
    }
  }
}

// A slow is a negative number: one above 0 would do nothing, without a word.
void CheckSlows(const data_skilltable_element& table) {
  // Looks at the numbers of this one pair of ranks only. A skill without a slow passes, because a
  // lacking number counts as 0.
  const SkillStat numbers(table.Get_SkillStat(1, 0));
  for (const std::string_view name : {"slow", "slowFactor"}) {
    const float factor = numbers.Get(name);
    if (factor > 0) LogError("character: the ", name, " of ", table.name, " is ", factor, ", but must be below 0");
  }
}

// Hands the check over while it is constructed, as a static of this file, so nothing has to call
// it by name. CheckSkill is known here from the header, though it is defined further down.
const engine::AssetCheck castersCheck("casters", [] {
  for (const data_skilltable_element* table : data::check::Each(data::skilltable().list())) CheckSkill(*table);
});

}  // namespace

// Goes from the caster down to the levels, their actions and subactions. A caster without a
// template is skipped in silence, and Exists is asked first so that Load only gets a path that has
// one. An error does not end the check: even without a skill component the levels and slows are
// still tested, so one run reports them all.
void CheckSkill(const data_skilltable_element& table) {
  const std::string path = table.skill_caster_data()->prefabPath();
  const Template* caster = Template::Exists(path) ? Template::Load(path) : nullptr;
  if (!caster) return;
  if (!caster->Get<fight_actorcomp_skill>()) LogError(path, ": needs a skill component to cast ", table.name);
  for (const auto& level : table.skills) CheckSkillLevel(*level);
  CheckSlows(table);
}
