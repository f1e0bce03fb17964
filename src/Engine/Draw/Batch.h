#pragma once

#include <array>
#include <span>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Draw/Paint.h"
#include "Engine/Draw/Sprite.h"

namespace engine {

// A flat coordinate system in the world: all that a two-dimensional thing needs of its node's matrix.
struct Placement {
  Placement() = default;
  Placement(const Vec3& origin, const Vec3& x, const Vec3& y) : origin(origin), x(x), y(y) {}
  Placement(const Mat4& matrix) : origin(matrix[3]), x(matrix[0]), y(matrix[1]) {}

  Vec3 At(float u, float v) const { return origin + x * u + y * v; }
  Vec3 At(const Vec2& point) const { return At(point.x, point.y); }
  // How far a way in the world leads along x and along y; they must stand square to each other.
  Vec2 Measure(const Vec3& way) const;
  Placement Scaled(float u, float v) const { return {origin, x * u, y * v}; }
  // A system inside this one, given by its origin and axes.
  Placement Inner(const Vec2& at, const Vec2& u, const Vec2& v) const {
    return {At(at), x * u.x + y * u.y, x * v.x + y * v.y};
  }

  Vec3 origin{0, 0, 0}, x{1, 0, 0}, y{0, 1, 0};
};

// A corner of a free shape. `uv` is a share of the sprite's stored pixels, from the lower left.
struct Corner {
  Vec3 position;
  Vec2 uv;
  Ink ink;
};

// Collects what one camera sees, from back to front, as quads in world space. It knows no graphics interface: the
// painter sends it off, and tests read it. Only a new clip, a render target's picture or one from another array of
// pages starts another draw call.
class Batch {
 public:
  struct Vertex {
    Vec3 position;
    Vec2 uv;
    Ink ink;
  };
  // In shares of the camera's viewport. Of nested clips the innermost one with round corners keeps them.
  struct Clip {
    Vec2 low{0, 0}, high{1, 1};
    Vec2 roundLow{}, roundHigh{};
    float radius = 0;  // a share of the height
  };
  struct Call {
    int firstQuad = 0;
    unsigned texture = 0;  // a render target's; without one, it is the pages' array of that number
    uint8_t array = 0;
    Clip clip;
    bool fancy = false;  // some quad is greyed or dissolved
  };

  void Begin(const Mat4& worldToClip);

  // At its own size, with its pivot at the placement's origin.
  void Picture(const Sprite& sprite, const Placement& place, const Ink& ink);
  // The stored pixels exactly over `area`: for glyphs and plain colour.
  void Quad(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink);
  // The picture's size stretched over `area`. Of it only `shown` is drawn, in shares of the area: a fill amount.
  void Stretched(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink,
                 const Rect& shown = {0, 0, 1, 1});
  // Corners and bleed keep their size times `borderScale`, and shrink where the area is too small for them.
  void Sliced(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink,
              const Rect& shown = {0, 0, 1, 1}, float borderScale = 1);
  // Repeated in tiles of the given size from the area's lower left; `scroll` shifts them, in tiles.
  void Tiled(const Sprite& sprite, const Placement& place, const Rect& area, const Ink& ink, Vec2 tile,
             Vec2 scroll = {0, 0});
  // Four corners in order round the edge; for a triangle give the last one twice.
  void Shape(const Sprite& sprite, const std::array<Corner, 4>& corners);
  // Covers all that the camera sees.
  void Cover(const Ink& ink);

  // Something opaque is about to be drawn there: if that is the whole view, all that lies behind it is dropped.
  void HideBehind(const Placement& place, const Rect& area);
  bool HidesAllBehind() const { return hidesAllBehind; }

  // Until the matching pop nothing shows outside the area's box on the screen, nor outside the clips before it.
  void PushClip(const Placement& place, const Rect& area, float cornerRadius = 0);
  void PopClip();
  // False when nothing of the area can be seen through the present clip.
  bool Shows(const Placement& place, const Rect& area) const;

  // Multiplies the opacity of all that is added from now on.
  void SetFade(float opacity) { fade = opacity; }
  float Fade() const { return fade; }
  // After a renderer that failed half-way.
  void DropClipsAndFade();

  std::span<const Vertex> Vertices() const { return {vertices.data(), used}; }
  std::span<const Call> Calls() const { return calls; }
  int QuadCount() const { return static_cast<int>(used / 4); }
  const Mat4& WorldToClip() const { return worldToClip; }

 private:
  Vertex* AddQuad(const Sprite& sprite);
  Ink Finished(Ink ink);
  void Patch(const Sprite& sprite, const Placement& place, Vec2 low, Vec2 high, Vec2 uvLow, Vec2 uvHigh,
             const Ink& ink);
  void CutPatch(const Sprite& sprite, const Placement& place, Vec2 low, Vec2 high, Vec2 shareLow, Vec2 shareHigh,
                Vec2 cutLow, Vec2 cutHigh, const Ink& ink);
  void StartCall(unsigned texture, uint8_t array);
  Vec2 ViewPoint(const Vec3& point) const;
  Clip BoxOf(const Placement& place, const Rect& area) const;

  std::vector<Vertex> vertices;
  size_t used = 0;
  std::vector<Call> calls{Call{}};
  std::vector<Clip> clips{Clip{}};
  Mat4 worldToClip{1};
  float fade = 1;
  bool hidesAllBehind = false;
  int lastPage = kNoPage;
  PagePlace lastPlace;
};

}  // namespace engine
