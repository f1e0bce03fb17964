#pragma once

#include <array>
#include <functional>
#include <vector>

#include "Engine/Draw/Renderer.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class LineRenderer;
}

class FxElement;
class FxSetColorOverLifetime;
class FxSizeSetter;

// Fills the triangle between three nodes; the first is its apex, where it is faintest.
class FxTriangleRenderer : public engine::Renderer {
 public:
  static void Describe(Class<FxTriangleRenderer>& c);
  void Submit(engine::Batch& batch) override;

  std::array<Ref<Node>, 3> corners;
  float apexOpacity = 0.1f, baseOpacity = 0.45f;
};

// A boss's warning: a triangle from its eye down to a span of the ground, which turns from calm to red before the hit.
// The skill sets `startPos`, `centerX` and `size`. The two base bones hang below a parent that is mirrored in x.
class FxChargeTriangle : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kEffects;
  static void Describe(Class<FxChargeTriangle>& c);

  void InitializeColor_Transparent() { Set_CurrentAndTargetColor(color_normal_transparent()); }
  void Set_CurrentAndTargetColor(Color color);
  void Set_TargetColor_Normal() { targetColor = color_normal; }
  void Set_TargetColor_Red() { targetColor = color_red; }
  Color color_normal_transparent() const { return color_normal.WithAlpha(0); }
  void Initialize_GroundFx();
  void Refresh();

  void Enabled() override;
  void Frame() override;

  Ref<Node> bone_up, bone_left, bone_right;
  Ref<engine::LineRenderer> line_left, line_right;
  std::vector<Ref<engine::Renderer>> colorRenderers;
  std::vector<Ref<FxSetColorOverLifetime>> effects;
  Color color_normal, color_red;
  float lerpSpeed = 0;
  Vec3 startPos{};
  float size = 0, centerX = 0;
  Color currentColor = engine::kClear, targetColor = engine::kClear;
  Ref<FxElement> groundFxElem;
  Ref<FxSizeSetter> groundFxSizeSetter;

 private:
  // Where a side ends, in the space of its line.
  virtual Vec3 PointOf(const Node& bone) const = 0;
};

class fx_s4_boss006_charge_triarea : public FxChargeTriangle {
 public:
  static void Describe(Class<fx_s4_boss006_charge_triarea>& c);

 private:
  Vec3 PointOf(const Node& bone) const override { return bone.WorldPosition(); }
};

// Its lines are in its own space, so that several can be moved as a group.
class fx_epilogue_paella_charge_triarea : public FxChargeTriangle {
 public:
  static void Describe(Class<fx_epilogue_paella_charge_triarea>& c);
  void Set_TargetColor_Manual(Color color) { targetColor = color; }

 private:
  Vec3 PointOf(const Node& bone) const override { return bone.LocalPosition() * Vec3(-1, 1, 1); }
};

// Eases the span of the triangle beside it, while the fight is playing.
class FxChargeTriangleEaser : public Component {
 public:
  using Action = std::function<void(Node&)>;
  static void Describe(Class<FxChargeTriangleEaser>& c);

  // The action runs once: when the width is reached, or now without `lerp`.
  void SetTargetWidth(float width, Action action, bool lerp);
  // To nothing; then the object is deactivated.
  void ShirinkAndStop();

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override { onComplete = nullptr; }

 private:
  void Complete();

  Ref<FxChargeTriangle> _triarea;
  float targetWidth = 0, currentWidth = 0;
  Action onComplete;
};

class fx_s4_boss006_charge_triarea_sizelerp : public FxChargeTriangleEaser {
 public:
  static void Describe(Class<fx_s4_boss006_charge_triarea_sizelerp>& c);
};

class fx_epilogue_paella_charge_triarea_sizelerp : public FxChargeTriangleEaser {
 public:
  static void Describe(Class<fx_epilogue_paella_charge_triarea_sizelerp>& c);
};

// Fades three spotlights out together, and deactivates their group a second later.
class fx_epilogue_paella_spotlightall_control : public Component {
 public:
  static void Describe(Class<fx_epilogue_paella_spotlightall_control>& c);

  void StopFx();
  void Frame() override;

  Ref<fx_epilogue_paella_charge_triarea> spotlightLeft, spotlightCenter, spotlightRight;

 private:
  bool prepareStop = false;
  KervoTimer stopTimer{1};
};
