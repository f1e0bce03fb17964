#include <gtest/gtest.h>

#include <optional>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Random.h"
#include "Engine/Core/Time.h"
#include "Engine/Tree/World.h"
#include "support/LogCapture.h"

namespace {

// Every test begins with an empty world, the device's clock and the same random draws, and fails on a logged error.
class FreshWorld : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::Random::Seed(1);
    log.emplace();
  }
  void OnTestEnd(const testing::TestInfo&) override {
    engine::Clock::Replace(nullptr);
    engine::World::Reset();
    log.reset();
  }

  std::optional<LogCapture> log;  // for the tests that have none of their own
};

}  // namespace

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  engine::Resources::AddRoot(engine::Resources::ProjectFolder() + "/tests/fixtures");
  testing::UnitTest::GetInstance()->listeners().Append(new FreshWorld);
  return RUN_ALL_TESTS();
}
