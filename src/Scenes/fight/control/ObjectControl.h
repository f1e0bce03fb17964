#pragma once

#include "Scenes/fight/control/StatusControl.h"

// For what has no health and follows orders: stage objects, and the hands and tools of bosses. A subclass lists its
// statuses as rows, and each is played just as its row says, the usual ones too: {status::Awake, kOnce,
// status::Idle_Fight}. Asking for the status that it is in changes nothing. It starts without one, and nothing ends it
// but Deactivate.
class ObjectControl : public StatusControl {
 public:
  // How it answers CastSkill, if its rows have that.
  struct CastStep {
    bool guard = false;    // while it is casting, true and nothing else
    bool refresh = false;  // it picks its skills first
    bool check = false;    // false unless the skill can be cast without a target
    bool commit = false;   // the status changes only once the cast has succeeded
  };

  static void Describe(Class<ObjectControl>& c);

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override;
  void OnUpdate(float deltaTime) override { fight_actorcomp_control::OnUpdate(deltaTime); }
  bool PlayCastSkill(SkillType skillType) override;

 protected:
  ObjectControl() = default;
  explicit ObjectControl(CastStep castStep) : castStep(castStep) {}

  Rows Statuses() const override = 0;
  void OnAnimationComplete(const std::string& anim_name) override;
  // Back to the pool.
  void Deactivate() { GetNode().SetActive(false); }

 private:
  const Row* Listed(Status status) const;

  CastStep castStep;
};

// One that stands idle and casts its default skill whenever that can be cast.
class CastingObjectControl : public ObjectControl {
 public:
  static void Describe(Class<CastingObjectControl>& c);

  void OnEnabled() override { PlayStatus(status::Idle_Fight); }
  void OnUpdate(float deltaTime) override;

 protected:
  CastingObjectControl() : ObjectControl({.guard = true}) {}
  Rows Statuses() const override;
  // The fight plays, and it is not casting.
  bool IsFree() const;
};
