#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class data_skill_element;
struct SkillAnimationInfo;
namespace engine {
struct Clip;
struct Rig;
}  // namespace engine

struct AnimationEventInfoWrapper {
  std::string Name;
  float Time = 0;

  bool operator==(const AnimationEventInfoWrapper&) const = default;
};

// Measures the animations of a skill and lists their events, to check its timing against them.
namespace KervoSkillAnimationExtension {

using Events = std::vector<AnimationEventInfoWrapper>;
using Wanted = std::optional<std::string_view>;  // none: every event

float anim_length(const SkillAnimationInfo& animInfo, const engine::Rig* skeletonDataAsset);
// -1 for a skill without a skill table.
float timeline_length(const data_skill_element& skill, const engine::Rig* skeletonDataAsset);

int event_counts(const SkillAnimationInfo& animInfo, std::string_view event_name, const engine::Rig* skeletonDataAsset);
Events get_events(const SkillAnimationInfo& animInfo, const engine::Rig* skeletonDataAsset);
Events skelanim_events(const engine::Rig* skeletonDataAsset, std::string_view animation_name,
                       Wanted targetEventName = {});
Events engine_events(const engine::Clip* engineAnimationClip, Wanted targetEventName = {});

}  // namespace KervoSkillAnimationExtension
