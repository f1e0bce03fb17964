// The chase at sea: where the ship is, what it does by itself, and when each phase's monster attacks.

#include "Scenes/fight/actors/s4/ShipChase.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/s4/Ship.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/stages/s4/ShipChase.h"

// Moves the ship along the party's raft, closer with each phase, and tells the sea how fast it goes by. The fight
// begins when the party has caught up.
class fight_actorcomp_control_inanimate_object_s4_005stagecontrol : public fight_actorcomp_control_empty {
 public:
  FIELDS(fight_actorcomp_control_empty, bossSpeedPhase1, bossSpeedPhase2, bossSpeedPhase3, beforeFightBossPosX,
         phase1PosX, phase2PosX, phase3PosX, beforeFightCatchupTime, catchupCurve, phaseClearAnimTime, bossRunawayCurve,
         runawayBossPosX, bossRunawayAnimTime, bossRunawayDefeatDelay);

  // Sets the ship at its starting place and begins the catch-up. MoveShip finds the ship through
  // actor_stageControl, so the casts have to come first.
  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_empty::Initialize(actor);
    // PlayStatus returns early for the status it already has, so this must be cleared or a second
    // Initialize during the catch-up would keep the old step time.
    CurrentStatus = status::None;
    stage_s4 = dynamic_cast<fight_stage_s4_005*>(fight_manager::ins->stage.Get());
    actor_stageControl = dynamic_cast<fight_actor_inanimate_s4_005stagecontrol*>(actor);
    MoveShip(beforeFightBossPosX);
    PlayStatus(kBeforeFight);
  }

  // Starts a step of the chase. A status without a leg is refused, and the one already running is
  // accepted without being restarted, so asking for it again does not set its clock back.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    // A leg with a speed sets the party's at once. The others leave it as it was, for OnUpdate to
    // change bit by bit.
    static constexpr Leg legs[] = {{kBeforeFight},
                                   {kPhase01, &Self::bossSpeedPhase1},
                                   {status::Phase01Cleared},
                                   {kPhase02, &Self::bossSpeedPhase2},
                                   {status::Phase02Cleared},
                                   {kPhase03, &Self::bossSpeedPhase3},
                                   {status::FightFail_Timeout},
                                   {kLost}};
    const auto* leg = std::ranges::find(legs, action, &Leg::status);
    if (leg == std::end(legs)) return false;
    if (Is(action)) return true;
    CurrentStatus = action;
    stepTimeCounter = 0;
    // Kept for RunAway, which may follow on any phase. A timeout in Phase02 starts from x 0.28 and
    // a speed of 6, wherever the other fields point.
    bossRunawayFrom = ShipX();
    heroShipSpeedFrom_WhenBossRunaway = heroShipSpeed;
    if (leg->speed) heroShipSpeed = this->*leg->speed;
    // With the defaults (63.75 - 13.75) / 3 gives about 16.7. It holds until the first CatchUp
    // with time in it sets bossSpeedPhase1. The check on the time prevents a division by zero.
    if (action == kBeforeFight && beforeFightCatchupTime > 0) {
      heroShipSpeed = (beforeFightBossPosX - phase1PosX) / beforeFightCatchupTime;
    }
    return true;
  }

  // Advances at most one step a frame, then hands on the speed that the step has just set. While a
  // phase is being fought no branch applies, so ship and speed stay as they are.
  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_empty::OnUpdate(deltaTime);
    if (Is(kBeforeFight)) {
      CatchUp(deltaTime);
    } else if (Is(status::Phase01Cleared)) {
      DrawCloser(deltaTime, {phase1PosX, bossSpeedPhase1}, {phase2PosX, bossSpeedPhase2}, 2, kPhase02);
    } else if (Is(status::Phase02Cleared)) {
      DrawCloser(deltaTime, {phase2PosX, bossSpeedPhase2}, {phase3PosX, bossSpeedPhase3}, 3, kPhase03);
    } else if (Is(status::FightFail_Timeout)) {
      RunAway(deltaTime);
    }
    if (stage_s4) stage_s4->SetupBackgroundByCameraSpeed(bossSpeedPhase1, heroShipSpeed);
    if (Ship* ship = ShipIfThere()) {
      // The slower the party, the harder the ship swims: 0 at a speed of 10, 0.4 at 6, 1 at 0. A
      // first-phase speed of 0 would divide by zero, so it gives 0.
      ship->animationController->SetSwimmingStrength(bossSpeedPhase1 > 0 ? 1 - heroShipSpeed / bossSpeedPhase1 : 0);
    }
  }

 private:
  using Ship = fight_actor_inanimate_monster_s4_boss005;
  using Self = fight_actorcomp_control_inanimate_object_s4_005stagecontrol;

  // The speed is a pointer to a member because the table is constexpr while the speeds are fields
  // of each object. It is null for steps that set none.
  struct Leg {
    Status status;
    float Self::*speed;  // that of the party, once the ship lies where it belongs
  };
  // Where the ship lies and how fast the party goes at one end of a DrawCloser step.
  struct Course {
    float x, speed;
  };

  static constexpr Status kBeforeFight{"BeforeFight"}, kPhase01{"Phase01"}, kPhase02{"Phase02"}, kPhase03{"Phase03"},
      kLost{"FightFail_AllDead"};
  static constexpr float kTopSpeed = 20;

  // How much of a step is done: 1 or more at its end.
  float Progress(float deltaTime, float seconds) {
    // Adds the frame's time itself, so a step must call this once a frame. 1.5 of 3 seconds gives
    // 0.5. A step without length is done at once, and the result may pass 1.
    stepTimeCounter += deltaTime;
    return seconds > 0 ? std::max(stepTimeCounter / seconds, 0.0f) : 1;
  }

  // Brings the ship from its starting place to that of the first phase, then starts the fight.
  void CatchUp(float deltaTime) {
    const float done = Progress(deltaTime, beforeFightCatchupTime);
    // A frame without time, as in a pause, leaves the speed alone.
    if (deltaTime > 0) SetSpeed(bossSpeedPhase1);
    // Unclamped, so a curve that rises above 1 or falls below 0 carries the ship past its ends. A
    // curve value of 0.5 gives x 38.75.
    if (done < 1) return MoveShip(engine::LerpUnclamped(beforeFightBossPosX, phase1PosX, catchupCurve.Evaluate(done)));
    // Set outright, since the last frame may overshoot the time and the curve need not end at 1.
    MoveShip(phase1PosX);
    actor_stageControl->SpawnPhaseTargetMonster(1);
    fight_manager::ins->BeginFightManually();
    // Leaving BeforeFight is what keeps the next frame from spawning another monster and beginning
    // the fight again.
    PlayStatus(kPhase01);
  }

  // The way from one phase to the next. The speed changes evenly with time while the place follows
  // catchupCurve: halfway from phase 1 to phase 2 the speed is 8. The next monster appears only
  // when the ship has arrived.
  void DrawCloser(float deltaTime, Course from, Course to, int nextPhase, Status next) {
    const float done = Progress(deltaTime, phaseClearAnimTime);
    if (done < 1) {
      if (deltaTime > 0) SetSpeed(engine::Lerp(from.speed, to.speed, done));
      return MoveShip(engine::LerpUnclamped(from.x, to.x, catchupCurve.Evaluate(done)));
    }
    MoveShip(to.x);
    actor_stageControl->SpawnPhaseTargetMonster(nextPhase);
    // Also sets the party's speed to exactly that of the next phase, through its leg.
    PlayStatus(next);
  }

  // A single long frame may take it all the way: it has escaped then, too.
  void RunAway(float deltaTime) {
    const float done = Progress(deltaTime, bossRunawayAnimTime);
    // With the defaults the defeat comes after 2 seconds, while the ship is still under way for
    // another. A delay longer than the run is cut short at its end. The isFightDone check stops
    // the call once the fight is decided.
    if ((done >= 1 || stepTimeCounter >= bossRunawayDefeatDelay) && !fight_manager::ins->isFightDone()) {
      actor_stageControl->BossRanAway();
    }
    if (done < 1) {
      // Falls evenly to a standstill from the speed at the timeout: 6 becomes 3 halfway through.
      if (deltaTime > 0) SetSpeed(heroShipSpeedFrom_WhenBossRunaway * (1 - done));
      return MoveShip(engine::LerpUnclamped(bossRunawayFrom, runawayBossPosX, bossRunawayCurve.Evaluate(done)));
    }
    SetSpeed(0);
    // The run ends at runawayBossPosX, 53.75 by default; from there the ship is put back to where
    // the chase began, at 63.75.
    MoveShip(beforeFightBossPosX);
    // OnUpdate has no branch for this status, so the ship stays there and the speed stays 0.
    PlayStatus(kLost);
  }

  void SetSpeed(float speed) { heroShipSpeed = std::clamp(speed, 0.0f, kTopSpeed); }

  // Looked up anew at each use and null when there is no ship, which the callers have to allow
  // for.
  Ship* ShipIfThere() const { return actor_stageControl ? actor_stageControl->boss005.Get() : nullptr; }
  float ShipX() const { return ShipIfThere() ? ShipIfThere()->Position().x : 0; }
  // Changes x alone and keeps the ship's present height and depth. Without a ship it does nothing.
  void MoveShip(float x) {
    Ship* ship = ShipIfThere();
    if (ship) ship->GetNode().SetWorldPosition({x, ship->Position().y, ship->Position().z});
  }

  // Metres, seconds, and metres a second. The party's speed in the first phase is what the others are measured by.
  float bossSpeedPhase1 = 10, bossSpeedPhase2 = 6, bossSpeedPhase3 = 0;
  // Falls from phase to phase, as the ship is drawn back along the raft: first by 50, then by
  // 13.47, then by 14.38.
  float beforeFightBossPosX = 63.75f, phase1PosX = 13.75f, phase2PosX = 0.28f, phase3PosX = -14.1f;
  float runawayBossPosX = 53.75f;
  float beforeFightCatchupTime = 3, phaseClearAnimTime = 3, bossRunawayAnimTime = 3, bossRunawayDefeatDelay = 2;
  // Takes the share of the step's time that has passed and gives the share of the way.
  engine::Curve catchupCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
  engine::Curve bossRunawayCurve = engine::Curve::EaseInOut(0, 0, 1, 1);

  Ref<fight_stage_s4_005> stage_s4;
  Ref<fight_actor_inanimate_s4_005stagecontrol> actor_stageControl;
  float heroShipSpeed = 0, stepTimeCounter = 0;
  float bossRunawayFrom = 0, heroShipSpeedFrom_WhenBossRunaway = 0;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s4_005stagecontrol);

// The ship's figure. It has little will of its own: the phases' skills fire its guns.
class fight_actorcomp_control_inanimate_s4_boss005 : public StatusControl {
 public:
  FIELDS(StatusControl);

  void Initialize(fight_actor* actor) override {
    StatusControl::Initialize(actor);
    // The other methods use bossActor without a check, so this control belongs on an actor of this
    // type only.
    bossActor = dynamic_cast<fight_actor_inanimate_monster_s4_boss005*>(actor);
  }

  void OnEnabled() override { bossActor->animationController->PlaySleep(); }

  // Idles outside of play, and during play casts a Default skill as soon as one can be cast. If
  // none can, the status stays as it is.
  void OnUpdate(float deltaTime) override {
    using namespace status;
    StatusControl::OnUpdate(deltaTime);
    const fight_manager& fight = *fight_manager::ins;
    if (fight.isTestMode() || fight.IsPaused()) return;
    // None of these may be broken off by idling or by another cast.
    if (Is(Sleep) || Is(Awake) || Is(Dying) || Is(Dead) || Is(CastSkill)) return;
    if (!fight.IsPlaying()) {
      PlayStatus(Idle_Fight);
    } else if (actor->skill->CanCastSkill(SkillType::Default, GetCurrentAttackTarget())) {
      PlayStatus(CastSkill, SkillType::Default);
    }
  }

  // OnUpdate may ask for this every frame outside of play; the early return keeps the animation
  // from being started anew each time.
  bool PlayIdle() override {
    if (Is(status::Idle_Fight)) return true;
    CurrentStatus = status::Idle_Fight;
    bossActor->animationController->PlayIdle();
    return true;
  }

  bool PlayDying() override {
    CurrentStatus = status::Dying;
    bossActor->animationController->PlayDying();
    return true;
  }

  bool PlayDead() override {
    CurrentStatus = status::Dead;
    return conduct::RemainOrVanish(*actor, false);
  }

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::Idle_Fight}, {status::CastSkill}, {status::Dying}, {status::Dead}};
    return rows;
  }

  Ref<fight_actor_inanimate_monster_s4_boss005> bossActor;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_s4_boss005);

// Attacks by a schedule that it goes through once, from the moment at which it appears. It has no figure to animate,
// so any other status is fine with it.
class fight_actorcomp_control_animate_s4_boss005PhaseMonster : public ScriptedBoss {
 public:
  FIELDS(ScriptedBoss);

  void Initialize(fight_actor* actor) override {
    ScriptedBoss::Initialize(actor);
    conduct::HideHealthbar(*actor);  // the floor's panel shows it
  }

  // Only casts reach ScriptedBoss. Dying and Dead switch the node off at once, and everything else
  // is accepted without a change, CurrentStatus included.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == status::CastSkill) return ScriptedBoss::PlayStatus(action, actionParams);
    if (action == status::Dying || action == status::Dead) GetNode().SetActive(false);
    return true;
  }

 protected:
  struct Cast {
    int skill;
    float time;
  };

  // Builds the skill names from the monster's name and the number: {1, 8} for Phase1 becomes
  // "monster_s4_boss005Phase1_auto_001" at 8 seconds. The two zeros are fixed, so numbers of one
  // digit give the three-digit form.
  static Timeline Schedule(std::string_view phaseMonster, std::initializer_list<Cast> casts, float length) {
    Timeline timeline{.length = length};
    for (const Cast& cast : casts) {
      timeline.elements.push_back({.actionName = Concat(phaseMonster, "_auto_00", cast.skill), .time = cast.time});
    }
    return timeline;
  }

 private:
  // Goes straight on to Fight, so that the schedule runs from this very frame.
  void WakeUp() override {
    isAwoken = true;
    Fight(fight_manager::ins->fight_deltaTime());
  }

  // Plays what is due before adding the step, so the first call looks at the time as it stood.
  // Nothing here winds the time back, hence the single pass.
  void Fight(float step) override {
    for (const TimelineActionElement& due : timelinePlayer->GetElementsToPlay(timelineTime)) PerformTimelineAction(due);
    timelineTime += step;
  }
};

class fight_actorcomp_control_animate_s4_boss005Phase1 : public fight_actorcomp_control_animate_s4_boss005PhaseMonster {
 public:
  FIELDS(fight_actorcomp_control_animate_s4_boss005PhaseMonster);

 private:
  // Grouped by skill, not by time: 0 every 7 seconds from 3 to 24, 1 at 8 and 32, 2 every 6
  // seconds from 1 to 37.
  Timeline SetupTimeline() const override {
    return Schedule("monster_s4_boss005Phase1",
                    {{0, 3},
                     {0, 10},
                     {0, 17},
                     {0, 24},
                     {1, 8},
                     {1, 32},
                     {2, 1},
                     {2, 7},
                     {2, 13},
                     {2, 19},
                     {2, 25},
                     {2, 31},
                     {2, 37}},
                    40);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss005Phase1);

class fight_actorcomp_control_animate_s4_boss005Phase2 : public fight_actorcomp_control_animate_s4_boss005PhaseMonster {
 public:
  FIELDS(fight_actorcomp_control_animate_s4_boss005PhaseMonster);

 private:
  // Skill 0 opens and comes back every 15 seconds, at 1, 16 and 31, with 1 and 2 in between.
  Timeline SetupTimeline() const override {
    return Schedule("monster_s4_boss005Phase2", {{0, 1}, {1, 11}, {0, 16}, {2, 26}, {0, 31}}, 40);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss005Phase2);

class fight_actorcomp_control_animate_s4_boss005Phase3 : public fight_actorcomp_control_animate_s4_boss005PhaseMonster {
 public:
  FIELDS(fight_actorcomp_control_animate_s4_boss005PhaseMonster);

 private:
  // A single cast, 2 seconds after the monster's schedule starts.
  Timeline SetupTimeline() const override { return Schedule("monster_s4_boss005Phase3", {{0, 2}}, 30); }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss005Phase3);
