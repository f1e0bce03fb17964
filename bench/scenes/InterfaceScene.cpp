/*
 * Builds a canvas with a scrolling list of 400 cells of pictures and text, and thirty labels
 * beside it, all from JSON templates. From then on a Scroller moves the list and thirty Counters
 * rewrite their labels each frame. BuildInterface takes the first camera there is, so one must
 * exist, and the ART and FONT settings must be in place.
 */
#include <cstdio>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Platform/Files.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/Font.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes.h"

using namespace engine;

namespace {

constexpr int kCells = 400;

constexpr std::string_view kScreen = R"({
  "active": false, "Canvas": {},
  "/list": {"at": [0, 0, 800, 720], "ClipArea": {}, "ScrollView": {"content": "content"},
    "/content": {"at": [0, 0, 780], "Column": {"spacing": 4}}}})";

constexpr std::string_view kCell = R"({
  "size": [780, 60], "Image": {},
  "/icon": {"at": [8, 6, 48, 48], "Image": {}},
  "/name": {"at": [68, 8, 480, 22], "Text": {"size": 18}},
  "/stock": {"at": [68, 31, 480, 22], "Text": {"size": 18}},
  "/back": {"at": [560, 24, 200, 12], "Image": {}},
  "/fill": {"at": [560, 24, 200, 12], "Image": {}}})";

constexpr std::string_view kLabel = R"({"at": [820, 20, 150, 22], "Text": {"size": 18, "wrap": false}})";

class Scroller : public Component {
 public:
  explicit Scroller(ScrollView& view) : view(&view) {}
  void Frame() override {
    // How far the content is taller than its window. Dividing by it turns 8 units a frame into a
    // share of the way: with 24,876 to go, frame 100 stands at about 0.968.
    const float way = view->content->Size().y - view->Viewport().Size().y;
    view->SetNormalizedPosition(1, 1 - 8.0f * Time::FrameNumber() / way);
  }

 private:
  Ref<ScrollView> view;
};

class Counter : public Component {
 public:
  Counter(int number, Text& label) : number(number), label(&label) {}
  void Frame() override {
    char text[32];
    // Differs from frame to frame, so the label gets a new text each time: label 2 shows 740 at
    // frame 10.
    std::snprintf(text, sizeof text, "%d: %d", number, static_cast<int>(37 * Time::FrameNumber() * number));
    label->SetText(text);
  }

 private:
  int number;
  Ref<Text> label;
};

void FillCell(Node& cell, int i) {
  // Art's sprite is shared and const, so the slice is set on a copy. It is static because every
  // cell's image is given its address.
  static const Sprite ground = [] {
    Sprite sliced = Art("cell");
    sliced.slice = {12, 12, 12, 12};
    return sliced;
  }();
  const auto image = [&cell](const char* path) { return cell.Find(path)->Get<Image>(); };
  image(".")->SetSprite(&ground);
  image("icon")->SetSprite(&Art(Concat("s", i % 16)));
  image("back")->SetSprite(&Art("bar_back"));
  image("fill")->SetSprite(&Art("bar_fill"));
  // Spreads the bars from 0 to 1 in hundredths: cell 8 gives 104 % 101 = 3, so 0.03.
  image("fill")->SetFillAmount(13 * i % 101 / 100.0f);
  cell.Find("name")->Get<Text>()->SetText(Concat("Dish number ", i + 1));
  cell.Find("stock")->Get<Text>()->SetText(Concat("Level ", i % 20 + 1, ", ", 7 * i % 100, " in stock"));
}

}  // namespace

void BuildInterface(Node& root) {
  Font::SetDefault(Font::FromBytes("peers", files::Read(Setting("FONT")).value()));
  static const auto screenTemplate = Template::FromText("screen", kScreen), cell = Template::FromText("cell", kCell),
                    label = Template::FromText("label", kLabel);

  Node& screen = screenTemplate->Instantiate(root);
  screen.Get<Canvas>()->camera = Camera::All().front();
  // The template starts inactive, so the canvas has its camera before it first wakes.
  screen.SetActive(true);
  for (int i = 0; i < kCells; ++i) FillCell(cell->Instantiate(*screen.Find("content")), i);
  for (int k = 0; k < 30; ++k) {
    Node& node = label->Instantiate(screen);
    RectTransform& place = RectTransform::Of(node);
    // Three columns 150 apart and ten rows 68 apart: k = 7 is column 1, row 2, and moves by (150,
    // -136).
    place.SetAnchoredPosition(place.AnchoredPosition() + Vec2(150 * (k % 3), -68 * (k / 3)));
    node.Add<Counter>(k + 1, *node.Get<Text>());
  }
  // Gives content and viewport their sizes before the Scroller divides by the difference.
  RectTransform::LayOutNow();
  screen.Add<Scroller>(*screen.GetBelow<ScrollView>());
}
