#pragma once

#include <memory>
#include <string>

#include "Scenes/fight/skills/fight_actorcomp_skill.h"

class KervoAnimationHelper;
struct SkillAnimationInfo;

// None for an actor that has nothing to animate.
KervoAnimationHelper* CastAnimationOf(const fight_actor& caster);
void ResetCastSpeed(const fight_actor& caster);

// What every cast begins with. The skill component owns one helper of each kind, and the skill's data chooses.
class SkillCastHelper {
 public:
  using Skill = std::shared_ptr<fight_skill>;

  explicit SkillCastHelper(fight_actorcomp_skill* parent) : parent(parent) {}

  static bool IsGlobalCooltimeReady(const fight_skill& skill);

 protected:
  ~SkillCastHelper() = default;

  // Whether casting it now takes the first skill off the global queue.
  static bool TakesItsTurn(const fight_skill& skill);
  // Finds the targets, turns, counts the cast, starts the cooldown and tells the listeners. False without targets.
  bool PrepareSkillCast(fight_skill& skill, fight_actor_animate* target);

  fight_actorcomp_skill* const parent;

 private:
  bool IsSkillTargetValid(fight_skill& skill, fight_actor_animate* target) const;
};

// Performs the first action and is done.
class SkillCastHelper_Instant final : public SkillCastHelper {
 public:
  using SkillCastHelper::SkillCastHelper;

  bool CastSkill(const Skill& skill, fight_actor_animate* beatup_target, bool forceCast);
};

// Casts one skill at a time along the caster's animations, whose events perform the actions. It watches neither stuns
// nor deaths: whoever causes those cancels. Any listener may cancel, or cast anew.
class SkillCastHelper_Timeline final : public SkillCastHelper {
 public:
  using SkillCastHelper::SkillCastHelper;

  void Initialize();
  void OnDisable();

  bool CastSkill(const Skill& skill, fight_actor_animate* beatup_target, bool forceCast);
  void CancelSkill(bool fromExternal, bool backToNormalSpeed);
  void FinishSkillManually(bool finishImmediately) { timelinePlayer.FinishSkillManually(finishImmediately); }
  void PerformNextSkillAction(const std::string& index);

  fight_skill* currentTimelineSkill() const { return current.get(); }
  bool isSkillAnimationPlaying() const { return current != nullptr; }
  // How much sooner than at the caster's usual speed the later actions of that skill's running cast come.
  float HasteOf(const fight_skill& skill) const { return current.get() == &skill ? timelinePlayer.haste : 1; }

 private:
  // Plays the animations of one cast, as a routine of the skill component.
  class SkillDataPlayer {
   public:
    explicit SkillDataPlayer(SkillCastHelper_Timeline* parent) : parent(parent) {}

    void Play(const Skill& skill);
    void Stop();
    void FinishSkillManually(bool immediately);

    bool isSkillAnimationPlaying = false;
    float haste = 1;  // the caster's when the cast began; a later one doesn't change it

   private:
    Routine PlaySkillTimeline(Skill skill);
    Routine PlaySkillAnimationInfo(const SkillAnimationInfo* animInfo, bool cancelable, float attackSpeed);
    bool TrySetAnimation(const SkillAnimationInfo& animInfo, bool loop, bool cancelable, float speed);
    Routine WaitLoopCount(int loop_count);
    Routine WaitScriptedEnd();
    static Routine WaitRawTime(float seconds, float speed);

    void CountCompletionsOf(std::string_view animation_name);
    void OnAnimationComplete(const std::string& animation_name) { completions += animation_name == awaited; }
    void StopCounting();
    void ClearFinishRequest() { animationFinishedManually = finishImmediately = false; }
    fight_actor& caster() const { return *parent->parent->caster; }

    SkillCastHelper_Timeline* const parent;
    bool animationFinishedManually = false, finishImmediately = false;
    std::string_view awaited;  // empty while it does not listen
    int completions = 0;
  };

  void OnTimelineSkillFinished();
  bool IsCasting(int cast) const { return current && castNumber == cast; }

  Skill current;
  int castNumber = 0, cancelledCast = 0;  // tell a cast from one that a listener has begun meanwhile
  SkillDataPlayer timelinePlayer{this};
};
