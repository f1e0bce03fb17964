// The counters that also walk the party out of the way, by tapping as a player would. Each holds a ticket meanwhile.
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/auto/Counter.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace FightAutoAI::Strategy {
namespace {

// What the dodges share: the field, taps on it and the whereabouts of the party. A dodge orders
// its skill before it calls BeginStrategyWait, because Request_CastActiveSkillIfPossible drops
// orders while the host is waiting. Each BeginStrategyWait needs its EndStrategyWait with the same
// index on every way out, or the host goes on waiting.
class Dodge : public Counter {
 public:
  using Counter::Counter;

 protected:
  bool AnswersBoss() const { return !rule.stages.empty(); }
  static Rect Area() { return fight_manager::ins->play_area_rect(); }
  static void Click(Vec2 at) { fight_manager::ins->input->OnClick(Vec3(at, 0)); }

  // A wait follows each click.
  static Routine KeepClicking(Vec2 at, int times, float seconds) {
    // The position comes by value because the coroutine still needs it after its first wait, when
    // a caller's temporary could be gone.
    for (int i = 0; i < times; ++i) {
      Click(at);
      co_await WaitForSeconds_Fight(seconds);
    }
  }

  static bool PartyHasArrived() {
    using Mode = fight_input_heroActionInfoHolder::Mode;
    // This is also true if the tap set nobody moving, so waiting for it does not hang on a move
    // that did not begin.
    return fight_manager::ins->input->heroActionInfoHolder->currentMode() != Mode::MoveToPosition;
  }

  // The field's middle when nobody is left.
  static float HeroesCenter() {
    const Actors heroes = fight_manager::ins->actors->GetMainHeroesAlive();
    float sum = 0;
    for (const fight_actor* hero : heroes) sum += HurtCenterOf(*hero).x;
    return heroes.empty() ? Area().Center().x : sum / static_cast<float>(heroes.size());
  }
};

// Casts at the danger, and flees to the party's own end of the field unless the danger reaches there.
class EdgeDodge : public Dodge {
 public:
  using Dodge::Dodge;

 private:
  Routine Answer() override {
    if (rule.delay > 0) co_await WaitForSeconds_Fight(rule.delay);
    const std::optional<Vec2> aim = AnswersBoss() ? WhereTheBossAims() : AheadOfTheMonster();
    if (!aim) co_return;
    const Vec2 evadeTo = CalculateEvadeTo(*aim);
    Request_CastActiveSkillIfPossible(*aim);

    const int waitIndex = host->BeginStrategyWait();
    co_await KeepClicking(evadeTo, 3, 1);
    // Against a boss the ticket goes back after the three seconds of clicking and one last tap,
    // wherever the party is. Otherwise it is held until the party stops moving.
    if (AnswersBoss()) {
      Click(evadeTo);
    } else {
      co_await Until(PartyHasArrived);
    }
    host->EndStrategyWait(waitIndex);
  }

  std::optional<Vec2> WhereTheBossAims() const {
    const SkillTargetInfo* info = BossSkillTargets();
    if (info && !info->target_positions().empty()) return Vec2(info->target_positions().front());
    return boss ? std::optional(HurtCenterOf(*boss)) : std::nullopt;
  }

  Vec2 AheadOfTheMonster() const {
    // The monster is used untested. That holds because the rule with this dodge and a monster has
    // no delay, so IsTriggered found it just before; with a delay it could be gone by now.
    const Vec2 center = HurtCenterOf(*foundMonster);
    // One unit from the monster towards the middle of the field: with the middle at 10, a monster
    // at 14 gives 13 and one at 6 gives 7.
    return {center.x > Area().Center().x ? center.x - 1 : center.x + 1, center.y};
  }

  static Vec2 CalculateEvadeTo(Vec2 position) {
    constexpr float kDangerReach = 3, kRoomAtTheEdge = 2;
    const Rect area = Area();
    // On a field from 0 to 20, a party left of 10 stays left if the danger is beyond 5, since 5 -
    // 3 is just the 2 units of room; a danger at 4 sends it right. A party on the right crosses to
    // the left once the danger is at 15 or more.
    const bool goesLeft = HeroesCenter() < area.Center().x ? position.x - kDangerReach > area.x + kRoomAtTheEdge
                                                           : position.x + kDangerReach >= area.XMax() - kRoomAtTheEdge;
    return goesLeft ? Vec2(area.x, area.y) : Vec2(area.XMax(), area.YMax());
  }
};

// Bombs will fall where the monsters hover, on six zones from edge to edge. It casts at the first that is bombed, and
// flees to the first that is not.
class Counter_Base : public Dodge {
 public:
  static constexpr int kZones = 6;
  using Zones = std::array<bool, kZones>;

  using Dodge::Dodge;

  // How wide the hero's last cast was.
  float area() const {
    const fight_skill* activeSkill = hero_actor->skill->GetSkill("hero_009_active_000");
    const auto* snapshot = activeSkill ? activeSkill->GetLastTakenSnapshot() : nullptr;
    return snapshot ? snapshot->skillStat().area() : 0;
  }
  static int SafetyZoneLength(const Zones& zones) { return std::ranges::count(zones, true); }

 private:
  Routine Answer() override {
    co_await WaitForSeconds_Fight(rule.delay);
    const std::optional<Zones> bombIndexes = GuessBombIndexes();
    if (!bombIndexes) co_return;
    std::string line = "BombIndexes: ";
    for (const bool isBombed : *bombIndexes) line += isBombed ? "[True]" : "[False]";
    LogInfo(line);

    const Vec2 middle = Area().Center();
    // These hold if all six zones are bombed: cast in the middle, and stand 3 units from it on the
    // side where the party already is.
    Vec2 aim = middle, evadeTo{HeroesCenter() < middle.x ? middle.x - 3 : middle.x + 3, middle.y};
    if (const int safe = MinSafeIndex(*bombIndexes); safe < kZones) {
      // There is a bombed zone, or GuessBombIndexes would have returned nothing. On a field from 0
      // to 20 with zones 0, 1 and 3 bombed, the aim is 0 + 1 = 1; the first free zone is 2, at 8,
      // and the party goes to 9, one unit further from the cast.
      aim = {ZonePosFromIndex(MinDangerIndex(*bombIndexes)) + 1, fight_manager::ins->ground_y()};
      const float safeX = ZonePosFromIndex(safe);
      evadeTo = {safeX > aim.x ? safeX + 1 : safeX - 1, Area().YMax()};
    }
    Request_CastActiveSkillIfPossible(aim);
    if (AnswersBoss()) co_await WaitForSeconds_Fight(1);

    const int waitIndex = host->BeginStrategyWait();
    co_await KeepClicking(evadeTo, 1, 1);
    // With the second after the first click, the ticket is held for about 3.5 seconds.
    co_await KeepClicking(evadeTo, 5, 0.5f);
    host->EndStrategyWait(waitIndex);
  }

  // None when no such monster is left, or none of them is over the field.
  std::optional<Zones> GuessBombIndexes() const {
    Zones bombIndexes{};
    for (const fight_actor* monster : GetMonsterActorsOfName(rule.threat.layer, rule.threat.names)) {
      const float zone = std::nearbyint((monster->Position().x - Area().x) / ZoneWidth());  // halves go to the even one
      // The range is tested before the conversion, so a monster too far outside the field cannot
      // index past the array.
      if (zone >= 0 && zone < kZones) bombIndexes[static_cast<int>(zone)] = true;
    }
    return MinDangerIndex(bombIndexes) < kZones ? std::optional(bombIndexes) : std::nullopt;
  }

  // kZones when there is none.
  static int MinSafeIndex(const Zones& zones) { return std::ranges::find(zones, false) - zones.begin(); }
  static int MinDangerIndex(const Zones& zones) { return std::ranges::find(zones, true) - zones.begin(); }
  // Six zones share five widths because the first and the last are centred on the edges: a field
  // 20 wide gives 4, with centres at 0, 4, 8, 12, 16 and 20. A monster at 7 is at 1.75 widths and
  // counts for zone 2.
  static float ZoneWidth() { return Area().width / (kZones - 1); }
  static float ZonePosFromIndex(int index) { return Area().x + ZoneWidth() * static_cast<float>(index); }
};

class RightDodge : public Dodge {
 public:
  using Dodge::Dodge;

 private:
  Routine Answer() override {
    // The base is named outright, as a plain Answer() would call this override again without end.
    // Its delay of one second is included, so the tap comes about 2.5 seconds after the trigger,
    // whether or not the skill could be cast.
    co_await Counter::Answer();
    co_await WaitForSeconds_Fight(1.5f);
    const int waitIndex = host->BeginStrategyWait();
    Click({Area().XMax() - 1, Area().YMax()});
    co_await Until(PartyHasArrived);
    host->EndStrategyWait(waitIndex);
  }
};

}  // namespace

// The classes are local to this file, so the rule table reaches them through these three
// functions. The rule is kept by reference and must outlive the strategy.
fight_auto_ai_hero::Made FleeToTheEdge(const Counter::Seat& seat, const CounterRule& rule) {
  return std::make_unique<EdgeDodge>(seat, rule);
}
fight_auto_ai_hero::Made FleeBetweenBombs(const Counter::Seat& seat, const CounterRule& rule) {
  return std::make_unique<Counter_Base>(seat, rule);
}
fight_auto_ai_hero::Made FleeToTheRight(const Counter::Seat& seat, const CounterRule& rule) {
  return std::make_unique<RightDodge>(seat, rule);
}

}  // namespace FightAutoAI::Strategy
