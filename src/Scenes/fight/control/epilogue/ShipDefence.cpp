// Who does what when the pirates attack the party's ship.

#include "Scenes/fight/actors/epilogue/ShipDefence.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/control/StageObjectControl.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {

using OverfullPirate = fight_actor_animate_character_monster_epilogue_pirateSelfDestruct;

}  // namespace

namespace fight_states {

// Covers the time from his appearance to the end of his waking animation. The health bar stays
// hidden for as long as the actor counts as invincible, which need not end together with the
// animation.
class PirateSelfDestructAwakeState : public FightActorAnimateState {
 public:
  PirateSelfDestructAwakeState(fight_actor_animate* actor, Status status)
      : FightActorAnimateState(actor, status), actor_missile(&dynamic_cast<OverfullPirate&>(*actor)) {}

  void OnEnterState(std::string_view stateBefore) override {
    static constexpr std::string_view ExplodeSkill = "monster_epilogue_pirateSelfDestruct_auto_000";
    FightActorAnimateState::OnEnterState(stateBefore);
    healthbarHidden = true;
    conduct::HideHealthbar(*actor);
    PlayAndAwait("Awake", awakeDone);
    // The flag may already be set when the call above returns. There is then no waking to go with,
    // and the skill is left out.
    if (!awakeDone) actor->skill->CastSkill(actor->skill->GetSkill(ExplodeSkill), nullptr, true);
  }

  void OnUpdateState(float deltaTime) override {
    if (healthbarHidden && !actor_missile->isAwakeInvincibleState()) {
      conduct::ShowHealthbar(*actor);
      healthbarHidden = false;
    }
    // Death is asked for before stun, and stun before idle. A refused request falls through to the
    // next test, and the state simply tries again in the next frame.
    if (actor->isDead && Request(status::Dying)) return;
    if (actor->isStunned && Request(status::Stunned)) return;
    if (awakeDone) Request(status::Idle_Fight);
  }

  // The wait for the animation writes into this state's flag, so it must not outlive the stay in
  // the state.
  void OnExitState(std::string_view stateNext) override { StopAwaiting(); }

 private:
  OverfullPirate* const actor_missile;
  bool healthbarHidden = false, awakeDone = false;
};

class PirateSelfDestructIdleState : public IdleState {
 public:
  PirateSelfDestructIdleState(fight_actor_animate* actor, Status status)
      : IdleState(actor, status), timer(actor->GetNode().Get<fight_actorcomp_optional_timer>()) {}

  void OnEnterState(std::string_view stateBefore) override {
    IdleState::OnEnterState(stateBefore);
    // Waking can end before the invincibility does, and the waking state then no longer runs to
    // bring the bar back.
    conduct::ShowHealthbar(*actor);
  }

  void OnUpdateState(float deltaTime) override {
    // The base's update is deliberately not called: he only waits for his timer. While he is held
    // up the burst is put off, not lost, because the timer is read again in each frame. Without a
    // timer component he never bursts by himself.
    if (!IsHeldUp() && timer && timer->timeOut) Request(status::CastSkill);
  }

 private:
  fight_actorcomp_optional_timer* const timer;
};

// Nothing stops him any more.
class PirateSelfDestructDoDestruct : public IdleState {
 public:
  using IdleState::IdleState;

  void OnEnterState(std::string_view stateBefore) override {
    static constexpr std::string_view SelfDestructSkill = "monster_epilogue_pirateSelfDestruct_auto_001";
    IdleState::OnEnterState(stateBefore);
    isOver = false;
    fight_skill* burst = actor->skill->GetSkill(SelfDestructSkill);
    // Only the end of the burst itself counts. The skill cast during waking may still finish or be
    // cancelled here, and that must not end this state.
    const auto end = [this, burst](fight_skill* ended) { isOver |= ended == burst; };
    casting.Clear();
    // The subscriptions come before the cast, so that a burst which ends within the call is
    // noticed too. They are cleared first so that entering twice does not leave two of each.
    casting.Add(actor->skill->A_OnSkillFinished, this, end);
    casting.Add(actor->skill->A_OnSkillCancelled, this, end);
    if (burst && actor->skill->CastSkill(burst, nullptr, true)) return;
    // If the burst is missing or cannot be cast, no event will ever come. The state is marked as
    // over by hand and he dies without it.
    isOver = true;
    actor->Suicide();
  }

  void OnUpdateState(float deltaTime) override {
    // Neither stun nor death is looked at here; the request for Dead waits for the burst to finish
    // or be cancelled.
    if (isOver) Request(status::Dead);
  }

  void OnExitState(std::string_view stateNext) override { casting.Clear(); }

 private:
  Subscriptions casting;
  bool isOver = false;
};

}  // namespace fight_states

class fight_actorcomp_control_animate_epilogue_pirateSelfDestruct
    : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace fight_states;
    using namespace status;
    // CastSkill can be reached only from Idle_Fight, so a stunned pirate has to come back to idle
    // before he bursts. From CastSkill no way leads back to the fight.
    auto machine = std::make_shared<StateMachine>();
    Configure(*machine, MakeState<PirateSelfDestructAwakeState>(Awake), {Idle_Fight, Dying, Stunned});
    Configure(*machine, MakeState<PirateSelfDestructIdleState>(Idle_Fight), {Stunned, CastSkill, Dying});
    Configure(*machine, MakeState<PirateSelfDestructDoDestruct>(CastSkill), {Dying, Dead});
    Configure(*machine, MakeState<StunState>(Stunned), {Dying, Idle_Fight});
    Configure(*machine, MakeState<DyingState>(Dying), {Dead});
    Configure(*machine, MakeState<DeadState>(Dead), {});
    return machine;
  }

  // Left empty so that skills are cast by the states alone, at the moments they choose.
  void TryCastInstantSkill() override {}
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_pirateSelfDestruct);

// A gun crew: it casts its auto skill whenever that can be cast.
class PirateGunners : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    // The status is set directly because the rows below know only CastSkill; asking for Idle_Fight
    // would find no row.
    CurrentStatus = status::Idle_Fight;
  }

  void LateFrame() override {
    // The request is repeated in each late frame while the fight is playing, so the crew needs no
    // timer of its own.
    if (fight_manager::ins->IsPlaying()) PlayStatus(status::CastSkill, SkillType::Auto);
  }

 protected:
  PirateGunners() : ObjectControl({.refresh = true, .check = true}) {}

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::CastSkill}};
    return rows;
  }
};

// Both names share one behaviour; what sets the two crews apart has to come from their actors and
// skills.
SAME_CONTROL(fight_actorcomp_control_inanimate_object_epiloguesub_cannonhandler, PirateGunners);
SAME_CONTROL(fight_actorcomp_control_inanimate_object_epiloguesub_missilehandler, PirateGunners);

// The ball flies by itself.
class fight_actorcomp_control_inanimate_object_epiloguesub_cannonball : public fight_actorcomp_control {
 public:
  FIELDS(fight_actorcomp_control);

  // A status request is logged and refused, and it does not touch the flight.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    LogError("A cannonball takes no status: ", action.name);
    return false;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_epiloguesub_cannonball);

// The party's ship rocks on its own waves.
class fight_actorcomp_control_animate_object_ship : public StageObjectControl {
 public:
  FIELDS(StageObjectControl);

  void OnEnabled() override {
    PlayStatus(status::Idle_Fight);
    // The waves run on a track of their own, so that a change of the ship's status does not stop
    // them.
    Loop("Wave", {.track = 1});
  }

  // The results are entered with a row made on the spot, as they are not among the rows below.
  bool PlayResultSuccess() override { return Enter({status::Result_Success}); }
  bool PlayResultFail() override { return Enter({status::Result_Fail}); }

 private:
  Rows Statuses() const override {
    using namespace status;
    // Awake plays once and leads to Idle_Fight by itself; Idle_Fight names no successor.
    static constexpr Row rows[] = {{Awake, kOnce, Idle_Fight}, {Idle_Fight}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_object_ship);
