// The monsters that the cellars' troubles put on the floor.
#include <algorithm>

#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/healthbar/ChargeBar.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/SkillRecipe.h"

// A cellar mouse.
class fight_actor_animate_character_monster_worldeffect_maze002 : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);
};
REGISTER_CLASS(fight_actor_animate_character_monster_worldeffect_maze002);

// The pressure cooker: its gauge runs down and it leaves in peace, but whoever breaks it is scalded.
class fight_actor_animate_character_monster_worldeffect_maze006 : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster, eodSkillName, eodPrefab);

  // Initialize fetches the three things that the rest relies on: the timer for the gauge, the
  // skill for the breaking and the bar to draw on. The base goes first, because CreateSkill reads
  // the character data, rank and weapon level.
  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    timer = GetNode().Get<fight_actorcomp_optional_timer>();
    eodSkill = CreateSkill();
    // A bar of another kind makes this null, and Update_Playing then leaves the gauge alone.
    healthbar_chargable = dynamic_cast<fight_healthbar_monster_chargable*>(healthbar.Get());
  }

  void OnActorDying(fight_actor* death_instigator) override {
    // A death that it brings on itself casts nothing. Any other instigator, null included, sets
    // the skill off, and does so before the base deals with the death.
    if (death_instigator != this) skill->CastRuntimeSkill(eodSkill, this);
    fight_actor_animate_character_monster::OnActorDying(death_instigator);
  }

 protected:
  void Update_Playing() override {
    fight_actor_animate_character_monster::Update_Playing();
    const float aliveTime = timer ? timer->aliveTime() : 0;
    // The test for a positive time also keeps the division below from a zero. With 10 seconds to
    // live and 4 gone the gauge shows 0.6, and past the end it stays at 0.
    if (aliveTime > 0 && healthbar_chargable)
      healthbar_chargable->UpdateChargeInfo(std::max(0.0f, 1 - timer->aliveTimeCount / aliveTime));
  }

 private:
  // Builds in code a skill table with one level, one action and one subaction, which spawns
  // eodPrefab. The table owns the level and the level owns the action through unique_ptr, so the
  // references taken here stay good while the rows are filled. LinkPieces comes once all the
  // pieces are in, and the table goes to Create along with the pointer into it.
  std::shared_ptr<fight_skill> CreateSkill() {
    const auto table = std::make_shared<data_skilltable_element>();
    table->name = eodSkillName;
    table->characterID = data_character()->name;
    table->skill_type = SkillType::Auto;

    data_skill_element& level = *table->skills.emplace_back(std::make_unique<data_skill_element>());
    // Looked up while Initialize runs, under the same name and character ID that the table
    // carries.
    level.totalDamageEffectivenessField =
        SkillStat::Get_SkillStat(table->characterID, eodSkillName, rank(), weaponLv()).damageEffectiveness();
    level.isTimelineType = false;
    level.targetConditionData.target_condition = TargetConditionType::self;
    level.targetConditionData.targetLayerInfoName = "worldeffect_default";

    data_skillaction_element& action = *level.actions.emplace_back(std::make_unique<data_skillaction_element>());
    action.attackPropertyType = AttackPropertyType::Fire;
    action.damage_effectiveness_rate = 1;
    action.subactions.push_back(skill_pieces::SpawnObject{eodPrefab, SummonInfo()}.Row());
    table->LinkPieces();
    return fight_skill::Create(this, this, &level, nullptr, table);
  }

  std::string eodSkillName = "monster_worldeffect_maze006_auto_001_eod";
  const Template* eodPrefab = nullptr;

  std::shared_ptr<fight_skill> eodSkill;
  Ref<fight_healthbar_monster_chargable> healthbar_chargable;
  Ref<fight_actorcomp_optional_timer> timer;
};
REGISTER_CLASS(fight_actor_animate_character_monster_worldeffect_maze006);
