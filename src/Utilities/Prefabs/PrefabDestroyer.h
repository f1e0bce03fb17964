#pragma once

#include "Engine/Tree/Component.h"

// Keeps a pool from hoarding: destroys its node when that is disabled, or once it has stayed disabled for
// `timeToDestroy` seconds of real time.
class PrefabDestroyer : public engine::Component {
 public:
  enum class DestroyType { onDisabled, withTime };

  static void Describe(engine::Class<PrefabDestroyer>& c);
  void Enabled() override { StopWaiting(); }
  void Disabled() override;
  void Destroyed() override { StopWaiting(); }

  DestroyType destroyType = DestroyType::onDisabled;
  float timeToDestroy = 300;

 private:
  void StopWaiting();
  void OnSecond();

  double destroyableTime = 0;
};
