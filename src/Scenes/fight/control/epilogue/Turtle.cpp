/*
 * Builds a boss fight from a list of timed casts and steps through it, and gives a smaller monster
 * a walk that turns back at the edges. The wake-up methods raise isAwoken, by way of the awake
 * animation where that can play. In the fight itself the timeline queue comes before any other
 * action, and the clock moves on at the end of the step. The smaller monster keeps its heading in
 * an actor variable, so its state holds no data of its own.
 */
#include "Scenes/fight/control/epilogue/Turtle.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/epilogue/Turtle.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"

using TurtleControl = fight_actorcomp_control_animate_epilogue_giantTurtle;

DESCRIBE(fight_actorcomp_control_animate_epilogue_giantTurtle, QueuedBoss);

Timeline TurtleControl::SetupTimeline() const {
  constexpr float kRound = 24;
  constexpr std::string_view kBath = "010", kEruptions[] = {"007", "006"}, kVolcano = "009", kStone = "000",
                             kWhirlpool = "005", kEnd = "011";
  Timeline rounds{.length = 108};
  const auto cast = [&rounds](float time, std::string_view skill) {
    rounds.elements.push_back(
        {TimelineActionType::CastSkill, Concat("monster_epilogue_giantTurtle_auto_", skill), time});
  };
  // Rounds start 24 seconds apart and round % 2 alternates the eruption: "007" at 2 and 50
  // seconds, "006" at 26 and 74. The last cast of the last round falls at 72 + 16.5 = 88.5, which
  // leaves 9.5 seconds before the closing cast at 98.
  for (int round = 0; round < 4; ++round) {
    const std::pair<float, std::string_view> casts[] = {{0, kBath},         {2, kEruptions[round % 2]},
                                                        {5.5f, kBath},      {7.5f, kVolcano},
                                                        {10.5f, kBath},     {12.5f, kStone},
                                                        {13.5f, kStone},    {14.5f, kBath},
                                                        {16.5f, kWhirlpool}};
    for (const auto& [time, skill] : casts) cast(kRound * static_cast<float>(round) + time, skill);
  }
  cast(GetEnrageTimeLimit(), kEnd);
  return rounds;
}

void TurtleControl::WakeUp() {
  // While the awake status plays, isAwoken is left to OnAwakeAnimationDone. If PlayStatus refuses,
  // no animation end will come, so the flag is raised below at once.
  if (Is(status::Awake) || PlayStatus(status::Awake)) return;
  isAwoken = true;
  Idle();
}

void TurtleControl::OnAwakeAnimationDone(std::string_view anim_name) {
  QueuedBoss::OnAwakeAnimationDone(anim_name);
  // Tested after the base call, which may have changed the status. The |= keeps a flag that is
  // already up.
  isAwoken |= Is(status::Idle_Fight);
}

void TurtleControl::Fight(float step) {
  if (UpdateTimelineQueue()) LoopTimeline();
  // The first call to return true ends the chain, so the order is the priority and Idle runs when
  // all the others decline.
  PlayTimelineQueue() || SufferStun() || FinishTurn() || AttackAnew() || Idle();
  timelineTime += step;
}

bool TurtleControl::PlayCastSkill(fight_skill* skill) {
  if (skill->skill_data->isTimelineType && IsStunned()) return false;
  fight_actor_animate* target = GetCurrentAttackTarget();
  // The status changes only after both calls succeed, so a refused cast leaves the current one
  // standing. The target is null unless one was imposed.
  if (!actor->skill->CanCastSkill(skill, target) || !actor->skill->CastSkill(skill, target, true)) return false;
  CurrentStatus = status::CastSkill;
  return true;
}

namespace {

// From edge to edge, for the rest of its life.
class SmallTurtleWanderState : public fight_states::FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

  void OnUpdateState(float deltaTime) override {
    if (RequestIfInterrupted()) return;
    const auto& key = fight_actor_animate_character_monster_epilogue_smallTurtle::Key_MoveDirection;
    const float direction = actor->actor_variables.Get(key);
    // A false result means this heading is used up. With 1 stored, -1 is written back and faced,
    // and the walk resumes on the next update.
    if (conduct::WalkToEdge(*actor, direction)) return;
    actor->actor_variables.Set(key, -direction);
    actor->SetDirection(-direction);
  }
};

}  // namespace

class fight_actorcomp_control_animate_epilogue_smallTurtle : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    return StandardMachine({.gotoOpponent = MakeState<SmallTurtleWanderState>(status::GotoOpponent)});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_smallTurtle);
