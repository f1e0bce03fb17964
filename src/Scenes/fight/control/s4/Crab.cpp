// Captain Pincer's conduct: a round of cannon fire with a blow of each claw, a rage that lasts until both big arms are
// broken, and a rest after it. Then his arms, and his cannonballs.

#include "Scenes/fight/actors/s4/Crab.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/scripted/QueuedBoss.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

class fight_actorcomp_control_animate_s4_bossCrab : public QueuedBoss {
 public:
  FIELDS(QueuedBoss);

  void Initialize(fight_actor* actor) override {
    // Set before the base class initialises, so that overrides such as SetupTimeline(), which
    // reads the captain's phase, find it if they are called from there.
    captain = dynamic_cast<Captain*>(actor);
    QueuedBoss::Initialize(actor);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    return action == Captain::Exhausted ? PlayExhausted() : QueuedBoss::PlayStatus(action, actionParams);
  }

  void OnAwakeAnimationDone(std::string_view anim_name) override {
    // The weapons are enabled when the animation named like the Awake status ends, and only if the
    // actor is still valid. The base class hears of every animation.
    if (anim_name == status::Awake.name && !fight_actor::IsInvalid(actor)) BareWeapons();
    QueuedBoss::OnAwakeAnimationDone(anim_name);
  }

  bool PlayDying() override {
    // Only the first request starts the blend; a repeated one goes straight to the base class.
    if (!Is(status::Dying)) captain->PlayingDyingAnimationBlend();
    return QueuedBoss::PlayDying();
  }

 private:
  using Captain = fight_actor_animate_character_monster_s4_bossCrab;

  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {CastSkill}, {Stunned}, {Dying}, {Dead}};
    return rows;
  }

  // Which claw comes first is left to chance.
  Timeline SetupTimeline() const override {
    static constexpr std::string_view kLeftClaw = "monster_s4_bossCrab_auto_000",
                                      kRightClaw = "monster_s4_bossCrab_auto_001",
                                      kRage = "monster_s4_bossCrab_auto_002", kCannon = "monster_s4_bossCrab_auto_003";
    Timeline schedule;
    const auto Cast = [&](float time, std::string_view skill) {
      schedule.elements.push_back({TimelineActionType::CastSkill, std::string(skill), time});
    };
    if (captain->currentPhase == Captain::PHASE_02) {
      LogInfo("Picked phase2");
      // The rage is cast once, at 0. The great length keeps its schedule from running out by
      // itself while the rage lasts.
      schedule.length = 100000;
      Cast(0, kRage);
      return schedule;
    }
    const bool isLeft = engine::Random::Range(0, 2) == 0;
    LogInfo("Picked phase1 left: ", isLeft ? "True" : "False");
    schedule.length = 43;
    // Two shots, a claw, two shots, the other claw, two shots: 4, 8, 13, 19, 23, 28, 34, 38. The
    // length of 43 leaves 5 after the last shot.
    for (const float time : {4, 8, 19, 23, 34, 38}) Cast(time, kCannon);
    Cast(13, isLeft ? kLeftClaw : kRightClaw);
    Cast(28, isLeft ? kRightClaw : kLeftClaw);
    return schedule;
  }

  void Fight(float step) override {
    // While he rests, nothing below is reached: no queued skill is played, and timelineTime stands
    // still.
    if (Is(Captain::Exhausted)) {
      PlayExhausted();
      return;
    }
    // Only the first phase leads into the rage from here, and not while he is stunned.
    if (UpdateTimelineQueue() && !IsStunned() && captain->currentPhase == Captain::PHASE_01) GoBerserk();
    // The first step that returns true takes the frame and the rest are skipped. A queued skill
    // therefore comes before the stun, and idling is what remains.
    PlayTimelineQueue() || SufferStun() || FinishTurn() || AttackAnew() || Idle();
    timelineTime += step;
  }

  // The order matters. The running skill and the queue go first, so that nothing of the old round
  // is cast during the rage. SetupTimeline() picks by currentPhase, so it is called only after
  // PrepareBerserkMode().
  void GoBerserk() {
    conduct::CancelSkill(*actor);
    Idle();
    ClearTimelineQueue();
    captain->PrepareBerserkMode();
    PlayTimeline(SetupTimeline());
  }

  // Asked for again in each frame until it is over.
  bool PlayExhausted() {
    // The first call starts the rest with a fresh timer, later calls count it down by Step(), and
    // the call that finds it finished starts a new schedule, enables the weapons again and goes
    // back to Idle().
    if (!Is(Captain::Exhausted)) {
      CurrentStatus = Captain::Exhausted;
      captain->SetAnimation("Exhaust", {.track = Captain::Blend_Main, .then = "Exhaust_Loop"});
      exhaustTimer = KervoTimer(captain->exhaustTime());
    } else if (exhaustTimer.Finished()) {
      // SetupTimeline() looks at the phase he is in at this moment, so a change of phase must have
      // been made before the rest ends.
      PlayTimeline(SetupTimeline());
      BareWeapons();
      Idle();
    } else {
      exhaustTimer.Count(Step());
    }
    return true;
  }

  void BareWeapons() {
    captain->EnableDefaultAttack();
    captain->EnableCannonAttack();
  }

  Captain* captain = nullptr;
  KervoTimer exhaustTimer{0};
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_bossCrab);

// An arm does nothing by itself. What befalls it shows on its captain, too.
class fight_actorcomp_control_animate_s4_bossCrabArm : public StatusControl {
 public:
  FIELDS(StatusControl);

  void Initialize(fight_actor* actor) override {
    StatusControl::Initialize(actor);
    // Null if the first boss is of another type. PlayBroken() checks the captain with IsAlive()
    // before it uses him.
    actor_boss = dynamic_cast<Captain*>(fight_manager::ins->actors->Get_firstBoss());
  }

  void OnEnabled() override {
    PlayOnce("Awake");
    actor->animation_helper()->AddAnimation("Idle_Fight", {.loop = true});
  }

  // No status is refused: one that is not handled here still returns true. Dying and Dead both
  // just switch the node off, without an animation.
  bool PlayStatus(Status action, StatusArgument = {}) override {
    if (action == Arm::Broken) PlayBroken();
    if (action == status::Idle_Fight) PlayIdle();
    if (action == status::Dying || action == status::Dead) GetNode().SetActive(false);
    return true;
  }

 private:
  using Captain = fight_actor_animate_character_monster_s4_bossCrab;
  using Arm = fight_actor_animate_character_monster_s4_bossCrabArm;

  // He faces left, so his right arm is the one on the left.
  void PlayBroken() {
    // The arm's own animation comes before the check, so it droops even when the captain is no
    // longer alive.
    Loop("Stunned");
    if (!fight_actor::IsAlive(actor_boss)) return;
    // The arm finds its side by comparing itself with the captain's two targets. If it is neither,
    // nothing changes on him.
    if (actor == actor_boss->armTargetLeft.Get()) {
      Droop(Captain::Blend_Left, "Blend_Skill_03_Right_Exhaust_Start", "Blend_Skill_03_Right_Exhaust_Loop");
    } else if (actor == actor_boss->armTargetRight.Get()) {
      Droop(Captain::Blend_Right, "Blend_Skill_03_Left_Exhaust_Start", "Blend_Skill_03_Left_Exhaust_Loop");
    }
  }

  // Clears the given track before the start animation, and lets the loop follow it. Left and right
  // have tracks of their own, so one broken arm does not replace the droop of the other.
  void Droop(Captain::BlendTrackId track, std::string_view start, std::string_view loop) const {
    actor_boss->SetAnimation(start, {.track = track, .clearTrack = true, .then = loop});
  }

  Use<Captain> actor_boss;
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_bossCrabArm);

// Flies, and bursts where it comes down.
class fight_actorcomp_control_inanimate_object_s4_bossCrabCannonball : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    // Set directly, because PlayStatus() accepts nothing but Dead.
    CurrentStatus = status::Idle_Fight;
    actor_cannonball = dynamic_cast<fight_actor_inanimate_s4_bossCrabCannonball*>(actor);
  }

  void OnEnabled() override { Loop("Run_Fight"); }

  bool PlayStatus(Status action, StatusArgument = {}) override {
    if (action != status::Dead) return false;
    // A second request succeeds without another explosion or sound.
    if (Is(status::Dead)) return true;
    CurrentStatus = status::Dead;
    // Shown on the ground below its x, and as wide as explodeArea().
    Fx(actor_cannonball->fxExplodePrefab, Ground(Position().x), {.width = actor_cannonball->explodeArea()});
    Sfx(actor_cannonball->sfxExplode);
    Deactivate();
    return true;
  }

  void OnUpdate(float deltaTime) override {
    ObjectControl::OnUpdate(deltaTime);
    if (!Playing() || Is(status::Dead) || !actor->physics->Grounded()) return;
    actor->physics->SetVelocityX(0, false);
    actor->physics->SetVelocityY(0, false);
    actor->physics->BlockMove(true, true);
    // The skill is cast before Dead is played, because that status deactivates the object.
    actor->skill->CastSkill(SkillType::Default, nullptr);
    Shake(0.15f);
    PlayStatus(status::Dead);
  }

 private:
  Rows Statuses() const override { return {}; }

  fight_actor_inanimate_s4_bossCrabCannonball* actor_cannonball = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s4_bossCrabCannonball);
