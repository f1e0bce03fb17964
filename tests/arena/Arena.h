#pragma once

#include <functional>
#include <memory>
#include <ostream>
#include <string>
#include <vector>

#include "Data/Stages/FloorStyle.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "doubles/GameTest.h"

// The real fight on a flat floor from -10 to 10, undrawn and seeded, in steps that are exact in floats.
//   TEST_F(Arena, ABlowReachesOnlyTheNearestHero) {
//     Heroes({0, -3});
//     Monster("monster_000_small", 1);
//     RunFor(3);
//     EXPECT_THAT(Hits(), Each(HitOn(0)));
//   }
// Whatever needs the fight starts it, without a party and without waves; only the test ends it. For more, call Start.
class Arena : public GameTest {
 public:
  static constexpr float kStep = 1.0f / 64;

  struct Hit {
    int hero;   // its place in Heroes()
    int frame;  // the first that is run is 1
    std::string skill;
    float raw, damage;  // before and after bonuses, defence and shields
  };

 protected:
  // A line of FightSetup ("heroes=hero_000 level=20"); the fight is playing at once. Without a floor style it takes
  // place on `floor`, and without heroes nobody is there and the fight is not lost for that.
  fight_manager& Start(std::string_view setup = "");
  // Stops before the first frame of the intro.
  fight_manager& Open(std::shared_ptr<FightData> data);
  std::shared_ptr<FightData> DataFor(std::string_view setup);
  fight_manager& Fight() { return fight_manager::ins ? *fight_manager::ins : Start(); }

  // Heroes who stand where they are put, do nothing and note their hits. They never die of those unless `mortal`.
  std::vector<fight_actor_animate_character_hero*> Heroes(const std::vector<float>& xs, bool mortal = false);
  // These act as in the game.
  fight_actor_animate_character_hero* Hero(std::string_view id, float x);
  fight_actor_animate_character_monster* Monster(std::string_view id, float x,
                                                 MonsterLayer layer = MonsterLayer::Stage);
  // Takes its tree away: it no longer walks or casts by itself, nor plays its death.
  template <class Actor>
  static Actor* Idle(Actor* actor) {
    StopDeciding(*actor);
    return actor;
  }
  // By true damage, as a last hit would.
  static void Kill(fight_actor_animate* actor);
  static void Place(fight_actor* actor, float x);

  void RunFrames(int count);
  void RunFor(float seconds);
  // False when it did not come true in time.
  bool RunUntil(const std::function<bool()>& test, float seconds = 120);
  bool RunToVerdict(float seconds = 240) {
    return RunUntil([this] { return Fight().isFightDone(); }, seconds);
  }

  const std::vector<Hit>& Hits() const { return hits; }
  std::vector<float> HeroXs() const;

  // Change these before the fight starts.
  data_floorstyle_element floor = FlatFloor();
  float step = kStep;

  int frame = 0;
  std::vector<bool> verdicts;

 private:
  friend class ArenaHero;

  static data_floorstyle_element FlatFloor();
  static void StopDeciding(fight_actor& actor);

  std::vector<Ref<fight_actor_animate_character_hero>> standing;
  std::vector<Hit> hits;
};

void PrintTo(const Arena::Hit& hit, std::ostream* out);

MATCHER_P(HitOn, hero, "") { return arg.hero == hero; }
MATCHER_P2(HitOn, hero, frame, "") { return arg.hero == hero && arg.frame == frame; }
