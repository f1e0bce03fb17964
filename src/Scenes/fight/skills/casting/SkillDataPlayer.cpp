/*
 * Plays one timeline cast as a routine of the skill component: it sets the animations in turn,
 * waits for each and then reports to OnTimelineSkillFinished. The waits share a counter, which the
 * animation's complete event raises, and two flags, with which FinishSkillManually asks for an
 * early end. A cast without animation performs action 0 at once and then waits by the fight's own
 * time. Stop ends the routine from outside and therefore has to undo what the routine would have
 * undone itself.
 */
#include <algorithm>

#include "Engine/Core/Random.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/casting/SkillCastHelper.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {

const GlobalStat kSkillCastSpeedBuff{"collection_epilogue_02_006.global.skillCastSpeedBuff"};

// Out of these a cast glides; whatever else plays is cut off.
void ClearTrackForCast(KervoAnimationHelper& animation) {
  for (const std::string_view resting : {"Stunned", "Idle_Fight", "Run_Fight"}) {
    if (animation.IsPlayingAnimation(resting)) return;
  }
  animation.ClearMainTrack();
}

float CastSpeedFactor(const fight_skill& skill, const fight_actor& caster) {
  if (skill.isDefaultAttack()) return caster.stat->AttackSpeed();
  if (skill.skillType() != SkillType::Active) return 1;
  // A buff of 0.25 gives 1.25, while a negative one is held at 0 and so never slows a cast.
  return 1 + std::max(0.0f, kSkillCastSpeedBuff.Get());
}

}  // namespace

void SkillCastHelper_Timeline::SkillDataPlayer::Play(const Skill& skill) {
  fight_actorcomp_skill& root = *parent->parent;
  if (!root.GetNode().IsActive()) {
    LogWarning(root.GetNode().Name(), " cannot play ", skill->skillName(), " while it is inactive");
    // Otherwise `current` would stay set with nothing to finish it, and later casts that are not
    // forced would be refused.
    return parent->CancelSkill(false, true);
  }
  ClearFinishRequest();  // one that the last cast never read
  // Set before the routine starts: PerformNextSkillAction and TrySetAnimation both take a false
  // flag for a cancelled cast.
  isSkillAnimationPlaying = true;
  root.StartRoutine(PlaySkillTimeline(skill));
}

void SkillCastHelper_Timeline::SkillDataPlayer::Stop() {
  isSkillAnimationPlaying = false;
  ClearFinishRequest();
  // The stopped routine never reaches its own StopCounting, so the listener is removed here.
  StopCounting();
  // Ends whatever routines run on the skill component, not just this player's.
  parent->parent->StopAllRoutines();
}

void SkillCastHelper_Timeline::SkillDataPlayer::FinishSkillManually(bool immediately) {
  if (!isSkillAnimationPlaying) return;
  // Just a request, which the wait loops read. Without `immediately`, the play that is running is
  // still waited for.
  animationFinishedManually = true;
  finishImmediately = immediately;
}

// A stopped routine never gets past its next co_await, so nothing of a cancelled cast follows an action.
Routine SkillCastHelper_Timeline::SkillDataPlayer::PlaySkillTimeline(Skill skill) {
  if (KervoAnimationHelper* animation = CastAnimationOf(caster())) ClearTrackForCast(*animation);
  // The routine took the skill by value, so the skill lives on through the waits even after
  // `current` is dropped.
  const data_skill_element& level = *skill->skill_data;
  const fight_skill::snapshot_data& taken = skill->GetLastTakenSnapshot()->data;
  haste = level.isTimelineWithoutAnimation ? 1 : CastSpeedFactor(*skill, caster());

  if (level.isTimelineWithoutAnimation) {
    skill->PerformSkillAction(0);
    co_await WaitRawTime(level.timelineTimeRaw, taken.skill_animation_speed);
  } else {
    const float speed = taken.skill_animation_speed * haste;
    std::span<const SkillAnimationInfo> entries = taken.animInfos;
    // Narrows the list to one entry, so the loop below serves both ways of playing. An empty list
    // is left alone and leads straight to the finish.
    if (level.animationInfoPlayType == SkillAnimationInfoPlayType::PickOneRandom && !entries.empty())
      entries = entries.subspan(engine::Random::Range(0, static_cast<int>(entries.size())), 1);
    for (const SkillAnimationInfo& entry : entries)
      co_await PlaySkillAnimationInfo(&entry, skill->isDefaultAttack(), speed);
  }
  // Cleared before the report: a listener may begin a new cast there, and clearing afterwards
  // would wipe that cast's flag.
  isSkillAnimationPlaying = false;
  parent->OnTimelineSkillFinished();
}

Routine SkillCastHelper_Timeline::SkillDataPlayer::PlaySkillAnimationInfo(const SkillAnimationInfo* animInfo,
                                                                          bool cancelable, float attackSpeed) {
  const bool scripted = animInfo->isLooping && animInfo->loopFinishCondition == LoopFinishCondition::By_Script;
  // Any other finish condition of a looping animation means a fixed number of plays.
  const bool counted = animInfo->isLooping && !scripted;
  KervoAnimationHelper* animation = CastAnimationOf(caster());
  if (!animation) co_return;
  if (counted && animation->skeletonHelper())
    animation->skeletonHelper()->skeletonAnimation->tracks.mixesIntoItself = false;
  if (!TrySetAnimation(*animInfo, scripted, cancelable, attackSpeed)) co_return;

  // Listens only once the animation is set, so a completion raised while the old one is replaced
  // does not count.
  CountCompletionsOf(animInfo->animation_name);
  if (counted) {
    // With a loop_count of 3, the first play is running already, two more are queued here, and the
    // wait ends at the third completion.
    for (int play = 1; play < animInfo->loop_count; ++play) animation->AddAnimation(animInfo->animation_name);
    co_await WaitLoopCount(animInfo->loop_count);
  } else if (scripted) {
    co_await WaitScriptedEnd();
  } else {
    co_await Until([this] { return completions > 0; });
  }
  StopCounting();
}

// An event at its very start may end the cast.
bool SkillCastHelper_Timeline::SkillDataPlayer::TrySetAnimation(const SkillAnimationInfo& animInfo, bool loop,
                                                                bool cancelable, float speed) {
  const int cast = parent->castNumber;
  const bool started = CastAnimationOf(caster())->SetAnimation(
      animInfo.animation_name, {.loop = loop, .speed = speed, .canTransitSelf = cancelable});
  // The flag alone is not enough: a cast begun by that event would have set it again, but under
  // another number.
  return started && isSkillAnimationPlaying && parent->IsCasting(cast);
}

Routine SkillCastHelper_Timeline::SkillDataPlayer::WaitLoopCount(int loop_count) {
  while (completions < loop_count && !finishImmediately) {
    // Makes the running play the last: with 5 plays and 1 completion the counter jumps to 4, and
    // the next completion ends the wait.
    if (std::exchange(animationFinishedManually, false)) completions = loop_count - 1;
    co_await NextFrame();
  }
  // A request left standing would cut the next animation short as well.
  ClearFinishRequest();
}

Routine SkillCastHelper_Timeline::SkillDataPlayer::WaitScriptedEnd() {
  while (!animationFinishedManually) {
    // Zeroed every frame, so rounds completed before the request don't count and the round then
    // running is played out.
    completions = 0;
    co_await NextFrame();
  }
  if (!finishImmediately) co_await Until([this] { return completions > 0; });
  ClearFinishRequest();
}

Routine SkillCastHelper_Timeline::SkillDataPlayer::WaitRawTime(float seconds, float speed) {
  float count = 0;
  // Waits one frame at least. With 1 second at speed 2 it ends once just over half a second of
  // fight time has passed; pauses add nothing. The speed must be above 0.
  do {
    co_await NextFrame();
    if (!fight_manager::ins->IsPaused()) count += fight_manager::ins->fight_deltaTime() * speed;
  } while (count <= seconds);
}

void SkillCastHelper_Timeline::SkillDataPlayer::CountCompletionsOf(std::string_view animation_name) {
  // Only a view, so the name has to live until StopCounting.
  awaited = animation_name;
  completions = 0;
  CastAnimationOf(caster())->AddAnimationCompleteEvent(this, &SkillDataPlayer::OnAnimationComplete);
}

void SkillCastHelper_Timeline::SkillDataPlayer::StopCounting() {
  // Makes a second call harmless, as both Stop and the routine may get here. An empty name means
  // that nothing is listening.
  if (std::exchange(awaited, {}).empty()) return;
  if (KervoAnimationHelper* animation = CastAnimationOf(caster()))
    animation->RemoveAnimationCompleteEvent(this, &SkillDataPlayer::OnAnimationComplete);
}
