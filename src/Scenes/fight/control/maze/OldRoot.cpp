/*
 * Runs a minion through sleep, waking, idling, dozing off and death without choosing any of these
 * itself. Requests arrive through PlayStatus, and the ends of the awake and dying animations bring
 * the next status. The actor is told at each turn of the sleep cycle, so it can keep in step.
 */
#include "Scenes/fight/actors/maze/OldRoot.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

// It decides nothing: the boss wakes it, and its actor says when it dozes off.
class fight_actorcomp_control_animate_monster_maze_earthbossMinion : public SmallMonsterControl {
 public:
  FIELDS(SmallMonsterControl);

  void Initialize(fight_actor* actor) override {
    SmallMonsterControl::Initialize(actor);
    PlayStatus(status::Sleep);
  }

  // Runs after Initialize has asked for sleep; the bar stays hidden until OnAwakeAnimationDone
  // shows it.
  void OnEnabled() override { conduct::HideHealthbar(*actor); }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == status::EnterSleep) return Is(action) || PlayEnterSleep();
    return SmallMonsterControl::PlayStatus(action, actionParams);
  }

  bool PlaySleep() override { return HasAnimation(status::Sleep.name) && SmallMonsterControl::PlaySleep(); }

  bool PlayAwake() override {
    // Refuses before anything is touched, so a missing animation leaves the track, the speed and
    // the actor as they were.
    if (!HasAnimation(status::Awake.name)) return false;
    if (Is(status::Awake)) return true;
    actor->animation_helper()->ClearMainTrack();
    SmallMonsterControl::PlayAwake();
    // The boss begins to pull when this ends, so it must outlast the jump.
    const float duration = actor->animation_helper()->GetAnimationDuration(status::Awake.name);
    // The speed is the animation's length over the time wanted: 0.9 seconds with a reachTime of
    // 0.8 gives 0.9 / 0.9 = 1, and a longer reach slows it down.
    conduct::SetAnimationSpeed(*actor, duration / (Minion().reachTime + 0.1f));
    Minion().OnStateAwoken();
    return true;
  }

  void OnAwakeAnimationDone(std::string_view anim_name) override {
    if (anim_name != status::Awake.name || actor->isDead) return;
    Minion().OnStateAwakeDone();
    conduct::ShowHealthbar(*actor);
    PlayStatus(status::Idle_Fight);
  }

  bool PlayDying() override {
    conduct::HideHealthbar(*actor);
    // IsOffTheFloor is asked once, at the moment of death, and the animation chosen then is kept.
    return Minion().IsOffTheFloor() ? Enter({status::Dying, kOnce, {}, "Dying_Air"}) : SmallMonsterControl::PlayDying();
  }

  void OnDyingAnimationComplete(std::string_view anim_name) override {
    if (anim_name.starts_with(status::Dying.name)) PlayStatus(status::Dead);
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {Dying}, {Dead}};
    return rows;
  }

  bool PlayEnterSleep() {
    // Sleep is named as the next status, so no handler is needed here for the end of this
    // animation.
    Enter({status::EnterSleep, kOnce, status::Sleep});
    conduct::HideHealthbar(*actor);
    Minion().OnEnterSleep();
    return true;
  }

  // Needs an actor of exactly this kind or derived from it, and cannot be used before Initialize
  // has set one.
  fight_actor_animate_character_monster_maze_earthbossMinion& Minion() const {
    return static_cast<fight_actor_animate_character_monster_maze_earthbossMinion&>(*actor);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_monster_maze_earthbossMinion);
