#pragma once

#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"

// Runs back and forth through an opponent of its own choice, to a point a little beyond it each time. Running is no
// status of its own, and never arrives: its tree says PlayGotoOpponent(-1).
class BouncingControl : public fight_actorcomp_control_animate_BT {
 public:
  static void Describe(Class<BouncingControl>& c);

  void Initialize(fight_actor* actor) override;
  bool PlayGotoOpponent(fight_actor_animate* targetOpponent) override;

  float bounceOffset = 1;

 protected:
  enum class Choice { Random, Closest };

  explicit BouncingControl(Choice choice) : choice(choice) {}

  // From the layers of its searcher's condition. When nobody is there, it keeps the one that it has.
  bool ChooseOpponent();
  float GetTargetPosX(const fight_actor& target) const;

 private:
  const Choice choice;
};

// A minion with a lit fuse, which picks its victim at random.
class fight_actorcomp_control_animate_BT_001_minionBomber : public BouncingControl {
 public:
  static void Describe(Class<fight_actorcomp_control_animate_BT_001_minionBomber>& c);

  fight_actorcomp_control_animate_BT_001_minionBomber() : BouncingControl(Choice::Random) {}
};
