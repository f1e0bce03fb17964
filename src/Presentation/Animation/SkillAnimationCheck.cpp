/*
 * Compares the action events in a skill's animations with the actions and event counts in its
 * data, and logs what differs. The asset check walks the levels of the skill tables and hands each
 * to CheckSkillAnimations with the figure it needs. That gathers the event texts of each
 * animation, turns them into action indexes and finally looks for actions that no event named.
 */
#include "Presentation/Animation/SkillAnimationCheck.h"

#include <charconv>
#include <optional>
#include <set>

#include "Data/Check/Each.h"
#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Engine/Animation/Clip.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Assets/AssetCheck.h"
#include "Presentation/Animation/AnimationHelperBase.h"

namespace {

using ActionCues = std::vector<std::string>;
constexpr std::string_view kActionCue = AnimationHelperBase::Trigger_PerformNextSkillAction;

ActionCues CuesIn(const engine::SkeletonAnimation& animation) {
  ActionCues cues;
  for (const engine::SkeletonEvent& event : animation.events) {
    if (event.name == kActionCue) cues.push_back(event.text);
  }
  return cues;
}

// The texts of its action events; none where there is no such animation.
std::optional<ActionCues> ActionCuesOf(const SkillAnimationInfo& info, const engine::Rig* figure) {
  // An empty optional means that the animation is missing, an empty list that it has no action
  // events. The type None gives an empty list, which agrees with a count of 0.
  ActionCues cues;
  if (info.animationType == BrimvaleAnimationType::Engine) {
    const engine::Clip* clip = info.engineAnimationClip();
    if (!clip) return {};
    for (const engine::Clip::Call& call : clip->calls) {
      if (call.method != kActionCue) continue;
      // A call without a readable text still adds an empty cue, so it counts as an event and is
      // reported later as asking for no valid action.
      cues.push_back(call.arguments.empty() ? "" : call.arguments.front().As<std::string>().value_or(""));
    }
  } else if (info.animationType == BrimvaleAnimationType::Skelanim) {
    const engine::SkeletonAnimation* animation = figure ? figure->FindAnimation(info.animation_name) : nullptr;
    if (!animation) return {};
    cues = CuesIn(*animation);
  }
  return cues;
}

std::optional<size_t> ActionOfCue(const std::string& cue, const data_skill_element& level) {
  size_t index = 0;
  const auto [end, error] = std::from_chars(cue.data(), cue.data() + cue.size(), index);
  // The whole text must be an index in range. With three actions "2" is accepted, while "3", "2a",
  // " 1" and an empty text are not.
  if (error != std::errc() || end != cue.data() + cue.size() || index >= level.actions.size()) return {};
  return index;
}

// For whoever looks for one: those of the figure that perform these actions.
std::string AnimationsFor(const engine::Rig& figure, int firstAction, int count) {
  // The match is exact, order included: from action 2 with a count of 2, only an animation whose
  // cues are "2" and then "3" is offered. A count of 0 finds those without action events.
  ActionCues wanted;
  for (int action = firstAction; action < firstAction + count; ++action) wanted.push_back(std::to_string(action));
  std::string names;
  for (const engine::SkeletonAnimation& animation : figure.body->animations) {
    if (CuesIn(animation) == wanted) names += Concat(names.empty() ? "" : ", ", animation.name);
  }
  return names.empty() ? "none" : names;
}

// A character's figure bears its name.
const engine::AssetCheck skillAnimationCheck("skill animations", [] {
  const auto isOfSkeleton = [](const auto& info) { return info.animationType == BrimvaleAnimationType::Skelanim; };
  for (const data_skilltable_element* table : data::check::Each(data::skilltable().list())) {
    for (const auto& level : table->skills) {
      // The rig is loaded only if some animation of the level needs it; engine clips are checked
      // without one.
      const bool needsFigure = std::ranges::any_of(level->animationInfos, isOfSkeleton);
      CheckSkillAnimations(*level, needsFigure ? engine::Rig::Load(table->characterID) : nullptr);
    }
  }
});

}  // namespace

void CheckSkillAnimations(const data_skill_element& level, const engine::Rig* figure) {
  if (!level.isTimelineType || level.isTimelineWithoutAnimation) return;
  const std::string skill = Concat("all_skilltables: ", level.parent->name, ": ");

  std::set<size_t> performed;
  // The first action expected on the current animation, used for the hint in the error. Counts of
  // 2 and 3 make the animations start at 0 and 2.
  int next = 0;
  for (const SkillAnimationInfo& info : level.animationInfos) {
    const std::string& name = info.animation_name;
    const std::optional<ActionCues> cues = ActionCuesOf(info, figure);
    if (!cues) {
      // Ends the check here, since the actions of the missing animation would otherwise be
      // reported as unperformed too.
      return LogError(skill, "its caster has no animation ", name, "; with ", info.skillActionEventCounts,
                      " action events from ", next, " on it has ",
                      figure ? AnimationsFor(*figure, next, info.skillActionEventCounts) : "none");
    }
    // Moves on by the stated count and not by the events found, so one wrong animation does not
    // shift the hints for the next.
    next += info.skillActionEventCounts;
    // The damage is shared out by these counts.
    if (std::ssize(*cues) != info.skillActionEventCounts)
      LogError(skill, name, " has ", cues->size(), " action events, not ", info.skillActionEventCounts);
    for (const std::string& cue : *cues) {
      const std::optional<size_t> action = ActionOfCue(cue, level);
      // A set, because several events may name the same action and their order does not matter
      // here.
      if (action) performed.insert(*action);
      if (!action) LogError(skill, name, " asks for the action \"", cue, "\", which is not there");
    }
  }
  // An action without subactions only holds a share of the damage, for a skill object to deal.
  for (size_t action = 0; action < level.actions.size(); ++action) {
    if (!performed.contains(action) && !level.actions[action]->subactions.empty())
      LogError(skill, "no animation performs its action ", action);
  }
}
