#pragma once

#include <memory>

#include "Engine/Ui/Graphic.h"

namespace engine {

class RenderTarget;
struct Ink;
struct Sprite;

// A picture in a rectangle. Without a sprite it shows nothing; a plain area of colour is a ColorArea.
class Image : public Graphic {
 public:
  enum class Fit {
    Inside,  // a sliced sprite is sliced; any other keeps its shape and is as large as there is room for
    Cover,   // keeps its shape and is cut to the rectangle
    Stretch,
    Tile,
  };
  // Where the shown part grows to. A sliced sprite is drawn shorter, so a bar keeps its round end; others are cut.
  enum class Fill { Right, Left, Up, Down, Clockwise, Anticlockwise };

  static void Describe(Class<Image>& c);

  const Sprite* GetSprite() const { return sprite; }
  void SetSprite(const Sprite* value);
  // Shows what cameras drew, and keeps it alive meanwhile.
  void SetTarget(std::shared_ptr<RenderTarget> value);
  float FillAmount() const { return Clamp01(fillAmount); }
  void SetFillAmount(float value) { fillAmount = Clamp01(value); }

  void Draw(Batch& batch, const Placement& place, float pixelsPerUnit) override;
  float PreferredWidth() override;
  float PreferredHeight(float width) override;

  Fit fit = Fit::Inside;
  Fill fill = Fill::Right;
  float pictureScale = 1;  // of a sliced sprite's corners, and of tiles
  Vec2 tileSpeed{};        // units a second
  float grey = 0;
  Color light{0, 0, 0, 0};  // added to the picture; on a black one it is the colour of the silhouette
  Color shadow = kClear;    // of a soft copy below the picture
  float shadowDrop = 4;

 private:
  Rect ShapedArea(const Rect& area) const;
  Rect ShownShare() const;
  void DrawIn(Batch& batch, const Placement& place, const Rect& area, const Ink& ink) const;
  void DrawSector(Batch& batch, const Placement& place, const Rect& area, const Ink& ink) const;

  friend class ColorArea;

  const Sprite* sprite = nullptr;
  float fillAmount = 1;
  std::shared_ptr<RenderTarget> target;
};

// An image that starts as one flat colour: scrims, lines, flashes.
class ColorArea : public Image {
 public:
  static void Describe(Class<ColorArea>& c);
  ColorArea();
};

}  // namespace engine
