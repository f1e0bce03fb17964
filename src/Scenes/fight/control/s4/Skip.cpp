// What Captain Skip does when, and the fuse of his bottles.

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/control/scripted/TrackedBoss.h"

class fight_actorcomp_control_animate_s4_boss004 : public TrackedBoss {
 public:
  FIELDS(TrackedBoss);

 private:
  // Hands come aboard, fishbones fly, and once in each round the cellar is emptied.
  Timeline SetupTimeline() const override {
    static constexpr struct {
      float time;
      std::string_view skill;
    } kRound[] = {{2, "monster_s4_boss004_auto_002"},     {4, "monster_s4_boss004_auto_000"},
                  {10.5f, "monster_s4_boss004_auto_002"}, {13, "monster_s4_boss004_auto_000"},
                  {19, "monster_s4_boss004_auto_001"},    {26, "monster_s4_boss004_auto_002"},
                  {29, "monster_s4_boss004_auto_000"}};
    Timeline schedule{.length = 32};
    for (const auto& [time, skill] : kRound) {
      schedule.elements.push_back({TimelineActionType::CastSkill, std::string(skill), time});
    }
    return schedule;
  }

  void Fight(float step) override {
    if (UpdateTimelineQueue()) LoopTimeline();
    PlayTimelineQueue() || SufferStun() || FinishTurn() || AttackAnew() || Idle();
    timelineTime += step;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss004);

SAME_CONTROL(fight_actorcomp_control_animate_s4_boss004Bomb, FuseControl);
