/*
 * Finds targets for the fight by range, edge distance, rectangle, nearness or chance. Each public
 * search builds a small family object that may filter and rank, and hands it to SearchWith, which
 * takes one layer after another from the roster, lets KeepTargets filter and order it, and appends
 * what still fits into the count. Order holds only within a layer: a far target of an earlier
 * layer comes before a near one of a later layer. The fight manager and its roster must exist when
 * a search runs.
 */
#include "Scenes/fight/core/Searcher.h"

#include <glm/geometric.hpp>

#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Collections/Extensions.h"

namespace {

using ActorSearcher = fight_manager_util_actorsearcher;
using Candidate = const fight_actor_animate&;

constexpr float kHitBoxShown = 0.3f;  // seconds, with the debug lines on

// The actor must have a colliderholder; it is not tested here.
const CollisionInfo* HurtShapeOf(const fight_actor& actor) { return actor.colliderholder->hurtCollision(); }

// A family of searches says who belongs (IsSearchTarget, else everybody) and who comes first (the lower Rank, else the
// one who was spawned first).

struct NearestFirst {
  // Measured in both axes to the target's position, not to its shape.
  float Rank(Candidate target) const { return glm::distance(searchFrom, Vec2(target.Position())); }

  Vec2 searchFrom;
};

struct SearchHelper_InsideRange : NearestFirst {
  SearchHelper_InsideRange(Vec2 from, float range) : NearestFirst{from}, band(fight_manager::ins->play_area_rect()) {
    // The band keeps the height of the play area, so only x decides who is inside. From x = 5 with
    // range 3 it reaches from 2 to 8. The height of the origin matters only for the ranking.
    band.x = from.x - range;
    band.width = 2 * range;
  }
  // The hurt shape is tested, so a target whose position lies outside the band may still belong
  // when its shape reaches in.
  bool IsSearchTarget(Candidate target) const { return HurtShapeOf(target)->CheckCollision(band); }

  Rect band;
};

struct SearchHelper_OutsideRange : SearchHelper_InsideRange {
  using SearchHelper_InsideRange::SearchHelper_InsideRange;
  // Only targets whose hurt shape does not touch the band remain. They still come nearest first.
  bool IsSearchTarget(Candidate target) const { return !SearchHelper_InsideRange::IsSearchTarget(target); }
};

struct SearchHelper_InsideRangeFront : SearchHelper_InsideRange {
  SearchHelper_InsideRangeFront(const fight_actor* searcher, float range)
      : SearchHelper_InsideRange(searcher->Position(), range), searcherDirection(searcher->direction_x()) {}
  bool IsSearchTarget(Candidate target) const {
    // A target at the same x counts as being on the right. With direction -1 and the searcher at
    // 6, a target at 4 gives side -1 and product 1, so it is in front; one at 6 gives -1 and is
    // not. A direction of 0 would accept both sides.
    const float side = target.Position().x >= searchFrom.x ? 1 : -1;
    return searcherDirection * side >= 0 && SearchHelper_InsideRange::IsSearchTarget(target);
  }

  float searcherDirection;
};

struct SearchHelper_InsideRangeByXDistance : NearestFirst {
  // Goes by the target's position and not by its shape, unlike the band above, and includes the
  // limit itself. The ranking still uses the distance in both axes.
  bool IsSearchTarget(Candidate target) const { return std::abs(searchFrom.x - target.Position().x) <= xDistance; }

  float xDistance;
};

template <class From>
struct InsideXEdge {
  // One edge distance serves both as rank and as limit, so the order always agrees with the
  // filter. The origin is either a shape or a point, and the overload is chosen by its type.
  float Rank(Candidate target) const { return CollisionChecker::Get_Edge_Distance_Between(from, HurtShapeOf(target)); }
  bool IsSearchTarget(Candidate target) const { return Rank(target) <= range; }

  From from;
  float range;
};
using SearchHelper_InsideXEdge_FromActor = InsideXEdge<const CollisionInfo*>;
using SearchHelper_InsideXEdge_FromVector2 = InsideXEdge<Vec2>;

// Has no Rank, so the targets keep the order of the roster. With debug lines on, the box is drawn
// once per search, when this object is built.
struct SearchHelper_InsideRect {
  explicit SearchHelper_InsideRect(const Rect& rect) : rect(rect) {
    if (!engine::DebugLines::IsOn()) return;
    engine::DebugLines::Box(rect, fight_manager::ins->play_area_z(), engine::DebugLines::kRed, kHitBoxShown);
  }
  bool IsSearchTarget(Candidate target) const { return HurtShapeOf(target)->CheckCollision(rect); }

  Rect rect;
};

struct SearchHelper_Closest {
  // Measures to the middle of the move shape, not to the position. Without a filter there is no
  // limit of distance.
  float Rank(Candidate target) const { return glm::distance(from, target.colliderholder->moveCollision()->Center()); }

  Vec2 from;
};

struct SearchHelper_Furthest : SearchHelper_Closest {
  // Negating the distance turns the order round without touching ties: equally far targets still
  // keep the order of the roster.
  float Rank(Candidate target) const { return -SearchHelper_Closest::Rank(target); }
};

// Empty on purpose of its type alone: KeepTargets recognises it and shuffles instead of sorting.
struct SearchHelper_Random {};

// All that differs between the two teams.
Actors GroupOf(HeroLayer layer) { return fight_manager::ins->actors->GetHeroesOfLayer(layer); }
Actors GroupOf(MonsterLayer layer) { return fight_manager::ins->actors->GetMonstersOfLayer(layer); }
// The layer argument only selects the overload: a hero weighs nothing with a defense of 0, a
// monster with a target weight of 0.
bool WeighsNothing(Candidate hero, HeroLayer) { return hero.stat->Defense() == 0; }
bool WeighsNothing(Candidate monster, MonsterLayer) { return monster.targetWeight() == 0; }

template <class Family>
void SortByRank(Actors& actors, const Family& family) {
  // Each rank is worked out once and kept, not again at each comparison. The place breaks ties,
  // because std::sort alone does not keep equal elements in order.
  struct Ranked {
    float rank;
    size_t place;
    fight_actor_animate* actor;
  };
  engine::InlineList<Ranked, 64> ranked;
  for (fight_actor_animate* actor : actors) ranked.push_back({family.Rank(*actor), ranked.size(), actor});
  std::sort(ranked.begin(), ranked.end(),
            [](const Ranked& a, const Ranked& b) { return a.rank != b.rank ? a.rank < b.rank : a.place < b.place; });
  for (size_t i = 0; i < actors.size(); ++i) actors[i] = ranked[i].actor;
}

template <class Family, class Layer>
void KeepTargets(Actors& group, const Family& family, Layer layer, bool ignoreZeroWeightTarget) {
  group.erase_if([&](const fight_actor_animate* actor) {
    // Validity comes first, because the weight and the family's filter read from the actor.
    if (fight_actor::IsInvalid(actor) || (ignoreZeroWeightTarget && WeighsNothing(*actor, layer))) return true;
    // Decided at compile time: a family without IsSearchTarget keeps everybody who got this far.
    if constexpr (requires { family.IsSearchTarget(*actor); }) return !family.IsSearchTarget(*actor);
    return false;
  });
  // One target or none needs no order, so nothing is ranked or shuffled then.
  if (group.size() < 2) return;
  if constexpr (requires { family.Rank(*group.front()); }) SortByRank(group, family);
  if constexpr (std::is_same_v<Family, SearchHelper_Random>) Extensions_IList::Shuffle(group);
}

template <class Family, class Layer>
Actors SearchWith(const Family& family, const SearchLayers<Layer>& layers, ActorSearchOptions options, int count) {
  Actors found;
  if (count == 0) return found;
  // kAll means no limit, and any other count below zero becomes 1. Zero has already returned an
  // empty list.
  const size_t most = count == ActorSearcher::kAll ? SIZE_MAX : std::max(count, 1);
  for (const Layer layer : layers) {
    Actors group = GroupOf(layer);
    // Taken before the filter, so it speaks of the whole layer and not of the targets found. With
    // searchNextLayerIfAllDead, one living actor out of range is enough to end the search here,
    // even with an empty result.
    const bool lives = std::any_of(group.begin(), group.end(), fight_actor::IsAlive);
    KeepTargets(group, family, layer, options.ignoreZeroWeightTarget);
    // Cut after the ordering, so the best ranked stay. With a limit of 3 and 2 found already, this
    // layer adds at most 1. The loop ends once the limit is reached, so the subtraction cannot
    // wrap.
    group.truncate(most - found.size());
    // Duplicates are not removed: layers that overlap would list an actor twice.
    found.append(group);
    if (found.size() == most || (lives && options.searchNextLayerIfAllDead)) break;
  }
  return found;
}

}  // namespace

ActorSearcher::Center::Center(const fight_actor* searcher) : Vec2(searcher->Position()) {
  const CollisionInfo* body = searcher->colliderholder ? searcher->colliderholder->moveCollision() : nullptr;
  // The middle of the move shape replaces the position when there is one, which matches how
  // Closest and Furthest measure their targets.
  if (body) Vec2::operator=(body->Center());
}

Actors ActorSearcher::Find_InsideRange_Heroes(Origin from, float range, HeroLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_InsideRange(from, range), layers, options, count);
}
Actors ActorSearcher::Find_InsideRange_Monsters(Origin from, float range, MonsterLayers layers, Options options,
                                                int count) {
  return SearchWith(SearchHelper_InsideRange(from, range), layers, options, count);
}

Actors ActorSearcher::Find_OutsideRange_Heroes(Origin from, float range, HeroLayers layers, Options options,
                                               int count) {
  return SearchWith(SearchHelper_OutsideRange(from, range), layers, options, count);
}
Actors ActorSearcher::Find_OutsideRange_Monsters(Origin from, float range, MonsterLayers layers, Options options,
                                                 int count) {
  return SearchWith(SearchHelper_OutsideRange(from, range), layers, options, count);
}

Actors ActorSearcher::Find_InsideRangeFront_Heroes(const fight_actor* searcher, float range, HeroLayers layers,
                                                   Options options, int count) {
  // Takes the searcher itself and not just a point, because its facing decides what is in front.
  return SearchWith(SearchHelper_InsideRangeFront(searcher, range), layers, options, count);
}
Actors ActorSearcher::Find_InsideRangeFront_Monsters(const fight_actor* searcher, float range, MonsterLayers layers,
                                                     Options options, int count) {
  return SearchWith(SearchHelper_InsideRangeFront(searcher, range), layers, options, count);
}

Actors ActorSearcher::Find_InsideRangeXDistance_Heroes(Origin from, float range, HeroLayers layers, Options options,
                                                       int count) {
  return SearchWith(SearchHelper_InsideRangeByXDistance{{from}, range}, layers, options, count);
}
Actors ActorSearcher::Find_InsideRangeByXDistance_Monsters(Origin from, float range, MonsterLayers layers,
                                                           Options options, int count) {
  return SearchWith(SearchHelper_InsideRangeByXDistance{{from}, range}, layers, options, count);
}

Actors ActorSearcher::Find_Inside_X_Edge_Heroes(const fight_actor* searcher, float range, HeroLayers layers,
                                                Options options, int count) {
  // Measured from the searcher's hurt shape, so its own width is taken into account; the overload
  // for a point starts from that point.
  return SearchWith(SearchHelper_InsideXEdge_FromActor{HurtShapeOf(*searcher), range}, layers, options, count);
}
Actors ActorSearcher::Find_Inside_X_Edge_Monsters(const fight_actor* searcher, float range, MonsterLayers layers,
                                                  Options options, int count) {
  return SearchWith(SearchHelper_InsideXEdge_FromActor{HurtShapeOf(*searcher), range}, layers, options, count);
}

Actors ActorSearcher::Find_Inside_X_Edge_Heroes(Vec2 from, float range, HeroLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_InsideXEdge_FromVector2{from, range}, layers, options, count);
}
Actors ActorSearcher::Find_Inside_X_Edge_Monsters(Vec2 from, float range, MonsterLayers layers, Options options,
                                                  int count) {
  return SearchWith(SearchHelper_InsideXEdge_FromVector2{from, range}, layers, options, count);
}

Actors ActorSearcher::Find_InsideRect_Heroes(const Rect& r, HeroLayers layers, Options options, int count) {
  // A limited count keeps those who come first in the roster, not the nearest.
  return SearchWith(SearchHelper_InsideRect(r), layers, options, count);
}
Actors ActorSearcher::Find_InsideRect_Monsters(const Rect& r, MonsterLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_InsideRect(r), layers, options, count);
}

Actors ActorSearcher::Find_Closest_Heroes(Center from, HeroLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_Closest{from}, layers, options, count);
}
Actors ActorSearcher::Find_Closest_Monsters(Center from, MonsterLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_Closest{from}, layers, options, count);
}

Actors ActorSearcher::Find_Furthest_Heroes(Center from, HeroLayers layers, Options options, int count) {
  // With a count of 1 and several layers, this gives the furthest of the first layer that yields a
  // target, not the furthest of all.
  return SearchWith(SearchHelper_Furthest{{from}}, layers, options, count);
}
Actors ActorSearcher::Find_Furthest_Monsters(Center from, MonsterLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_Furthest{{from}}, layers, options, count);
}

Actors ActorSearcher::Find_Random_Heroes(HeroLayers layers, Options options, int count) {
  // The group is shuffled before it is cut, so a limited count draws at random without repeats
  // within a layer. Earlier layers still fill the count first.
  return SearchWith(SearchHelper_Random{}, layers, options, count);
}
Actors ActorSearcher::Find_Random_Monsters(MonsterLayers layers, Options options, int count) {
  return SearchWith(SearchHelper_Random{}, layers, options, count);
}
