#include "Scenes/fight/actors/CrowdStagger.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>
#include <limits>

#include "Engine/Core/InlineList.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/space/fight_shadow_snapground.h"
#include "Scenes/fight/skills/warnings/RedGround.h"

namespace {

constexpr float kRoom = 1.45f;       // of the mean width of two bodies, from middle to middle
constexpr float kHurtReach = 0.63f;  // of the body's width, from its middle: what is hit is a little wider
constexpr size_t kLongestLine = 32;
constexpr float kTendency = 0.05f;               // metres
constexpr float kBefore = 0.6f, kBehind = 0.4f;  // there is more ground before the line than behind it

struct Stander {
  CrowdStagger* who;
  float x, width;            // by the rules
  Vec2 drawn;                // at this moment, from there
  int order;                 // the higher is drawn later
  int number;                // as they came
  float aside = 0, row = 0;  // how far from there it hides fewest
};
using Line = engine::InlineList<Stander, kLongestLine>;

float RoomBetween(const Stander& left, const Stander& right) { return kRoom * (left.width + right.width) / 2; }

// Gives everybody the room that they need, and moves all of them as little as possible: those who would overlap form a
// group, which spreads around its own middle.
void SpreadOut(Line& line, float furthestAside) {
  struct Group {
    size_t first;
    float places, count;  // the sum of the places, each less the room that is taken up before it
    float Start() const { return places / count; }
  };
  std::array<Group, kLongestLine> groups;
  size_t used = 0;
  float taken = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    if (i > 0) taken += RoomBetween(line[i - 1], line[i]);
    line[i].aside = taken;
    groups[used++] = {i, line[i].x - taken, 1};
    for (; used > 1 && groups[used - 2].Start() >= groups[used - 1].Start(); --used) {
      groups[used - 2].places += groups[used - 1].places;
      groups[used - 2].count += groups[used - 1].count;
    }
  }
  for (size_t group = 0; group < used; ++group) {
    const size_t end = group + 1 < used ? groups[group + 1].first : line.size();
    float furthest = furthestAside;  // in bodies: too many stand closer, all alike
    for (size_t i = groups[group].first; i < end; ++i) {
      line[i].aside = groups[group].Start() + line[i].aside - line[i].x;
      furthest = std::max(furthest, std::abs(line[i].aside) / line[i].width);
    }
    for (size_t i = groups[group].first; i < end; ++i) line[i].aside *= furthestAside / furthest;
  }
}

// What the party guards. A ship is too wide to be hidden.
struct Guarded {
  float x, width;
};
using GuardedThings = engine::InlineList<Guarded, 4>;

GuardedThings WhatIsGuarded(const fight_manager_actor& roster) {
  constexpr float kWidest = 3;
  GuardedThings things;
  for (const fight_actor* thing : roster.GetHeroesAliveOfLayer(HeroLayer::DefenceObject)) {
    const float width = thing->colliderholder->moveCollision()->Width();
    if (width <= kWidest) things.push_back({thing->Position().x, width});
  }
  return things;
}

// Whoever is safe must look so, and whoever stands on red ground, too; and nobody leaves the field, or hides what they
// guard, as far as that allows it. They push their neighbours along, who may stand a little further from their place
// for that.
void KeepAside(Line& line, float furthestAside, const RedGround::Stretches& allRed, const GuardedThings& guarded) {
  constexpr float kFurther = 1.5f;                      // in bodies
  constexpr float kRoomBeside = 0.35f;                  // between somebody and what they guard
  const float roomForRest = allRed.empty() ? 0.7f : 0;  // who are pushed along by them
  const fight_manager& fight = *fight_manager::ins;
  const float firstX = fight.GetPlayAreaPosOfPivot(KervoPivot::Left_Bottom).x;
  const float lastX = fight.GetPlayAreaPosOfPivot(KervoPivot::Right_Bottom).x;
  struct Place {
    float x, from, to;
  };
  std::array<Place, kLongestLine> places;
  for (size_t i = 0; i < line.size(); ++i) {
    const auto& [who, x, width, drawn, order, number, aside, row] = line[i];
    const float reach = width * kHurtReach, furthest = kFurther * furthestAside * width;
    Place& place = places[i] = {x + aside, std::max(x - furthest, std::min(x, firstX)),
                                std::min(x + furthest, std::max(x, lastX))};
    for (const auto& red : allRed) {
      if (x + reach <= red.from) {
        place.to = std::min(place.to, red.from - reach);
      } else if (x - reach >= red.to) {
        place.from = std::max(place.from, red.to + reach);
      } else {
        place.from = std::max(place.from, std::min(x, red.from));
        place.to = std::min(place.to, std::max(x, red.to));
      }
    }
    for (const Guarded& thing : guarded) {
      const float clear = kRoomBeside + (thing.width + width) / 2, left = thing.x - clear, right = thing.x + clear;
      if (x + aside < thing.x && left >= place.from) {
        place = {place.x, place.from - roomForRest, std::min(place.to, left)};
      } else if (x + aside >= thing.x && right <= place.to) {
        place = {place.x, std::max(place.from, right), place.to + roomForRest};
      }
    }
  }
  std::array<float, kLongestLine> gaps;
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    gaps[i] = std::min(places[i + 1].x - places[i].x, RoomBetween(line[i], line[i + 1]));
  }
  const auto move = [&](size_t i, float x) { places[i].x = std::min(std::max(x, places[i].from), places[i].to); };
  for (size_t i = 0; i < line.size(); ++i) {
    move(i, i == 0 ? places[i].x : std::max(places[i].x, places[i - 1].x + gaps[i - 1]));
  }
  for (size_t i = line.size(); i-- > 0;) {
    if (i + 1 < line.size()) move(i, std::min(places[i].x, places[i + 1].x - gaps[i]));
    line[i].aside = places[i].x - line[i].x;
  }
}

// How much two faces hide each other that are so far apart: from 0 to 1.
float ShareHidden(Vec2 apart) {
  constexpr float kRoomOfHead = 1.4f;  // metres, with hat and hair
  return std::max(0.0f, 1 - std::hypot(apart.x, apart.y) / kRoomOfHead);
}

// Heroes share one drawing order, and whoever stands lower covers the others. So the party tries all rows for those in
// which fewest faces are hidden, and rather keeps its own: who changes rows passes before somebody.
void ChooseRows(Line& line, float depth) {
  constexpr size_t kRows = 3, kMostHeroes = 5;
  constexpr float kTrouble = 0.05f, kOffLine = 0.02f;
  constexpr float kApart = 0.02f;  // two in one row would cover each other by turns, from frame to frame
  const float rows[kRows] = {0, -kBefore * depth, kBehind * depth};
  const size_t heroes = std::min(line.size(), kMostHeroes);

  // What each row costs its hero, and each pair of rows two of them.
  float alone[kMostHeroes][kRows], together[kMostHeroes][kMostHeroes][kRows][kRows];
  for (size_t i = 0; i < heroes; ++i) {
    for (size_t row = 0; row < kRows; ++row) {
      alone[i][row] = kTrouble * std::abs(rows[row] - line[i].drawn.y) + (row == 0 ? 0 : kOffLine);
    }
    for (size_t j = 0; j < i; ++j) {
      const float between = line[i].x + line[i].aside - line[j].x - line[j].aside;
      const float sameRow = ShareHidden({between, 0});
      for (size_t row = 0; row < kRows; ++row) {
        together[i][j][row][row] = sameRow;
        for (size_t other = 0; other < row; ++other) {
          together[i][j][row][other] = together[i][j][other][row] =
              sameRow == 0 ? 0 : ShareHidden({between, rows[row] - rows[other]});
        }
      }
    }
  }

  // Hero by hero, and back as soon as a choice can't be the best any more.
  std::array<size_t, kMostHeroes> chosen{}, tried{};
  std::array<float, kMostHeroes + 1> cost{};
  float least = std::numeric_limits<float>::max();
  for (size_t i = 0;;) {
    if (tried[i] == kRows) {
      if (i == 0) break;
      ++tried[--i];
      continue;
    }
    cost[i + 1] = cost[i] + alone[i][tried[i]];
    for (size_t j = 0; j < i; ++j) cost[i + 1] += together[i][j][tried[i]][tried[j]];
    if (cost[i + 1] >= least) {
      ++tried[i];
    } else if (i + 1 < heroes) {
      tried[++i] = 0;
    } else {
      least = cost[heroes], chosen = tried;
      ++tried[i];
    }
  }
  for (size_t i = 0; i < heroes; ++i) {
    const float row = rows[chosen[i]];
    line[i].row = row == 0 ? 0 : row + kApart * static_cast<float>(line[i].number);
  }
}

// Monsters are drawn in the order in which they came, and so are their rows.
float RowOfMonster(const Line& line, const Stander& self, float rowDepth, float crowdDepth) {
  int behind = 0, before = 0;
  bool isEarlier = true;
  for (const Stander& each : line) {
    if (&each == &self) isEarlier = false;
    if (&each == &self || std::abs(each.x - self.x) > 0.7f * self.width) continue;
    ++((each.order == self.order ? isEarlier : each.order < self.order) ? behind : before);
  }
  if (behind + before == 0) return 0;
  const float depth = std::min(rowDepth, crowdDepth / static_cast<float>(behind + before));
  return depth * (kBehind * static_cast<float>(before) - kBefore * static_cast<float>(behind));
}

}  // namespace

DESCRIBE(CrowdStagger, fight_actorcomp_optional, figure, shadow, marker, rowDepth, crowdDepth, furthestAside);

Vec2 CrowdStagger::PlaceOf(const fight_actor& someone) {
  const auto* stagger = someone.GetNode().Get<CrowdStagger>();
  return stagger ? stagger->place : Vec2(0);
}

Rect CrowdStagger::FaceOf(const fight_actor_animate& hero) {
  const Rect body = hero.colliderholder->moveCollision()->Bounds();
  const Vec2 aside = PlaceOf(hero);
  return {body.x + aside.x, body.y + aside.y + 0.4f * body.height, body.width, 0.6f * body.height};
}

void CrowdStagger::OnAwake() {
  figureAtRest = figure->LocalPosition();
  markerAtRest = marker->LocalPosition();
  shadowAtRest = {shadow->GetNode().LocalPosition().x, shadow->shadowOffset};
}

void CrowdStagger::OnDisabled() {
  place = wanted = {};
  untilNextLook = 0;
  Pose();
}

void CrowdStagger::LateFrame() {
  constexpr float kSpeed = 4;
  const float step = FightContext::Step();
  if ((untilNextLook -= step) <= 0) ArrangeCrowd();
  if (place == Vec2(0) && wanted == Vec2(0)) return;
  place += glm::clamp(wanted - place, -kSpeed * step, kSpeed * step);
  Pose();
}

void CrowdStagger::Want(Vec2 newPlace) {
  constexpr float kLookEvery = 0.15f;
  untilNextLook = kLookEvery;
  wanted = fight_actor::IsInvalid(actor) ? place : newPlace;
}

void CrowdStagger::ArrangeCrowd() {
  Want({});
  const fight_manager_actor& roster = *fight_manager::ins->actors;
  const bool isHero = actor->team == fight_actor::Team::Hero;
  Line line;
  for (const fight_actor* other : isHero ? roster.GetMainHeroesAlive() : roster.GetAllMonstersAlive()) {
    auto* stagger = other->GetNode().Get<CrowdStagger>();
    if (!stagger) continue;
    stagger->Want({});
    if (other->FixedType || conduct::IsBoss(*other) || line.size() == kLongestLine) continue;
    const SortingLayerComponent* sorting = other->sortingLayerComponent();
    line.push_back({.who = stagger,
                    .x = other->Position().x,
                    .width = other->colliderholder->moveCollision()->Width(),
                    .drawn = stagger->place,
                    .order = sorting ? sorting->sortingOrder : 0,
                    .number = static_cast<int>(line.size())});
  }
  // As they are seen now, so that two who stand on one spot don't keep changing sides. At first every second one goes
  // left, for those who are next to each other also have neighbouring rows.
  std::ranges::sort(line, {}, [](const Stander& each) {
    return std::pair(each.x + 0.3f * each.drawn.x + (each.number % 2 == 0 ? -kTendency : kTendency), each.number);
  });
  SpreadOut(line, furthestAside);
  if (isHero && !line.empty()) {
    KeepAside(line, furthestAside, RedGround::Showing(), WhatIsGuarded(roster));
    ChooseRows(line, rowDepth);
  }
  for (const Stander& each : line) {
    each.who->Want({each.aside, isHero ? each.row : RowOfMonster(line, each, rowDepth, crowdDepth)});
  }
}

void CrowdStagger::Pose() {
  figure->SetLocalPosition(figureAtRest);
  // The depth decides which hero covers which.
  if (place != Vec2(0)) figure->SetWorldPosition(figure->WorldPosition() + Vec3(place, 0.2f * place.y));
  Node& below = shadow->GetNode();
  below.SetLocalPosition({shadowAtRest.x + place.x, below.LocalPosition().y, below.LocalPosition().z});
  shadow->shadowOffset = shadowAtRest.y + place.y;
  marker->SetLocalPosition(markerAtRest + Vec3(place.x, 0, 0));
}
