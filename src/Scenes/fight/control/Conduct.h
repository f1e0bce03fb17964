#pragma once

#include "Scenes/fight/core/FightTypes.h"

// The small things that an actor does in the same way whether a tree, a state or a script tells it to.
namespace conduct {

enum class InitialState { Awake, Sleep };

// Along x, between their positions.
float DistanceBetween(const fight_actor& actor, const fight_actor& other);
// 1 or -1; level counts as right.
float DirectionTo(const fight_actor& actor, float x);

// The nearest x to that one at which its mover lets it stand.
float ReachableX(const fight_actor& actor, float x);

// The speed of "Run_Fight" at which its feet keep up with the ground. Never 0.
float GetRunAnimSpeed(const fight_actor& actor);
// Turns, and moves for one step of its mover: a walk is asked for anew in each frame.
void Walk(fight_actor& actor, float direction);
// One frame's run to that end of the field. False when it has arrived.
bool WalkToEdge(fight_actor& actor, float direction);

// Of the main track. Stopping answers the speed that it had.
void SetAnimationSpeed(fight_actor& actor, float speed);
float StopAnimation(fight_actor& actor);

// How deep it may stand in a teammate.
float OverlapTolerance(const fight_actor& actor);
// One frame's drift out of a crowd. False when it stands clear enough, or cannot move.
bool SpreadOut(fight_actor& actor, float overlap_tolerance);

// Nothing for an actor without one.
void ShowHealthbar(fight_actor& actor);
void HideHealthbar(fight_actor& actor);
// Breaks off the timeline skill that is playing, if any.
void CancelSkill(fight_actor& actor, bool fromExternal = false);
// The first target of the timeline skill that is playing, if any.
fight_actor_animate* CurrentTarget(const fight_actor& actor);
// It stands idle or is at its default attack, so it may look about as it likes.
bool IsAtLeisure(const fight_actor& actor);

bool IsBoss(const fight_actor& actor);
// The end of the dead: one that `mayRemain` lies in its "Dead" animation; all others go back to their pool. False for
// one that may remain but has no such animation.
bool RemainOrVanish(fight_actor& actor, bool mayRemain);

}  // namespace conduct
