#pragma once

#include "Presentation/Animation/AnimationHelperBase.h"

class SkeletonAnimationHelper;

// The one way to animate an actor, whether it is a skeleton, an animator or nothing at all. Its owner, usually the skin
// manager, initialises it and passes on enabling and disabling. Each initialisation drops every listener.
//
// Listeners run inside OnUpdate and SetAnimation, and may play, deactivate or initialise from there.
class KervoAnimationHelper : public Component {
 public:
  enum class InitializeMode { Manual, OnStart };
  enum class UpdateMode { Manual, EngineUpdate };

  static void Describe(Class<KervoAnimationHelper>& c);

  // Over a Skeleton or an Animator; anything else gives the empty helper.
  void Initialize(Component* animationComponent = nullptr);
  // Over the first skeleton at or below its node, else the first animator.
  void FindAndInitialize();
  // None until it is initialised.
  AnimationHelperBase* animationHelper() const { return helper.get(); }
  // None unless it drives a skeleton.
  SkeletonAnimationHelper* skeletonHelper() const;

  // Whether it has started: not for an unknown name, nor for what a skeleton plays already.
  bool SetAnimation(std::string_view anim_name, const AnimationPlay& how = {});
  // After what plays on that track; only a skeleton has a queue.
  bool AddAnimation(std::string_view anim_name, const AnimationQueue& how = {});
  void ClearAllTracks() { Helper().ClearAllTracks(); }
  void ClearMainTrack() { Helper().ClearMainTrack(); }
  void ClearTrack(int trackType) { Helper().ClearTrack(trackType); }
  void setTimeScale(float timeScale, int trackType = 0) { Helper().setTimeScale(timeScale, trackType); }
  float getTimeScale(int trackType = 0) const { return Helper().getTimeScale(trackType); }

  bool IsPlayingAnimation(std::string_view anim_name, int trackType = 0) const;
  bool IsAnimationExists(std::string_view anim_name) const { return Helper().IsAnimationExists(anim_name); }
  // 0, and an error, for one that does not exist.
  float GetAnimationDuration(std::string_view anim_name) const;
  std::vector<std::string> GetAnimationList() const { return Helper().GetAnimationList(); }

  // These live as long as the skin object (Engine/Animation/SkeletonPose.h).
  engine::Bone* FindBone(std::string_view boneName) const { return Helper().FindBone(boneName); }
  engine::Constraint* GetIKConstraintObject(std::string_view ikName) const { return Helper().GetIKConstraint(ikName); }
  engine::Constraint* GetTransformConstraintObject(std::string_view transformConstraintName) const;

  void OnUpdate(float deltaTime);
  void OnEnabled();
  void OnDisabled();

  // The trigger as an event, for lambdas and Subscriptions.
  AnimationHelperBase::Trigger& TriggerEvent(std::string_view name) const { return Helper().TriggerOf(name); }
  // None when nobody listens.
  AnimationHelperBase::Trigger* GetTriggerEvent(std::string_view name) const { return Helper().GetTriggerAction(name); }
  // A listener is an object and its method: AddAnimationCompleteEvent(this, &my_control::OnAnimationComplete).
  void AddTriggerEvent(std::string_view name, auto* object, auto method) {
    if (helper) helper->AddTriggerEvent(name, object, method);
  }
  void RemoveTriggerEvent(std::string_view name, auto* object, auto method) {
    if (helper) helper->RemoveTriggerEvent(name, object, method);
  }
  void AddAnimationCompleteEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_AnimationComplete, o, m); }
  void RemoveAnimationCompleteEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_AnimationComplete, o, m); }
  void AddPerformNextSkillEventAction(auto* o, auto m) { AddTriggerEvent(Base::Trigger_PerformNextSkillAction, o, m); }
  void RemovePerformNextSkillEventAction(auto* o, auto m) {
    RemoveTriggerEvent(Base::Trigger_PerformNextSkillAction, o, m);
  }
  void AddPlayEffectEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_PlayEffect, o, m); }
  void RemovePlayEffectEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_PlayEffect, o, m); }
  void AddStopEffectEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_StopEffect, o, m); }
  void RemoveStopEffectEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_StopEffect, o, m); }
  void AddPlayPredefinedEffectEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_PlayPredefinedEffect, o, m); }
  void RemovePlaySkinEffectEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_PlayPredefinedEffect, o, m); }
  void AddStopPredefinedEffectEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_StopPredefinedEffect, o, m); }
  void RemoveStopSkinEffectEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_StopPredefinedEffect, o, m); }
  void AddOnCameraShake(auto* o, auto m) { AddTriggerEvent(Base::Trigger_ShakeCamera, o, m); }
  void RemoveOnCameraShake(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_ShakeCamera, o, m); }
  void AddOnPlaySFXEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_PlaySFX, o, m); }
  void RemoveOnPlaySFXEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_PlaySFX, o, m); }
  void AddOnPlaySkinSFXEvent(auto* o, auto m) { AddTriggerEvent(Base::Trigger_PlaySkinSFX, o, m); }
  void RemoveOnPlaySkinSFXEvent(auto* o, auto m) { RemoveTriggerEvent(Base::Trigger_PlaySkinSFX, o, m); }

  void Started() override;
  void Frame() override;

  InitializeMode initMode = InitializeMode::Manual;
  UpdateMode updateMode = UpdateMode::Manual;

 private:
  using Base = AnimationHelperBase;

  // Before the first initialisation: an empty one, and an error.
  AnimationHelperBase& Helper() const;
  void InitBasics();

  std::shared_ptr<AnimationHelperBase> helper;
};
