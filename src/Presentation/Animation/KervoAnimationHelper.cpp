/*
 * Picks a helper to suit the component it is given and forwards the calls to it, so that callers
 * need not know what animates the actor. Initialising retires the old helper and, for a skeleton
 * or an animator, adds listeners for camera shake and sound to the new one. Unless the two mode
 * fields say otherwise, the owner has to initialise it and call OnUpdate.
 */
#include "Presentation/Animation/KervoAnimationHelper.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/EngineAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Presentation/Display/Earshot.h"
#include "Presentation/FightContext.h"
#include "Utilities/AppServices.h"

namespace {

constexpr std::string_view kStep = "town/step";

void ShakeCamera(const std::string& text) {
  const std::optional<double> force = engine::Json(text).AsNumber();
  // Text that yields no number is logged and shakes nothing. The fight is looked up at each call,
  // as it may have ended since the listener was added.
  if (!force) return LogWarning("ShakeCamera needs a number, not \"", text, "\"");
  if (FightContext* fight = FightContext::Current()) fight->ShakeCamera(static_cast<float>(*force));
}

// A body knows no ground: its soft sole turns into that of the floor.
void PlayStep() {
  // On a footing named "wood" this plays "town/step_wood"; with no footing it plays "town/step".
  const std::string_view footing = FootingOfFight();
  AppServices::Play_SFX(footing.empty() ? std::string(kStep) : Concat(kStep, "_", footing));
}

}  // namespace

DESCRIBE(KervoAnimationHelper, Component, initMode, updateMode);

void KervoAnimationHelper::Started() {
  if (initMode == InitializeMode::OnStart) FindAndInitialize();
}

void KervoAnimationHelper::Frame() {
  if (updateMode == UpdateMode::EngineUpdate) OnUpdate(Time::Delta());
}

void KervoAnimationHelper::Initialize(Component* animationComponent) {
  if (helper) helper->Retire();
  if (auto* skeleton = dynamic_cast<engine::Skeleton*>(animationComponent)) {
    helper = std::make_shared<SkeletonAnimationHelper>(*skeleton);
    InitBasics();
  } else if (auto* animator = dynamic_cast<engine::Animator*>(animationComponent)) {
    helper = std::make_shared<EngineAnimationHelper>(*this, *animator);
    InitBasics();
  } else {
    // Null ends up here too, since casting it gives null. InitBasics is left out because an empty
    // helper plays nothing that could raise a trigger.
    helper = std::make_shared<EmptyAnimationHelper>();
  }
}

void KervoAnimationHelper::FindAndInitialize() {
  Component* found = GetNode().GetBelow<engine::Skeleton>(Inactive::Include);
  // A skeleton is preferred even when an animator lies nearer to the node.
  Initialize(found ? found : GetNode().GetBelow<engine::Animator>(Inactive::Include));
}

void KervoAnimationHelper::InitBasics() {
  // Decided at initialisation: a helper set up outside a fight gets no shaking when one begins
  // later. Both triggers here are in TriggerNames, so the base's OnDisabled drops these listeners,
  // and the next Initialize brings them back.
  if (FightContext::Current()) helper->AddTriggerEvent(Base::Trigger_ShakeCamera, &ShakeCamera);
  helper->TriggerOf(Base::Trigger_PlaySFX).Add(this, [this](const std::string& name) {
    if (IsInEarshot(GetNode())) name == kStep ? PlayStep() : AppServices::Play_SFX(name);
  });
}

AnimationHelperBase& KervoAnimationHelper::Helper() const {
  if (helper) return *helper;
  LogError(GetNode().Path(), ": the animation helper is used before it is initialised");
  static EmptyAnimationHelper empty;
  return empty;
}

SkeletonAnimationHelper* KervoAnimationHelper::skeletonHelper() const {
  return dynamic_cast<SkeletonAnimationHelper*>(helper.get());
}

// The calls that run listeners hold on to their helper, which a listener may replace.
bool KervoAnimationHelper::SetAnimation(std::string_view anim_name, const AnimationPlay& how) {
  const auto running = helper;
  // The order matters: clearing later would cut off the new animation, and `then` has to be queued
  // behind the one it follows. It is queued even when SetAnimation returns false.
  if (how.clearTrack) ClearTrack(how.track);
  const bool started = Helper().SetAnimation(anim_name, how);
  if (!how.then.empty()) AddAnimation(how.then, {.track = how.track, .loop = true});
  return started;
}

void KervoAnimationHelper::OnUpdate(float deltaTime) {
  if (const auto running = helper) running->OnUpdate(deltaTime);
}

bool KervoAnimationHelper::AddAnimation(std::string_view anim_name, const AnimationQueue& how) {
  return Helper().AddAnimation(anim_name, how);
}

bool KervoAnimationHelper::IsPlayingAnimation(std::string_view anim_name, int trackType) const {
  return Helper().IsPlayingAnimation(anim_name, trackType);
}

float KervoAnimationHelper::GetAnimationDuration(std::string_view anim_name) const {
  // Without a helper the question goes to the empty one, which answers false, so `helper` is not
  // null when it is used here.
  if (IsAnimationExists(anim_name)) return helper->GetAnimationDuration(anim_name);
  LogError(anim_name, " Not Exists!");
  return 0;
}

engine::Constraint* KervoAnimationHelper::GetTransformConstraintObject(std::string_view transformConstraintName) const {
  return Helper().GetTransformConstraint(transformConstraintName);
}

void KervoAnimationHelper::OnEnabled() {
  if (helper) helper->OnEnabled();
}

void KervoAnimationHelper::OnDisabled() {
  if (helper) helper->OnDisabled();
}
