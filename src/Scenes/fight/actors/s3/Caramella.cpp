// Caramella, and the gravity balls that she tosses.

#include <algorithm>
#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/actors/s3/Caramella.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"

using GravityBall = fight_actor_inanimate_s3_gravityBall;
using GravityField = fight_actor_inanimate_s3_gravityField;

class fight_actor_animate_character_monster_s3_caramel : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Entangle});
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_caramel);

DESCRIBE(fight_actor_inanimate_s3_gravityBall, fight_actor_inanimate_character_object, pullVelocityField,
         pullRangeField, bounceDistanceField, bounceTimeField);

// KEY_BALL_EXPLODED decides between the two skills: auto_000 before the burst, auto_001 after it.
CAST_CONDITION(OfVariable(GravityBall::KEY_BALL_EXPLODED, false), "object_s3_gravityBall_auto_000");
CAST_CONDITION(OfVariable(GravityBall::KEY_BALL_EXPLODED), "object_s3_gravityBall_auto_001");

void GravityBall::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  animation_helper()->ClearAllTracks();
  // Sends the ball towards the middle: 1 from the left half or the exact centre, -1 from the right
  // half.
  actor_variables.Set(KEY_FLOAT_MOVEDIR, Position().x <= PlayArea().Center().x ? 1 : -1);
  // Both flags have to be down before the field takes the ball in, since ActivateGravityBalls and
  // the pull read them from there.
  actor_variables.Set(KEY_BALL_EXPLODED, false);
  actor_variables.Set(KEY_BOOL_PULL_ACTIVATED, false);
  if (GravityField* field = GravityField::Get_Instance()) field->AssignGravityBall(this);
}

DESCRIBE(fight_actor_inanimate_s3_gravityField, fight_actor_inanimate_character_object);

GravityField* GravityField::Get_Instance() { return OncePerFight(GravityFieldActorKey, GravityFieldActorKey.name); }

void GravityField::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  gravityBalls.clear();
  fight_manager::ins->globalVar->Set(GravityFieldActorKey, this);
}

void GravityField::AssignGravityBall(GravityBall* ball) {
  // Drops balls that are gone, and this one too if it is already held. A ball listed twice would
  // pull with double strength.
  std::erase_if(gravityBalls, [&](const auto& other) { return !other || other.Get() == ball; });
  gravityBalls.emplace_back(ball);
}

void GravityField::ActivateGravityBalls() {
  for (const auto& ball : gravityBalls) {
    // Only burst balls go on, and for them the condition of auto_001 is the one that holds.
    if (!ball || !ball->HasExploded()) continue;
    // The skill is picked first, so that it is in place when the ball enters CastSkill.
    ball->skill->PickNewSkill(SkillType::Auto);
    ball->control->PlayStatus(status::CastSkill, SkillType::Auto);
  }
}

void GravityField::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  ApplyAdditionalVelocity();
}

void GravityField::ApplyAdditionalVelocity() {
  for (auto* hero : MainHeroesAlive()) ApplyAdditionalVelocity(hero);
}

// Adds up the pull of all active balls and eases the hero's additional velocity towards the sum.
// Balls on opposite sides work against each other, and when none pulls, the sum is 0 and the
// hero's extra speed fades out.
void GravityField::ApplyAdditionalVelocity(fight_actor_animate* target) {
  constexpr float kEasing = 8, kThere = 0.01f;
  float sum = 0;
  for (const auto& ball : gravityBalls) {
    if (!ball || !ball->IsPulling()) continue;
    const float dx = X(ball) - X(target), range = ball->pullRange();
    // The pull falls evenly from full at the ball to nothing at the edge of its range. With a
    // velocity of 2, a range of 4 and a distance of 1 it is 2 * 3 / 4 = 1.5. A range of 0 fails
    // the test, so nothing is divided by it.
    if (std::abs(dx) < range) sum += ball->pullVelocity() * (range - std::abs(dx)) / range * Side(dx);
  }
  const float now = target->physics->additionalVelX();
  const bool isThere = std::abs(sum - now) < kThere;
  // A Step() of 0.02 closes 0.16 of the gap. The clamp keeps a long step from overshooting, and
  // within 0.01 the sum is taken as it is.
  target->physics->SetAdditionalVelocityX(isThere ? sum : engine::Lerp(now, sum, engine::Clamp01(kEasing * Step())));
}
