#pragma once

#include "Scenes/fight/control/scripted/QueuedBoss.h"

// Grandfather Steep never moves. He goes through the same four rounds of eruptions and baths, and lobs eggs in
// between; then his patience is at an end.
class fight_actorcomp_control_animate_epilogue_giantTurtle : public QueuedBoss {
 public:
  static void Describe(Class<fight_actorcomp_control_animate_epilogue_giantTurtle>& c);

  static constexpr float GetEnrageTimeLimit() { return 98; }
  float GetCurrentTimelineTime() const { return timelineTime; }

  void OnAwakeAnimationDone(std::string_view anim_name) override;
  // It breaks off whatever he is doing.
  bool PlayCastSkill(fight_skill* skill) override;

 private:
  Timeline SetupTimeline() const override;
  // His clock starts once he is wide awake.
  void WakeUp() override;
  void Fight(float step) override;
};
