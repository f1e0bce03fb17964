/*
 * Drives an animator through its trigger parameters, whose names are gathered once at
 * construction. To play an animation is to set the trigger of that name; whether it plays is then
 * read from the name of the layer's current state. Starting and updating need an active node,
 * while enabling and disabling rebind the animator in either case. A receiver on the animator's
 * node, if there is one, gets the facade at construction.
 */
#include "Presentation/Animation/EngineAnimationHelper.h"

#include <stdexcept>

#include "Engine/Animation/Animator.h"

namespace {

[[noreturn]] void RefuseBone(std::string_view name) {
  throw std::logic_error(Concat("Not implemented: an animator has no bone or constraint \"", name, "\""));
}

const engine::Clip* ClipOf(const engine::Animator* animator, std::string_view name) {
  return animator && animator->Controller() ? animator->Controller()->FindClip(name) : nullptr;
}

}  // namespace

EngineAnimationHelper::EngineAnimationHelper(KervoAnimationHelper& facade, engine::Animator& animator)
    : animator(&animator), events_holder(animator.GetNode().Get<IAnimationEventReceiver>()) {
  if (events_holder) events_holder->Initialize(&facade);
  // Now rather than when the owner is enabled: one that is initialised while it is active never would be.
  for (const auto& parameter : animator.Parameters()) {
    if (parameter.kind == engine::AnimatorController::Parameter::Kind::Trigger)
      param_triggers.push_back(parameter.name);
  }
}

bool EngineAnimationHelper::IsActive() const { return animator && animator->GetNode().IsActive(); }

bool EngineAnimationHelper::SetAnimation(std::string_view anim_name, const AnimationPlay& how) {
  if (!IsActive()) return false;
  // A trigger set earlier and not yet used could still cause a transition later, so the main track
  // starts with none set. This comes before the check below, so it happens even when the wanted
  // state plays already.
  if (how.track == 0) {
    for (const std::string& trigger : param_triggers) animator->ResetTrigger(trigger);
  }
  if (!how.canTransitSelf && IsPlayingAnimation(anim_name, how.track)) return true;
  animator->SetTrigger(anim_name);
  // The animator has a single speed, so a call for one track changes it for all of them.
  animator->speed = how.speed;
  animator->Advance(0);
  return true;
}

bool EngineAnimationHelper::IsPlayingAnimation(std::string_view anim_name, int trackType) {
  // This can only recognise what SetAnimation started if the state bears the same name as the
  // trigger.
  return animator && animator->StateName(trackType) == anim_name;
}

bool EngineAnimationHelper::IsAnimationExists(std::string_view anim_name) {
  // Either a trigger or a clip is enough. A name that is only a trigger therefore exists but has a
  // duration of 0, which is read from clips alone.
  return std::find(param_triggers.begin(), param_triggers.end(), anim_name) != param_triggers.end() ||
         ClipOf(animator, anim_name);
}

float EngineAnimationHelper::GetAnimationDuration(std::string_view anim_name) {
  const engine::Clip* clip = ClipOf(animator, anim_name);
  return clip ? clip->length : 0;
}

void EngineAnimationHelper::setTimeScale(float timeScale, int trackType) {
  if (animator) animator->speed = timeScale;
}

float EngineAnimationHelper::getTimeScale(int trackType) { return animator ? animator->speed : 0; }

engine::Constraint* EngineAnimationHelper::GetIKConstraint(std::string_view ikName) { RefuseBone(ikName); }
engine::Constraint* EngineAnimationHelper::GetTransformConstraint(std::string_view name) { RefuseBone(name); }
engine::Bone* EngineAnimationHelper::FindBone(std::string_view boneName) { RefuseBone(boneName); }

void EngineAnimationHelper::OnUpdate(float deltaTime) {
  if (IsActive()) animator->Advance(deltaTime);
}

void EngineAnimationHelper::OnEnabled() {
  if (animator) animator->Rebind();
}

void EngineAnimationHelper::OnDisabled() {
  // Listeners go first, so whatever the receiver does while it is disabled no longer reaches those
  // of TriggerNames.
  AnimationHelperBase::OnDisabled();
  if (events_holder) events_holder->OnDisabled();
  if (animator) animator->Rebind();
}
