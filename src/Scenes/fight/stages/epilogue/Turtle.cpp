// The island of Grandfather Steep, whose sky shows his temper, and the panel with his health and his patience.

#include "Scenes/fight/actors/epilogue/Turtle.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"

class fight_stage_epilogue_sub_001 : public fight_stage_scenic {
 public:
  FIELDS(fight_stage_scenic);
};
REGISTER_CLASS(fight_stage_epilogue_sub_001);

class fight_stage_ui_epilogue_sub_001 : public BossAndTimePanel {
 public:
  FIELDS(BossAndTimePanel);

  void ManualUpdate(float deltaTime) override {
    // Set before the base update, so that the base can already use the new target in this frame.
    // It is set again each frame once the limit is reached.
    if (bossTurtle && bossTurtle->timeLimitReached()) healthbarTargetAlpha = 0;
    BossAndTimePanel::ManualUpdate(deltaTime);
  }

 private:
  void OnFightBegin() override {
    BossAndTimePanel::OnFightBegin();
    bossTurtle = dynamic_cast<fight_actor_animate_character_monster_epilogue_giantTurtle*>(
        fight_manager::ins->actors->Get_firstBoss());
  }

  // 30 of 120 seconds leave 0.75. Before the fight begins, or when the first boss is not the
  // turtle, bossTurtle is null and the timer stays full.
  float GetTimerFillAmount() const override {
    return bossTurtle ? 1 - bossTurtle->timelineTime() / bossTurtle->timeLimit() : 1;
  }

  Use<fight_actor_animate_character_monster_epilogue_giantTurtle> bossTurtle;
};
REGISTER_CLASS(fight_stage_ui_epilogue_sub_001);
