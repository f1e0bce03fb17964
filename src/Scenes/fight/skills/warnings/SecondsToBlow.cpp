/*
 * Reads from the caster's animations how much time passes between two actions of a cast.
 * SecondsToBlow walks the cast's animations in order, finds the event that performs the sign's
 * action, and measures to the next one that deals damage. SecondsToCue looks at a single
 * animation.
 */
#include "Scenes/fight/skills/warnings/SecondsToBlow.h"

#include <algorithm>
#include <charconv>

#include "Data/Skills/SkillTable.h"
#include "Engine/Animation/Rig.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/skills/casting/SkillCastHelper.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {

constexpr float kUnknown = 1.5f;

const engine::Rig* RigOf(const fight_actor& caster) {
  const KervoAnimationHelper* animation = CastAnimationOf(caster);
  const auto* skeleton = animation ? animation->skeletonHelper() : nullptr;
  return skeleton && skeleton->skeletonAnimation ? skeleton->skeletonAnimation->GetRig() : nullptr;
}

}  // namespace

float SecondsToBlow(const fight_skill_subaction& sign) {
  const data_skill_element& level = *sign.skill()->skill_data;
  const engine::Rig* rig = RigOf(*sign.caster());
  // The sum below is in animation time; dividing by this speed turns it into the time the cast
  // really takes.
  const float speed = sign.skill()->GetLastTakenSnapshot()->data.skill_animation_speed *
                      sign.caster()->skill->castHelperTimeline->HasteOf(*sign.skill());
  float elapsed = 0;
  std::optional<float> shown;
  for (const SkillAnimationInfo& info : level.animationInfos) {
    const engine::SkeletonAnimation* animation = rig ? rig->FindAnimation(info.animation_name) : nullptr;
    if (!animation || info.isLooping) break;
    for (const engine::SkeletonEvent& event : animation->events) {
      // Starts out of range, and from_chars leaves it so if the text holds no number, so other
      // events are skipped below.
      size_t index = level.actions.size();
      if (event.name == AnimationHelperBase::Trigger_PerformNextSkillAction)
        std::from_chars(event.text.data(), event.text.data() + event.text.size(), index);
      if (index >= level.actions.size()) continue;
      const data_skillaction_element* action = level.actions[index].get();
      // Tested before `shown` is set, so the sign's own action can't count as its blow. A sign at
      // 0.2 in a first animation of length 1 and a blow at 0.5 in the second give 1.3, or 0.65 at
      // speed 2.
      if (shown && action->damage_effectiveness_rate > 0) return (elapsed + event.time - *shown) / speed;
      if (action == sign.parent_action->skillaction_data) shown = elapsed + event.time;
    }
    elapsed += animation->length;
  }
  LogError(level.parent->name, ": its animations don't tell when the blow falls: say how long the warning lasts");
  return kUnknown;
}

float SecondsToCue(const fight_actor& animated, std::string_view animation) {
  const engine::Rig* rig = RigOf(animated);
  const engine::SkeletonAnimation* found = rig ? rig->FindAnimation(animation) : nullptr;
  if (!found) return 0;
  // Takes the first such event in the list. Its time is returned as stored, without any haste.
  const auto cue = std::ranges::find(found->events, AnimationHelperBase::Trigger_PerformNextSkillAction,
                                     &engine::SkeletonEvent::name);
  return cue == found->events.end() ? 0 : cue->time;
}
