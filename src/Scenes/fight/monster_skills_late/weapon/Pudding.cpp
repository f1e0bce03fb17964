// Second Helping bounces from wall to wall, and each piece that falls leaves two smaller ones.

#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/BodyCharge.h"
#include "Scenes/fight/skills/kit/Kit.h"

class fight_actor_animate_character_monster_weapon_pudding : public fight_actor_animate_character_monster_boss {
 public:
  struct PuddingInitData : InitializeData {
    PuddingInitData(fight_actor* spawner, int jumpDirection) : InitializeData(spawner), jumpDirection(jumpDirection) {}

    int jumpDirection;
  };

  FIELDS(fight_actor_animate_character_monster_boss, minionIdToSpawnOnDead, minionSpawnCount, immuneToSlow);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    const auto* record = dynamic_cast<const PuddingInitData*>(init_data.get());
    JumpToDirection = record ? record->jumpDirection : 1;
    if (immuneToSlow) MakeImmune(Immunity::Permanent, {StatusEffectType::Slow});
  }

  void OnActorDying(fight_actor* death_instigator) override {
    physics->SetVelocityX(0, false);
    physics->SetVelocityY(0, false);
    SpawnMinionOnDead();
    fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
  }

  float ObtainJumpToDirection() {
    if (IsTouchedLeftEdge()) return JumpToDirection = 1;
    if (IsTouchedRightEdge()) return JumpToDirection = -1;
    return JumpToDirection;
  }

 private:
  static constexpr float kEdge = 0.5f;

  bool IsTouchedLeftEdge() const { return Position().x <= PlayArea().x + kEdge; }
  bool IsTouchedRightEdge() const { return Position().x >= PlayArea().x + PlayArea().width - kEdge; }

  void SpawnMinionOnDead() {
    const auto* minionDataToSpawnOnDead =
        fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(minionIdToSpawnOnDead);
    for (int i = 0; minionDataToSpawnOnDead && i < minionSpawnCount; ++i) {
      const int side = i % 2 == 0 ? -1 : 1;
      fight_manager::ins->actors->SpawnMonster(minionDataToSpawnOnDead->prefab_character_fight(), this,
                                               Position() + Vec3(0.2f * side, 0, 0), MonsterLayer::Stage,
                                               std::make_shared<PuddingInitData>(this, side), false);
    }
  }

  std::string minionIdToSpawnOnDead;
  int minionSpawnCount = 2;
  bool immuneToSlow = false;

  float JumpToDirection = 1;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_pudding);

using Pudding = fight_actor_animate_character_monster_weapon_pudding;

// One bounce. The landing is the skill's next action.
class fight_actorcomp_control_skill_monster_weapon_puddingA_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, warnArea, moveDistance, moveTime);

 private:
  Routine Play() override {
    const auto pudding = Caster<Pudding>();
    if (!pudding) co_return;
    const float side = pudding->ObtainJumpToDirection(), area = Stat(warnArea);
    pudding->SetDirection(side);
    const float x = fight_manager::ins->ClampWorldXToPlayArea(X(pudding) + side * moveDistance);
    auto* mover = pudding->GetNode().Get<fight_actorComp_physics_newton>();
    if (!pudding->isEntangled) mover->MoveParabolas(pudding->Position(), Ground(x), moveTime, false);
    Warn({x - area / 2, PlayArea().y, area, 1}, 2, Tie::Caster);
  }

  SkillStatField warnArea;
  float moveDistance = 4, moveTime = 1.75f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_puddingA_default_000);

SAME_SKILL(fight_actorcomp_control_skill_monster_weapon_puddingB_default_000,
           fight_actorcomp_control_skill_monster_weapon_puddingA_default_000);

// The small pieces slide along the ground.
class fight_actorcomp_control_skill_monster_weapon_puddingC_default_000 : public BodyCharge {
 public:
  FIELDS(BodyCharge, moveDistance);

  void Initialize(fight_actor* actor) override {
    BodyCharge::Initialize(actor);
    attack_duration = 0;
    const auto actor_pudding = Caster<Pudding>();
    if (!actor_pudding) return;
    actor_pudding->SetDirection(actor_pudding->ObtainJumpToDirection());
    if (isEntangled()) return;
    attack_duration = actor_pudding->animation_helper()->GetAnimationDuration("Attack");
    Dash(moveDistance, attack_duration);
  }

  void OnEnabled() override { Run(Ram(attack_duration)); }

 private:
  float moveDistance = 3;
  float attack_duration = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_puddingC_default_000);

SAME_SKILL(fight_actorcomp_control_skill_monster_weapon_puddingD_default_000,
           fight_actorcomp_control_skill_monster_weapon_puddingC_default_000);
