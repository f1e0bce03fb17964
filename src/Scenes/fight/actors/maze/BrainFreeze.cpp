#include "Scenes/fight/actors/maze/BrainFreeze.h"

#include <optional>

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
  skill->PickNewSkill(SkillType::Auto);
}

void BrainFreeze::OnSkill04PlayFinished() {
  icebergSpawnCount = 0;
  ++Skill04CastCount;
  SetSkill04Ready(false);
}

void BrainFreeze::OnIcebergCasted(fight_skill* finished) {
  if (finished->skillName() == "monster_maze_iceboss_auto_000") ++icebergSpawnCount;
}

CAST_CONDITION(OfCaster<BrainFreeze>([](auto& boss) { return boss.Skill04Ready; }),
               "monser_maze_iceboss_skill04ready_true", "monster_maze_iceboss_auto_004");
CAST_CONDITION(OfCaster<BrainFreeze>([](auto& boss) { return !boss.Skill04Ready; }),
               "monser_maze_iceboss_skill04ready_false", "monster_maze_iceboss_auto_001",
               "monster_maze_iceboss_auto_002", "monster_maze_iceboss_auto_003", "monster_maze_iceboss_auto_005");
CAST_CONDITION(OfCaster<BrainFreeze>([](auto& boss) { return !boss.Skill04Ready && boss.icebergSpawnCount < 2; }),
               "monster_maze_iceboss_auto_000");

class fight_actor_inanimate_monster_maze_iceboss_icicle : public fight_actor_inanimate_skill {
 public:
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
    fuse.reset();
    freezing = 0;
  }

 private:
  void Update_Playing() override {
    fight_actor_animate_character_monster::Update_Playing();
    constexpr float kFuse = 3, kFreeze = 4;
    const float left = skill->cooltimeHandler.Get_Cooltime_Left("monster_maze_icebossIceberg_default_000");
    freezing = skill->isSkillAnimationPlaying() ? kFreeze : freezing - Step();
    const bool isLit = !IsInvalid() && (left < kFuse || freezing > 0);
    if (isLit == fuse.has_value()) return;
    isLit ? fuse.emplace(*this).BreakMinion(*this) : fuse.reset();
  }

  std::optional<Asks> fuse;
  float freezing = 0;  // for so long still
};
REGISTER_CLASS(fight_actor_animate_character_monster_maze_icebossIceberg);
