/*
 * Answers where red ground lies and whether a body stands on it, would stand on it or would cross
 * it. Collect turns the active warnings in the pool into stretches along x, afresh for each
 * question, and the other functions compare a body's left and right edges with them. Questions
 * about a body allow for a late blow through kLateBy, while Showing and IsWayOut go by what is not
 * yet over.
 */
#include "Scenes/fight/skills/warnings/RedGround.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Engine/Assets/Template.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

using RedGround::Stretch;
using RedGround::Stretches;

// A blow may fall so long after its sign.
constexpr float kLateBy = 0.35f;

// Also what has been over for less than these seconds. A warning may go along with its caster.
Stretches Collect(float lateBy) {
  // Looked up once, on the first call. The pools are keyed by template pointer, so these must be
  // the same templates the spawner helper loads.
  static const Template* const kPrefabs[] = {Template::Load(Fight_WarnSpawnerHelper::kAreaPath),
                                             Template::Load(Fight_WarnSpawnerHelper::kMazeAreaPath)};
  const auto& pools = fight_manager::ins->prefabVarietyPooler->prefabPoolerDictionary();
  Stretches found;
  for (const Template* prefab : kPrefabs) {
    const auto pool = pools.find(prefab);
    if (pool == pools.end()) continue;
    for (const Node* warning : pool->second->childs()) {
      if (!warning->IsActive()) continue;
      const auto& red = *warning->Get<fight_actor_inanimate_warnarea>();
      // The node stands at the middle of its area: x = 5 with a width of 4 covers 3 to 7.
      const float x = warning->WorldPosition().x, reach = red.warnArea().width / 2;
      if (!red.isOver || red.secondsOver < lateBy) found.push_back({x - reach, x + reach});
    }
  }
  return found;
}

bool IsIn(const Stretches& allRed, float from, float to) {
  return std::ranges::any_of(allRed, [&](const Stretch& red) { return red.Reaches(from, to); });
}

Rect BodyOf(const fight_actor& who) { return who.colliderholder->hurtCollision()->Bounds(); }

}  // namespace

Stretches RedGround::Showing() { return Collect(0); }

bool RedGround::IsUnder(const fight_actor& who) { return IsAt(who, who.Position().x); }

bool RedGround::IsAt(const fight_actor& who, float x) {
  const Rect body = BodyOf(who);
  // Shifts the body as it is now: one from 1 to 2 standing at 1.5, asked about 4, is tested from
  // 3.5 to 4.5.
  const float way = x - who.Position().x;
  return IsIn(Collect(kLateBy), body.x + way, body.XMax() + way);
}

bool RedGround::IsOnWay(const fight_actor& who, float x) {
  const Rect body = BodyOf(who);
  return IsIn(Collect(kLateBy), std::min(body.x, x), std::max(body.XMax(), x));
}

bool RedGround::IsAhead(const fight_actor& who, float step) {
  const Rect body = BodyOf(who);
  // The sign of the step is its direction, so just the leading edge moves: a body from 3 to 4 with
  // a step of -2 is tested from 1 to 4.
  const float from = body.x + std::min(step, 0.0f), to = body.XMax() + std::max(step, 0.0f);
  return std::ranges::any_of(
      Collect(kLateBy), [&](const Stretch& red) { return red.Reaches(from, to) && !red.Reaches(body.x, body.XMax()); });
}

bool RedGround::IsWayOut(float x) {
  constexpr float kFoot = 0.2f;
  const fight_manager& fight = *fight_manager::ins;
  const Rect field = fight.play_area_rect();
  if (x < field.x || x > field.XMax()) return false;
  const Stretches allRed = Showing();
  return !IsIn(allRed, x - kFoot, x + kFoot) &&
         std::ranges::any_of(fight.actors->GetMainHeroesAlive(), [&](const fight_actor* hero) {
           const Rect body = BodyOf(*hero);
           return IsIn(allRed, body.x, body.XMax());
         });
}

float RedGround::Beside(const fight_actor& hero, float x) {
  constexpr float kNudge = 0.9f, kGap = 0.15f;
  const Rect field = fight_manager::ins->play_area_rect(), body = BodyOf(hero);
  const float left = body.x - hero.Position().x, right = body.XMax() - hero.Position().x;
  const auto isFree = [&](float place) { return place >= field.x && place <= field.XMax() && !IsAt(hero, place); };
  if (isFree(x)) return x;
  std::optional<float> nearest;
  for (const Stretch& red : Showing()) {
    for (const float place : {red.from - right - kGap, red.to - left + kGap}) {
      // The first find must lie within kNudge of x, and later ones must be nearer still. For red
      // from 4 to 6, a body reaching 0.5 to each side and x = 5.8, the places are 3.35 and 6.65;
      // the second is 0.85 away and is taken if free.
      const float least = nearest ? std::abs(*nearest - x) : kNudge;
      if (std::abs(place - x) < least && isFree(place)) nearest = place;
    }
  }
  // With no free place near enough, x comes back unchanged and may still be on red ground.
  return nearest.value_or(x);
}
