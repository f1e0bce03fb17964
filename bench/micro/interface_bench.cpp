/*
 * Times frames of two scrolling lists that share one row template: one gets its rows from
 * ui_listscrollview_vertical, the other holds a real row for every entry. Both benchmarks
 * instantiate a screen, fill it and pass it to MeasureFrames, which drags a pointer, steps the
 * world and submits the canvas to a batch. DishRow and DishList are registered because the JSON
 * templates refer to them by name.
 */
#include <benchmark/benchmark.h>

#include <charconv>

#include "AllocationCounter.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Widgets/ui_listscrollview.h"

// One frame of interface: input, hooks, layout and filling the batch; all but the graphics card's share.
namespace {

using namespace engine;

struct DishRow : Component, IPrefabInitializable {
  FIELDS(Component, label);
  void Initialize(const Value& value) override {
    char words[32] = "Dish number ";
    // The digits go behind the 12 characters of the prefix, and to_chars returns their end, so no
    // terminator is needed: 7 gives a text that ends at words + 13. The 20 bytes left are enough,
    // as an int needs at most 11.
    label->SetText({words, std::to_chars(words + 12, std::end(words), *value.As<int>()).ptr});
  }
  Ref<Text> label;
};
REGISTER_CLASS(DishRow);

struct DishList : ui_listscrollview_vertical {
  FIELDS(ui_listscrollview_vertical);
  void InitializePrefab(IPrefabInitializable& row, int index) override { row.Initialize(index); }
  int GetMaxIndex() override { return count - 1; }
  int GetTotalDatasCount() override { return count; }
  int count = 0;
};
REGISTER_CLASS(DishList);

const Template& RowTemplate() {
  // Kept for the life of the process, since a list holds a pointer to it.
  static const auto row = Template::FromText("row", R"({"extends": "prefabs/ui/row",
    "DishRow": {"label": "label"}, "ui_listscrollview_element": {},
    "/icon": {"extends": "prefabs/ui/picture", "at": [12, 6, 60, 60], "Image": {"sprite": "emoji/bread"}},
    "/label": {"extends": "prefabs/ui/text_heading", "at": [84, 0, 400, 72]},
    "/bar": {"extends": "prefabs/ui/bar_paper", "right": 20, "width": 200}})");
  return *row;
}

// A finger that scrubs up and down over the middle of the screen.
void MeasureFrames(benchmark::State& state, Node& screen) {
  Canvas& canvas = *screen.Get<Canvas>();
  Batch batch;
  int frame = 0;
  const auto step = [&] {
    // The height goes from 1060 at frame 0 down to 100 at frame 120 and is back at 1052 at frame
    // 239, so one scrub takes 240 frames.
    Input::MovePointer({640, 100 + 8 * std::abs(frame++ % 240 - 120)});
    World::Step(1 / 60.0f);
    batch.Begin(canvas.ViewCamera()->WorldToClip(16.f / 9));
    canvas.Submit(batch);
  };
  // Pressed once and not released here, so all frames belong to one drag. The first 480, two full
  // scrubs, pass before anything is counted.
  Input::PressPointer({640, 100});
  while (frame < 480) step();

  const AllocationCounter allocations;
  for (auto _ : state) step();
  state.counters["allocations"] = allocations.Per(state.iterations());
  state.counters["quads"] = batch.QuadCount();
  World::Reset();
}

void ScrollRecycledList(benchmark::State& state) {
  static const auto screen = Template::FromText("screen", R"({"extends": "prefabs/ui/canvas",
    "/list": {"width": 800, "ClipArea": {}, "DishList": {"viewport": ".", "content": "content"},
              "/content": {"height": "fit", "Column": {}}}})");
  Node& node = screen->Instantiate(World::Root());
  DishList& list = *node.GetBelow<DishList>();
  list.listElementPrefab = &RowTemplate();
  list.count = static_cast<int>(state.range(0));
  // Comes after the count is set, because GetMaxIndex and GetTotalDatasCount answer from it.
  list.Initialize();
  MeasureFrames(state, node);
}
BENCHMARK(ScrollRecycledList)->Arg(20)->Arg(10'000)->Unit(benchmark::kMicrosecond);

// Every row exists; those out of sight cost one test each.
void ScrollPlainList(benchmark::State& state) {
  static const auto screen = Template::FromText("screen", R"({"extends": "prefabs/ui/canvas",
    "/list": {"extends": "prefabs/ui/list", "width": 800}})");
  Node& node = screen->Instantiate(World::Root());
  Node& content = *node.Find("content");
  for (int i = 0; i < state.range(0); ++i) {
    Node& row = RowTemplate().Instantiate(content);
    // The shared template brings this component for the recycling list; a plain row has no use for
    // it.
    row.Get<ui_listscrollview_element>()->Destroy();
    row.Get<DishRow>()->Initialize(i);
  }
  MeasureFrames(state, node);
}
BENCHMARK(ScrollPlainList)->Arg(20)->Arg(400)->Arg(10'000)->Unit(benchmark::kMicrosecond);

}  // namespace
