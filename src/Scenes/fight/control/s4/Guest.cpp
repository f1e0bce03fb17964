// How the Great Guest goes through its courses: what it casts in each phase, and how it passes from one to the next.

#include <algorithm>
#include <array>
#include <optional>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/s4/Guest.h"
#include "Scenes/fight/actors/s4/GuestAnimations.h"
#include "Scenes/fight/control/scripted/TrackedBoss.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

// Not among the rows of Statuses(); PlayStatus() picks it out before the base class gets to see
// it.
static constexpr Status kPhaseSwap{"PhaseSwap"};

// Each phase has a schedule, which is played once for each visit. A change of phase is a status of its own: the old
// phase closes, then the next one opens, and nothing is cast meanwhile.
class fight_actorcomp_control_animate_s4_boss006 : public TrackedBoss {
 public:
  FIELDS(TrackedBoss, phase1To2Delay, phase2To1Delay);

  void Initialize(fight_actor* actor) override {
    actor_boss = dynamic_cast<GreatGuest*>(actor);
    animationController = actor_boss->animationController;
    phaseSwapDelayTimer.reset();
    // Built before the base class initialises, because SetupTimeline() hands out the first of
    // them, and before the charge time below, which reads their lengths.
    phaseTimelines = {SetupTimelinePhase1(), SetupTimelinePhase2(), SetupTimelinePhase3(), SetupTimelinePhase4()};
    TrackedBoss::Initialize(actor);
    // The time that all rounds of phases 1 and 2 take together. With the default delays a round is
    // (15 + 2) + (19 + 2) = 38, so three rounds would give 3 * 38 - 2 = 112. The last delay is
    // taken off because the final phase 2 passes on without a pause.
    actor->actor_variables.Set(
        GreatGuest::Key_Phase_Normal_Charge_Time,
        GreatGuest::MAX_PHASE_LOOP_COUNT * (LengthOfPhase1() + LengthOfPhase2()) - phase2To1Delay);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    return action == kPhaseSwap ? PlayPhaseSwap() : TrackedBoss::PlayStatus(action, actionParams);
  }

  bool PlayIdle() override {
    (*animationController.*Look(actor_boss->currentPhase).idle)();
    return Keep(status::Idle_Fight);
  }

  bool PlayStun() override {
    animationController->PlayStunned();
    return Keep(status::Stunned);
  }

  // Whatever it was about to cast is off.
  void ResetOnEnterFinale() {
    conduct::CancelSkill(*actor);
    Idle();
    ClearTimelineQueue();
  }

 private:
  using Animations = fight_actorcomp_optional_s4_boss006AnimationController;

  // Pointers to members of the animation controller, so that idling and swapping can share one
  // table. The delay is read from the controller only when the phase opens.
  struct PhaseLook {
    void (Animations::*idle)();
    void (Animations::*start)();
    float Animations::*startDelay;
  };

  // Phases count from 1, so phase 1 is found at index 0. The argument must be from 1 to 4.
  static const PhaseLook& Look(int phase) {
    static constexpr PhaseLook kLooks[] = {
        {&Animations::PlayIdle_Phase01, &Animations::PlayPhase01Start, &Animations::phase01StartDelay},
        {&Animations::PlayIdle_Phase02, &Animations::PlayPhase02Start, &Animations::phase02StartDelay},
        {&Animations::PlayIdle_Phase03, &Animations::PlayPhase03Start, &Animations::phase03StartDelay},
        {&Animations::PlayIdle_Phase04, &Animations::PlayPhase04Start, &Animations::phase04StartDelay}};
    return kLooks[phase - 1];
  }

  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {CastSkill}, {Stunned}, {Dying}, {Dead}};
    return rows;
  }

  // Forks rain down while two big yawns are called in.
  static Timeline SetupTimelinePhase1() {
    constexpr std::string_view kYawn = "monster_s4_boss006_auto_000", kFork = "monster_s4_boss006_auto_001";
    // The forks come in pairs half a second apart, at 0, 3, 6 and 9, with the other skill at 2 and
    // 7.
    return Schedule(15, {{0, kFork},
                         {0.5f, kFork},
                         {2, kYawn},
                         {3, kFork},
                         {3.5f, kFork},
                         {6, kFork},
                         {6.5f, kFork},
                         {7, kYawn},
                         {9, kFork},
                         {9.5f, kFork}});
  }

  // Waves of small ones, and a great lid over the table. It lasts until both must be over.
  static Timeline SetupTimelinePhase2() {
    // Both ends are measured from the first minion, so the time before it is added to the later of
    // them: max(16, 15) + 2 + 1 = 19.
    constexpr float kMinions = 16, kBeam = 15, kBeforeTheFirst = 2, kAfterTheLast = 1;
    LogInfo("allMionionEndTime_afterFirstMinionSpawn : ", kMinions);
    LogInfo("beamEndTime_afterFirstMinionSpawn : ", kBeam);
    LogInfo("comparedMinionAndBeamEndTime : ", std::max(kMinions, kBeam));
    return Schedule(std::max(kMinions, kBeam) + kBeforeTheFirst + kAfterTheLast,
                    {{1.3333399f, "monster_s4_boss006_auto_003"}, {3, "monster_s4_boss006_auto_005"}});
  }

  static Timeline SetupTimelinePhase3() { return Schedule(12, {{0, "monster_s4_boss006_auto_006"}}); }
  static Timeline SetupTimelinePhase4() { return Schedule(6, {{0, "monster_s4_boss006_auto_007"}}); }

  static Timeline Schedule(float length, std::initializer_list<std::pair<float, std::string_view>> casts) {
    Timeline schedule{.length = length};
    for (const auto& [time, skill] : casts)
      schedule.elements.push_back({TimelineActionType::CastSkill, std::string(skill), time});
    return schedule;
  }

  // Only the opening schedule comes from here. Those of later phases are started at the end of
  // each swap.
  Timeline SetupTimeline() const override { return phaseTimelines[0]; }

  void Fight(float step) override {
    if (Is(kPhaseSwap)) {
      PlayStatus(kPhaseSwap);
      return;
    }
    // This only reserves the next phase or counts the pause before it. The swap itself begins in
    // the chain below, after a queued skill but ahead of a stun.
    if (UpdateTimelineQueue() && actor_boss->CanExitPhase02()) LeavePhase(step);
    PlayTimelineQueue() || (actor_boss->phaseSwapReserved() && PlayStatus(kPhaseSwap)) || SufferStun() ||
        FinishTurn() || AttackAnew() || Idle();
    // If the swap began in this very frame, the clock and the charge count stay as they are.
    if (Is(kPhaseSwap)) return;
    timelineTime += step;
    SetNormalPatternUITimeCounter();
  }

  void LeavePhase(float step) {
    if (actor_boss->phaseSwapReserved()) return;
    const int phase = actor_boss->currentPhase;
    // The count holds the rounds already completed, so one is added for the round now ending. With
    // a maximum of 3, the step to phase 4 comes at a count of 2.
    if (phase == GreatGuest::PHASE_02 && actor_boss->phaseLoopCount + 1 >= GreatGuest::MAX_PHASE_LOOP_COUNT) {
      LogInfo("Entering phase 04!!");
      return actor_boss->EnterPhase04();
    }
    // An empty timer means that the pause has not begun. It is filled on the first call, counted
    // on this and later ones, and emptied when it is over, so that the next visit gets a pause of
    // its own.
    if (!phaseSwapDelayTimer) {
      phaseSwapDelayTimer.emplace(phase == GreatGuest::PHASE_01 ? phase1To2Delay : phase2To1Delay);
    }
    if (!phaseSwapDelayTimer->Finished()) return phaseSwapDelayTimer->Count(step);
    phaseSwapDelayTimer.reset();
    // Every phase but the first leads back to phase 1 from here.
    actor_boss->ReserveNextPhase(phase == GreatGuest::PHASE_01 ? GreatGuest::PHASE_02 : GreatGuest::PHASE_01);
  }

  bool PlayPhaseSwap() {
    // The first call enters the swap, and Fight() repeats the request in each frame to carry it
    // on.
    Is(kPhaseSwap) ? OnUpdatePhaseSwapStatus() : OnEnterPhaseSwapStatus();
    return true;
  }

  void OnEnterPhaseSwapStatus() {
    CurrentStatus = kPhaseSwap;
    phaseSwapDelayTimer.reset();
    conduct::CancelSkill(*actor);
    ClearTimelineQueue();  // what a stun has held up belongs to the old phase
    actor_boss->CureAllDebuffStatusEffects();
    actor->skill->PickNewSkill(SkillType::Default);
    actor->skill->PickNewSkill(SkillType::Auto);
    phaseStartPlayed = false;
    if (actor_boss->nextReservedPhase() >= GreatGuest::PHASE_03) actor_boss->canTap = false;
    // Zero means no wait. Phases 3 and 4 set no closing time below and so go straight on to the
    // opening; the start timer gets its length only when the next phase's animation is played.
    phaseClearAnimTimer = phaseStartAnimTimer = KervoTimer(0);
    if (actor_boss->currentPhase == GreatGuest::PHASE_01) {
      animationController->PlayPhase01Cleared();
      phaseClearAnimTimer = KervoTimer(animationController->phase01ClearDelay);
    } else if (actor_boss->currentPhase == GreatGuest::PHASE_02) {
      animationController->PlayPhase02Cleared();
      phaseClearAnimTimer = KervoTimer(animationController->phase02ClearDelay);
    }
  }

  void OnUpdatePhaseSwapStatus() {
    // The swap runs in three stages: wait for the closing, play the opening once, wait for its
    // delay. The stages share one method, so phaseStartPlayed keeps the opening from being started
    // anew in each frame of the last wait.
    if (!phaseClearAnimTimer.Finished()) return phaseClearAnimTimer.Count(Step());
    if (!phaseStartPlayed) {
      phaseStartPlayed = true;
      const PhaseLook& next = Look(actor_boss->nextReservedPhase());
      (*animationController.*next.idle)();
      (*animationController.*next.start)();
      phaseStartAnimTimer = KervoTimer(*animationController.*next.startDelay);
    }
    if (!phaseStartAnimTimer.Finished()) return phaseStartAnimTimer.Count(Step());
    // Has to come before the next line, which looks up the schedule by the phase that is current
    // after the swap.
    actor_boss->FinishPhaseSwap();
    PlayTimeline(phaseTimelines[actor_boss->currentPhase - 1]);
    Idle();
  }

  // With the pause after it.
  float LengthOfPhase1() const { return phaseTimelines[0].length + phase1To2Delay; }
  float LengthOfPhase2() const { return phaseTimelines[1].length + phase2To1Delay; }

  // Writes how much of the charge time has passed, for phases 1 and 2 only. With the defaults, a
  // phaseLoopCount of 1 and 5 seconds into phase 2, it is 38 + 17 + 5 = 60. The clock may run on
  // while a phase is held up, so its share is capped at the length of the phase with its pause.
  void SetNormalPatternUITimeCounter() {
    const int phase = actor_boss->currentPhase;
    if (phase >= GreatGuest::PHASE_03) return;
    const float before = static_cast<float>(actor_boss->phaseLoopCount) * (LengthOfPhase1() + LengthOfPhase2());
    const float count = phase == GreatGuest::PHASE_01 ? std::min(timelineTime, LengthOfPhase1())
                                                      : LengthOfPhase1() + std::min(timelineTime, LengthOfPhase2());
    actor->actor_variables.Set(GreatGuest::Key_Phase_Normal_Charge_TimeCount, before + count);
  }

  float phase1To2Delay = 2, phase2To1Delay = 2;

  Ref<GreatGuest> actor_boss;
  Ref<Animations> animationController;
  std::array<Timeline, 4> phaseTimelines;
  KervoTimer phaseClearAnimTimer, phaseStartAnimTimer;
  std::optional<KervoTimer> phaseSwapDelayTimer;
  bool phaseStartPlayed = false;
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss006);
