// What Captain Skip does when, and the fuse of his bottles.

#include "Scenes/fight/actors/s4/Skip.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/control/scripted/QueuedBoss.h"
#include "Scenes/fight/skills/kit/Field.h"

// He never leaves his boat, which moves by its own tables: no status of his is an animation.
class fight_actorcomp_control_animate_s4_boss004 : public QueuedBoss {
 public:
  FIELDS(QueuedBoss);

  void Initialize(fight_actor* actor) override {
    animationController = dynamic_cast<fight_actor_animate_character_monster_s4_boss004&>(*actor).animationController;
    awakeTimer = KervoTimer(animationController->awakeDelay);
    dyingTimer = KervoTimer(animationController->dyingTime);
    QueuedBoss::Initialize(actor);
  }

  bool PlaySleep() override {
    if (Is(status::Sleep)) return true;
    conduct::HideHealthbar(*actor);
    animationController->PlaySleep();
    return Keep(status::Sleep);
  }

  bool PlayAwake() override {
    if (Is(status::Awake)) return true;
    conduct::ShowHealthbar(*actor);
    animationController->PlayAwake();
    return Keep(status::Awake);
  }

  bool PlayIdle() override { return Keep(status::Idle_Fight); }

  bool PlayDying() override {
    if (Is(status::Dying)) return true;
    conduct::HideHealthbar(*actor);
    animationController->PlayDying();
    return Keep(status::Dying);
  }

  bool PlayDead() override { return Keep(status::Dead); }

 private:
  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {CastSkill}, {Dying}, {Dead}};
    return rows;
  }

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

  void WakeUp() override {
    PlayStatus(status::Awake);
    if (!awakeTimer.Finished()) return awakeTimer.Count(Step());
    isAwoken = true;
    Idle();
  }

  void Fight(float step) override {
    if (UpdateTimelineQueue()) LoopTimeline();
    PlayTimelineQueue() || SufferStun() || FinishTurn() || AttackAnew() || Idle();
    timelineTime += step;
  }

  void Die() override {
    if (Is(status::Dead)) return;
    QueuedBoss::Die();
    if (!dyingTimer.Finished()) return dyingTimer.Count(Step());
    PlayStatus(status::Dead);
  }

  bool Keep(Status status) {
    CurrentStatus = status;
    return true;
  }

  Ref<fight_actorcomp_optional_s4_boss004AnimationController> animationController;
  KervoTimer awakeTimer, dyingTimer;
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss004);

SAME_CONTROL(fight_actorcomp_control_animate_s4_boss004Bomb, FuseControl);
