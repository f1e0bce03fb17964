#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "DevTools/FightTests/Legibility.h"
#include "DevTools/FightTests/SignWitness.h"

class FightData;

// One undrawn fight, from the scene change to a few seconds after its verdict.
struct FightTrial {
  enum class Kind {
    Strong,    // must win
    Weak,      // must lose
    Open,      // may end either way
    Lasting,   // nobody dies before their time, so that late attacks and long cooldowns have their turn
    Heedless,  // fought by hand without a step aside, each skill as soon as it is ready; may end either way
    Heedful,   // the same, but the player does what the signs ask
    Watched,   // the player only looks on, and no skill is ever cast; may end either way
  };
  struct Result {
    bool won = false;
    float seconds = 0;
    float heroHealth = 0, monsterHealth = 0;  // the shares that are left
    int orders = 0;                           // that the signs asked for
    std::vector<std::string> errors;
    std::set<std::string> skillsCast;
    Legibility legibility;  // when it was measured
    SignFindings signs;     // when they were watched
  };

  // In an empty world, which it leaves as it is then.
  Result Play() const;

  Kind kind;
  std::string setup;               // a line of FightSetup
  std::string_view keptSkillOf{};  // the hero whose skill a heedful player keeps for the sign that asks for it
  // By hand: a player who casts no skill, and leads the whole party to one spot.
  bool isPlain = false;
  // Takes the place of the setup. Asked when the root stands, so it may bring its own player.
  std::function<std::shared_ptr<FightData>()> makeFight{};
  std::function<void(const Result&)> whenOver{};  // while its world still stands
  bool measuresLegibility = false;
  std::optional<SignTrial> watchesSigns{};
};
