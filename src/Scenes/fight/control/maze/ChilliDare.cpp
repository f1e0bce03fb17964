/*
 * Passes a boss's changes of state on to its hands and defines the statuses a hand can take. Each
 * override on the boss calls TellHands before its own base version, so the hands hear of the
 * change even if the boss then refuses it. A hand accepts or declines through its own PlayStatus.
 */
#include "Scenes/fight/actors/maze/ChilliDare.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"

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

  // Returns the object as its base so that each override can tell the hands and play the status in
  // one expression. The callers must keep the qualified Parent:: call: a plain virtual call would
  // land in the same override again and recurse without end.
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
    // Declining leaves CurrentStatus as it is, so a stun does not cut this skill short.
    if (action == status::Stunned && hand_status::IsSkill01(CurrentStatus)) return false;
    return ObjectControl::PlayStatus(action, actionParams);
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    // Skill01_Begin names no following status, unlike Skill01_End and Skill02, which lead back to
    // Idle_Fight.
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
