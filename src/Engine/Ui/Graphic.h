#pragma once

#include "Engine/Ui/RectTransform.h"

namespace engine {

class Batch;
struct Placement;

// Something that a canvas draws in its node's rectangle, in tree order; several on one node draw in their order.
// A subclass that overrides Created or Destroyed calls them here, too.
class Graphic : public Widget {
 public:
  static void Describe(Class<Graphic>& c);

  Color GetColor() const { return color; }
  void SetColor(Color value) { color = value; }
  void SetAlpha(float alpha) { color.a = alpha; }

  // `place` is the node's own space; a unit of it covers about `pixelsPerUnit`, or less.
  virtual void Draw(Batch& batch, const Placement& place, float pixelsPerUnit) = 0;
  virtual float PreferredWidth() { return 0; }
  virtual float PreferredHeight(float width) { return 0; }

  void Created() override;
  void Destroyed() override;

  bool takesTouches = true;
  Insets touchMargin;  // how far outside the rectangle a touch still counts

 protected:
  Color color;

 private:
  friend class CanvasWalk;
  friend class RectTransform;

  Graphic& Last() { return nextOnNode ? nextOnNode->Last() : *this; }

  Graphic* nextOnNode = nullptr;
};

// Takes touches and shows nothing: a blocker, or a finger's worth of room round something small.
class TouchArea : public Graphic {
 public:
  static void Describe(Class<TouchArea>& c);
  void Draw(Batch& batch, const Placement& place, float pixelsPerUnit) override {}
};

// The children of its node are neither seen nor touched outside its rectangle.
class ClipArea : public Widget {
 public:
  static void Describe(Class<ClipArea>& c);
  void Created() override { GetRectTransform().clip = this; }

  Rect Area() const { return padding.Shrink(GetRectTransform().LocalRect()); }

  float radius = 0;
  Insets padding;
};

// Nobody needs the words and targets on or below its node to play, such as a version number or the name on a shop's
// sign: they may be small and pale. Whoever measures a screen (Engine/Play/Legibility.h) leaves them out.
class SmallPrint : public Widget {
 public:
  static void Describe(Class<SmallPrint>& c);
};

// One opacity, and one switch for touches, for its node and all below.
class CanvasGroup : public Widget {
 public:
  static void Describe(Class<CanvasGroup>& c);
  void Created() override { GetRectTransform().canvasGroup = this; }

  float alpha = 1;
  bool takesTouches = true;
};

}  // namespace engine
