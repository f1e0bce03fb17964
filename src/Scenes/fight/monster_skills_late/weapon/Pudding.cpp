// Second Helping bounces from wall to wall, and each piece that falls leaves two smaller ones.

#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/EdgeJumper.h"
#include "Scenes/fight/actors/Pieces.h"
#include "Scenes/fight/skills/families/BodyCharge.h"
#include "Scenes/fight/skills/families/Hop.h"
#include "Scenes/fight/skills/kit/Kit.h"

// The direction a pudding starts with is given to it by whoever spawns it, and both skills below
// ask the actor for it through ObtainJumpToDirection instead of keeping one of their own.
class fight_actor_animate_character_monster_weapon_pudding
    : public EdgeJumper<fight_actor_animate_character_monster_boss> {
 public:
  struct PuddingInitData : InitializeData {
    PuddingInitData(fight_actor* spawner, int jumpDirection) : InitializeData(spawner), jumpDirection(jumpDirection) {}

    int jumpDirection;
  };

  FIELDS(fight_actor_animate_character_monster_boss, minionIdToSpawnOnDead, minionSpawnCount, immuneToSlow);

  void Initialize(const Value& value) override {
    EdgeJumper::Initialize(value);
    // The cast gives null when the pudding was spawned with no record or with one of another type,
    // and it then starts with direction 1.
    const auto* record = dynamic_cast<const PuddingInitData*>(init_data.get());
    JumpToDirection = record ? record->jumpDirection : 1;
    if (immuneToSlow) MakeImmune(Immunity::Permanent, {StatusEffectType::Slow});
  }

  void OnActorDying(fight_actor* death_instigator) override {
    // The pieces are spawned before the base class handles the death, so SpawnPieces still reads
    // this actor as it was.
    SpawnMinionOnDead();
    EdgeJumper::OnActorDying(death_instigator);
  }

 private:
  void SpawnMinionOnDead() {
    SpawnPieces<PuddingInitData>(*this, minionIdToSpawnOnDead, minionSpawnCount, MonsterLayer::Stage);
  }

  std::string minionIdToSpawnOnDead;
  int minionSpawnCount = 2;
  bool immuneToSlow = false;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_pudding);

using Pudding = fight_actor_animate_character_monster_weapon_pudding;

class fight_actorcomp_control_skill_monster_weapon_puddingA_default_000 : public Hop {
 public:
  FIELDS(Hop);

 private:
  Routine Play() override {
    // Caster gives null when the skill is held by something other than a pudding, and the routine
    // then ends without a leap.
    const auto pudding = Caster<Pudding>();
    if (pudding) co_await Leap(*pudding, pudding->ObtainJumpToDirection(), 2);
  }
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
    // Cleared first, because both early returns below leave it as it is and OnEnabled hands it to
    // Ram either way.
    attack_duration = 0;
    const auto actor_pudding = Caster<Pudding>();
    if (!actor_pudding) return;
    // Comes before the entangled test, so a piece that is held fast still turns, though it does
    // not slide.
    actor_pudding->SetDirection(actor_pudding->ObtainJumpToDirection());
    if (isEntangled()) return;
    // One length serves both the dash here and the ram in OnEnabled, so the two stay in step with
    // the animation.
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
