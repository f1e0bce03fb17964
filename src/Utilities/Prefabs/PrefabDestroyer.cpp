/*
 * Disabling either destroys the node at once or notes a deadline and listens to DestroyCounter,
 * whose firings compare the clock with it. Enabling ends the wait, and the next disabling starts a
 * full one.
 */
#include "Utilities/Prefabs/PrefabDestroyer.h"

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"
#include "Utilities/Notification/Refresher.h"

DESCRIBE(PrefabDestroyer, Component, destroyType, timeToDestroy);

void PrefabDestroyer::Disabled() {
  if (destroyType == DestroyType::onDisabled) return GetNode().Destroy();
  // With `timeToDestroy` at 300, a node disabled at second 100 goes at the first firing from
  // second 400 on.
  destroyableTime = engine::Clock::Current().SecondsSinceStart() + timeToDestroy;
  GlobalRefresher::DestroyCounter.AddListener(this, &PrefabDestroyer::OnSecond);
}

void PrefabDestroyer::StopWaiting() {
  GlobalRefresher::DestroyCounter.RemoveListener(this, &PrefabDestroyer::OnSecond);
}

void PrefabDestroyer::OnSecond() {
  // A copy that was obtained, but is not activated yet, is in somebody's hands.
  if (GetNode().IsTaken() && !GetNode().IsActiveSelf()) return;
  if (destroyableTime <= engine::Clock::Current().SecondsSinceStart()) GetNode().Destroy();
}
