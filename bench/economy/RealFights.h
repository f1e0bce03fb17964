#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Data/Characters/Character.h"
#include "Scenes/fight/core/FightData.h"
#include "User/UserData.h"

// Fights as the windows begin them, with the player's own party, bonuses and numbers of that moment, played undrawn by
// auto battle, each in a process of its own that begins by loading the player's save.
class RealFights {
 public:
  struct Fight {
    const data_floorstyle_element* floorStyle = nullptr;
    int monsterLv = 0;
    WorldEffectList worldEffects{};
    HeroList needHeroes{};  // empty: the player's usual party
  };

  explicit RealFights(size_t jobs) : jobs(jobs) {}
  virtual ~RealFights() = default;

  // What the windows would begin for the player of this save. With a share the party is no longer as strong as it is
  // but has that share of the monsters' shown strength.
  static std::shared_ptr<FightData> Make(const std::string& save, const Fight& fight, uint64_t seed,
                                         std::optional<float> share = {});

  // Answers which are won. Only those are fought that the player dares to begin, and after a defeat not before the
  // party has become a little stronger. To spare hours, a floor style is not fought again where its outcome is sure:
  // when the party is as strong against its monsters as in an earlier win at about the same level, and not near any
  // defeat.
  virtual std::vector<bool> Play(const UserData& player, float strength, const std::vector<Fight>& fights,
                                 const std::vector<bool>& dares);

  int fought = 0, lost = 0;
  std::set<std::string> errors;  // each is printed once

 private:
  // Shares of the monsters' power.
  struct Known {
    float wonWith = 1e9f, lostWith = 0;
  };

  Known& Find(const Fight& fight);

  const size_t jobs;
  std::map<std::pair<const data_floorstyle_element*, int>, Known> known;
};
