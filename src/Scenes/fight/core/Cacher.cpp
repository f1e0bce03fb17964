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
  MonsterType size;  // none for all but monster characters
  float overlap;
};

CrowdedBody BodyOf(const fight_actor_animate* actor) {
  const CollisionInfo* shape = actor->colliderholder->moveCollision();
  const auto* monster = dynamic_cast<const fight_actor_animate_character_monster*>(actor);
  const Rect bounds = shape->Bounds();
  return {actor, shape, bounds.x, shape->Center().x, bounds.XMax(), monster ? monster->monsterType() : MonsterType{},
          0};
}

// Monsters make way only for those of their own size.
bool JudgeIsSameLayer(const CrowdedBody& a, const CrowdedBody& b) {
  if (a.actor->team == fight_actor::Team::Hero) return b.actor->team == fight_actor::Team::Hero;
  return a.size != MonsterType{} && a.size == b.size;
}

float getOverlapAmount(const CrowdedBody& A, const CrowdedBody& B) {
  if (A.right < B.left || B.right < A.left) return 0;
  const float amount = A.center < B.center ? B.left - A.right : B.right - A.left;
  // The shapes themselves are asked last, and only where the answer counts: in a crowd most pairs overlap.
  const bool counts = std::abs(amount) > std::min(std::abs(A.overlap), std::abs(B.overlap));
  return counts && A.shape->CheckCollision(B.shape) ? amount : 0;
}

}  // namespace

float fight_manager_util_cacher::OverlapCollisionCache::AmountOf(const fight_actor* actor) const {
  for (const auto& [crowded, amount] : overlapDict) {
    if (crowded == actor) return amount;
  }
  return 0;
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
      if (std::abs(amount) > std::abs(a->overlap)) a->overlap = amount;
      if (std::abs(amount) > std::abs(b->overlap)) b->overlap = -amount;
    }
    if (a->overlap != 0) cache.overlapDict.emplace_back(a->actor, a->overlap);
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
