/*
 * Decides what a hero does: idle for a while, stroll to a free spot, obey the player's click,
 * pose, join a scripted scene, go hungry and eat. The walking states share targetPos, which
 * HasArrived tests and MoveToTargetPos approaches. timeToNextAction is shared too: the wait before
 * a stroll while idle, the rest of an animation while posing. Hunger is a flag that is acted on in
 * Idle, Walk and StayAtUserClickPos, so it waits for other orders to end. Hungry, Eat and
 * WaitInteractionFinish have no update here and last until a call or the meal's routine ends them.
 */
#include "Scenes/town/actors/town_actor_statemachine_hero.h"

#include <algorithm>

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_cursor.h"
#include "User/Belongings/Hero.h"

namespace State = town_actor_state;
namespace Random = engine::Random;

namespace {

constexpr float kWalkAnimationSpeed = 0.6f, kStride = 0.9f, kArrival = 0.001f, kLongestStroll = 10;

float Get_RandomTimeToNextAction() { return Random::Range(5.f, 10.f); }

}  // namespace

DESCRIBE(town_actor_statemachine_hero, town_actor_statemachine);

void town_actor_statemachine_hero::Initialize(town_actor_prefab& actor) {
  parent = &actor;
  parent_hero = dynamic_cast<town_hero_prefab*>(&actor);
  SetState(State::Idle);
  StandAt(Random::Range(-POS_CURRENT_MAX(), POS_CURRENT_MAX()));
  timeToNextAction = Get_RandomTimeToNextAction();
  isHungry = stayAfterReachTargetPos = false;
}

float town_actor_statemachine_hero::POS_CURRENT_MAX() {
  if (!wanderBound) {
    const size_t heroes = parent->root->userData->hero->Get_unlockedHeroList().size();
    // With 11 heroes unlocked the bound is 1 + 34 = 35, with none it is 1. It is worked out once
    // and kept, so heroes unlocked later do not widen it.
    wanderBound = 1 + 34 * static_cast<float>(heroes) / 11;
  }
  return *wanderBound;
}

void town_actor_statemachine_hero::OnLateUpdate() {
  town_actor_statemachine::OnLateUpdate();
  if (state() == State::GotoInteractionPoint) UpdateGotoInteractionPoint();
}

void town_actor_statemachine_hero::UpdateIdle() {
  if (isHungry) return SetHungry();
  parent->PlayAnimation("Idle", {.loop = true});
  timeToNextAction -= Time::Delta();
  if (timeToNextAction > 0) return;

  timeToNextAction = Get_RandomTimeToNextAction();
  const float x = parent->currentPos(), bound = POS_CURRENT_MAX();
  // At x 30 with a bound of 35, the stroll may end anywhere from 20 to 35.
  const float from = std::max(x - kLongestStroll, -bound), to = std::min(x + kLongestStroll, bound);
  // If there is no free spot, the goal is the present place, and the walk ends at its first
  // update.
  targetPos = parent->root->hero->DrawFreeSpot(*parent, from, to).value_or(x);
  SetState(State::Walk);
}

void town_actor_statemachine_hero::UpdateWalk() {
  if (isHungry) return SetHungry();
  HasArrived() ? SetState(State::Idle) : MoveToTargetPos();
}

void town_actor_statemachine_hero::GotoUserClickPos(float target, bool stay) {
  SetState(State::GotoUserClickPos);
  targetPos = target;
  stayAfterReachTargetPos = stay;
}

void town_actor_statemachine_hero::UpdateGotoUserClickPos() {
  if (!HasArrived()) return MoveToTargetPos();
  if (!std::exchange(stayAfterReachTargetPos, false)) return SetState(State::Idle);
  parent->root->cursor->actor->HideFixedMarker(*parent);
  SetState(State::StayAtUserClickPos);
}

void town_actor_statemachine_hero::UpdateStayAtUserClickPos() {
  isHungry ? SetHungry() : parent->PlayAnimation("Idle", {.loop = true});
}

bool town_actor_statemachine_hero::HasArrived() const { return std::abs(parent->currentPos() - targetPos) <= kArrival; }

void town_actor_statemachine_hero::MoveToTargetPos() { StepTowards(targetPos, kWalkAnimationSpeed, kStride); }

void town_actor_statemachine_hero::StandAt(float x) {
  targetPos = x;
  PlaceAt(x);
}

float town_actor_statemachine_hero::RestingPos() const {
  return IsIn({State::Walk, State::GotoUserClickPos, State::GotoInteractionPoint}) ? targetPos : parent->currentPos();
}

void town_actor_statemachine_hero::ActorDoPose(const PoseMeta& poseMeta) {
  SetState(State::Posing);
  currentPose = poseMeta;
  PlayOnceAndWait(poseMeta.isLoop ? poseMeta.animationBegin : poseMeta.animation);
}

void town_actor_statemachine_hero::PlayOnceAndWait(const std::string& animation) {
  parent->PlayAnimation(animation, {.canTransitSelf = true});
  timeToNextAction = parent->GetAnimationDuration(animation);
}

void town_actor_statemachine_hero::UpdatePosing() {
  if (!currentPose || !currentPose->isLoop) return UpdatePosingToIdle();
  if (timeToNextAction <= 0) return;
  timeToNextAction -= Time::Delta();
  if (timeToNextAction > 0) return;
  // Zero marks that the loop is playing, so the check above keeps later frames from starting it
  // again.
  timeToNextAction = 0;
  parent->PlayAnimation(currentPose->animationLoop, {.loop = true});
}

void town_actor_statemachine_hero::UpdatePosingToIdle() {
  if (currentPose && timeToNextAction > 0) {
    timeToNextAction -= Time::Delta();
    return;
  }
  currentPose.reset();
  // After a pose the countdown has run out, so unless hungry the hero picks a new stroll at the
  // next Idle update.
  SetState(State::Idle);
}

bool town_actor_statemachine_hero::ShouldFinishPosing() const {
  return state() == State::Posing && currentPose && currentPose->isLoop &&
         parent->animation().IsAnimationExists(currentPose->animationEnd);
}

void town_actor_statemachine_hero::PlayIdle() {
  // Outside a looping pose, or without an end animation in the skin, there is nothing to wait for.
  if (!ShouldFinishPosing()) return SetState(State::Idle);
  SetState(State::PosingToIdle);
  PlayOnceAndWait(currentPose->animationEnd);
}

void town_actor_statemachine_hero::OnPrepareInteraction(float target) {
  targetPos = target;
  SetState(State::GotoInteractionPoint);
}

void town_actor_statemachine_hero::UpdateGotoInteractionPoint() {
  if (!HasArrived()) return MoveToTargetPos();
  // Arrival allows an error of 0.001; this sets the exact place for the scene.
  PlaceAt(targetPos);
  parent->PlayAnimation("Idle", {.loop = true});
  SetState(State::WaitInteractionFinish);
}

void town_actor_statemachine_hero::OnInteractionFinished() {
  SetState(State::Idle);
  parent->emoticon->Stop_Emoticon(false);
}

bool town_actor_statemachine_hero::IsInteracting() const {
  return IsIn({State::GotoInteractionPoint, State::WaitInteractionFinish});
}

void town_actor_statemachine_hero::SetHungry() {
  if (!isHungry) return LogWarning("Became Hungry when not hungry...");
  SetState(State::Hungry);
  if (parent_hero) parent_hero->balloon->ShowBalloon();
  parent->PlayAnimation("Hungry", {.loop = true});
}

void town_actor_statemachine_hero::Feed() {
  // Cleared before the meal, since the Walk that follows it would otherwise turn straight back to
  // Hungry.
  isHungry = false;
  if (parent_hero) parent_hero->balloon->HideBalloon();
  using enum skin_prefab_animationmeta::FoodType;
  Eat(Random::Range(0, 2) == 0 ? Big : Small);
}

void town_actor_statemachine_hero::OnSkinChanged() {
  // Going through Idle starts over: a hero still hungry enters Hungry again at the next update and
  // so plays its animation anew, while a meal is simply cut off by OnLeave.
  if (IsIn({State::Hungry, State::Eat})) SetState(State::Idle);
}

void town_actor_statemachine_hero::ForceWalk(float from, float to) {
  PlaceAt(from);
  targetPos = to;
  SetState(State::Walk);
}

void town_actor_statemachine_hero::ForceIdle() {
  SetState(State::Idle);
  // Without a fresh wait, what is left of an old countdown could send the hero off at once.
  timeToNextAction = Get_RandomTimeToNextAction();
}
