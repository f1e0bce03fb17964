/*
 * Two skills share the work through actor variables: the first may be cast while nobody is held
 * and some hero is free, the second while the held hero is too far away. Catch and LetGo keep the
 * marshmallow's record and the hero's mark in step. Each playing frame moves the bone and the
 * strand to the followed node, and ends the marshmallow's time if its hero has died.
 */
#include "Scenes/fight/actors/s3/Marshmallow.h"

#include <algorithm>
#include <cmath>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"

using Marshmallow = fight_actor_inanimate_s3_marshmallow;

DESCRIBE(fight_actor_inanimate_s3_marshmallow, fight_actor_inanimate_character_object, PullAgainRange, boneFollowObject,
         OPTIONAL(strandPrefab));

CAST_CONDITION(OfCaster<Marshmallow>([](auto& marshmallow) {
                 return !marshmallow.Caught() &&
                        std::ranges::any_of(fight_manager::ins->actors->GetAllHeroesAlive(), &Marshmallow::IsFree);
               }),
               "object_s3_marshmallow_auto_000");
CAST_CONDITION(OfCaster<Marshmallow>([](auto& marshmallow) {
                 const fight_actor_animate* caught = marshmallow.Caught();
                 const float range = marshmallow.actor_variables.Get(Marshmallow::KEY_PULLAGAIN_RANGE);
                 // The test for a missing hero must come first, as the distance needs one. With a
                 // range of 3 and the marshmallow at 1, a hero at 4.5 is pulled again and one at 3
                 // is not.
                 return !IsGone(caught) && std::abs(X(caught) - X(&marshmallow)) >= range;
               }),
               "object_s3_marshmallow_auto_001");

bool Marshmallow::IsFree(const fight_actor_animate* hero) { return !hero->actor_variables.Get(KEY_IS_ATTATCHED); }

void Marshmallow::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  objectToFollow = {};
  timer = GetNode().Get<fight_actorcomp_optional_timer>();
  targetBone = animation_helper()->FindBone("pivot_target");
  if (targetBone) boneFollowObject->SetWorldPosition(BonePosToWorldPos(*targetBone));
  actor_variables.Set(KEY_TARGET_BONE, targetBone);
  actor_variables.Set(KEY_PULLAGAIN_RANGE, pullAgainRange());
}

void Marshmallow::OnFightFinished(bool playerWin) {
  fight_actor_inanimate_character_object::OnFightFinished(playerWin);
  ForceTimeout();
}

void Marshmallow::OnDisabled(bool initialized) {
  fight_actor_inanimate_character_object::OnDisabled(initialized);
  // Without this the hero would stay marked as caught, and no marshmallow could choose it again.
  LetGo();
  strand.Stop();
}

fight_actor_animate* Marshmallow::Caught() const { return actor_variables.Get(KEY_ATTATCHED_ACTOR); }

void Marshmallow::Catch(fight_actor_animate* hero) {
  actor_variables.Set(KEY_ATTATCHED_ACTOR, hero);
  hero->actor_variables.Set(KEY_IS_ATTATCHED, true);
}

void Marshmallow::LetGo() {
  // The hero's mark goes first, because the next line forgets who the hero was.
  if (auto* caught = Caught()) caught->actor_variables.Set(KEY_IS_ATTATCHED, false);
  actor_variables.Set(KEY_ATTATCHED_ACTOR, {});
  SetTargetBoneFollowObject(nullptr);
}

void Marshmallow::SetTargetBoneFollowObject(Node* object) {
  // Tested before the new node is stored: only a strand that followed nothing starts from zero,
  // while a change of node keeps its reach.
  if (object && !objectToFollow) reach = 0;
  objectToFollow = object;
  if (!object) strand.Shrink(0.2f);
}

void Marshmallow::ForceTimeout() {
  // Several paths lead here, and a timer that has already run out is not forced again.
  if (timer && !timer->timeOut) timer->ForceTimeout();
}

void Marshmallow::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  if (objectToFollow) Follow();
  if (const auto* caught = Caught(); caught && !IsAlive(caught)) ForceTimeout();
}

void Marshmallow::Follow() {
  constexpr float kReachTime = 0.4f;
  const Vec3 goal = objectToFollow->WorldPosition(), from = SlotPosition(this, SlotType::Slot_Body);
  boneFollowObject->SetWorldPosition(goal);
  if (targetBone) SetBoneWorldPos(*targetBone, goal);

  if (!strand) strand = Fx(strandPrefab, from);
  // At a step of 0.02 seconds the reach grows by 0.05, so the strand arrives after 20 frames and
  // then stays on its goal.
  reach = std::min(reach + Step() / kReachTime, 1.0f);
  strand.MoveTo(from);
  strand.ReachTo(Lerp(from, goal, reach));
}
