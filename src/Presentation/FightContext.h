#pragma once

#include "Utilities/Vocabulary.h"

class PrefabVarietyPooler;

// All that animations, skins and effects know of a fight. The fight's root component derives from it and announces
// itself with SetCurrent; without a fight they run on frame time.
class FightContext {
 public:
  enum class Phase { Playing, Paused, Other };

  // None outside fights, and as soon as the announced component is destroyed.
  static FightContext* Current() { return current; }
  static void SetCurrent(FightContext* fight) { current = fight; }

  // Seconds to advance by in this frame: the fight's scaled step, 0 in its pauses, or the frame time.
  static float Step() { return current ? current->fight_deltaTime() : Time::Delta(); }
  static float TimeScale() { return current ? current->fight_timeScale() : 1; }

  virtual float fight_deltaTime() const = 0;
  virtual float fight_timeScale() const = 0;
  virtual Phase phase() const = 0;
  virtual bool isTestMode() const = 0;

  virtual Rect play_area_rect() const = 0;
  virtual float play_area_z() const = 0;
  float ground_y() const { return play_area_rect().y; }
  virtual Vec3 ScreenToFightWorldPos(Vec2 screen_pos, bool clamp_to_play_area) const = 0;

  virtual void ShakeCamera(float force) = 0;
  virtual PrefabVarietyPooler* effectPooler() = 0;

 protected:
  ~FightContext() = default;

 private:
  static inline Ref<FightContext> current;
};
