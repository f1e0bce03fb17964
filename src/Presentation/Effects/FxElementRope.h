#pragma once

#include "Presentation/Effects/FxElement.h"

namespace engine {
class SpriteRenderer;
}

// What the two ropes share: a body that is stretched between two objects, its picture repeating once a unit. Stopping
// one deactivates it at once, and it stops by itself when one of its ends is gone.
class FxElementRopeBase : public FxElement {
 public:
  static void Describe(Class<FxElementRopeBase>& c);

  using FxElement::Play;
  void Play() override;
  void Stop() override;

  Ref<Node> pivot, ropeLine, ropeTip;
  Ref<engine::SpriteRenderer> ropeLineRenderer;
  Use<Node> from, to;
  float expandTime = 0, shirinkTime = 0;

 protected:
  virtual Routine EffectRoutine() = 0;
  void PlayBetween(Node& first, Node& last);
  void UpdateRope(Vec2 first, Vec2 last);

 private:
  void SetAngle(Vec2 first, Vec2 last);
};

// Follows both of its ends for as long as it lives.
class FxElementRope : public FxElementRopeBase {
 public:
  static void Describe(Class<FxElementRope>& c);

  using FxElementRopeBase::Play;
  void Play(Node& first, Node& last) { PlayBetween(first, last); }

 private:
  Routine EffectRoutine() override;
};

// Shoots out to its target, comes back, and stops.
class FxElementTrapRope : public FxElementRopeBase {
 public:
  static void Describe(Class<FxElementTrapRope>& c);

  using FxElementRopeBase::Play;
  void Play(Node& first, Node& last, float secondsOut, float secondsBack);

 private:
  Routine EffectRoutine() override;
  bool HasBothEnds() const { return from && to && to->IsActive(); }
};
