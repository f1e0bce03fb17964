#pragma once

#include "Presentation/Effects/FxElement.h"

// An effect that reaches from its root to a point: a beam, an aiming line. Its owner gives it that point every frame.
class FxLineElement : public FxElement {
 public:
  enum class LookAtRoot { Root, Line };

  static void Describe(Class<FxLineElement>& c);

  using FxElement::Play;
  void Play() override;
  void OnUpdate(float deltaTime) override;

  // The length is always stretched, whatever `rescaleZ` says.
  void UpdateLineEnd(Vec3 targetPos, bool rescaleZ = true);
  Vec3 lineEndPos() const;
  // Both are ignored unless it plays and is not shrinking yet.
  void ShirinkAndStop(float stopTime) { ShirinkAndStop(lineEndPos(), GetNode().WorldPosition(), stopTime); }
  void ShirinkAndStop(Vec3 endFrom, Vec3 endTo, float stopTime);

  Ref<Node> line;  // its z scale is the length
  LookAtRoot lookAtRoot = LookAtRoot::Root;
  std::vector<Ref<engine::ParticleSystem>> shapesToScale;

 private:
  struct Shrink {
    Vec3 from, to;
    float seconds, count = 0;
  };

  std::optional<Shrink> shrink;
};
