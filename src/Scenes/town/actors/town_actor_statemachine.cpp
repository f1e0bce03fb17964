/*
 * Runs what the town's actors have in common: one update a frame chosen by the current state's
 * name, the steps of a walk, and a whole meal. States change through SetState, which lets OnLeave
 * clean up after the old one. A meal is a routine beside the updates: it takes the food and gives
 * it up by the clock, then sets Walk. The free machine at the end turns down the player's orders.
 */
#include "Scenes/town/actors/town_actor_statemachine.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_specialnpc.h"
#include "Scenes/town/town.h"

void town_actor_statemachine::Describe(Class<town_actor_statemachine>& c) { c.Base<Component>(); }

bool town_actor_statemachine::IsIn(std::initializer_list<std::string_view> states) const {
  return std::ranges::find(states, current) != states.end();
}

// The new name is in place before OnLeave runs. Setting the same state again still counts as
// leaving it, so a second Eat ends the first.
void town_actor_statemachine::SetState(std::string_view next) { OnLeave(std::exchange(current, next)); }

void town_actor_statemachine::OnLateUpdate() {
  if (current == town_actor_state::Idle) return UpdateIdle();
  if (current == town_actor_state::Walk) return UpdateWalk();
  if (current == town_actor_state::GotoUserClickPos) return UpdateGotoUserClickPos();
  if (current == town_actor_state::StayAtUserClickPos) return UpdateStayAtUserClickPos();
  if (current == town_actor_state::Posing) return UpdatePosing();
  if (current == town_actor_state::PosingToIdle) return UpdatePosingToIdle();
}

void town_actor_statemachine::PlaceAt(float x) {
  Node& node = parent->GetNode();
  node.SetLocalPosition({x, 0, node.LocalPosition().z});
}

void town_actor_statemachine::StepTowards(float target, float animationSpeed, float stride) {
  parent->PlayAnimation("Walk", {.loop = true, .speed = animationSpeed});
  parent->LookAt(target);
  const float x = parent->currentPos(), step = Time::Delta() * animationSpeed * stride;
  // The clamp keeps the actor from overshooting: with x 0 and step 0.05, a target of 5 gives 0.05,
  // while a target of 0.03 gives 0.03.
  PlaceAt(std::clamp(target, x - step, x + step));
}

void town_actor_statemachine::Eat(skin_prefab_animationmeta::FoodType foodType) {
  const skin_prefab_animationmeta* meta = parent->animationMeta();
  const auto* meal = meta ? meta->SelectEatAnimation(foodType) : nullptr;
  SetState(meal ? town_actor_state::Eat : town_actor_state::Walk);
  // Must follow SetState: coming from another meal, OnLeave stops `eating`, which would otherwise
  // be this new routine.
  if (meal) eating = StartRoutine(PlayEatAnim(*meal));
}

Routine town_actor_statemachine::PlayEatAnim(skin_prefab_animationmeta::Eat eatAnimMeta) {
  parent->PlayAnimation(eatAnimMeta.eatAnimationName, {.canTransitSelf = true});
  const float duration = parent->GetAnimationDuration(eatAnimMeta.eatAnimationName);
  // The waits count from the start of the meal, not from each other: with delays of 0.5 and 2 and
  // a duration of 3, food comes after 0.5 s, goes after 2 s, and the walk begins after 3 s.
  const auto past = [start = Time::Now()](float seconds) {
    return Until([start, seconds] { return Time::Now() - start > seconds; });
  };

  co_await past(eatAnimMeta.foodAppearDelay);
  TakeFood(eatAnimMeta);
  co_await past(eatAnimMeta.foodDisappearDelay);
  // With food cleared first, OnLeave finds nothing to hide and the dish can finish shrinking.
  if (town_actor_object_food* eaten = std::exchange(food, nullptr)) {
    if (auto* hand = eaten->GetNode().Get<FollowObject>()) hand->UnFollow();
    eaten->Disappear();
  }
  co_await past(duration);
  SetState(town_actor_state::Walk);
}

void town_actor_statemachine::TakeFood(const skin_prefab_animationmeta::Eat& eatAnimMeta) {
  Node* hand = parent->skinManager->GetSlotObject(eatAnimMeta.foodAttatchBone);
  if (!hand) return;
  food = parent->root->specialnpc->ObtainFood(eatAnimMeta.foodType);
  if (!food) return;
  food->GetNode().SetWorldPosition({Vec2(hand->WorldPosition()), parent->GetNode().WorldPosition().z - 0.05f});
  food->Appear(*parent);
  FollowObject::AttatchAndFollow(food->GetNode(), hand, true, true);
}

// Whatever interrupts a meal, the food must not stay in the air, nor the meal's end undo a later order.
void town_actor_statemachine::OnLeave(std::string_view left) {
  if (left != town_actor_state::Eat) return;
  eating.Stop();
  if (town_actor_object_food* dropped = std::exchange(food, nullptr)) dropped->GetNode().SetActive(false);
}

void town_actor_statemachine_free::PlayIdle() { Refuse("PlayIdle"); }
// The base OnEnabled and OnDisabled set Idle, so a kind that can be updated in that state has to
// override this.
void town_actor_statemachine_free::UpdateIdle() { Refuse("UpdateIdle"); }
void town_actor_statemachine_free::ActorDoPose(const PoseMeta&) { Refuse("ActorDoPose"); }

void town_actor_statemachine_free::GotoUserClickPos(float, bool) {
  LogWarning(kind, " actor is not interactible, ignoring GotoUserClickPos request.");
}

void town_actor_statemachine_free::Refuse(std::string_view what) const {
  throw std::logic_error(Concat(what, " is not implemented for ", kind, " actors"));
}
