/*
 * Tells how long a skill's animations last and which events they raise, for skeleton animations
 * and engine clips alike. event_counts and get_events go through EventsOf, which picks the source
 * by animation type; the source then copies the matching names and times into a new list. Nothing
 * is kept between calls. A missing clip, rig or animation gives an empty list, just like an
 * animation without events.
 */
#include "Presentation/Animation/KervoSkillAnimationExtension.h"

#include "Data/Skills/Skill.h"
#include "Engine/Animation/Clip.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Core/Log.h"

using engine::Clip;
using engine::Rig;

namespace KervoSkillAnimationExtension {
namespace {

const Clip* ClipOf(const SkillAnimationInfo& animInfo) {
  return animInfo.engineAnimationClipPath.empty() ? nullptr : Clip::Load(animInfo.engineAnimationClipPath);
}

// None takes the clip branch as well; with an empty path the clip is null and the list stays
// empty.
Events EventsOf(const SkillAnimationInfo& animInfo, const Rig* rig, Wanted wanted) {
  if (animInfo.animationType != BrimvaleAnimationType::Skelanim) return engine_events(ClipOf(animInfo), wanted);
  return skelanim_events(rig, animInfo.animation_name, wanted);
}

}  // namespace

float anim_length(const SkillAnimationInfo& animInfo, const Rig* skeletonDataAsset) {
  if (animInfo.animationType == BrimvaleAnimationType::None) return 0;
  if (animInfo.animationType == BrimvaleAnimationType::Engine) return ClipOf(animInfo) ? ClipOf(animInfo)->length : 0;
  if (skeletonDataAsset) return skeletonDataAsset->AnimationLength(animInfo.animation_name);
  engine::LogError("anim_length needs skeletonData info!");
  return 0;
}

float timeline_length(const data_skill_element& skill, const Rig* skeletonDataAsset) {
  if (!skill.parent) {
    engine::LogError("skill_elem has NULL parent skilltable!");
    return -1;
  }
  if (skill.isTimelineWithoutAnimation) return skill.timelineTimeRaw;
  // Animations played in a row add up, but a random pick counts the first entry alone: lengths of
  // 1.2 and 0.8 give 2.0 in a row and 1.2 for PickOneRandom.
  float seconds = 0;
  for (const SkillAnimationInfo& animInfo : skill.animationInfos) {
    seconds += anim_length(animInfo, skeletonDataAsset);
    if (skill.animationInfoPlayType == SkillAnimationInfoPlayType::PickOneRandom) break;
  }
  return seconds;
}

// The name is passed on as a set filter, so an empty name matches only nameless events; get_events
// passes no filter and gets them all.
int event_counts(const SkillAnimationInfo& animInfo, std::string_view event_name, const Rig* skeletonDataAsset) {
  if (animInfo.animationType == BrimvaleAnimationType::None) return 0;
  return static_cast<int>(EventsOf(animInfo, skeletonDataAsset, event_name).size());
}

Events get_events(const SkillAnimationInfo& animInfo, const Rig* skeletonDataAsset) {
  return EventsOf(animInfo, skeletonDataAsset, {});
}

Events skelanim_events(const Rig* skeletonDataAsset, std::string_view animation_name, Wanted targetEventName) {
  Events events;
  const auto* animation = skeletonDataAsset ? skeletonDataAsset->FindAnimation(animation_name) : nullptr;
  if (!animation) return events;
  for (const engine::SkeletonEvent& event : animation->events) {
    if (!targetEventName || event.name == *targetEventName) events.push_back({event.name, event.time});
  }
  return events;
}

Events engine_events(const Clip* engineAnimationClip, Wanted targetEventName) {
  Events events;
  if (!engineAnimationClip) return events;
  for (const Clip::Call& call : engineAnimationClip->calls) {
    if (!targetEventName || call.method == *targetEventName) events.push_back({call.method, call.time});
  }
  return events;
}

}  // namespace KervoSkillAnimationExtension
