/*
 * Gives several maze actors their behaviour, mostly by adding to a base control rather than
 * replacing it. The slime casts on top of its movement, and the fire boss tells its hands of a
 * state before entering it. The minion turns requested statuses into animations, reports them to
 * its actor, and moves on when an animation ends. Its health bar follows the same path, shown once
 * it is awake and hidden when it dozes off or dies.
 */
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/maze/EarthBoss.h"
#include "Scenes/fight/actors/maze/Monsters.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/control/trees/BouncingControl.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

// Slides to and fro through one hero, and smears whoever it touches without stopping for it.
class fight_actorcomp_control_animate_monster_maze_slime : public BouncingControl {
 public:
  FIELDS(BouncingControl);

  fight_actorcomp_control_animate_monster_maze_slime() : BouncingControl(Choice::Random) {}

  void OnUpdate(float deltaTime) override {
    BouncingControl::OnUpdate(deltaTime);
    // The base update has already run, so these guards hold back only the cast, not the movement.
    if (!Playing() || actor->isDead || Is(status::Sleep) || Is(status::Awake)) return;
    // Asked on every update that gets this far, so CanCastSkill sets the pace. The cast names no
    // target and leaves CurrentStatus alone here.
    if (actor->skill->CanCastSkill(SkillType::Default, nullptr)) actor->skill->CastSkill(SkillType::Default, nullptr);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_monster_maze_slime);

// Its hands sleep, wake, reel and die with it.
class fight_actorcomp_control_animate_BT_monster_maze_fireboss : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  bool PlaySleep() override { return HandsFirst(status::Sleep).Parent::PlaySleep(); }
  bool PlayAwake() override { return HandsFirst(status::Awake).Parent::PlayAwake(); }
  bool PlayStun() override { return HandsFirst(status::Stunned).Parent::PlayStun(); }
  bool PlayDying() override { return HandsFirst(status::Dying).Parent::PlayDying(); }
  bool PlayDead() override { return HandsFirst(status::Dead).Parent::PlayDead(); }

 private:
  using Parent = fight_actorcomp_control_animate_BT;

  // The hands are told before the returned base is used, whatever the boss's own call then
  // answers. The cast is unchecked, so this control belongs only on a fire boss actor.
  Parent& HandsFirst(Status status) {
    static_cast<fight_actor_animate_character_monster_maze_fireboss&>(*actor).TellHands(status);
    return *this;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_monster_maze_fireboss);

class fight_actorcomp_control_inanimate_monster_maze_fireboss_hand : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  bool PlayStatus(Status action, StatusArgument actionParams) override {
    // Only the stun is filtered; sleep, waking and death still reach the base during this skill.
    if (action == status::Stunned && hand_status::IsSkill01(CurrentStatus)) return false;
    return ObjectControl::PlayStatus(action, actionParams);
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    // The table is static, so a view of it outlives the call. Skill02 plays under another
    // animation name, "Hand_Stomp", and then returns to Idle_Fight.
    static constexpr Row rows[] = {{Sleep},
                                   {Awake, kOnce, Idle_Fight},
                                   {Idle_Fight},
                                   {Stunned, kLoop, Idle_Fight},
                                   {hand_status::Skill01_Begin, kOnce},
                                   {hand_status::Skill01_Loop},
                                   {hand_status::Skill01_End, kOnce, Idle_Fight},
                                   {hand_status::Skill02, kOnce, Idle_Fight, "Hand_Stomp"},
                                   {Dying, kOnce},
                                   {Dead}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_monster_maze_fireboss_hand);

// It decides nothing: the boss wakes it, and its actor says when it dozes off.
class fight_actorcomp_control_animate_monster_maze_earthbossMinion : public SmallMonsterControl {
 public:
  FIELDS(SmallMonsterControl);

  void Initialize(fight_actor* actor) override {
    SmallMonsterControl::Initialize(actor);
    // Comes after the base initialisation, because playing a status needs the actor and the base
    // may reset the status.
    PlayStatus(status::Sleep);
  }

  void OnEnabled() override { conduct::HideHealthbar(*actor); }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    // EnterSleep is not in the table below, so it is handled before the base sees it. A repeated
    // request succeeds without starting the animation again.
    if (action == status::EnterSleep) return Is(action) || PlayEnterSleep();
    return SmallMonsterControl::PlayStatus(action, actionParams);
  }

  bool PlaySleep() override { return HasAnimation(status::Sleep.name) && SmallMonsterControl::PlaySleep(); }

  bool PlayAwake() override {
    if (!HasAnimation(status::Awake.name)) return false;
    // A second wake-up call must neither restart the animation nor report OnStateAwoken twice.
    if (Is(status::Awake)) return true;
    actor->animation_helper()->ClearMainTrack();
    SmallMonsterControl::PlayAwake();
    // The boss begins to pull when this ends, so it must outlast the jump.
    const float duration = actor->animation_helper()->GetAnimationDuration(status::Awake.name);
    // Fits the animation to the reach time plus a tenth of a second. A duration of 1.2 and a
    // reachTime of 0.5 give 1.2 / 0.6 = speed 2, so it ends after 0.6 seconds.
    conduct::SetAnimationSpeed(*actor, duration / (Minion().reachTime + 0.1f));
    Minion().OnStateAwoken();
    return true;
  }

  void OnAwakeAnimationDone(std::string_view anim_name) override {
    // An animation that ends after death must not bring back the health bar or the idle status.
    if (anim_name != status::Awake.name || actor->isDead) return;
    Minion().OnStateAwakeDone();
    conduct::ShowHealthbar(*actor);
    PlayStatus(status::Idle_Fight);
  }

  bool PlayDying() override {
    conduct::HideHealthbar(*actor);
    // Both branches are meant for the status Dying; only the animation differs. The airborne one
    // names no next status, so Dead has to come from OnDyingAnimationComplete.
    return Minion().IsOffTheFloor() ? Enter({status::Dying, kOnce, {}, "Dying_Air"}) : SmallMonsterControl::PlayDying();
  }

  void OnDyingAnimationComplete(std::string_view anim_name) override {
    // A prefix test, so that "Dying_Air" counts as well as the ordinary animation.
    if (anim_name.starts_with(status::Dying.name)) PlayStatus(status::Dead);
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    // Awake has no following status here, because OnAwakeAnimationDone reports to the actor before
    // it asks for Idle_Fight.
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {Dying}, {Dead}};
    return rows;
  }

  bool PlayEnterSleep() {
    Enter({status::EnterSleep, kOnce, status::Sleep});
    conduct::HideHealthbar(*actor);
    Minion().OnEnterSleep();
    return true;
  }

  fight_actor_animate_character_monster_maze_earthbossMinion& Minion() const {
    return static_cast<fight_actor_animate_character_monster_maze_earthbossMinion&>(*actor);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_monster_maze_earthbossMinion);
