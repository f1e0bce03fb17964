/*
 * Builds a skill out of a test's few words and has an idle monster cast it in the arena. Cast
 * writes a template as JSON text, wraps it in a skill table of one level that spawns it, and hands
 * that to the caster; the spawned objects are then found as taken copies in the fight's pools.
 * Caster opens a fight if none is there, so Cast needs no Start before it.
 */
#include "arena/SkillArena.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "User/Growth/GlobalStat.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

// The bonuses go in after Start has returned, so they hold for what reads them from then on.
void SkillArena::StartWith(engine::NameMap<float> bonuses, std::string_view setup) {
  auto stats = std::make_shared<UserData::GlobalStat::StatDictionary>();
  stats->amounts = std::move(bonuses);
  Start(setup).fightData->statDic = stats;
}

fight_actor_animate* SkillArena::Caster() {
  if (!caster) {
    caster = Idle(Monster("monster_000_small", 9));
    caster->control->PlayStatus(status::Idle_Fight);
    caster->SetDirection(-1);
  }
  return caster;
}

void SkillArena::Cast(std::string_view control, std::string_view fields, const How& how) {
  fight_actor_animate* const by = Caster();
  // A name that begins with "fight_" is taken whole; "shared_AOE" becomes
  // "fight_actorcomp_control_skill_shared_AOE".
  const std::string_view prefix = control.starts_with("fight_") ? "" : "fight_actorcomp_control_skill_";
  const bool flies = how.base == "flying" || how.base == "lob" || how.base == "shot";
  const std::string text =
      Concat(R"({"extends": "prefabs/scenes/fight/skill/bases/)", how.base, "\", \"", prefix, control, "\": {", fields,
             "}", flies ? R"(, "KervoSkinManager_Fight": {"skinPrefab": "prefabs/effect/public/shot"})" : "", "}");
  // The full text is the key, so one changed field makes a new template. The map owns them all,
  // which keeps `lastCast` valid for as long as the fixture lives.
  std::unique_ptr<Template>& prefab = written[text];
  if (!prefab) prefab = Template::FromText("cast", text);
  lastCast = prefab.get();

  const auto table = std::make_shared<data_skilltable_element>();
  table->name = control;
  table->skill_type = SkillType::Auto;
  table->characterID = "monster_000_small";
  data_skill_element& level = *table->skills.emplace_back(std::make_unique<data_skill_element>());
  level.isTimelineType = false;
  level.totalDamageEffectivenessField = 1;
  level.targetConditionData = {.target_condition = TargetConditionType::closest,
                               .targetLayerInfoName = "monster_default",
                               .targetCountsField = 1};
  engine::JsonReader reader{std::string(control)};
  // Read over the defaults above, so a member that the test gives wins and the others stay.
  if (const auto json = reader.Parse(Concat("{", how.level, "}"))) engine::ReadJson(level, *json, reader);

  auto spawn = std::make_unique<data_skillsubaction_element_objectspawn>();
  spawn->objectprefab_ref_runtime = lastCast;
  spawn->summonInfo = {.summon_at_type = SummonInfo::summon_at::Absolute, .pos = how.at};
  if (const auto json = reader.Parse(Concat("{", how.summon, "}"))) engine::ReadJson(spawn->summonInfo, *json, reader);
  reader.LogProblems();
  data_skillaction_element& action = *level.actions.emplace_back(std::make_unique<data_skillaction_element>());
  action.damage_effectiveness_rate = 1;
  action.subactions.push_back(std::move(spawn));
  // Comes only when level, action and subaction all hang in the table, as those are the pieces to
  // link.
  table->LinkPieces();
  EXPECT_TRUE(by->skill->CastRuntimeSkill(fight_skill::Create(by, by, &level, &level, table), nullptr));
}

// ASSERT_NE leaves only this method: after an unknown name the test counts as failed, but its next
// lines still run.
void SkillArena::Perform(fight_actor* actor, std::string_view skillName, float x) {
  if (auto* aimed = dynamic_cast<IActiveSkillCaster*>(actor)) aimed->ActiveSkillTargetPos = {x, 0, 0};
  fight_skill* skill = actor->skill->GetSkill(skillName);
  ASSERT_NE(skill, nullptr) << skillName;
  skill->TakeSnapshot(actor->rank());
  skill->LookSkillTarget();
  skill->PerformSkillAction(0);
}

// Pools are found by the template's address; null children and copies that are not taken are
// passed over.
std::vector<Node*> SkillArena::CopiesOf(const Template* prefab) {
  std::vector<Node*> copies;
  for (Node* copy : fight_manager::ins->prefabVarietyPooler->prefabPoolerDictionary().at(prefab)->childs()) {
    if (copy && copy->IsTaken()) copies.push_back(copy);
  }
  return copies;
}

std::vector<Node*> SkillArena::Objects(std::string_view name) {
  std::vector<Node*> copies;
  for (const auto& [prefab, pool] : fight_manager::ins->prefabVarietyPooler->prefabPoolerDictionary()) {
    if (prefab->Name().find(name) == std::string::npos) continue;
    for (Node* copy : CopiesOf(prefab)) copies.push_back(copy);
  }
  return copies;
}

std::vector<int> SkillArena::HitFrames() const {
  std::vector<int> frames;
  for (const Hit& hit : Hits()) frames.push_back(hit.frame);
  return frames;
}

int SkillArena::Afflict(fight_actor_animate* actor, StatusEffectType type, float seconds) {
  return actor->AddStatusEffect(actor, actor, type, {type, StatusEffectAccumulateType::Overwrite, seconds}, false);
}
