/*
 * Turns pictures into quads of four vertices and groups them into calls, each with one texture,
 * page array and clip. Begin has to come before any drawing, as it leaves the one call and one
 * clip that the other methods take for granted. Stretched, Sliced and Tiled work out pieces and
 * send them through CutPatch, which trims them for Patch; Shape takes finished corners instead.
 * Both ways end in AddQuad, which starts a new call when texture or array changes, and Finished,
 * which applies layer and fade.
 */
#include "Engine/Draw/Batch.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace engine {

namespace {

// A tile size near nothing must not eat the memory.
constexpr float kMostTiles = 16384;

// Written as a negation so that NaN counts as empty too.
bool IsEmpty(Vec2 low, Vec2 high) { return !(low.x < high.x && low.y < high.y); }

// The four lines that cut one axis of a nine-slice picture: where they lie, and at what share of the picture.
struct Cuts {
  Cuts(float from, float to, float first, float last, float length, float scale) {
    const float wanted = (first + last) * scale;
    // Borders that don't fit shrink together: 30 and 30 in a room of 40 get two thirds of the
    // scale, so both cuts meet at 20 and the middle has no width.
    if (wanted > to - from) scale *= (to - from) / wanted;
    at = {from, from + first * scale, to - last * scale, to};
    share = {0, first / length, 1 - last / length, 1};
  }

  std::array<float, 4> at, share;
};

// What is shown of an area. An edge that is not cut lets the bleed through.
std::pair<Vec2, Vec2> ShownPart(const Rect& area, const Rect& shown) {
  constexpr float kFar = 1e30f;
  return {{shown.x <= 0 ? -kFar : area.x + shown.x * area.width, shown.y <= 0 ? -kFar : area.y + shown.y * area.height},
          {shown.XMax() >= 1 ? kFar : area.x + shown.XMax() * area.width,
           shown.YMax() >= 1 ? kFar : area.y + shown.YMax() * area.height}};
}

}  // namespace

// Gives the way in units of each axis: 6 along an axis of length 2 is 3. An axis of zero gives 0
// instead of a division by zero. The axes are measured separately, so the results add up to the
// way only if they stand at right angles and it lies in their plane.
Vec2 Placement::Measure(const Vec3& way) const {
  const auto along = [&way](const Vec3& axis) {
    return axis == Vec3(0) ? 0 : glm::dot(way, axis) / glm::dot(axis, axis);
  };
  return {along(x), along(y)};
}

void Batch::Begin(const Mat4& view) {
  worldToClip = view;
  used = 0;
  calls.assign(1, Call{});
  clips.assign(1, Clip{});
  fade = 1;
  hidesAllBehind = false;
  lastPage = kNoPage;
  lastPlace = {};
}

void Batch::StartCall(unsigned texture, uint8_t array) {
  // A call that has no quads yet is overwritten, so changing clips or textures without drawing
  // leaves no empty calls behind.
  if (calls.back().firstQuad != QuadCount()) calls.emplace_back();
  calls.back() = {.firstQuad = QuadCount(), .texture = texture, .array = array, .clip = clips.back()};
}

// The pointer holds only until the next AddQuad, which may move the vertices by growing them.
inline Batch::Vertex* Batch::AddQuad(const Sprite& sprite) {
  if (sprite.page != lastPage) {
    lastPage = sprite.page;
    lastPlace = sprite.page == kNoPage ? PagePlace() : Pages::Get().PlaceOf(sprite.page);
  }
  if (sprite.texture != calls.back().texture || lastPlace.array != calls.back().array) {
    StartCall(sprite.texture, lastPlace.array);
  }
  // Room is made even for a page that isn't there: its quad is written past the used part, and the
  // next one overwrites it.
  if (used + 4 > vertices.size()) vertices.resize(std::max<size_t>(4096, vertices.size() * 2));
  if (!lastPlace.isThere) return &vertices[used];  // written, and never sent
  used += 4;
  return &vertices[used - 4];
}

// Call it after AddQuad, since it takes the layer of the page chosen there and marks the call that
// the quad landed in.
inline Ink Batch::Finished(Ink ink) {
  ink.layer = lastPlace.layer;
  if (fade != 1) ink.tint[3] = static_cast<int16_t>(ink.tint[3] * Clamp01(fade));
  if (ink.grey | ink.dissolve) calls.back().fancy = true;
  return ink;
}

void Batch::Patch(const Sprite& sprite, const Placement& place, Vec2 low, Vec2 high, Vec2 uvLow, Vec2 uvHigh,
                  const Ink& ink) {
  // Leaves before AddQuad, so an invisible picture cannot split a call.
  if (ink.tint[3] <= 0) return;
  const Vec3 left = place.origin + place.x * low.x, right = place.origin + place.x * high.x;
  const Vec3 bottom = place.y * low.y, top = place.y * high.y;
  Vertex* quad = AddQuad(sprite);
  const Ink finished = Finished(ink);
  quad[0] = {left + bottom, uvLow, finished};
  quad[1] = {right + bottom, {uvHigh.x, uvLow.y}, finished};
  quad[2] = {right + top, uvHigh, finished};
  quad[3] = {left + top, {uvLow.x, uvHigh.y}, finished};
}

void Batch::CutPatch(const Sprite& sprite, const Placement& place, Vec2 low, Vec2 high, Vec2 shareLow, Vec2 shareHigh,
                     Vec2 cutLow, Vec2 cutHigh, const Ink& ink) {
  const Vec2 from = glm::max(low, cutLow), to = glm::min(high, cutHigh);
  // Also catches pieces without width or height, which would divide by zero below.
  if (IsEmpty(from, to)) return;
  const Vec2 sharePerUnit = (shareHigh - shareLow) / (high - low), uvSize = sprite.uvHigh - sprite.uvLow;
  // The texture is cut along with the shape: a piece from 0 to 10 that is cut at 5 ends at half of
  // its share.
  const auto uvAt = [&](Vec2 point) { return sprite.uvLow + uvSize * (shareLow + (point - low) * sharePerUnit); };
  Patch(sprite, place, from, to, uvAt(from), uvAt(to), ink);
}

void Batch::Picture(const Sprite& sprite, const Placement& place, const Ink& ink) {
  Quad(sprite, place, sprite.DrawnAboutPivot(), ink);
}

void Batch::Quad(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink) {
  Patch(sprite, place, area.Min(), area.Max(), sprite.uvLow, sprite.uvHigh, ink);
}

void Batch::Stretched(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink,
                      const Rect& shown) {
  if (IsEmpty(shown.Min(), shown.Max())) return;
  // The area stands for the size without bleed. A size of 64 with a bleed of 2, stretched to 128,
  // is drawn from -4 to 132.
  const Vec2 scale = area.Size() / sprite.size;
  const auto [cutLow, cutHigh] = ShownPart(area, shown);
  CutPatch(sprite, place, area.Min() + sprite.drawn.Min() * scale, area.Min() + sprite.drawn.Max() * scale, {0, 0},
           {1, 1}, cutLow, cutHigh, ink);
}

void Batch::Sliced(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink, const Rect& shown,
                   float borderScale) {
  if (IsEmpty(shown.Min(), shown.Max()) || IsEmpty(area.Min(), area.Max())) return;
  const Vec2 low = area.Min() + sprite.drawn.Min() * borderScale;
  // What the drawing has beyond its size is the bleed; it scales with the borders, not with the
  // area.
  const Vec2 high = area.Max() + (sprite.drawn.Max() - sprite.size) * borderScale;
  const Cuts x(low.x, high.x, sprite.slice.left, sprite.slice.right, sprite.drawn.width, borderScale);
  // Bottom comes before top, because places count upwards here.
  const Cuts y(low.y, high.y, sprite.slice.bottom, sprite.slice.top, sprite.drawn.height, borderScale);
  const auto [cutLow, cutHigh] = ShownPart(area, shown);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      CutPatch(sprite, place, {x.at[column], y.at[row]}, {x.at[column + 1], y.at[row + 1]},
               {x.share[column], y.share[row]}, {x.share[column + 1], y.share[row + 1]}, cutLow, cutHigh, ink);
    }
  }
}

void Batch::Tiled(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink, Vec2 tile,
                  Vec2 scroll) {
  if (IsEmpty({0, 0}, tile) || IsEmpty(area.Min(), area.Max())) return;
  // Only the fraction of the scroll counts, so the first tile starts at or before the area's edge.
  // A scroll of 0.25 with tiles of 40 starts 10 early, and an area of 100 then needs 3 tiles.
  const Vec2 first = area.Min() - glm::fract(scroll) * tile;
  const Vec2 count = glm::ceil((area.Max() - first) / tile);
  // The negation sends a NaN count to Stretched as well, instead of into the loops.
  if (!(count.x * count.y <= kMostTiles)) return Stretched(sprite, place, area, ink);

  const Vec2 scale = tile / sprite.size;
  for (float row = 0; row < count.y; ++row) {
    for (float column = 0; column < count.x; ++column) {
      const Vec2 corner = first + tile * Vec2(column, row);
      CutPatch(sprite, place, corner + sprite.drawn.Min() * scale, corner + sprite.drawn.Max() * scale, {0, 0}, {1, 1},
               area.Min(), area.Max(), ink);
    }
  }
}

void Batch::Shape(const Sprite& sprite, const std::array<Corner, 4>& corners) {
  Vertex* quad = AddQuad(sprite);
  for (const Corner& corner : corners) {
    *quad++ = {corner.position, sprite.uvLow + (sprite.uvHigh - sprite.uvLow) * corner.uv, Finished(corner.ink)};
  }
}

void Batch::Cover(const Ink& ink) {
  // Takes the corners of the view back into the world, because vertices are stored as world
  // positions; dividing by w undoes perspective.
  const Mat4 clipToWorld = glm::inverse(worldToClip);
  const auto corner = [&](float x, float y) {
    const Vec4 point = clipToWorld * Vec4(x, y, 0, 1);
    return Corner{Vec3(point) / point.w, {0, 0}, ink};
  };
  constexpr float kEdge = 1.05f;  // beyond the view, whatever the rounding
  Shape(Sprite::White(), {corner(-kEdge, -kEdge), corner(kEdge, -kEdge), corner(kEdge, kEdge), corner(-kEdge, kEdge)});
}

void Batch::HideBehind(const Placement& place, const Rect& area) {
  constexpr float kRounding = 1e-4f;
  const Vec2 low = ViewPoint(place.At(area.Min())), high = ViewPoint(place.At(area.Max()));
  const Vec2 corner = ViewPoint(place.At(area.XMax(), area.y));
  // The lower right corner must share its x with the upper right and its y with the lower left.
  // Only then do two corners tell whether the area fills the view.
  const bool isUpright = std::abs(corner.x - high.x) < kRounding && std::abs(corner.y - low.y) < kRounding;
  const bool isWhole = std::max(low.x, low.y) < kRounding && std::min(high.x, high.y) > 1 - kRounding;
  if (!isUpright || !isWhole || clips.size() > 1 || fade < 1) return;
  // Throws away all quads so far but draws nothing itself. A pushed clip or a fade would let them
  // show through, hence the test above.
  used = 0;
  calls.assign(1, Call{});
  hidesAllBehind = true;
}

Vec2 Batch::ViewPoint(const Vec3& point) const {
  const Vec4 clip = worldToClip * Vec4(point, 1);
  // Brings clip space, -1 to 1, to 0 to 1 across the view: x = 1 with w = 2 lands at 0.75.
  return Vec2(clip) / clip.w * 0.5f + 0.5f;
}

Batch::Clip Batch::BoxOf(const Placement& place, const Rect& area) const {
  const Vec2 a = ViewPoint(place.At(area.Min())), b = ViewPoint(place.At(area.XMax(), area.y));
  // The fourth corner follows from the other three as in a parallelogram. A turned area gets the
  // upright box around it, which is larger than the area.
  const Vec2 c = ViewPoint(place.At(area.Max())), d = a + c - b;
  return {glm::min(glm::min(a, b), glm::min(c, d)), glm::max(glm::max(a, b), glm::max(c, d))};
}

void Batch::PushClip(const Placement& place, const Rect& area, float cornerRadius) {
  const Clip box = BoxOf(place, area);
  // Starts from the outer clip, so nesting can only narrow the box. Without a radius of its own,
  // the new clip also keeps the outer rounding.
  Clip clip = clips.back();
  clip.low = glm::max(clip.low, box.low);
  clip.high = glm::min(clip.high, box.high);
  if (cornerRadius > 0 && area.height > 0) {
    clip.roundLow = box.low;
    clip.roundHigh = box.high;
    // The radius is at most half the shorter side, then becomes a share of the view's height: 20
    // of an area 200 high that fills half the view gives 0.05.
    clip.radius = std::min({cornerRadius, area.width / 2, area.height / 2}) / area.height * (box.high.y - box.low.y);
  }
  clips.push_back(clip);
  StartCall(calls.back().texture, calls.back().array);
}

void Batch::PopClip() {
  // The clip from Begin stays, as StartCall reads the last one.
  if (clips.size() > 1) clips.pop_back();
  StartCall(calls.back().texture, calls.back().array);
}

void Batch::DropClipsAndFade() {
  clips.resize(1);
  fade = 1;
  // The texture is a placeholder: a quad with another one replaces this call while it is empty.
  StartCall(0, 0);
}

bool Batch::Shows(const Placement& place, const Rect& area) const {
  const Clip box = BoxOf(place, area);
  const Clip& clip = clips.back();
  // Touching edges count as shown, and rounded corners are not considered.
  return box.high.x >= clip.low.x && box.low.x <= clip.high.x && box.high.y >= clip.low.y && box.low.y <= clip.high.y;
}

}  // namespace engine
