// How Doña Saffron goes through her show, and how her footlights find the party.

#include "Scenes/fight/actors/epilogue/Paella.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/control/scripted/PhaseController.h"
#include "Scenes/fight/control/scripted/TrackedBoss.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Utilities/Collections/Extensions.h"

// Between her numbers she walks among the party and strikes.
class fight_actorcomp_control_animate_epilogue_paella : public TrackedBoss {
 public:
  FIELDS(TrackedBoss);

  // The phase controller is made after the base has set up the actor. The show is only registered
  // here and does not begin until WakeUp.
  void Initialize(fight_actor* actor) override {
    animationController = GetNode().Get<fight_actorcomp_optional_epilogue_paellaAnimationController>();
    TrackedBoss::Initialize(actor);
    phaseController = std::make_unique<PhaseController>(actor);
    phaseController->RegisterPhase(kShow, GetPhase1());
  }

  bool PlayIdle() override {
    animationController->PlayIdle();
    return Keep(status::Idle_Fight);
  }

  bool PlayStun() override {
    animationController->PlayStunned();
    return Keep(status::Stunned);
  }

  // Only one step is walked for each call, with the direction worked out anew, so she follows an
  // opponent who moves.
  bool PlayGotoOpponent(fight_actor_animate* targetOpponent) override {
    conduct::Walk(*actor, conduct::DirectionTo(*actor, X(targetOpponent)));
    animationController->PlayRun(GetRunAnimSpeed());
    return Keep(status::GotoOpponent);
  }

 private:
  static constexpr int kShow = 1;

  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep},   {Awake},        {Idle_Fight}, {CastSkill},
                                   {Stunned}, {GotoOpponent}, {Dying},      {Dead}};
    return rows;
  }

  // Three matchboxes, three clappers, and the finale, which lasts until the curtain.
  std::unique_ptr<PhaseController::Phase> GetPhase1() {
    constexpr std::string_view kMatchbox = "monster_epilogue_paella_auto_000";
    constexpr std::string_view kClapper = "monster_epilogue_paella_auto_001";
    constexpr std::string_view kFinale = "monster_epilogue_paella_auto_002";
    // The numbers are times on the phase's own clock, which Fight moves on. The finale at 32.13
    // leaves about 14.87 until the length of 47 is reached, and then the show can begin again.
    return PhaseController::Phase::Builder(*phaseController)
        .Add(3, kMatchbox)
        .Add(7.5f, kMatchbox)
        .Add(12, kMatchbox)
        .Add(18, kClapper)
        .Add(24, kClapper)
        .Add(30, kClapper)
        .Add(32.133335f, kFinale)
        .SetLength(47)
        .Commit();
  }

  void WakeUp() override {
    TrackedBoss::WakeUp();
    // The base decides whether she really wakes. Until it has set the flag, the show's clock must
    // not start.
    if (isAwoken) phaseController->EnterPhase(kShow);
  }

  void Fight(float step) override {
    // A finished show starts again from its beginning, and that frame only enters the phase; the
    // first step is counted in the next one.
    phaseController->IsPhaseDone() ? phaseController->EnterPhase(kShow) : phaseController->Update(step);
    UpdateStatus();
  }

  void UpdateStatus() {
    using Phase = PhaseController::Phase::Status;
    PhaseController& phases = *phaseController;
    // The show's own skills come before her free moves. They are held back while she is stunned
    // and while the phase is still being entered.
    if (!IsStunned() && phases.HasPhaseAction() && phases.currentPhase().status != Phase::Enter) {
      phases.PlayActiveElements();
    }
    if (phases.currentPhase().status != Phase::Playing) return;
    // The first of these that returns true ends the chain, so the order is a ranking: a stun beats
    // finishing the turn, that beats a new attack, and she walks only when nothing else applies.
    SufferStun() || FinishTurn() || AttackAnew() || Approach();
  }

  Ref<fight_actorcomp_optional_epilogue_paellaAnimationController> animationController;
  std::unique_ptr<PhaseController> phaseController;
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_paella);

// It looks for somebody once, rolls to that side, and goes up at the first whom it touches.
class fight_actorcomp_control_animate_epilogue_paellaFireOrb : public SmallMonsterControl {
 public:
  FIELDS(SmallMonsterControl, OPTIONAL(targetWarner));

  void Initialize(fight_actor* actor) override {
    SmallMonsterControl::Initialize(actor);
    // The cast gives null for any other kind of actor and the next line uses the result at once,
    // so this control belongs on a footlight only.
    actor_animate = dynamic_cast<Footlight*>(actor);
    awakeTimer = KervoTimer(actor_animate->awakeTime());
  }

  void OnEnabled() override {
    conduct::ShowHealthbar(*actor);
    PlayStatus(status::Awake);
  }

  void OnUpdate(float deltaTime) override {
    SmallMonsterControl::OnUpdate(deltaTime);
    // Dying and Dead are left alone, which also keeps Explode from running again after it has set
    // Dying.
    if (fight_manager::ins->isTestMode() || !Playing() || Is(status::Dying) || Is(status::Dead)) return;
    // The order matters: death comes before the life timer, and the timer before waking and
    // rolling, so an orb whose time is up bursts even if it has not yet set off.
    if (actor->isDead) {
      PlayStatus(status::Dying);
    } else if (actor_animate->timer->timeOut) {
      Explode();
    } else if (Is(status::Awake)) {
      // The timer is tested before it is counted, so the way is chosen in the frame after the one
      // that completes it.
      awakeTimer.Finished() ? ChooseItsWay() : awakeTimer.Count(Step());
    } else if (Is(status::GotoOpponent)) {
      Roll();
    }
  }

  // OnUpdate does nothing once the fight is no longer playing, so the orb has to be brought to its
  // death here. One that is already dying is not started again.
  void OnFightFinished(bool playerWin) override {
    SmallMonsterControl::OnFightFinished(playerWin);
    if (!actor->isDead) actor_animate->Suicide();
    if (!Is(status::Dying) && !Is(status::Dead)) PlayStatus(status::Dying);
  }

  // It rolls by itself, at nobody in particular.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    // Only the status is noted, with no opponent and no animation; Roll sees to the movement in
    // the following frames. This is also why GotoOpponent is missing from the rows below.
    if (action != status::GotoOpponent) return SmallMonsterControl::PlayStatus(action, actionParams);
    CurrentStatus = action;
    return true;
  }

  bool PlayAwake() override {
    SmallMonsterControl::PlayAwake();
    // The idle loop is queued behind the waking animation to fill whatever is left of the waking
    // time.
    actor->animation_helper()->AddAnimation("Idle_Fight", {.loop = true});
    return true;
  }
  // It waits for its time, not for its animation.
  void OnAwakeAnimationDone(std::string_view) override {}

 private:
  using Footlight = fight_actor_animate_character_monster_epilogue_paellaFireOrb;

  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Awake}, {Idle_Fight}, {Stunned}, {Dying}, {Dead}};
    return rows;
  }

  void ChooseItsWay() {
    if (!TryRefreshRollFollowTarget()) return;
    // The side is fixed here once. An orb at 5 with its target at 2 gets the side of -3 and rolls
    // left, and goes on so even if the hero runs past it.
    rollDirection = Side(X(followTarget) - X(actor));
    PlayStatus(status::GotoOpponent);
  }

  // A target that is still valid is kept. Otherwise a living hero is drawn at random, and if there
  // is none the orb switches its own node off and returns false, so that the caller does not go on
  // to use the missing target.
  bool TryRefreshRollFollowTarget() {
    if (!fight_actor::IsInvalid(followTarget)) return true;
    if (targetWarner) targetWarner->SetActive(false);
    const Actors heroes = fight_manager::ins->actors->GetAllHeroesAlive();
    followTarget = heroes.empty() ? nullptr : Extensions_IEnumerable::SelectRandom(heroes);
    if (!fight_actor::IsInvalid(followTarget)) return true;
    LogError("No valid target found!");
    GetNode().SetActive(false);
    return false;
  }

  void Roll() {
    // A stunned orb stands still and does not burst at a touch, but its life timer still runs out
    // in OnUpdate.
    if (actor_animate->isStunned) return Loop(status::Stunned.name);
    Loop("Run_Fight", {.speed = GetRunAnimSpeed()});
    const auto& searcher = fight_manager::ins->actorSearcher;
    // The touch is tested before the step, with the orb's hurt width as the range. Only main
    // heroes set it off, while its target is drawn from all living heroes.
    if (!searcher->Find_InsideRange_Heroes(GetNode(), actor->HurtWidth(), HeroLayer::Main).empty()) return Explode();
    conduct::Walk(*actor, rollDirection);
  }

  // The blast is cast while the orb is still alive, and the orb dies even if it has no such skill.
  // Both ways of bursting, the timer and a touch, end here.
  void Explode() {
    fight_actorcomp_skill& skills = *actor->skill;
    if (fight_skill* blast = skills.GetSkill("monster_epilogue_paellaFireOrb_auto_001")) {
      skills.CastSkill(blast, nullptr, true);
    }
    actor_animate->Suicide();
    PlayStatus(status::Dying);
  }

  Ref<Node> targetWarner;

  Ref<Footlight> actor_animate;
  KervoTimer awakeTimer;
  Use<fight_actor_animate> followTarget;  // the next one out of the pool goes after the same
  float rollDirection = 1;
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_paellaFireOrb);

// The finale conducts them.
class fight_actorcomp_control_inanimate_object_epilogue_paellaAudience : public fight_actorcomp_control {
 public:
  FIELDS(fight_actorcomp_control);

  // Any request is refused with false and logged, since a caller that asks for a status here has
  // the wrong object.
  bool PlayStatus(Status action, StatusArgument) override {
    LogError(GetNode().Path(), " has no statuses, not even ", action.name);
    return false;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_epilogue_paellaAudience);
