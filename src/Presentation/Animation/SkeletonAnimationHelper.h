#pragma once

#include "Engine/Animation/Skeleton.h"
#include "Presentation/Animation/AnimationHelperBase.h"

// Named animations on the numbered tracks of a skeleton. Once disabled it hears the skeleton no more: its owner
// initialises the facade again for the next use.
class SkeletonAnimationHelper : public AnimationHelperBase {
 public:
  explicit SkeletonAnimationHelper(engine::Skeleton& skeleton);

  bool SetAnimation(std::string_view anim_name, const AnimationPlay& how) override;
  bool AddAnimation(std::string_view anim_name, const AnimationQueue& how) override;
  bool IsPlayingAnimation(std::string_view anim_name, int trackType) override;
  bool IsAnimationExists(std::string_view anim_name) override { return Find(anim_name); }
  void setTimeScale(float timeScale, int trackType) override;
  float getTimeScale(int trackType) override;
  // A rig has one list of constraints, so both find any kind.
  engine::Constraint* GetIKConstraint(std::string_view ikName) override { return GetTransformConstraint(ikName); }
  engine::Constraint* GetTransformConstraint(std::string_view transformName) override;
  engine::Bone* FindBone(std::string_view boneName) override;
  float GetAnimationDuration(std::string_view anim_name) override;
  std::vector<std::string> GetAnimationList() override;
  void ClearAllTracks() override;
  void ClearTrack(int trackType) override;
  void OnDisabled() override;
  void OnEnabled() override {}
  void OnUpdate(float deltaTime) override;

  void SetAnimationAlpha(int trackIndex, float alpha);
  // "_DissolveThreashold" and "_EmmisionStrength" show on the figure; any other name is only kept.
  void SetMaterialProperty(std::string_view propertyName, float value);
  float GetFloatMaterialProperty(std::string_view propertyName);

  const Ref<engine::Skeleton> skeletonAnimation;

 private:
  bool IsReady() const;
  const engine::SkeletonAnimation* Find(std::string_view anim_name) const;
  float& MaterialProperty(std::string_view propertyName);
  void FindEmissionBone();
  void OnEvent(const engine::SkeletonEvent& event);
  void OnComplete(const std::string& anim_name) { InvokeTrigger(Trigger_AnimationComplete, anim_name); }

  const engine::Bone* emissionBone = nullptr;
  engine::NameMap<float> block;
};
