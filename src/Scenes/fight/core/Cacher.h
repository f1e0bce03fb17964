#pragma once

#include <utility>
#include <vector>

#include "Scenes/fight/actors/fight_actor.h"

// What many actors ask in one frame and is dear to work out: how far each stands inside a teammate.
// The first question of a frame works it out; the manager drops it after the trees have decided.
class fight_manager_util_cacher {
 public:
  // The widths of its deepest overlaps, signed by the way out; 0 for one who stands free.
  struct Overlap {
    float deepest = 0;
    float opposed = 0;  // the deepest of those that push it the other way
  };
  struct OverlapCollisionCache {
    Overlap Of(const fight_actor* actor) const;
    void Clear() { overlapDict.clear(); }

    std::vector<std::pair<const fight_actor_animate*, Overlap>> overlapDict;
  };

  // None for what is no team.
  const OverlapCollisionCache* GetOverlapCollisionCache(fight_actor::Team team);
  void ResetCache();

 private:
  struct OverlapCollisionCacher {
    enum class State { Before_Cache, Cached };

    void Cache();
    void Reset() { state = State::Before_Cache; }

    fight_actor::Team searcherTeam;
    State state = State::Before_Cache;
    OverlapCollisionCache cache;
  };

  OverlapCollisionCacher heroOverlapCollisionCacher{fight_actor::Team::Hero};
  OverlapCollisionCacher monsterOverlapCollisionCacher{fight_actor::Team::Monster};
};
