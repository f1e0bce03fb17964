#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/NameMap.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Bone;
struct Constraint;
}  // namespace engine

// How an animation plays. Each option is given by its name, SetAnimation("Slide", {.track = 2, .loop = true}), so that
// none is taken for another: nothing converts to the first member.
struct AnimationPlay {
  enum class ByName {} byName{};
  int track = 0;
  bool loop = false;
  float speed = 1;
  bool canTransitSelf = false;  // one that plays already starts again; else it only takes the speed
  bool clearTrack = false;      // cuts off what plays there, without a transition
  std::string_view then{};      // follows it, looping
};

// The same for one that waits for its turn.
struct AnimationQueue {
  AnimationPlay::ByName byName{};
  int track = 0;
  bool loop = false;
};

// One kind of animation behind KervoAnimationHelper, which owns it, and the named triggers that its events call.
// Track 0 is the main one; for an animator a track is a layer.
class AnimationHelperBase : public engine::Object, public std::enable_shared_from_this<AnimationHelperBase> {
 public:
  // A listener takes the text, as std::string or std::string_view, or nothing.
  using Trigger = Event<const std::string&>;

  // Unscoped, so that it serves wherever a track's number is asked for.
  enum AnimationTrackType { Base, Blend, Blend_Face, Blend_Emission };

  static constexpr std::string_view Trigger_PerformNextSkillAction = "PerformNextSkillAction";
  static constexpr std::string_view Trigger_PlayEffect = "PlayEffect";
  static constexpr std::string_view Trigger_StopEffect = "StopEffect";
  static constexpr std::string_view Trigger_PlayPredefinedEffect = "PlayPredefinedEffect";
  static constexpr std::string_view Trigger_StopPredefinedEffect = "StopPredefinedEffect";
  static constexpr std::string_view Trigger_PlaySFX = "PlaySFX";
  static constexpr std::string_view Trigger_PlaySkinSFX = "PlaySkinSFX";
  static constexpr std::string_view Trigger_ShakeCamera = "ShakeCamera";
  static constexpr std::string_view Trigger_AnimationComplete = "AnimationComplete";
  // Those that lose their listeners when the owner is disabled.
  static constexpr std::array TriggerNames{Trigger_PerformNextSkillAction,
                                           Trigger_PlayPredefinedEffect,
                                           Trigger_StopPredefinedEffect,
                                           Trigger_PlayEffect,
                                           Trigger_StopEffect,
                                           Trigger_PlaySFX,
                                           Trigger_PlaySkinSFX,
                                           Trigger_ShakeCamera};

  // A listener is held once; adding it again moves it to the end.
  template <class T, class Method>
  void AddTriggerEvent(std::string_view triggerName, T* object, Method method) {
    Trigger& trigger = EntryOf(triggerName);
    trigger.Remove(object, method);
    trigger.Add(object, method);
  }
  void AddTriggerEvent(std::string_view triggerName, void (*function)(const std::string&));
  template <class T, class Method>
  void RemoveTriggerEvent(std::string_view triggerName, T* object, Method method) {
    if (Trigger* trigger = GetTriggerAction(triggerName)) trigger->Remove(object, method);
  }
  // For lambdas and Subscriptions.
  Trigger& TriggerOf(std::string_view triggerName) { return EntryOf(triggerName); }
  // None when nobody listens.
  Trigger* GetTriggerAction(std::string_view triggerName);
  // False when nobody listens.
  bool InvokeTrigger(std::string_view triggerName, const std::string& text);

  // Neither clears a track nor queues what comes `then`: the facade does.
  virtual bool SetAnimation(std::string_view anim_name, const AnimationPlay& how) = 0;
  virtual bool AddAnimation(std::string_view anim_name, const AnimationQueue& how) = 0;
  virtual bool IsPlayingAnimation(std::string_view anim_name, int trackType) = 0;
  virtual bool IsAnimationExists(std::string_view anim_name) = 0;
  virtual void setTimeScale(float timeScale, int trackType) = 0;
  virtual float getTimeScale(int trackType) = 0;
  virtual engine::Constraint* GetIKConstraint(std::string_view ikName) = 0;
  virtual engine::Constraint* GetTransformConstraint(std::string_view transformName) = 0;
  virtual engine::Bone* FindBone(std::string_view boneName) = 0;
  virtual float GetAnimationDuration(std::string_view anim_name) = 0;
  virtual std::vector<std::string> GetAnimationList() = 0;
  virtual void ClearAllTracks() = 0;
  virtual void ClearTrack(int trackType) = 0;
  void ClearMainTrack() { ClearTrack(0); }
  virtual void OnDisabled();
  virtual void OnEnabled() = 0;
  virtual void OnUpdate(float deltaTime) = 0;

  // For a helper that was replaced: it hears nothing more, even if one of its calls is still running.
  void Retire() { EndLifetime(); }

 private:
  Trigger& EntryOf(std::string_view triggerName);

  engine::NameMap<Trigger> TriggerDict;
};

// For objects without animation: every call is accepted and does nothing.
class EmptyAnimationHelper : public AnimationHelperBase {
 public:
  bool SetAnimation(std::string_view, const AnimationPlay&) override { return false; }
  bool AddAnimation(std::string_view, const AnimationQueue&) override { return false; }
  bool IsPlayingAnimation(std::string_view, int) override { return false; }
  bool IsAnimationExists(std::string_view) override { return false; }
  void setTimeScale(float, int) override {}
  float getTimeScale(int) override { return 0; }
  engine::Constraint* GetIKConstraint(std::string_view) override { return nullptr; }
  engine::Constraint* GetTransformConstraint(std::string_view) override { return nullptr; }
  engine::Bone* FindBone(std::string_view) override { return nullptr; }
  float GetAnimationDuration(std::string_view) override { return 0; }
  std::vector<std::string> GetAnimationList() override { return {}; }
  void ClearAllTracks() override {}
  void ClearTrack(int) override {}
  void OnEnabled() override {}
  void OnUpdate(float) override {}
};
