#pragma once

#include "Engine/Behaviour/Runner.h"
#include "Scenes/fight/core/FightTypes.h"

// The behaviour tree of one actor, beside its control, which switches it on and off. The fight ticks all that are on,
// late in the frame. Tasks (Tasks.cpp) are given this, and find here whom they work on.
class BehaviorTree : public Component, public engine::behaviour::Runner {
 public:
  static void Describe(Class<BehaviorTree>& c);

  // Once, before the first use.
  void Prepare();
  // From the top, or from where it was paused.
  void EnableBehavior();
  void DisableBehavior(bool pause = false);

  const engine::behaviour::Tree* tree = nullptr;

  Ref<fight_actor> actor;
  Ref<fight_actor_animate> animate;  // the same, if it has health

  // What tasks take when they start, and keep while they run.
  float previousX = 0;
  float overlap_tolerance = 0;

 private:
  std::string CheckTemplate() const;

  bool isOn = false;
};

// What the teapot's tasks read of its actor.
class ITeapotActor {
 public:
  bool isBlocking = false, shouldPlayBlockBegin = false;

 protected:
  ~ITeapotActor() = default;
};
