#include "Scenes/fight/actors/CrowdStagger.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>

#include "Engine/Core/InlineList.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/space/fight_shadow_snapground.h"

namespace {

constexpr float kFurthestAside = 0.7f;  // of the body's width
constexpr float kRoom = 1.45f;          // of the mean width of two bodies, from middle to middle
constexpr size_t kLongestLine = 32;
constexpr float kTendency = 0.05f;               // metres
constexpr float kBefore = 0.6f, kBehind = 0.4f;  // there is more ground before the line than behind it

struct Stander {
  CrowdStagger* who;
  float x, width;  // by the rules
  Vec2 drawn;      // at this moment, from there
  int order;       // the higher is drawn later
  float tendency;
  float aside = 0;  // how far from there it hides fewest
  int group = 0;
};
using Line = engine::InlineList<Stander, kLongestLine>;

// Gives everybody the room that they need, and moves all of them as little as possible: those who would overlap form a
// group, which spreads around its own middle.
void SpreadOut(Line& line) {
  struct Group {
    size_t first;
    float places, count;  // the sum of the places, each less the room that is taken up before it
    float Start() const { return places / count; }
  };
  std::array<Group, kLongestLine> groups;
  size_t used = 0;
  float taken = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    if (i > 0) taken += kRoom * (line[i - 1].width + line[i].width) / 2;
    line[i].aside = taken;
    groups[used++] = {i, line[i].x - taken, 1};
    for (; used > 1 && groups[used - 2].Start() >= groups[used - 1].Start(); --used) {
      groups[used - 2].places += groups[used - 1].places;
      groups[used - 2].count += groups[used - 1].count;
    }
  }
  for (size_t group = 0; group < used; ++group) {
    const size_t end = group + 1 < used ? groups[group + 1].first : line.size();
    float furthest = kFurthestAside;  // in bodies: too many stand closer, all alike
    for (size_t i = groups[group].first; i < end; ++i) {
      line[i].aside = groups[group].Start() + line[i].aside - line[i].x;
      line[i].group = static_cast<int>(group);
      furthest = std::max(furthest, std::abs(line[i].aside) / line[i].width);
    }
    for (size_t i = groups[group].first; i < end; ++i) line[i].aside *= kFurthestAside / furthest;
  }
}

// Heroes share one drawing order, and whoever stands lower covers the others: so every second one steps forward, and
// looks out between its neighbours. It is the half that is before the others already.
float RowOfHero(const Line& line, const Stander& self, float depth) {
  float evenLessOdd = 0;
  int place = 0, own = 0;
  for (const Stander& each : line) {
    if (each.group != self.group) continue;
    if (&each == &self) own = place;
    evenLessOdd += place % 2 == 0 ? each.drawn.y : -each.drawn.y;
    ++place;
  }
  if (place == 1) return 0;
  const bool isBefore = (own % 2 == 0) == (evenLessOdd <= 0);
  // Two in one row differ a little, or they would cover each other by turns, from frame to frame.
  constexpr float kApart = 0.02f;
  return ((isBefore ? -kBefore : kBehind) + kApart * static_cast<float>(own)) * depth;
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

DESCRIBE(CrowdStagger, fight_actorcomp_optional, figure, shadow, marker, rowDepth, crowdDepth);

Vec2 CrowdStagger::PlaceOf(const fight_actor& someone) {
  const auto* stagger = someone.GetNode().Get<CrowdStagger>();
  return stagger ? stagger->place : Vec2(0);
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
  constexpr float kSpeed = 2.5f;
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
                    .tendency = line.size() % 2 == 0 ? -kTendency : kTendency});
  }
  // As they are seen now, so that two who stand on one spot don't keep changing sides. At first every second one goes
  // left, for those who are next to each other also have neighbouring rows.
  std::ranges::stable_sort(line, {}, [](const Stander& each) { return each.x + 0.3f * each.drawn.x + each.tendency; });
  SpreadOut(line);
  for (const Stander& each : line) {
    CrowdStagger& who = *each.who;
    who.Want({each.aside,
              isHero ? RowOfHero(line, each, who.rowDepth) : RowOfMonster(line, each, who.rowDepth, who.crowdDepth)});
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
