#pragma once

#include "Presentation/Animation/AnimationHelperBase.h"

class KervoAnimationHelper;
namespace engine {
class Animator;
}

// The component beside an animator whose methods the clips call, and which passes them on to the facade's triggers.
class IAnimationEventReceiver {
 public:
  virtual void Initialize(KervoAnimationHelper* animHelper) = 0;
  virtual void OnDisabled() = 0;

 protected:
  ~IAnimationEventReceiver() = default;
};

// An animator behind the facade: an animation's name is a trigger parameter, and looping is up to the clips.
class EngineAnimationHelper : public AnimationHelperBase {
 public:
  EngineAnimationHelper(KervoAnimationHelper& facade, engine::Animator& animator);

  // What plays already gives true and changes nothing, unless `canTransitSelf`.
  bool SetAnimation(std::string_view anim_name, const AnimationPlay& how) override;
  bool AddAnimation(std::string_view, const AnimationQueue&) override { return false; }
  bool IsPlayingAnimation(std::string_view anim_name, int trackType) override;
  bool IsAnimationExists(std::string_view anim_name) override;
  void setTimeScale(float timeScale, int trackType) override;
  float getTimeScale(int trackType) override;
  // Only skeletons have these: all three throw std::logic_error.
  engine::Constraint* GetIKConstraint(std::string_view ikName) override;
  engine::Constraint* GetTransformConstraint(std::string_view transformName) override;
  engine::Bone* FindBone(std::string_view boneName) override;
  float GetAnimationDuration(std::string_view anim_name) override;
  std::vector<std::string> GetAnimationList() override { return param_triggers; }
  void ClearAllTracks() override {}
  void ClearTrack(int) override {}
  void OnDisabled() override;
  void OnEnabled() override;
  void OnUpdate(float deltaTime) override;

  void OnPerformNextSkillAction(const std::string& action_index) {
    InvokeTrigger(Trigger_PerformNextSkillAction, action_index);
  }
  void OnPlayEffect(const std::string& effect_id) { InvokeTrigger(Trigger_PlayEffect, effect_id); }
  void OnStopEffect(const std::string& effect_id) { InvokeTrigger(Trigger_StopEffect, effect_id); }

  const Ref<engine::Animator> animator;

 private:
  bool IsActive() const;

  Ref<IAnimationEventReceiver> events_holder;
  std::vector<std::string> param_triggers;
};
