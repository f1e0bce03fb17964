/*
 * Keeps a list of strokes on a renderer of its own and draws them as thin quads or as icons.
 * Switching on adds that renderer under the world's root, and switching off destroys its node with
 * all strokes. Arrows, boxes and circles are broken up into single lines, which the board holds
 * until their time is over.
 */
#include "Engine/Draw/DebugLines.h"

#include <glm/geometric.hpp>
#include <vector>

#include "Engine/Core/Time.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

namespace engine::DebugLines {

namespace {

constexpr float kThickness = 0.03f, kArrowHead = 0.25f;
constexpr int kCircleSegments = 30;

// Exists while the lines are on, and goes with the world.
class LineBoard : public Renderer {
 public:
  void Add(Vec3 from, Vec3 to, const Color& ink, float seconds, const Sprite* icon = nullptr) {
    // Sweeps once a frame, at the first stroke added, so that the list cannot grow without end
    // while nothing calls `Submit`.
    if (std::exchange(sweptIn, Time::FrameNumber()) != Time::FrameNumber()) std::erase_if(strokes, IsOver);
    strokes.push_back({from, to, ink, Time::FrameNumber(), Time::Now() + seconds, icon});
  }

  void Submit(Batch& batch) override {
    // Only strokes that are over go, since several cameras may submit the same board in one frame.
    std::erase_if(strokes, IsOver);
    for (const Stroke& stroke : strokes) {
      if (stroke.icon) {
        constexpr float kUnit = 1 / kDesignUnitsPerMetre;
        batch.Picture(*stroke.icon, Placement(stroke.from, {kUnit, 0, 0}, {0, kUnit, 0}), stroke.color);
      }
      const Vec3 way = stroke.to - stroke.from;
      const float length = glm::length(Vec2(way));
      // Icons start and end at one point, so they stop here, before the division by zero.
      if (!(length > 0)) continue;
      // The length leaves out z, but the x axis keeps its share of it, so the quad still ends at
      // the depth of `to`. For a way of (3, 4, 0) the axes are (0.6, 0.8) and (-0.8, 0.6), and the
      // quad runs from -0.015 to 5.015.
      const Placement along(stroke.from, way / length, Vec3(-way.y, way.x, 0) / length);
      batch.Quad(Sprite::White(), along, {-kThickness / 2, -kThickness / 2, length + kThickness, kThickness},
                 stroke.color);
    }
  }

 private:
  struct Stroke {
    Vec3 from, to;
    Color color;
    int64_t frame;
    double end;
    const Sprite* icon;  // in place of the line
  };

  // The frame test keeps a stroke of 0 seconds alive until its own frame has been drawn.
  static bool IsOver(const Stroke& stroke) { return stroke.frame != Time::FrameNumber() && stroke.end <= Time::Now(); }

  std::vector<Stroke> strokes;
  int64_t sweptIn = 0;
};

Ref<LineBoard> board;

}  // namespace

bool IsOn() { return board != nullptr; }

void SetOn(bool on) {
  if (on == IsOn()) return;
  if (!on) {
    board->GetNode().Destroy();
    board = nullptr;
    return;
  }
  board = &World::Root().AddChild("debugLines").Add<LineBoard>();
  board->sortingLayer = SortingLayer::Named("Overlay");
}

void Line(Vec3 from, Vec3 to, const Color& color, float seconds) {
  if (board) board->Add(from, to, color, seconds);
}

void Arrow(Vec3 from, Vec3 to, const Color& color, float seconds) {
  if (!board || from == to) return;
  // An arrow along +x gets `back` (-0.25, 0) and `aside` (0, -0.125), so its barbs spread evenly.
  // Equal ends were turned away above, as they have no direction to normalize.
  const Vec3 back = glm::normalize(from - to) * kArrowHead, aside = Vec3(-back.y, back.x, 0) / 2.0f;
  Line(from, to, color, seconds);
  Line(to, to + back + aside, color, seconds);
  Line(to, to + back - aside, color, seconds);
}

void Box(const Rect& rect, float z, const Color& color, float seconds) {
  if (!board) return;
  const Vec3 corners[] = {{rect.x, rect.YMax(), z}, {rect.Min(), z}, {rect.XMax(), rect.y, z}, {rect.Max(), z}};
  for (int i = 0; i < 4; ++i) Line(corners[i], corners[(i + 1) % 4], color, seconds);
}

void Circle(Vec2 center, float radius, float z, const Color& color, float seconds) {
  if (!board) return;
  const auto rim = [&](int i) {
    const float angle = 2 * kPi * static_cast<float>(i) / kCircleSegments;
    return Vec3(center + radius * Vec2(std::cos(angle), std::sin(angle)), z);
  };
  // Each segment spans 12 degrees, and the last one ends at a full turn, which closes the ring.
  for (int i = 0; i < kCircleSegments; ++i) Line(rim(i), rim(i + 1), color, seconds);
}

void Icon(Vec3 at, std::string_view sprite) {
  if (board) board->Add(at, at, kWhite, 0, Sprite::Load(sprite));
}

}  // namespace engine::DebugLines
