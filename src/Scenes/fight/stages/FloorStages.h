#pragma once

#include "Scenes/fight/core/fight_stage.h"

// A floor's own gauges. They only read.
class fight_stage_panel : public Component {
 public:
  static void Describe(Class<fight_stage_panel>& c);

  virtual void Initialize(fight_stage* parent) = 0;
  virtual void ManualUpdate(float deltaTime) = 0;
};

// A stage with a panel and, in its subclasses, values of its own. It judges nothing: the referee reads those values.
class fight_stage_floor : public fight_stage {
 public:
  static void Describe(Class<fight_stage_floor>& c);

  void Initialize(const Value& value) override;
  void ManualUpdate(float deltaTime) override;

  Ref<fight_stage_panel> ui;  // may be none

 protected:
  // Both come before the panel's turn, so that it shows this frame's values.
  virtual void Begin() {}
  virtual void Advance(float deltaTime) {}
};

// A floor whose scenery and camera are moved by an animator, which keeps to the fight's time.
class fight_stage_scenic : public fight_stage_floor {
 public:
  static void Describe(Class<fight_stage_scenic>& c);

  void ManualUpdate(float deltaTime) override;
};

// A floor that must be won within its style's `timeoutAmount`. The intro and pauses use up none of it.
class fight_stage_timed : public fight_stage_floor {
 public:
  static void Describe(Class<fight_stage_timed>& c);

  float TIMEOUT_AFTER = 0, currentPlayTime = 0;
  bool isTimeout = false;

 private:
  void Begin() override;
  void Advance(float deltaTime) override;
};

// The drill must be kept alive for a minute.
class fight_stage_mining : public fight_stage_floor {
 public:
  static constexpr float DEFENCE_TIME = 60;

  static void Describe(Class<fight_stage_mining>& c);

  float currentDefenceTime = 0;
  bool isDefenceDone = false;

 private:
  void Begin() override { isDefenceDone = false; }
  void Advance(float deltaTime) override;
};
