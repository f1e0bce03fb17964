// How Burnt Caramella tires and recovers, and what her hair and her orbs do by themselves.

#include "Scenes/fight/actors/s3/BurntCaramella.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/states/TiringControl.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

namespace fight_states {

// She stays here until the timer runs out, then asks for Recover. Death is looked at first, so a
// blow that kills her as the time ends leads to Dying and not to Recover.
class BossCaramelExhaustedState : public RestState {
 public:
  using RestState::RestState;

  void OnEnterState(std::string_view stateBefore) override {
    RestState::OnEnterState(stateBefore);
    actor->physics->SetVelocityX(0, false);
    conduct::CancelSkill(*actor);
    actor->RemoveStatusEffect(StatusEffectType::Stun, true, false);
    actor_boss->OnExhaustBegin();
    PlayIntoLoop("Exhaust_Start", "Exhaust_Loop");
  }

  void OnUpdateState(float deltaTime) override {
    if (actor->isDead) {
      Request(status::Dying);
    } else if (!timer.Finished()) {
      timer.Count(deltaTime);
    } else {
      Request(status::Recover);
    }
  }

  // Runs whichever state comes next, so what OnExhaustBegin started is closed on her death, too.
  void OnExitState(std::string_view stateNext) override { actor_boss->OnExhaustFinish(); }
};

// Her health comes back evenly over the whole time, whatever is struck off it meanwhile.
class BossCaramelRecoverState : public RestState {
 public:
  // The end animation has to finish together with the recovery, so it starts at this share of the
  // time: with 5 seconds and a clip of 1 second that is 1 - 1 / 5 = 0.8. Zero seconds give 0 in
  // place of a division by zero.
  BossCaramelRecoverState(fight_actor_animate* actor, Status status, float seconds)
      : RestState(actor, status, seconds),
        finishRecoverTimeRate(seconds > 0 ? 1 - actor->animation_helper()->GetAnimationDuration(kEnd) / seconds : 0) {}

  void OnEnterState(std::string_view stateBefore) override {
    RestState::OnEnterState(stateBefore);
    // The machine keeps one state object for all her recoveries, so the progress of the last one
    // must be cleared; otherwise the first step would be negative.
    percentageBefore = 0;
    actor_boss->OnRecoverBegin();
    PlayIntoLoop("Recover_Start", "Recover_Loop");
  }

  void OnUpdateState(float deltaTime) override {
    if (actor->isDead) {
      Request(status::Dying);
    } else if (timer.Finished()) {
      Request(status::Idle_Fight);
    } else {
      timer.Count(deltaTime);
      Recover(timer.count_percentage());
    }
  }

  void OnExitState(std::string_view stateNext) override {
    actor_boss->OnRecoverFinish();
    actor->skill->PickNewSkill(SkillType::Auto);
  }

 private:
  static constexpr std::string_view kEnd = "Recover_End";

  void Recover(float percentage) {
    // Just the growth since the last frame is added: from 0.25 to 0.30 with 1000 health gives 50.
    // The steps add up to one full bar, and damage taken in between is not made up.
    actor->hpHandler->RestoreHealth((percentage - percentageBefore) * actor->hpHandler->hp_max());
    // True in the one frame that crosses the mark, say from 0.79 to 0.81 with a mark of 0.8, so
    // the clip starts once. With a mark of 0 or less, when the clip is as long as the recovery or
    // longer, it is not played.
    const bool isRising = percentageBefore < finishRecoverTimeRate && percentage >= finishRecoverTimeRate;
    if (isRising) actor->animation_helper()->SetAnimation(kEnd);
    percentageBefore = percentage;
  }

  const float finishRecoverTimeRate;
  float percentageBefore = 0;
};

}  // namespace fight_states

class fight_actorcomp_control_animate_s3_bossCaramelBerserker : public TiringControl {
 public:
  FIELDS(TiringControl);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace status;
    auto machine = FightingMachine();
    // Both rest times are read once, as the machine is built. Stunned is in neither list, and
    // Exhausted can't go straight back to the fight.
    Configure(*machine, MakeState<fight_states::BossCaramelExhaustedState>(Exhausted, actor_boss->exhaustTime()),
              {Dying, Recover});
    Configure(*machine, MakeState<fight_states::BossCaramelRecoverState>(Recover, actor_boss->recoverTime()),
              {Dying, Idle_Fight});
    return machine;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_bossCaramelBerserker);

// Casts its auto skill as it appears, and tries again for as long as that fails.
class CaramelObjectControl : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    CurrentStatus = status::Idle_Fight;
  }

  void OnEnabled() override { CastOrStandIdle(); }

  void OnUpdate(float deltaTime) override {
    ObjectControl::OnUpdate(deltaTime);
    if (Playing() && Is(status::Idle_Fight)) CastOrStandIdle();
  }

 protected:
  CaramelObjectControl() : ObjectControl({.guard = true, .refresh = true}) {}

  void CastOrStandIdle() {
    // Back in Idle_Fight, the next OnUpdate calls this again; while a cast runs, its status keeps
    // OnUpdate from doing so.
    if (!PlayStatus(status::CastSkill, SkillType::Auto)) CurrentStatus = status::Idle_Fight;
  }
};

// One lash, and it is gone.
class fight_actorcomp_control_inanimate_object_s3_caramelHair : public CaramelObjectControl {
 public:
  FIELDS(CaramelObjectControl);

  void Initialize(fight_actor* actor) override {
    CaramelObjectControl::Initialize(actor);
    // A cancelled lash ends the hair as a finished one does; without the second listener an
    // interrupted hair would stay in the field.
    Listen(actor->skill->A_OnSkillFinished, [this] { Deactivate(); });
    Listen(actor->skill->A_OnSkillCancelled, [this] { Deactivate(); });
  }

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::CastSkill}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_caramelHair);

class fight_actorcomp_control_inanimate_object_s3_caramelOrbBig : public CaramelObjectControl {
 public:
  FIELDS(CaramelObjectControl);

  // Dying is caught before the table of statuses, which has no row for it. It needs no animation,
  // as the orb is switched off at once.
  bool PlayStatus(Status action, StatusArgument actionParams) override {
    return action == status::Dying ? PlayDying() : CaramelObjectControl::PlayStatus(action, actionParams);
  }

  bool PlayDying() override {
    Deactivate();
    return true;
  }

  // The end is signalled by a variable of the actor and not by a call, so it has to be polled.
  void LateFrame() override {
    const bool isDone =
        actor && actor->actor_variables.Get(fight_actor_inanimate_s3_caramelOrbBig::KEY_BOOL_DEACTIVATE);
    if (isDone && Playing()) PlayStatus(status::Dying, {});
  }

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::CastSkill}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_caramelOrbBig);

// Its flights run on fight time. One that is called away to merge sets out from its place, wherever it is by then.
class fight_actorcomp_control_inanimate_object_s3_caramelOrbSmall : public CaramelObjectControl {
 public:
  static constexpr float AwakeTime = 2, MergeTime = 2;

  FIELDS(CaramelObjectControl);

  void Initialize(fight_actor* actor) override {
    CaramelObjectControl::Initialize(actor);
    // Takes back the Idle_Fight of the parent class, from which its OnUpdate would cast before the
    // orb has flown in.
    CurrentStatus = status::None;
    // Null if the actor is of another class; PlayAwake and PlayMerging use it unchecked, so this
    // control fits the small orb alone.
    actor_orb = dynamic_cast<fight_actor_inanimate_s3_caramelOrbSmall*>(actor);
    awokenFrom = actor->Position();
    awakeTimer = KervoTimer(AwakeTime);
    mergingTimer = KervoTimer(MergeTime);
  }

  // The parent's version is left out, since it would cast at once.
  void OnEnabled() override {
    Loop(kHovering);
    PlayStatus(status::Awake, {});
  }

  void OnUpdate(float deltaTime) override {
    CaramelObjectControl::OnUpdate(deltaTime);
    // Awake and Merging last many frames, and each replay moves the orb on by one step. The empty
    // argument leaves the place to merge at as it was.
    if (Playing() && (Is(status::Awake) || Is(status::Merging))) PlayStatus(CurrentStatus, {});
  }

  bool PlayStatus(Status action, StatusArgument actionParams) override {
    return action == status::Merging ? PlayMerging(actionParams) : StatusControl::PlayStatus(action, actionParams);
  }

  bool PlayAwake() override {
    CurrentStatus = status::Awake;
    // Once the time is up the orb is put exactly on its target and turns idle, from where the
    // parent's OnUpdate casts. Until then, 1 of the 2 seconds means halfway between both points.
    if (awakeTimer.Finished()) {
      MoveTo(actor_orb->targetPos);
      return PlayStatus(status::Idle_Fight, {});
    }
    awakeTimer.Count(Step());
    MoveTo(engine::Lerp(awokenFrom, actor_orb->targetPos, awakeTimer.count_percentage()));
    return true;
  }

  bool PlayIdle() override { return Enter({status::Idle_Fight, kLoop, {}, kHovering}); }

  // Without a place it goes on to the last one that it was given.
  bool PlayMerging(const StatusArgument& actionParams) {
    if (const auto* place = std::get_if<Vec2>(&actionParams)) mergingPos = *place;
    CurrentStatus = status::Merging;
    // The place has x and y alone; the depth is taken from the ground.
    const Vec3 goal(mergingPos, Ground(0).z);
    if (mergingTimer.Finished()) {
      MoveTo(goal);
      // It leaves the global list before it is switched off, so that the list doesn't keep a dead
      // orb.
      actor_orb->UnregisterFromGlobalList();
      return PlayStatus(status::Dead, {});
    }
    MoveTo(engine::Lerp(actor_orb->targetPos, goal, mergingTimer.count_percentage()));
    mergingTimer.Count(Step());
    return true;
  }

  bool PlayDying() override { return PlayDead(); }
  bool PlayDead() override {
    CurrentStatus = status::Dead;
    Deactivate();
    return true;
  }

 private:
  static constexpr std::string_view kHovering = "Loop";

  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Awake}, {Idle_Fight}, CastRow(Idle_Fight), {Dying}, {Dead}};
    return rows;
  }

  void MoveTo(Vec3 place) { GetNode().SetWorldPosition(place); }

  KervoTimer awakeTimer, mergingTimer;
  Ref<fight_actor_inanimate_s3_caramelOrbSmall> actor_orb;
  Vec2 mergingPos{};
  Vec3 awokenFrom{};
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_caramelOrbSmall);
