// Fights from the intro to the verdict, with the shipped rows.

#include <cstdlib>
#include <random>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/data.h"
#include "Engine/Core/Random.h"
#include "Engine/Input/Input.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "arena/Arena.h"

namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pair;

class WholeFight : public Arena {
 protected:
  // Where everybody stands and how they are, one entry a frame.
  std::vector<std::string> Record(std::string_view setup, bool withOtherLooks = false) {
    std::vector<std::string> frames;
    Open(DataFor(setup));
    Main::ins()->options->Set_fight_text(!withOtherLooks);
    while (!Fight().isFightDone() && frame < 40 * 64) {
      if (withOtherLooks) {
        const engine::Random::ForLooks looks;
        Fight().ShakeCamera(engine::Random::Unit() * 0.1f);
      }
      RunFrames(1);
      std::string& line = frames.emplace_back();
      for (const fight_actor_animate* actor : Fight().actors->GetAllAnimates()) {
        line += Concat(actor->Position().x, ",", actor->Position().y, ":", actor->hpNow(), " ");
      }
    }
    return frames;
  }
};

TEST_F(WholeFight, ASeedGivesTheSameFightFrameForFrameWhateverItLooksLike) {
  const std::string setup =
      "000_004 heroes=hero_000,hero_001,hero_002 strength=2 stats=miningLv.critical:0.3 auto seed=";
  const std::vector<std::string> first = Record(setup + "7"), again = Record(setup + "7", true);
  const auto [mine, theirs] = std::mismatch(first.begin(), first.end(), again.begin(), again.end());
  if (mine != first.end() && theirs != again.end()) EXPECT_EQ(*mine, *theirs) << "in frame " << mine - first.begin();
  EXPECT_EQ(first.size(), again.size());
  EXPECT_TRUE(first != Record(setup + "8"));
}

// Sparks and voices come with a costume, so the test above would not notice them. Without criticals and skills the
// rules of this floor never draw.
TEST_F(WholeFight, WhatIsOnlySeenOrHeardLeavesTheRulesDiceAlone) {
  Record("000_001 heroes=hero_000,hero_001,hero_002 strength=2 seed=7");
  const uint32_t afterTheFight = engine::Random::Bits();
  engine::Random::Seed(7);
  EXPECT_EQ(afterTheFight, engine::Random::Bits());
}

TEST_F(WholeFight, StrengthDecidesAtAnyFrameRate) {
  for (const int framesPerSecond : {15, 30}) {
    for (const bool isStrong : {true, false}) {
      SCOPED_TRACE(Concat(framesPerSecond, " frames a second"));
      step = 1.0f / framesPerSecond;
      Start(Concat("000_004 heroes=hero_000,hero_001 auto strength=", isStrong ? 4 : 0.05));
      RunToVerdict();
      EXPECT_THAT(verdicts, ElementsAre(isStrong));
    }
  }
}

// A slow device must be neither a harder nor an easier game.
TEST_F(WholeFight, AFightLastsAndCostsMuchTheSameAtAnyFrameRate) {
  const auto play = [this](int framesPerSecond) {
    step = 1.0f / framesPerSecond;
    Start("000_001 heroes=hero_000,hero_001,hero_002 auto seed=7 strength=1");
    RunToVerdict();
    return std::pair(Fight().statistics->play_time(), Fight().statistics->GetHeroHPLeftRate());
  };
  const auto [seconds, health] = play(60);
  for (const int framesPerSecond : {30, 15}) {
    SCOPED_TRACE(Concat(framesPerSecond, " frames a second"));
    EXPECT_THAT(play(framesPerSecond), Pair(FloatNear(seconds, 0.1f * seconds), FloatNear(health, 0.06f)));
  }
}

// WILD_FIGHTS=500 under the sanitizers is the long form, and WILD_FIRST=8 begins with the fight that has this seed.
TEST_F(WholeFight, WildFingersNeverLeaveAFightWithoutItsOneVerdict) {
  const auto given = [](const char* name, int otherwise) {
    return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise;
  };
  const int first = given("WILD_FIRST", 0), fights = given("WILD_FIGHTS", 5);
  const char* parties[] = {"hero_000,hero_006", "hero_001,hero_002,hero_009", "hero_003,hero_004,hero_005,hero_007",
                           "hero_008,hero_010"};
  step = 1.0f / 20;
  for (int seed = first; seed < first + fights; ++seed) {
    std::mt19937 dice(seed);
    const auto roll = [&](int sides) { return static_cast<int>(dice() % sides); };
    // Neighbours in the table are much alike.
    constexpr int kApart = 37;
    const auto& floors = data::floorstyle().list();
    const std::string setup = Concat(floors[seed * kApart % floors.size()]->name, " heroes=", parties[roll(4)],
                                     " strength=", 1 + roll(3), " seed=", seed);
    SCOPED_TRACE(setup);
    fight_manager& fight = Open(DataFor(setup));
    const auto anywhere = [&] { return Vec2(roll(1280), roll(600)); };
    const auto onSkillBar = [&] { return Vec2(800 + roll(460), 30 + roll(90)); };

    // The fingers tire, so that running away cannot go on for ever.
    while (!fight.isFightDone() && frame * step < 40) {
      const Vec2 from = roll(2) ? onSkillBar() : anywhere(), to = roll(2) ? anywhere() : from;
      engine::Input::PressPointer(from);
      RunFrames(1 + roll(roll(8) ? 3 : 20));
      engine::Input::MovePointer(to);
      RunFrames(roll(4));
      if (roll(10) == 0) fight.OnClick_Pause();
      if (roll(20) == 0) engine::Input::Cancel();
      engine::Input::ReleasePointer(to);
      RunFrames(1 + roll(10));
      if (fight.IsPaused()) roll(10) == 0 ? fight.OnClick_Exit() : fight.OnClick_Resume();
    }
    // A finger may have left a skill aimed, which holds the fight in slow motion until the next touch.
    engine::Input::PressPointer({640, 300});
    RunFrames(2);
    engine::Input::ReleasePointer({640, 300});
    EXPECT_TRUE(RunToVerdict(400));
    RunFor(2);
    EXPECT_EQ(verdicts.size(), 1u);
    EXPECT_NEAR(fight.fight_timeScale(), 1, 0.01f);
  }
}

}  // namespace
