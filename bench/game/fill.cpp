// How many times a frame fills its pixels, blending each time: what a phone's graphics chip feels first, and what warms
// it. For home, its screens and some fights: quads, full screens filled, and the share of quads larger than a tenth.
//   fill_bench SAVE.json

#include <algorithm>
#include <cstdio>
#include <ranges>
#include <vector>

#include "DevTools/QuickStart.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/DrawList.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Fight.h"
#include "Scenes/Seams.h"

using namespace engine;

namespace {

constexpr float kLargeShare = 0.1f;

struct Filled {
  int quads = 0;
  float all = 0, large = 0;  // in full screens
};

// What is left of a shape on the inner side of one edge of the clip, after Sutherland and Hodgman.
std::vector<Vec2> Cut(const std::vector<Vec2>& shape, int axis, float limit, float side) {
  // Walks the edges a to b, the last one closing the shape. An empty shape stays empty, and one
  // wholly outside the limit becomes empty.
  std::vector<Vec2> kept;
  for (size_t i = 0; i < shape.size(); ++i) {
    const Vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
    const float inA = side * (a[axis] - limit), inB = side * (b[axis] - limit);
    if (inA >= 0) kept.push_back(a);
    // An edge that crosses the limit adds the crossing point. One distance is then negative and
    // the other not, so the divisor is never zero: 0.3 inside and 0.1 outside cut the edge at 0.3
    // / 0.4, three quarters of the way.
    if ((inA >= 0) != (inB >= 0)) kept.push_back(a + (b - a) * (inA / (inA - inB)));
  }
  return kept;
}

// Gives the share of the viewport that a shape covers, 0 to 1. Each cut works on what the one
// before left, and the clip is narrowed to 0..1 so that parts beyond the viewport do not count.
float AreaInside(std::vector<Vec2> shape, const Batch::Clip& clip) {
  for (const int axis : {0, 1}) {
    shape = Cut(shape, axis, std::max(clip.low[axis], 0.f), 1);
    shape = Cut(shape, axis, std::min(clip.high[axis], 1.f), -1);
  }
  float twice = 0;
  for (size_t i = 0; i < shape.size(); ++i) {
    const Vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
    // The shoelace sum is twice the area, with a sign that depends on the winding, which is why
    // the end takes the absolute value and halves it. The full unit square sums to 2 and gives 1.
    twice += a.x * b.y - a.y * b.x;
  }
  return std::abs(twice) / 2;
}

void Add(Filled& filled, const Batch& batch, float viewport) {
  const auto vertices = batch.Vertices();
  const auto calls = batch.Calls();
  // The call index only moves forward, which relies on calls being ordered by their first quad.
  // With calls starting at 0 and 10, quad 9 uses the first clip and quad 10 the second.
  for (int quad = 0, call = 0; quad < batch.QuadCount(); ++quad) {
    while (call + 1 < std::ssize(calls) && calls[call + 1].firstQuad <= quad) ++call;
    std::vector<Vec2> corners;
    for (const Batch::Vertex& vertex : vertices.subspan(quad * 4, 4)) {
      const Vec4 at = batch.WorldToClip() * Vec4(vertex.position, 1);
      // After the division by w, clip space runs from -1 to 1, and this maps it to 0..1, the range
      // that the clip is compared in.
      corners.push_back(Vec2(at) / at.w * 0.5f + Vec2(0.5f));
    }
    const float area = AreaInside(std::move(corners), calls[call].clip) * viewport;
    filled.all += area;
    // Measured after clipping and scaling by the viewport, so a huge quad of which little shows is
    // not a large one.
    if (area > kLargeShare) filled.large += area;
  }
  filled.quads += batch.QuadCount();
}

void Tell(std::string_view name) {
  DrawList list;
  list.Gather(World::Root());
  Filled filled;
  // Goes from the last camera to the first and stops once a batch hides all behind it, as what
  // earlier cameras show would then add nothing.
  for (const Camera* camera : Camera::All() | std::views::reverse) {
    Batch batch;
    list.Fill(batch, *camera, 16 / 9.f);
    Add(filled, batch, camera->viewport.width * camera->viewport.height);
    if (batch.HidesAllBehind()) break;
  }
  std::printf("%-20s %5d quads fill the screen %4.1f times, %2.0f %% of it by large ones\n", std::string(name).c_str(),
              filled.quads, filled.all, filled.large / filled.all * 100);
}

void Fight(std::string_view floor, Playthrough& player) {
  BeginFight(Concat(floor, kParty));
  player.Do("wait 12");
  Tell(floor);
}

}  // namespace

int main(int count, char** arguments) {
  // Line buffering lets each result appear when it is done, even through a pipe.
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  FillSeams();
  SetLogFilter(LogLevel::Error);
  const auto save = count > 1 ? files::Read(arguments[1]) : std::nullopt;
  if (!save) return std::puts("usage: fill_bench SAVE.json"), 2;

  Playthrough player;
  QuickStart::Run(nullptr, save);
  player.Do("until home 60\nwait 4");
  Tell("home");
  for (const char* door : {"home/story", "home/hero", "home/food", "home/shop", "dungeon/open", "top/menu"}) {
    player.Do(Concat("tap ", door, "\nwait 1.5"));
    Tell(door);
    player.Do("back\nwait 1");
  }
  // Fights come after the screens of home, since each one swaps the scene that the taps above
  // depend on.
  for (const char* floor : {"000_001", "005_boss", "maze_3_boss", "s3_007", "s4_003", "epilogue_main_005"}) {
    Fight(floor, player);
  }
  World::Reset();
}
