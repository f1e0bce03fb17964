#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "Data/Characters/Character.h"
#include "Scenes/fight/core/FightData.h"

struct FightStories;

// What a window's start button begins.
struct SimulatedFight {
  using Kind = std::shared_ptr<FightData::SubOptions>;

  std::string name;
  const data_floorstyle_element* floorStyle = nullptr;
  int monsterLv = 1;
  WorldEffectList worldEffects{};
  std::function<Kind()> kind{};  // made for the player of that moment; it writes the win
  const FightStories* stories = nullptr;
  HeroList needHeroes{};  // empty: the player's usual party
  bool isBoss = true, growsWithParty = false;
};

// Fights with the player's own party, bonuses and numbers of that moment, played undrawn by auto battle, each in a
// process of its own that begins by loading the player's save. The fight writes its end into the player's data, and
// what it leaves is loaded here.
class RealFights {
 public:
  virtual ~RealFights() = default;

  // What the windows would begin for the player of this save. With a share the party is no longer as strong as it is
  // but has that share of the monsters' shown strength, and the end writes nothing.
  static std::shared_ptr<FightData> Make(std::string_view save, const SimulatedFight& fight, uint64_t seed,
                                         std::optional<float> share = {});

  // Answers whether it is won. After a defeat it isn't begun before the party has become a little stronger. To spare
  // hours, a floor style isn't fought again where its outcome is sure: when the party is as strong against its monsters
  // as in an earlier win at about the same level, and not near any defeat. Who grows with the party is always fought.
  virtual bool Win(const SimulatedFight& fight, float strength);
  // Without a thought for its outcome.
  virtual bool Play(const SimulatedFight& fight);

  int fought = 0, lost = 0;
  std::map<std::string, int> defeats;  // by the fight's name
  std::set<std::string> errors;        // each is printed once

 private:
  // Shares of the monsters' power.
  struct Known {
    float wonWith = 1e9f, lostWith = 0;
  };

  std::map<std::pair<const data_floorstyle_element*, int>, Known> known;
};
