#include "DevTools/FightTests/SignReader.h"

#include <algorithm>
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
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

constexpr float kReactionSeconds = 0.5f, kSecondsBetweenTaps = 0.25f;
constexpr float kRoomBesideRed = 0.5f, kStepsBesideRed = 1.2f;  // who is nearer walks back in before the next tap
constexpr float kWalkingSpeed = 4, kSpareSeconds = 0.5f;
constexpr float kLeftEnd = -4.5f, kRightEnd = 4.5f;  // of a party that spreads out before a boss
constexpr float kTapHeight = -0.5f;                  // below whoever stands there

const Template* SignNamed(std::string_view name) { return Template::Load(Concat("prefabs/effect/public/", name)); }

}  // namespace

SignReader::SignReader()
    : brace{SignNamed("warn_brace")},
      stop{SignNamed("warn_stop")},
      breakIt{SignNamed("warn_break")},
      spread{SignNamed("warn_spread")},
      haven{SignNamed("warn_haven")},
      redGround{Template::Load("prefabs/scenes/fight/skill/warn/fight_skill_warnarea")} {}

void SignReader::LookFor(const fight_manager& fight, Sign& sign) {
  sign.seen.clear();
  const auto& pools = fight.prefabVarietyPooler->prefabPoolerDictionary();
  const auto pool = pools.find(sign.prefab);
  if (pool == pools.end()) return;
  for (Node* copy : pool->second->childs()) {
    if (!copy->IsActive()) {
      shownFor.erase(copy);
    } else if ((shownFor[copy] += fight.fight_deltaTime()) >= kReactionSeconds) {
      sign.seen.push_back(copy);
    }
  }
}

void SignReader::Step(const fight_manager& fight) {
  for (Sign* sign : {&brace, &stop, &breakIt, &spread, &haven, &redGround}) LookFor(fight, *sign);
  asksForSkill = !brace.seen.empty() || !stop.seen.empty();
  untilNextTap -= fight.fight_deltaTime();
  if (untilNextTap > 0) return;
  untilNextTap = kSecondsBetweenTaps;

  fight_manager_input& input = *fight.input;
  if (!haven.seen.empty()) {
    input.OnClick({haven.seen.front()->WorldPosition().x, kTapHeight, 0});
  } else if (!spread.seen.empty()) {
    input.OnDragBegin({kLeftEnd, kTapHeight, 0});
    input.OnDragEnd({kRightEnd, kTapHeight, 0});
  } else if (!LeaveRedGround(fight)) {
    BreakFuses(fight);
  }
}

// It belongs to the figure of what is always to be broken, and is a sign over anything else.
void SignReader::BreakFuses(const fight_manager& fight) const {
  const auto hasFuse = [this](const fight_actor* monster) {
    return monster->GetNode().FindChild("fuse") || std::ranges::any_of(breakIt.seen, [monster](const Node* sign) {
             return std::abs(sign->WorldPosition().x - monster->Position().x) < 0.1f;
           });
  };
  const Actors monsters = fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep);
  const auto what = std::ranges::find_if(monsters, hasFuse);
  if (what == monsters.end() || fight.input->heroActionInfoHolder->tappedTarget() == *what) return;
  fight.input->OnClick({(*what)->colliderholder->moveCollision()->Center(), 0});
}

// Not before they must: who stands aside does not strike.
bool SignReader::LeaveRedGround(const fight_manager& fight) const {
  const Actors heroes = fight.actors->GetMainHeroesAlive();
  const auto reaches = [](const Rect& area, float x, float room) {
    return x > area.x - room && x < area.XMax() + room;
  };
  std::vector<Rect> red;
  float untilBlow = std::numeric_limits<float>::max();
  for (const Node* copy : redGround.seen) {
    const auto& warning = *copy->Get<fight_actor_inanimate_warnarea>();
    red.push_back(warning.warnArea());
    const auto isThreatened = [&](const auto* hero) {
      return reaches(red.back(), hero->Position().x, kStepsBesideRed);
    };
    if (std::ranges::any_of(heroes, isThreatened))
      untilBlow = std::min(untilBlow, warning.destroy_after() - shownFor.at(copy));
  }

  const auto longestWay = [&](float x) {
    float way = 0;
    for (const auto* hero : heroes) way = std::max(way, std::abs(hero->Position().x - x));
    return way;
  };
  const Rect field = fight.play_area_rect();
  std::optional<float> best;
  for (float x = field.x + 0.3f; x < field.XMax(); x += 0.2f) {
    const bool isRed = std::ranges::any_of(red, [&](const Rect& area) { return reaches(area, x, kRoomBesideRed); });
    if (!isRed && (!best || longestWay(x) < longestWay(*best))) best = x;
  }
  if (!best || untilBlow > longestWay(*best) / kWalkingSpeed + kSpareSeconds) return false;
  fight.input->OnClick({*best, kTapHeight, 0});
  return true;
}
