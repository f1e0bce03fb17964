/*
 * Puts the process back to a known state around tests: a listener fills the seams before each one,
 * whatever its fixture, and GameTest clears the globals afterwards.
 */
#include "doubles/GameTest.h"

#include "App/Server/LocalServer.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/Language/Language.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Sight.h"
#include "Engine/Tree/World.h"
#include "Scenes/Seams.h"
#include "User/Account/User.h"

void ResetRoots() {
  engine::World::Reset();
  User::Forget(false);
  MarketVendorDelegator::strategySettable.reset();
  LocalServer::Kill();
  data_language::Set_adapter(nullptr);
  engine::Window::SetSize({1280, 720});
  engine::SetLogFilter(engine::LogLevel::Info);
}

void GameTest::TearDown() {
  // Has to come before the reset, which takes the labels away with the world.
  if (const engine::Node* label = engine::sight::FindText("*!!*/*!!*"))
    ADD_FAILURE() << "A text is missing: " << engine::sight::WordsOf(*label);
  ResetRoots();
}

namespace {

class FreshSeams : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { FillSeams(); }
};

// Registers as a side effect of initialising a constant; gtest's listener list owns the object.
[[maybe_unused]] const bool listens = (testing::UnitTest::GetInstance()->listeners().Append(new FreshSeams), true);

}  // namespace
