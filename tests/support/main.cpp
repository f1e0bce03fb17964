#include <gtest/gtest.h>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Random.h"
#include "Engine/Core/Time.h"
#include "Engine/Tree/World.h"

namespace {

// Every test begins with an empty world, the device's clock and the same random draws.
class FreshWorld : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { engine::Random::Seed(1); }
  void OnTestEnd(const testing::TestInfo&) override {
    engine::Clock::Replace(nullptr);
    engine::World::Reset();
  }
};

}  // namespace

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  engine::Resources::AddRoot(engine::Resources::ProjectFolder() + "/tests/fixtures");
  testing::UnitTest::GetInstance()->listeners().Append(new FreshWorld);
  return RUN_ALL_TESTS();
}
