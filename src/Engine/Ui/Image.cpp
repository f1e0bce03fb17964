/*
 * Draws a sprite into its node's rectangle. Draw turns away whatever cannot show, which also keeps
 * zero sizes out of the divisions further on, then sends the shadow copies and the picture through
 * DrawIn. That one picks the Batch call by fit, slicing and fill, with ShownShare giving the
 * filled part of the unit square and ShapedArea the rectangle of the whole picture. The preferred
 * sizes feed the layout, so a new sprite reports changed content.
 */
#include "Engine/Ui/Image.h"

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/RenderTarget.h"

namespace engine {
namespace {

// Three faint copies at these places, in shares of the drop, pass for a blurred one.
constexpr Vec2 kShadowCopies[] = {{-0.3f, -0.8f}, {0.3f, -0.8f}, {0, -1.35f}};

// Where a hand from the middle of the unit square meets its edge, clockwise from the top.
Vec2 EdgePoint(float turns) {
  // Dividing by the longer component stretches the circle to the square: an eighth of a turn
  // points to (0.71, 0.71) and lands on the corner (1, 1).
  const Vec2 direction(std::sin(turns * 2 * kPi), std::cos(turns * 2 * kPi));
  return Vec2(0.5f) + direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y)));
}

}  // namespace

DESCRIBE(Image, Graphic, sprite, fit, fill, fillAmount, pictureScale, tileSpeed, grey, light, shadow, shadowDrop);

void Image::SetSprite(const Sprite* value) {
  if (std::exchange(sprite, value) != value) GetRectTransform().ContentChanged();
}

void Image::SetTarget(std::shared_ptr<RenderTarget> value) {
  // The sprite changes first, so the old target is let go only when nothing here points into it.
  SetSprite(value ? &value->AsSprite() : nullptr);
  target = std::move(value);
}

float Image::PreferredWidth() {
  if (!sprite) return 0;
  const RectTransform& rectangle = GetRectTransform();
  // With a fixed height the width keeps the shape: a 200 x 100 sprite at height 50 asks for 100.
  const bool followsHeight = !sprite->IsSliced() && rectangle.HasOwnSize(1) && sprite->size.y > 0;
  return followsHeight ? rectangle.SizeDelta().y * sprite->size.x / sprite->size.y : sprite->size.x;
}

float Image::PreferredHeight(float width) {
  if (!sprite) return 0;
  return sprite->IsSliced() || sprite->size.x <= 0 ? sprite->size.y : width * sprite->size.y / sprite->size.x;
}

void Image::Draw(Batch& batch, const Placement& place, float pixelsPerUnit) {
  if (!sprite || color.a <= 0 || FillAmount() == 0 || sprite->size.x <= 0 || sprite->size.y <= 0) return;
  const Rect area = GetRectTransform().LocalRect();
  if (area.width <= 0 || area.height <= 0) return;

  const bool isPlainColor = sprite == &Sprite::White() && fit == Fit::Stretch && FillAmount() == 1;
  // Anything less than a full, stretched, solid white sprite could let something behind it show.
  if (isPlainColor && color.a >= 1) batch.HideBehind(place, area);
  if (shadow.a > 0) {
    const Ink ink(Paint{.tint = {0, 0, 0, shadow.a * color.a * 0.4f}, .light = shadow});
    for (const Vec2& offset : kShadowCopies) DrawIn(batch, place.Inner(offset * shadowDrop, {1, 0}, {0, 1}), area, ink);
  }
  DrawIn(batch, place, area, Paint{.tint = color, .light = light, .grey = grey});
}

Rect Image::ShapedArea(const Rect& area) const {
  if (fit == Fit::Stretch) return area;
  const Vec2 scales = area.Size() / sprite->size;
  // A 100 x 100 sprite in a 200 x 100 area has scales 2 and 1: Cover makes it 200 x 200, Inside
  // 100 x 100.
  const float scale = fit == Fit::Cover ? std::max(scales.x, scales.y) : std::min(scales.x, scales.y);
  return Rect::Around(area.Center(), sprite->size * scale);
}

Rect Image::ShownShare() const {
  const float amount = FillAmount();
  switch (fill) {
    case Fill::Right: return {0, 0, amount, 1};
    case Fill::Left: return {1 - amount, 0, amount, 1};
    case Fill::Up: return {0, 0, 1, amount};
    case Fill::Down: return {0, 1 - amount, 1, amount};
    default: return {0, 0, 1, 1};
  }
}

void Image::DrawIn(Batch& batch, const Placement& place, const Rect& area, const Ink& ink) const {
  const Rect shown = ShownShare();
  const Rect filled{area.x + shown.x * area.width, area.y + shown.y * area.height, shown.width * area.width,
                    shown.height * area.height};
  if (fit == Fit::Tile) {
    const Vec2 tile = sprite->size * pictureScale;
    // Counted in tiles, and whole tiles look alike, so the fraction is enough: 30 units a second
    // on tiles of 60 give -0.5 after 3 seconds.
    const auto scrolled = [&](int axis) { return std::fmod(-tileSpeed[axis] / tile[axis] * Time::Now(), 1.0); };
    // Rows count from the top, so that an awning hangs from its upper edge.
    return batch.Tiled(*sprite, place, filled, ink, tile, {scrolled(0), scrolled(1) - filled.height / tile.y});
  }
  if (fit == Fit::Inside && sprite->IsSliced())
    return batch.Sliced(*sprite, place, filled, ink, {0, 0, 1, 1}, pictureScale);

  const Rect shaped = ShapedArea(area);
  // Relies on the two turning fills being last in the enum.
  if (fill >= Fill::Clockwise && FillAmount() < 1) return DrawSector(batch, place, shaped, ink);
  if (fit != Fit::Cover) return batch.Stretched(*sprite, place, shaped, ink, shown);
  // The rectangle in shares of the larger picture: an area 100 high in a picture 200 high shows
  // 0.25 to 0.75.
  batch.Stretched(
      *sprite, place, shaped, ink,
      Rect::FromCorners((filled.Min() - shaped.Min()) / shaped.Size(), (filled.Max() - shaped.Min()) / shaped.Size()));
}

// A fan of triangles from the middle, one for each eighth of a turn.
void Image::DrawSector(Batch& batch, const Placement& place, const Rect& area, const Ink& ink) const {
  const Vec2 scale = area.Size() / sprite->size;
  // The mirrored share sets both the place and the picture's point, so the sweep turns round but
  // the picture is not flipped.
  const auto corner = [&](Vec2 share) {
    if (fill == Fill::Anticlockwise) share.x = 1 - share.x;
    return Corner{place.At(area.Min() + (sprite->drawn.Min() + sprite->drawn.Size() * share) * scale), share, ink};
  };
  // Steps of an eighth put every corner of the square on a triangle's end. An amount of 0.3 gives
  // 0 to 0.125, to 0.25 and to 0.3; the last corner is doubled because a shape has four.
  for (float from = 0; from < FillAmount(); from += 0.125f) {
    const Corner last = corner(EdgePoint(std::min(from + 0.125f, FillAmount())));
    batch.Shape(*sprite, {corner(Vec2(0.5f)), corner(EdgePoint(from)), last, last});
  }
}

DESCRIBE(ColorArea, Image);

// These two values are what Image::Draw requires before it hides things behind a solid colour.
ColorArea::ColorArea() {
  sprite = &Sprite::White();
  fit = Fit::Stretch;
}

}  // namespace engine
