/*
 * Decides which automatic skills the ice boss may cast, and defines the actors that its skills
 * bring along. One flag, Skill04Ready, and a count of finished iceberg casts are the shared state:
 * the cast conditions below read both whenever a skill is picked. Setting the flag forces a new
 * pick, and the end of the volley clears the flag and the count together.
 */
#include "Scenes/fight/actors/maze/BrainFreeze.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Asks.h"

using BrainFreeze = fight_actor_animate_character_monster_maze_iceboss;

DESCRIBE(fight_actor_animate_character_monster_maze_iceboss, RagingBoss);

void BrainFreeze::Initialize(const Value& value) {
  RagingBoss::Initialize(value);
  skill->A_OnSkillFinished.Add(this, &BrainFreeze::OnIcebergCasted);
  Skill04CastCount = icebergSpawnCount = 0;
  Skill04Ready = false;
}

void BrainFreeze::SetSkill04Ready(bool isReady) {
  Skill04Ready = isReady;
  // Picks again after the flag has changed, since a skill chosen under the old flag may no longer
  // be allowed.
  skill->PickNewSkill(SkillType::Auto);
}

void BrainFreeze::OnSkill04PlayFinished() {
  // Reset before SetSkill04Ready, which picks a skill at once: with the old count still at 2, the
  // iceberg skill would be ruled out of that pick.
  icebergSpawnCount = 0;
  ++Skill04CastCount;
  SetSkill04Ready(false);
}

void BrainFreeze::OnIcebergCasted(fight_skill* finished) {
  // Counts finished casts rather than icebergs that still stand, so breaking one does not make
  // room for another.
  if (finished->skillName() == "monster_maze_iceboss_auto_000") ++icebergSpawnCount;
}

// While the flag is set this skill passes and the ones below fail, so the volley takes precedence.
CAST_CONDITION(OfCaster<BrainFreeze>([](auto& boss) { return boss.Skill04Ready; }),
               "monser_maze_iceboss_skill04ready_true", "monster_maze_iceboss_auto_004");
CAST_CONDITION(OfCaster<BrainFreeze>([](auto& boss) { return !boss.Skill04Ready; }),
               "monser_maze_iceboss_skill04ready_false", "monster_maze_iceboss_auto_001",
               "monster_maze_iceboss_auto_002", "monster_maze_iceboss_auto_003", "monster_maze_iceboss_auto_005");
// Passes at counts 0 and 1. After the second cast it stays shut until OnSkill04PlayFinished puts
// the count back to 0.
CAST_CONDITION(OfCaster<BrainFreeze>([](auto& boss) { return !boss.Skill04Ready && boss.icebergSpawnCount < 2; }),
               "monster_maze_iceboss_auto_000");

class fight_actor_inanimate_monster_maze_iceboss_icicle : public fight_actor_inanimate_skill {
 public:
  // Adds no fields or behaviour; its stats are those of its caster, copied when it is built.
  FIELDS(fight_actor_inanimate_skill);
};
REGISTER_CLASS(fight_actor_inanimate_monster_maze_iceboss_icicle);

// It freezes the floor around itself, again and again, unless it is broken in time.
class fight_actor_animate_character_monster_maze_icebossIceberg : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    MakeImmune(Immunity::Permanent, {StatusEffectType::Stun});
  }

  void OnActorDying(fight_actor* death_instigator) override {
    carriedCold.Stop();
    fight_actor_animate_character_monster::OnActorDying(death_instigator);
  }

 private:
  void Update_Playing() override {
    fight_actor_animate_character_monster::Update_Playing();
    static const Template* const kCold = Template::Load("prefabs/effect/public/carried_cold");
    // Checked each frame, so the sign comes back if its handle runs empty. The isDead test keeps
    // it from being hung anew after OnActorDying has stopped it.
    if (!carriedCold && !isDead) carriedCold = HangOnBar(kCold, *this);
  }

  Held carriedCold;  // says so over its bar
};
REGISTER_CLASS(fight_actor_animate_character_monster_maze_icebossIceberg);
