#pragma once

#include <map>
#include <random>
#include <set>
#include <string_view>
#include <vector>

#include "Scenes/fight/actors/fight_actor.h"

class fight_manager;

// A player who does what the signs on the field ask, with one tap or drag for each, as soon and as exactly as a thumb
// can: leaves red ground, goes where an arrow points, spreads out, and breaks what has a fuse.
class SignReader {
 public:
  // A plain thumb draws no line beside red ground: it leads everybody to one spot.
  explicit SignReader(bool isPlain);

  void Step(const fight_manager& fight);
  // A shield over the party or a star over the boss: the moment for a skill that was kept.
  bool AsksForSkill() const { return asksForSkill; }
  // Taps and drags so far.
  int Orders() const { return orders; }
  // Whom the party was set upon, and skills are aimed at; none for whoever comes first.
  static const fight_actor_animate* Chosen(const fight_manager& fight);

 private:
  struct Sign {
    const Template* prefab;
    std::vector<Node*> seen;
  };

  void LookFor(const fight_manager& fight, Sign& sign);
  bool IsNew(const Sign& sign) const;
  void Settle(const Sign& sign);
  // Answers whether there was any need to.
  bool LeaveRedGround(const fight_manager& fight);
  void BreakFuses(const fight_manager& fight);

  Sign brace, stop, spread, haven, redGround;
  std::map<const Node*, float> shownFor;
  std::set<const Node*> answered;
  std::mt19937 chance;
  std::normal_distribution<float> error{0, 0.3f};  // of the thumb, in metres
  const bool isPlain;
  float untilNextTap = 0;
  int orders = 0;
  bool asksForSkill = false;
};
