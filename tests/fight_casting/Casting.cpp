/*
 * Lets a test write a skill as a scrap of JSON and cast it at once. Build reads the scrap into a
 * new table with a single level, Teach also registers the result with the caster, and BuildOne
 * first wraps one subaction into the scrap. Struck keeps its place in the fight's list of hits, so
 * each call returns only what came after the one before.
 */
#include "fight_casting/Casting.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"

fight_actor_animate* Casting::Caster(float x, std::string_view id) {
  fight_actor_animate* caster = Idle(Monster(id, x));
  caster->control->PlayStatus(status::Idle_Fight);
  // The qualified name runs the base class's version even if the component's own class overrides
  // it.
  caster->skill->fight_actorcomp_skill::Initialize(caster);
  caster->SetDirection(1);
  return caster;
}

Casting::Skill Casting::Build(fight_actor* caster, std::string_view members, std::string_view name, SkillType type) {
  const auto table = std::make_shared<data_skilltable_element>();
  table->name = name;
  table->skill_type = type;
  table->characterID = dynamic_cast<ICharacterActor&>(*caster).data_character()->name;
  data_skill_element& level = *table->skills.emplace_back(std::make_unique<data_skill_element>());
  // Set before the JSON is read, so that members which name a target condition take its place.
  level.targetConditionData = {.target_condition = TargetConditionType::closest,
                               .targetLayerInfoName = "monster_default",
                               .targetCountsField = 1};
  engine::JsonReader reader{std::string(name)};
  if (const auto json = reader.Parse(Concat("{", members, "}"))) engine::ReadJson(level, *json, reader);
  reader.LogProblems();
  table->LinkPieces();
  // The level belongs to the table, which therefore goes along as a shared pointer.
  return fight_skill::Create(caster, caster, &level, &level, table);
}

fight_skill* Casting::Teach(fight_actor* caster, std::string_view members, std::string_view name, SkillType type) {
  const Skill skill = Build(caster, members, name, type);
  caster->skill->RegisterSkill(skill);
  return skill.get();
}

Casting::Skill Casting::BuildOne(fight_actor* caster, std::string_view kind, std::string_view subaction,
                                 std::string_view members) {
  // The comma after the type is written only if something follows, or the JSON would not parse.
  return Build(caster,
               Concat(members, members.empty() ? "" : ",",
                      R"("isTimelineType": false, "totalDamageEffectivenessField": 1,
                                 "actions": [{"damage_effectiveness_rate": 1, "subactions": [{"$type": )",
                      "\"data_skillsubaction_element_", kind, subaction.empty() ? "\"" : "\",", subaction, "}]}]"));
}

std::vector<int> Casting::Struck() {
  std::vector<int> heroes;
  for (; hitsSeen < Hits().size(); ++hitsSeen) heroes.push_back(Hits()[hitsSeen].hero);
  return heroes;
}

float Casting::RunOut(const fight_actor* caster) {
  const int began = frame;
  EXPECT_TRUE(RunUntil([&] { return !caster->skill->isSkillAnimationPlaying(); }, 20));
  return static_cast<float>(frame - began) * step;
}
