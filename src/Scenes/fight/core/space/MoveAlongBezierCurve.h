#pragma once

#include <optional>

#include "Engine/Core/Curve.h"
#include "Utilities/Vocabulary.h"

// Flies its node along a curve, once, and then takes itself off the node; so it does when the node is deactivated.
// The last step ends just short of the end: whoever needs the very point places the node in `onFinishMove`.
class MoveAlongBezierCurve : public Component {
 public:
  enum class UpdateMode { Engine, Fight, Manual };

  static void Describe(Class<MoveAlongBezierCurve>& c);

  // Along a random S, and placed at its start at once. Both answer none without a target.
  static MoveAlongBezierCurve* Attatch(Node* target, UpdateMode updateMode, Vec3 start, Vec3 end, float moveTime);
  static MoveAlongBezierCurve* Attatch(Node* target, UpdateMode updateMode, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3,
                                       float moveTime);
  void SetBezierPoints(Vec3 start, Vec3 first, Vec3 second, Vec3 end);

  void Enabled() override { moveTimeCounter = deactivateDelayCounter = 0; }
  void Frame() override;
  void Disabled() override { Destroy(); }

  UpdateMode updateMode = UpdateMode::Engine;
  float moveTime = 0;
  bool autoDeactivate = false;
  float deactivateDelay = 0;
  std::optional<engine::Curve> moveCurve;  // from the share of the time to the share of the way
  Event<MoveAlongBezierCurve*> onFinishMove, onDeactivate;

 private:
  Vec3 PointAt(float t) const;
  float Step() const;
  void Finish();
  void DebugDraw() const;

  Vec3 p0{}, p1{}, p2{}, p3{};
  float moveTimeCounter = 0, deactivateDelayCounter = 0;
};
