#include "Scenes/fight/skills/fight_actorcomp_skill.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/casting/PredefinedSkillManager.h"
#include "Scenes/fight/skills/casting/SkillCastHelper.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill.h"

DESCRIBE(fight_actorcomp_skill, Component, skillCastMode);
DESCRIBE(fight_actorcomp_skill_hero, fight_actorcomp_skill);
DESCRIBE(fight_actorcomp_skill_monster, fight_actorcomp_skill);
DESCRIBE(fight_actorcomp_skill_object, fight_actorcomp_skill);
DESCRIBE(fight_actorcomp_skill_cream, fight_actorcomp_skill);
DESCRIBE(fight_actorcomp_skill_spirit, fight_actorcomp_skill);
DESCRIBE(fight_actorcomp_skill_worldeffect, fight_actorcomp_skill);

namespace {

const data_character_element* RowOfCaster(const fight_actor* actor) {
  const auto* character = dynamic_cast<const ICharacterActor*>(actor);
  if (!character) LogError("This actor is NOT character type actor!!");
  return character ? character->data_character() : nullptr;
}

}  // namespace

fight_actorcomp_skill::fight_actorcomp_skill()
    : predefinedSkillManager(std::make_unique<PredefinedSkillManager>(this)),
      castHelperInstant(std::make_unique<SkillCastHelper_Instant>(this)),
      castHelperTimeline(std::make_unique<SkillCastHelper_Timeline>(this)) {}

fight_actorcomp_skill::~fight_actorcomp_skill() = default;

void fight_actorcomp_skill::Created() { caster = GetNode().Get<fight_actor>(); }

void fight_actorcomp_skill::Initialize(fight_actor*) {
  castHelperTimeline->Initialize();
  cooltimeHandler.Clear();
  predefinedSkillCastCountDict = {};
  predefinedSkillManager->Initialize();
  active_skill = nullptr;
  default_skills.clear();
  auto_skills.clear();
  special_skills.clear();
  ownedSkills.clear();
}

void fight_actorcomp_skill::Disabled() {
  castHelperTimeline->OnDisable();
  predefinedSkillManager->OnDisable();
  A_OnSkillBegin.Clear();
  A_OnSkillCancelled.Clear();
  A_OnSkillFinished.Clear();
}

void fight_actorcomp_skill::ManualUpdate(float deltaTime) {
  cooltimeHandler.UpdateCooltimes(deltaTime);
  predefinedSkillManager->Update(deltaTime);
}

void fight_actorcomp_skill::OnActorDead() { predefinedSkillManager->OnActorDead(); }

bool fight_actorcomp_skill::CastSkill(SkillType targetType, fight_actor_animate* beatup_target) {
  fight_skill* picked = GetPickedSkill(targetType);
  if (!CanCastSkill(picked, beatup_target)) return false;
  const bool cast = CastSkill(picked, beatup_target, false);
  ForcePickNewSkill(targetType);
  return cast;
}

bool fight_actorcomp_skill::CastSkill(fight_skill* skill, fight_actor_animate* attackTarget, bool forceCast) {
  if (!skill) {
    LogError("Skill is null!");
    return false;
  }
  const auto held = skill->shared_from_this();  // its own action may end whoever built it
  if (skill->skill_data->isTimelineType) return castHelperTimeline->CastSkill(held, attackTarget, forceCast);
  return castHelperInstant->CastSkill(held, attackTarget, forceCast);
}

bool fight_actorcomp_skill::Debug_CastSkillByName(std::string_view skillName, fight_actor_animate* attackTarget) {
  if (fight_skill* skill = GetSkill(skillName)) return CastSkill(skill, attackTarget, true);
  LogError("Skill ", skillName, " Not exists!");
  return false;
}

bool fight_actorcomp_skill::TestMode_CastSkill_Manually(std::string_view skillName, fight_actor_animate* target, Vec2) {
  if (!fight_manager::ins->isTestMode()) return false;
  if (const fight_skill* current = currentTimelineSkill()) {
    LogWarning("이미 ", current->skillName(), " 스킬을 시전중입니다.");
    return false;
  }
  CastSkill(GetSkill(skillName), target, true);
  return true;
}

void fight_actorcomp_skill::CancelSkill(bool fromExternal, bool backToNormalSpeed) {
  castHelperTimeline->CancelSkill(fromExternal, backToNormalSpeed);
}

void fight_actorcomp_skill::FinishSkillManually(bool finishImmediately) {
  castHelperTimeline->FinishSkillManually(finishImmediately);
}

void fight_actorcomp_skill::OnInstantSkillFinished(fight_skill* castedSkill) {
  ResetCastSpeed(*caster);
  OnSkillFinished(castedSkill);
  castedSkill->OnSkillFinished();
}

bool fight_actorcomp_skill::CanCastSkill(SkillType targetType, fight_actor_animate* beatup_target) const {
  return CanCastSkill(GetPickedSkill(targetType), beatup_target);
}

bool fight_actorcomp_skill::CanCastSkill(const fight_skill* skill, fight_actor_animate* beatup_target,
                                         bool checkGlobalCooltimeIfNeeded) const {
  if (!skill || !IsSkillCooltimeDone(skill->skillName())) return false;
  const data_skill_element& level = *skill->skill_data;
  if (level.checkGlobalCooltime) {
    const fight_manager_globalskillcooltime& queue = *fight_manager::ins->globalSkillCooltime;
    if (queue.IsSkillQueued(skill) && queue.Peek() != skill) return false;
    if (checkGlobalCooltimeIfNeeded && !queue.CanCastSkill(skill)) return false;
  }
  if (level.blockIfLayerOverflow && fight_manager::ins->actors->MonsterLayerOverflows(level.overflowCheckLayer))
    return false;
  return skill->IsCastConditionMet() && skill->FindsTargets(beatup_target);
}

fight_skill* fight_actorcomp_skill::currentTimelineSkill() const { return castHelperTimeline->currentTimelineSkill(); }

fight_skill* fight_actorcomp_skill::GetSkill(std::string_view skillName) const {
  return predefinedSkillManager->GetSkillOfName(skillName);
}

fight_skill* fight_actorcomp_skill::GetPickedSkill(SkillType targetType) const {
  return predefinedSkillManager->GetPickedSkill(targetType);
}

fight_skill* fight_actorcomp_skill::CurrentSkillToCast(SkillSearchMode searchMode) {
  fight_actor_animate* target = caster->control->GetCurrentAttackTarget();
  for (const SkillType type : {SkillType::Auto, SkillType::Default}) {
    PickNewSkill(type);
    fight_skill* picked = GetPickedSkill(type);
    if (CanCastSkill(picked, target)) return FitsSearchMode(*picked, searchMode) ? picked : nullptr;
  }
  return nullptr;
}

void fight_actorcomp_skill::PickNewSkill(SkillType skillType) {
  if (GetPickedSkill(skillType)) ForcePickNewSkill(skillType);
}

void fight_actorcomp_skill::ForcePickNewSkill(SkillType skillType) { predefinedSkillManager->PickNewSkill(skillType); }

void fight_actorcomp_skill::RegisterSkill(std::shared_ptr<fight_skill> new_skill) {
  if (predefinedSkillManager->RegisterPredefinedSkill(new_skill.get()))
    predefinedSkillCastCountDict[new_skill->skillName()] = 0;
  ownedSkills.push_back(std::move(new_skill));
}

int fight_actorcomp_skill::AddSkillCount(std::string_view skillName) {
  int* count = predefinedSkillCastCountDict.Find(skillName);
  return count ? ++*count : 0;
}

int fight_actorcomp_skill::GetSkillCount(std::string_view skillName) const {
  const int* count = predefinedSkillCastCountDict.Find(skillName);
  return count ? *count : 0;
}

fight_skill* fight_actorcomp_skill::RegisterTable(const data_skilltable_element* table) {
  if (!table) return nullptr;
  const data_skill_element* level = table->skill(0);
  if (!level) {
    LogError(table->name, " Skill's data of typeid 0 not exists!");
    return nullptr;
  }
  const auto skill = fight_skill::Create(caster, caster, level, level);
  RegisterSkill(skill);
  cooltimeHandler.Begin_Initial_Cooltime(skill.get());
  return skill.get();
}

std::vector<fight_skill*> fight_actorcomp_skill::RegisterTables(
    std::span<const data_skilltable_element* const> tables) {
  std::vector<fight_skill*> skills;
  for (const data_skilltable_element* table : tables) {
    if (fight_skill* skill = RegisterTable(table)) skills.push_back(skill);
  }
  return skills;
}

void fight_actorcomp_skill_hero::Initialize(fight_actor* value) {
  fight_actorcomp_skill::Initialize(value);
  const data_character_element* row = RowOfCaster(value);
  if (!row) return;
  active_skill = RegisterTable(row->active_skill_table());
  default_skills = RegisterTables(row->default_skill_tables());
  auto_skills = RegisterTables(row->auto_skill_tables());
  A_OnSkillBegin.AddOnce(this, &fight_actorcomp_skill_hero::OnActiveSkillCast);
}

void fight_actorcomp_skill_hero::OnActiveSkillCast(fight_skill* skill) {
  if (skill->skillType() == SkillType::Active) fight_manager::ins->eventHandler->PublishHeroCastedActiveSkill();
}

void fight_actorcomp_skill_monster::Initialize(fight_actor* value) {
  fight_actorcomp_skill::Initialize(value);
  const data_character_element* row = RowOfCaster(value);
  if (!row) return;
  default_skills = RegisterTables(row->default_skill_tables());
  auto_skills = RegisterTables(row->auto_skill_tables());
  special_skills = RegisterTables(row->GetSkilltables(SkillType::Special));
}

void fight_actorcomp_skill_object::Initialize(fight_actor* value) {
  fight_actorcomp_skill::Initialize(value);
  const data_character_element* row = RowOfCaster(value);
  if (!row) return;
  default_skills = RegisterTables(row->default_skill_tables());
  auto_skills = RegisterTables(row->auto_skill_tables());
}

void fight_actorcomp_skill_cream::Initialize(fight_actor* value) {
  fight_actorcomp_skill::Initialize(value);
  if (const data_character_element* row = RowOfCaster(value)) active_skill = RegisterTable(row->active_skill_table());
}

void fight_actorcomp_skill_spirit::Initialize(fight_actor* value) {
  fight_actorcomp_skill::Initialize(value);
  const data_character_element* row = RowOfCaster(value);
  if (!row) return;
  default_skills = RegisterTables(row->default_skill_tables());
  active_skill = RegisterTable(row->active_skill_table());
}

void fight_actorcomp_skill_worldeffect::Initialize(fight_actor* value) {
  fight_actorcomp_skill::Initialize(value);
  if (const data_character_element* row = RowOfCaster(value))
    default_skills = RegisterTables(row->default_skill_tables());
}
