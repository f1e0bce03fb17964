#include "DevTools/FightTests/SignReader.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include "Engine/Assets/Template.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

constexpr float kReactionSeconds = 0.6f;
constexpr float kRoomBesideRed = 0.8f, kHalfBody = 0.5f;
constexpr float kSpareSeconds = 0.7f;
constexpr float kSpread = 2.8f;      // from hero to hero, so that their rings lie apart
constexpr float kDragStep = 0.3f;    // how finely a finger chooses its places
constexpr float kTapHeight = -0.5f;  // below whoever stands there

const Template* SignNamed(std::string_view name) { return Template::Load(Concat("prefabs/effect/public/", name)); }

// The whole party at even distances, its first hero at `to`.
struct Drag {
  float from = 0, to = 0, wayOfAll = std::numeric_limits<float>::max();

  bool IsTap() const { return std::abs(to - from) <= fight_manager_input::NORMAL_MODE_MIN_DRAG_DISTANCE; }
  float PlaceOf(size_t hero, size_t heroes) const {
    if (IsTap()) return to;
    return heroes < 2 ? (from + to) / 2 : std::lerp(to, from, static_cast<float>(hero) / (heroes - 1));
  }
  // A tap errs as a whole.
  void Do(fight_manager_input& input, float errorAtFrom, float errorAtTo) const {
    input.OnDragBegin({from + (IsTap() ? errorAtTo : errorAtFrom), kTapHeight, 0});
    input.OnDragEnd({to + errorAtTo, kTapHeight, 0});
  }
};

// Of the drags that lead everybody to a place that suits, the one that sends them the least way in all.
template <class Suits>
std::optional<Drag> ShortestDrag(const fight_manager& fight, float gap, bool isTap, Suits suits) {
  const Actors heroes = fight.actors->GetMainHeroesAlive();
  const Rect field = fight.play_area_rect();
  std::optional<Drag> best;
  for (float from = field.x + kDragStep; from < field.XMax(); from += kDragStep) {
    for (float to = field.x + kDragStep; to < field.XMax(); to += kDragStep) {
      Drag drag{from, to, 0};
      if (isTap && from != to) continue;
      if (std::abs(to - from) < gap * (heroes.size() - 1.0f)) continue;
      bool doAllSuit = true;
      for (size_t i = 0; i < heroes.size() && doAllSuit; ++i) {
        const float place = drag.PlaceOf(i, heroes.size());
        doAllSuit = suits(place);
        drag.wayOfAll += std::abs(heroes[i]->Position().x - place);
      }
      if (doAllSuit && (!best || drag.wayOfAll < best->wayOfAll)) best = drag;
    }
  }
  return best;
}

}  // namespace

SignReader::SignReader(bool isPlain)
    : brace{SignNamed("warn_brace")},
      stop{SignNamed("warn_stop")},
      spread{SignNamed("warn_spread")},
      haven{SignNamed("warn_haven")},
      redGround{Template::Load("prefabs/scenes/fight/skill/warn/fight_skill_warnarea")},
      isPlain(isPlain) {}

void SignReader::LookFor(const fight_manager& fight, Sign& sign) {
  sign.seen.clear();
  const auto& pools = fight.prefabVarietyPooler->prefabPoolerDictionary();
  const auto pool = pools.find(sign.prefab);
  if (pool == pools.end()) return;
  for (Node* copy : pool->second->childs()) {
    if (!copy->IsActive()) {
      shownFor.erase(copy);
      answered.erase(copy);
    } else if ((shownFor[copy] += fight.fight_deltaTime()) >= kReactionSeconds) {
      sign.seen.push_back(copy);
    }
  }
}

bool SignReader::IsNew(const Sign& sign) const {
  return std::ranges::any_of(sign.seen, [this](const Node* copy) { return !answered.contains(copy); });
}

void SignReader::Settle(const Sign& sign) { answered.insert(sign.seen.begin(), sign.seen.end()); }

void SignReader::Step(const fight_manager& fight) {
  for (Sign* sign : {&brace, &stop, &spread, &haven, &redGround}) LookFor(fight, *sign);
  asksForSkill = !brace.seen.empty() || !stop.seen.empty();

  fight_manager_input& input = *fight.input;
  if (IsNew(haven)) {
    input.OnClick({haven.seen.front()->WorldPosition().x + error(chance), kTapHeight, 0});
    Settle(haven);
    ++orders;
  } else if (IsNew(spread)) {
    const auto drag = ShortestDrag(fight, kSpread, false, [](float) { return true; });
    if (drag) drag->Do(input, error(chance), error(chance));
    Settle(spread);
    ++orders;
  } else if (!haven.seen.empty() || !LeaveRedGround(fight)) {
    BreakFuses(fight);
  }
}

const fight_actor_animate* SignReader::Chosen(const fight_manager& fight) {
  return fight.input->heroActionInfoHolder->tappedTarget();
}

void SignReader::BreakFuses(const fight_manager& fight) {
  untilNextTap -= fight.fight_deltaTime();
  if (untilNextTap > 0) return;
  const auto hasFuse = [&fight](const fight_actor* monster) {
    const Signs::Sign* fuse = fight_actor::IsInvalid(monster) ? nullptr : Signs::Get().Above(*monster, Question::Break);
    return fuse && fight.time->fightTimeSinceFightStart >= fuse->since + kReactionSeconds;
  };
  const Actors monsters = fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep);
  const auto what = std::ranges::find_if(monsters, hasFuse);
  if (what == monsters.end() || fight.input->heroActionInfoHolder->tappedTarget() == *what) return;
  const Vec2 middle = (*what)->colliderholder->moveCollision()->Center();
  fight.input->OnClick({middle + Vec2(error(chance), error(chance)), 0});
  untilNextTap = kReactionSeconds;
  ++orders;
}

// One order for all that falls at about the same time, and only when it threatens somebody: who walks does not strike.
bool SignReader::LeaveRedGround(const fight_manager& fight) {
  struct Red {
    const Node* sign;
    Rect area;
    float untilBlow;
    bool Reaches(float x, float room) const { return x > area.x - room && x < area.XMax() + room; }
  };
  std::vector<Red> all;
  constexpr float kNever = std::numeric_limits<float>::max();
  float untilBlow = kNever;
  for (const Node* copy : redGround.seen) {
    const auto& warning = *copy->Get<fight_actor_inanimate_warnarea>();
    if (warning.isOver) continue;
    const Red red{copy, warning.warnArea(), warning.destroy_after() - shownFor.at(copy)};
    all.push_back(red);
    // Who is on the way out needs no second order.
    const auto isThreatened = [&](const auto* hero) {
      return red.Reaches(fight.input->heroActionInfoHolder->GetTargetGotoPos(hero).x, kHalfBody);
    };
    const bool isNew = !answered.contains(copy);
    if (isNew && std::ranges::any_of(fight.actors->GetMainHeroesAlive(), isThreatened))
      untilBlow = std::min(untilBlow, red.untilBlow);
  }
  if (untilBlow == kNever) return false;
  const auto isRed = [](float x) { return [x](const Red& red) { return red.Reaches(x, kRoomBesideRed); }; };
  const auto isFree = [&](float x) { return std::ranges::none_of(all, isRed(x)); };
  auto drag = ShortestDrag(fight, 0, isPlain, isFree);
  // What falls later can be left later.
  std::erase_if(all, [&](const Red& red) { return red.untilBlow > untilBlow + kSpareSeconds; });
  for (const Red& red : all) answered.insert(red.sign);
  if (!drag) drag = ShortestDrag(fight, 0, isPlain, isFree);
  if (!drag) return false;
  const float aside = error(chance);
  drag->Do(*fight.input, aside, aside);
  ++orders;
  return true;
}
