/*
 * Stands in for a fight: it answers the FightContext queries from plain public fields, which a
 * test may change between steps, and records camera shakes instead of carrying them out.
 */
#pragma once

#include <vector>

#include "Presentation/FightContext.h"

// A fight as animations and effects see it. Spawn one and it is the current one, until the test ends.
class FakeFight : public Component, public FightContext {
 public:
  using Phase = FightContext::Phase;

  void Created() override { SetCurrent(this); }

  float fight_deltaTime() const override { return Time::Delta() * timeScale; }
  float fight_timeScale() const override { return timeScale; }
  Phase phase() const override { return state; }
  bool isTestMode() const override { return testMode; }
  Rect play_area_rect() const override { return area; }
  float play_area_z() const override { return z; }
  // A hundred screen units make one world unit, so a pointer at (300, 100) lands at (3, 1).
  Vec3 ScreenToFightWorldPos(Vec2 screen_pos, bool) const override { return {screen_pos / 100.0f, z}; }
  void ShakeCamera(float force) override { shakes.push_back(force); }
  PrefabVarietyPooler* effectPooler() override { return pooler; }

  // Changes phase and clock together; a test that writes state alone leaves the clock running.
  void Pause(bool paused = true) {
    state = paused ? Phase::Paused : Phase::Playing;
    timeScale = paused ? 0 : 1;
  }

  float timeScale = 1;
  Phase state = Phase::Playing;
  bool testMode = false;
  Rect area{-8, 0, 16, 6};
  float z = 0;
  PrefabVarietyPooler* pooler = nullptr;
  std::vector<float> shakes;
};
