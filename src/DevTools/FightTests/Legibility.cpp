#include "DevTools/FightTests/Legibility.h"

#include <algorithm>
#include <random>

#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/warnings/RedGround.h"

namespace {

constexpr float kSecondsBetweenLooks = 0.25f;
constexpr float kThumbError = 0.3f;         // standard deviation in metres, across and up: 2.3 mm on a phone
constexpr float kGroundBelowFeet = -0.35f;  // the middle of what is free above the skill buttons
constexpr float kSeenTo = 8.6f;             // the edge of a 16:9 screen

// A hero's head and trunk as they are drawn, by a unit that grows with the figure.
struct DrawnHero {
  explicit DrawnHero(const fight_actor& hero) {
    const Vec3 chest = hero.GetSlot(SlotType::Slot_Body)->WorldPosition();
    const Vec3 crown = hero.GetSlot(SlotType::Slot_Head)->WorldPosition();
    unit = crown.y - chest.y;
    face = {engine::Lerp(chest.x, crown.x, 0.45f), chest.y + 0.45f * unit};
    feet = chest.y - 0.45f * unit;
    depth = hero.GetSlot(SlotType::Slot_Body)->WorldPosition().z;
  }

  bool Covers(Vec2 point) const {
    const Vec2 off = point - face;
    const bool isHead = off.x * off.x + off.y * off.y < 0.42f * unit * 0.42f * unit;
    return isHead || (std::abs(off.x) < 0.25f * unit && point.y < face.y && point.y > feet);
  }

  Vec2 face;
  float unit, feet, depth;
};

bool IsHidden(const DrawnHero& hero, const std::vector<DrawnHero>& party) {
  int points = 0, covered = 0;
  for (int column = -2; column <= 2; ++column) {
    for (int row = -2; row <= 2; ++row) {
      if (column * column + row * row > 5) continue;
      const Vec2 point = hero.face + 0.13f * hero.unit * Vec2(column, row);
      ++points;
      covered += std::any_of(party.begin(), party.end(), [&](const DrawnHero& other) {
        const bool isInFront = other.depth != hero.depth ? other.depth < hero.depth : &other > &hero;
        return &other != &hero && isInFront && other.Covers(point);
      });
    }
  }
  return 3 * covered > points;
}

class LegibilityMeter final : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kObservers;

  explicit LegibilityMeter(Legibility& result) : result(result) {}

  void LateFrame() override {
    const fight_manager* fight = fight_manager::ins;
    if (!fight || !fight->IsPlaying()) return;
    if ((untilNextLook -= fight->fight_deltaTime()) > 0) return;
    untilNextLook = kSecondsBetweenLooks;
    LookAtHeroes(*fight);
    TapMonsters(*fight);
    TapGround();
    TapWayOut(*fight);
    ReadNumbers(*fight);
  }

 private:
  void Count(Legibility::Count what) { ++result.counts[what]; }
  static const fight_actor_animate* FoundBy(Vec2 tap) { return fight_input_heroActionInfoHolder::MonsterAt(tap); }

  Vec2 Erring(Vec2 meant) { return meant + Vec2(error(chance), error(chance)); }

  void LookAtHeroes(const fight_manager& fight) {
    std::vector<DrawnHero> party;
    for (const fight_actor* hero : fight.actors->GetMainHeroesAlive()) party.emplace_back(*hero);
    if (party.size() < 2) return;
    Count(Legibility::kLooks);
    if (std::ranges::any_of(party, [&](const DrawnHero& hero) { return IsHidden(hero, party); })) {
      Count(Legibility::kHidden);
    }
  }

  void TapMonsters(const fight_manager& fight) {
    for (fight_actor_animate* monster : fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep)) {
      const auto* character = dynamic_cast<fight_actor_animate_character_monster*>(monster);
      if (!character || !character->canTap || fight_actor::IsInvalid(monster) || conduct::IsBoss(*monster)) continue;
      const Vec2 middle = monster->GetSlot(SlotType::Slot_Body)->WorldPosition();
      if (std::abs(middle.x) > kSeenTo) continue;
      const fight_actor_animate* found = FoundBy(Erring(middle));
      Count(Legibility::kTaps);
      if (found == monster) Count(Legibility::kFound);
      if (!found) Count(Legibility::kWalks);
    }
  }

  void TapGround() {
    const Vec2 meant{std::uniform_real_distribution(-7.5f, 7.5f)(chance), kGroundBelowFeet};
    Count(Legibility::kGroundTaps);
    if (FoundBy(Erring(meant))) Count(Legibility::kGroundMissed);
  }

  // Beside the red ground, at the height at which figures stand or a little above: there the floor is seen, too.
  void TapWayOut(const fight_manager& fight) {
    constexpr float kBesideRed = 0.7f, kFloorSeenTo = 0.6f;
    const Rect field = fight.play_area_rect();
    const auto allRed = RedGround::Showing();
    for (const fight_actor* hero : fight.actors->GetMainHeroesAlive()) {
      const float x = hero->Position().x;
      const auto under = std::ranges::find_if(allRed, [x](const auto& red) { return red.from < x && x < red.to; });
      if (under == allRed.end()) continue;
      float to = x - under->from < under->to - x ? under->from - kBesideRed : under->to + kBesideRed;
      if (to < field.x) to = under->to + kBesideRed;
      if (to > field.XMax()) to = under->from - kBesideRed;
      if (!RedGround::IsWayOut(to)) return;
      Count(Legibility::kFlights);
      const float height = std::uniform_real_distribution(kGroundBelowFeet, kFloorSeenTo)(chance);
      if (FoundBy(Erring({to, height}))) Count(Legibility::kFlightsMissed);
      return;
    }
  }

  void ReadNumbers(const fight_manager& fight) {
    const Rect screen = fight.stage->GetWorldCameraRect();
    std::vector<Rect> bars;
    for (const fight_actor_animate* actor : fight.actors->GetAllAnimatesAlive()) {
      const fight_healthbar* bar = actor->healthbar;
      if (bar && bar->GetNode().IsActive()) bars.push_back(bar->healthbarCollisionBox->Rectangle());
    }
    for (const auto* number : fight.GetNode().GetAllBelow<fight_marker_damageText>()) {
      const Rect words = number->Extent();
      Count(Legibility::kNumbers);
      const bool isSeen = screen.Contains(words.Min()) && screen.Contains(words.Max());
      const auto hides = [&](const Rect& bar) { return words.Overlaps(bar); };
      if (!isSeen || std::ranges::any_of(bars, hides)) Count(Legibility::kNumbersAmiss);
    }
  }

  Legibility& result;
  float untilNextLook = 0;
  std::mt19937 chance;
  std::normal_distribution<float> error{0, kThumbError};
};

}  // namespace

void MeasureLegibility(Node& host, Legibility& result) { host.Add<LegibilityMeter>(result); }
