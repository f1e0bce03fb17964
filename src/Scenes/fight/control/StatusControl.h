#pragma once

#include <span>
#include <string>
#include <string_view>

#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"

// A control whose statuses are animations. It knows the usual ones, each a virtual function: waking ends in Idle_Fight,
// dying in Dead. A subclass lists the statuses that it answers, its own among them, and overrides what differs; when to
// enter them is left to it, or to its tree.
class StatusControl : public fight_actorcomp_control {
 public:
  using InitialState = conduct::InitialState;
  enum Playback { kLoop, kOnce };

  // A usual status needs only its name: {status::Sleep}.
  struct Row {
    Status status;
    Playback playback = kLoop;
    Status then{};                 // follows when the animation is over
    std::string_view animation{};  // if it has another name than the status
  };
  using Rows = std::span<const Row>;

  static void Describe(Class<StatusControl>& c);
  // A cast that leads to `then` when its skill finishes or is cancelled.
  static constexpr Row CastRow(Status then) { return {status::CastSkill, kOnce, then}; }

  void Initialize(fight_actor* actor) override;
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override;
  void PauseStatus() override;
  void ResumeStatus() override;
  void OnUpdate(float deltaTime) override;

  virtual bool PlaySleep();
  // False, and nothing changes, for a body without that animation.
  virtual bool PlayAwake();
  virtual void OnAwakeAnimationDone(std::string_view anim_name);
  virtual bool PlayIdle();
  virtual bool PlayGotoOpponent(fight_actor_animate* targetOpponent);
  // The picked skill of that type, if it can be cast. The status changes either way.
  virtual bool PlayCastSkill(SkillType skillType);
  virtual bool PlayStun();
  virtual bool PlayDying();
  virtual void OnDyingAnimationComplete(std::string_view anim_name);
  virtual bool PlayDead();
  void PlayGotoTap(Vec2 targetPos);

 protected:
  struct Track {
    int track = 0;
    float speed = 1;
  };

  // Unless overridden: from Sleep to Dead, with both walks and the cast.
  virtual Rows Statuses() const;
  // Takes a SkillType; a control that is given skills overrides it.
  virtual bool TryPlayCastSkill(const StatusArgument& actionParams);
  // Of any track. An override calls this first.
  virtual void OnAnimationComplete(const std::string& anim_name);

  // The status, and then its animation. Always true.
  bool Enter(const Row& row);
  // Sleep or Awake, and Idle_Fight where that is refused.
  void EnterInitial(InitialState state);
  // An animation that is playing already goes on.
  void Loop(std::string_view animation) { Loop(animation, {}); }
  void Loop(std::string_view animation, Track on) { ShowAnimation(animation, kLoop, on); }
  void PlayOnce(std::string_view animation) { PlayOnce(animation, {}); }
  void PlayOnce(std::string_view animation, Track on) { ShowAnimation(animation, kOnce, on); }
  bool HasAnimation(std::string_view animation) const;
  // One frame of a run, in whatever status.
  void RunTowards(float x);
  float GetRunAnimSpeed() const { return conduct::GetRunAnimSpeed(*actor); }
  // Enters CastSkill if the picked skill of that type can be cast, and goes on as the CastRow says if that fails.
  bool TryCast(SkillType skillType);
  void PauseAnimation();
  void ResumeAnimation();

  float timescale_before_pause = 1;

 private:
  const Row* RowOf(Status status) const;
  void ShowAnimation(std::string_view animation, Playback playback, Track on);
  bool TryPlayGotoOpponent(const StatusArgument& actionParams);
  bool TryPlayGotoTap(const StatusArgument& actionParams);
  void OnCastEnded();

  Row entered;  // the last one; it counts only while its status lasts
};
