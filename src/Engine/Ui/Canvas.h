#pragma once

#include <optional>

#include "Engine/Draw/Renderer.h"
#include "Engine/Tree/EngineSteps.h"
#include "Engine/Ui/RectTransform.h"

namespace engine {

// The root of an interface: it draws everything below its node in tree order and finds what a pointer touches there.
// A canvas below another one is just a part of that one.
class Canvas : public Renderer {
 public:
  enum class Space {
    Screen,  // fills its camera's view; without `camera` that is the one on its node, which is added if need be
    World,   // stands where its node stands, at the node's scale (0.01 makes a design unit what it is on sprites)
  };

  static constexpr int kFrameOrder = FrameStep::kCanvases;
  static void Describe(Class<Canvas>& c);

  // The outermost canvas at or above the node.
  static Canvas* Around(const Node& node);

  // For a world canvas without `camera`: the last camera that sees its layer.
  Camera* ViewCamera() const;
  // Follows the window, the camera's viewport and the scaler now instead of in the next frame.
  void FitToScreen();
  // The topmost node with a graphic that takes touches at this screen point.
  Node* NodeAt(Vec2 screenPoint) const;

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Frame() override { FitToScreen(); }
  void Submit(Batch& batch) override;
  bool IsSeenBy(const Camera& viewer, bool onItsLayers) const override;

  Space space = Space::Screen;
  Ref<Camera> camera;
  bool takesTouches = true;

 private:
  friend class CanvasScaler;

  Ref<class CanvasScaler> scaler;
  float scaleFactor = 1;
  bool isNested = false;
};

// Chooses how large a design unit is on its node's canvas. Without one, or without a match factor, the whole design
// is always seen and the canvas grows in the direction in which the screen has room to spare.
class CanvasScaler : public Component {
 public:
  static void Describe(Class<CanvasScaler>& c);

  // 0 keeps the width of the reference, 1 its height.
  void SetMatchWidthOrHeight(float value);
  float ScaleFor(Vec2 pixels) const;

  void Created() override;

  Vec2 referenceResolution = kDesignSize;
  std::optional<float> matchWidthOrHeight;
};

}  // namespace engine
