#include "Scenes/fight/core/Cacher.h"

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

// What the pairs need of an actor, asked once.
struct CrowdedBody {
  const fight_actor_animate* actor;
  const CollisionInfo* shape;
  float left, center, right;
  MonsterType size;               // none for all but monster characters
  float toLeft = 0, toRight = 0;  // the deepest overlap for each way out; both are positive

  float& Towards(float amount) { return amount < 0 ? toLeft : toRight; }
};

CrowdedBody BodyOf(const fight_actor_animate* actor) {
  const CollisionInfo* shape = actor->colliderholder->moveCollision();
  const auto* monster = dynamic_cast<const fight_actor_animate_character_monster*>(actor);
  const Rect bounds = shape->Bounds();
  return {actor, shape, bounds.x, shape->Center().x, bounds.XMax(), monster ? monster->monsterType() : MonsterType{}};
}

// Monsters make way only for those of their own size.
bool JudgeIsSameLayer(const CrowdedBody& a, const CrowdedBody& b) {
  if (a.actor->team == fight_actor::Team::Hero) return b.actor->team == fight_actor::Team::Hero;
  return a.size != MonsterType{} && a.size == b.size;
}

// For A; B's is the opposite.
float getOverlapAmount(CrowdedBody& A, CrowdedBody& B) {
  if (A.right < B.left || B.right < A.left) return 0;
  const float amount = A.center < B.center ? B.left - A.right : B.right - A.left;
  // The shapes themselves are asked last, and only where the answer counts: in a crowd most pairs overlap.
  const bool counts = std::abs(amount) > std::min(A.Towards(amount), B.Towards(-amount));
  return counts && A.shape->CheckCollision(B.shape) ? amount : 0;
}

}  // namespace

fight_manager_util_cacher::Overlap fight_manager_util_cacher::OverlapCollisionCache::Of(
    const fight_actor* actor) const {
  for (const auto& [crowded, overlap] : overlapDict) {
    if (crowded == actor) return overlap;
  }
  return {};
}

void fight_manager_util_cacher::OverlapCollisionCacher::Cache() {
  const fight_manager_actor& roster = *fight_manager::ins->actors;
  const Actors teammates = searcherTeam == fight_actor::Team::Hero ? roster.GetMainHeroes() : roster.GetAllMonsters();
  engine::InlineList<CrowdedBody, 64> bodies;
  for (const fight_actor_animate* actor : teammates) bodies.push_back(BodyOf(actor));

  cache.Clear();
  cache.overlapDict.reserve(64);
  for (CrowdedBody* a = bodies.begin(); a != bodies.end(); ++a) {
    for (CrowdedBody* b = a + 1; b != bodies.end(); ++b) {
      const float amount = JudgeIsSameLayer(*a, *b) ? getOverlapAmount(*a, *b) : 0;
      if (amount == 0) continue;
      a->Towards(amount) = std::max(a->Towards(amount), std::abs(amount));
      b->Towards(-amount) = std::max(b->Towards(-amount), std::abs(amount));
    }
    if (a->toLeft == 0 && a->toRight == 0) continue;
    const bool isRight = a->toRight > a->toLeft;
    cache.overlapDict.emplace_back(a->actor,
                                   isRight ? Overlap{a->toRight, -a->toLeft} : Overlap{-a->toLeft, a->toRight});
  }
  state = State::Cached;
}

const fight_manager_util_cacher::OverlapCollisionCache* fight_manager_util_cacher::GetOverlapCollisionCache(
    fight_actor::Team team) {
  for (OverlapCollisionCacher* cacher : {&heroOverlapCollisionCacher, &monsterOverlapCollisionCacher}) {
    if (cacher->searcherTeam != team) continue;
    if (cacher->state != OverlapCollisionCacher::State::Cached) cacher->Cache();
    return &cacher->cache;
  }
  return nullptr;
}

void fight_manager_util_cacher::ResetCache() {
  heroOverlapCollisionCacher.Reset();
  monsterOverlapCollisionCacher.Reset();
}
