#pragma once

#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Utilities/FrameSteps.h"

class fight_shadow_snapground;

// Monsters that go for one hero, and heroes who are sent to one place, stop on the same spot and would hide one
// another. So a crowd's figures are drawn side by side as far as there is room, and in staggered rows, the one that is
// drawn last nearest to the viewer. Only the picture moves, a hero's never onto red ground nor off it.
class CrowdStagger : public fight_actorcomp_optional {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<CrowdStagger>& c);
  // How far from its place an actor is drawn.
  static Vec2 PlaceOf(const fight_actor& someone);
  // What must stay in sight of a cook. By the body, which doesn't breathe.
  static Rect FaceOf(const fight_actor_animate& hero);

  void OnAwake() override;
  void OnDisabled() override;
  void LateFrame() override;

 private:
  // Gives everybody of its team their place, so that one look does for all of them.
  void ArrangeCrowd();
  void Want(Vec2 newPlace);
  void Pose();

  Ref<Node> figure, marker;
  Ref<fight_shadow_snapground> shadow;
  float rowDepth = 0.36f, crowdDepth = 1;  // from one row to the next, and from the first to the last at most
  float furthestAside = 0.7f;              // of the body's width

  Vec3 figureAtRest{}, markerAtRest{};
  Vec2 shadowAtRest{}, place{}, wanted{};
  float untilNextLook = 0;
};
