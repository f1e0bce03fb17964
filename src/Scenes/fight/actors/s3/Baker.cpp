/*
 * Watches the distance between two nodes of the boss's skin, and starts a rope effect between them
 * when they part and stops it when they meet again. Initialize has to find both nodes first, for
 * OnUpdate does nothing without them. ropeFx is both the running effect and the sign that a rope
 * is shown, and disabling the actor takes it down.
 */
#include "Scenes/fight/actors/s3/Baker.h"

#include <glm/geometric.hpp>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxElementRope.h"
#include "Scenes/fight/skills/kit/Field.h"

using BakerHook = fight_actor_animate_character_monster_s3_boss006;

DESCRIBE(fight_actor_animate_character_monster_s3_boss006, fight_actor_animate_character_monster_boss,
         hookPivotBoneName, hookTargetBoneName, hookBoneName, ropeFxPrefab);

void BakerHook::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  hookPivotBone = animation_helper()->FindBone(hookPivotBoneName);
  hookTargetBone = animation_helper()->FindBone(hookTargetBoneName);
  ropeHandTransform = GetBoneObject(hookPivotBoneName);
  ropeHookTransform = GetBoneObject(hookBoneName);
}

void BakerHook::OnUpdate() {
  constexpr float kInHand = 0.6f;
  fight_actor_animate_character_monster_boss::OnUpdate();
  if (!IsInUse() || !ropeHandTransform || !ropeHookTransform) return;
  const Vec2 hand(ropeHandTransform->WorldPosition()), hook(ropeHookTransform->WorldPosition());
  // Measured in x and y only. At 0.5 apart the hook counts as in hand, at 0.7 as out.
  const bool isOut = glm::distance(hand, hook) > kInHand;
  if (isOut && !ropeFx) ShowRope();
  if (!isOut && ropeFx) HideRope();
}

void BakerHook::OnDisabled(bool initialized) {
  HideRope();
  fight_actor_animate_character_monster_boss::OnDisabled(initialized);
}

void BakerHook::ShowRope() {
  ropeFx = dynamic_cast<FxElementRope*>(Fx(ropeFxPrefab, ropeHandTransform->WorldPosition()).Get());
  if (ropeFx) ropeFx->Play(*ropeHandTransform, *ropeHookTransform);
}

// May be called with no rope shown, as OnDisabled does. Emptying ropeFx is what lets OnUpdate show
// the next one.
void BakerHook::HideRope() {
  if (ropeFx) ropeFx->Stop();
  ropeFx = {};
}
