/*
 * Measures how well the drawn screen can be read and pressed, and puts into words what falls
 * short. Look gathers the texts in sight with their sizes, then the nodes that answer a press with
 * their reach. It then takes two pictures of the screen, compares them letter by letter, and drops
 * the texts that are too covered to judge. The sheet holds bare node pointers, so use it before
 * the world steps on. Settled and Complaints work from the sheet and draw nothing.
 */
#include "Engine/Play/Legibility.h"

#include <algorithm>
#include <array>
#include <map>
#include <optional>

#include "Engine/Core/Log.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Sight.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"

namespace engine::legibility {
namespace {

// Slack for targets: 0.1 mm times 1280 / 133 is about 0.96 design units, close to the one-unit
// step in which Reach measures.
constexpr float kHair = 0.1f;      // of a millimetre, about a unit
constexpr float kArriving = 0.6f;  // what is drawn at less than this share of its size is only just appearing

// LettersOf passes over these. Their strokes hold too little ink to tell how pale or covered a
// text is.
constexpr std::u32string_view kThin = U".,·:;-–'’…|!";

// The difference of two points, since an offset of the design on the screen would spoil a single
// one.
float PixelsPerUnit() { return (sight::DesignToScreen({1, 0}) - sight::DesignToScreen({0, 0})).x; }

// Only the part that no list or window cuts off.
std::optional<Rect> SeenPart(const Node& node) {
  const RectTransform* rectangle = RectTransform::On(node);
  std::optional<Rect> seen = rectangle ? rectangle->ScreenRect() : std::nullopt;
  // Starts at the parent, so a ClipArea on the node itself does not cut it.
  for (const Node* at = node.Parent(); at && seen; at = at->Parent()) {
    const auto* clip = at->Get<ClipArea>();
    const std::optional<Rect> area = clip && clip->IsEnabled() ? clip->GetRectTransform().ScreenRect() : std::nullopt;
    if (!area) continue;
    if (!area->Overlaps(*seen)) return std::nullopt;
    // A part from x 60 to 140 within a list from 0 to 100 is left with 60 to 100, and the next
    // clip above cuts that further.
    seen = Rect::FromCorners(glm::max(area->Min(), seen->Min()), glm::min(area->Max(), seen->Max()));
  }
  return seen;
}

// Multiplies the vertical scales from the node up to the nearest canvas, whose own scale is left
// out: 0.5 below a panel at 0.8 gives 0.4. On a world canvas, or with none above, the share is 1.
float GrownShare(const Node& node) {
  float share = 1;
  for (const Node* at = &node; at; at = at->Parent()) {
    if (const auto* canvas = at->Get<Canvas>()) return canvas->space == Canvas::Space::World ? 1 : share;
    // The floor keeps Settled from dividing by zero. The ceiling makes an enlarged node count as
    // fully grown, not as one that will shrink.
    share *= std::clamp(std::abs(at->LocalScale().y), 0.01f, 1.0f);
  }
  return 1;
}

bool IsMeant(const Node& node) { return sight::IsVisible(node) && !node.GetAbove<SmallPrint>(); }

// Takes red, green and blue bytes and gives 0 for black and 1 for white. They are made linear
// before they are weighted, and the table for that is filled on the first call.
float Luminance(const uint8_t* pixel) {
  static const auto kLinear = [] {
    std::array<float, 256> table{};
    for (int i = 0; i < 256; ++i) {
      const float share = static_cast<float>(i) / 255;
      table[i] = share <= 0.04045f ? share / 12.92f : std::pow((share + 0.055f) / 1.055f, 2.4f);
    }
    return table;
  }();
  return 0.2126f * kLinear[pixel[0]] + 0.7152f * kLinear[pixel[1]] + 0.0722f * kLinear[pixel[2]];
}

float ContrastBetween(float a, float b) { return (std::max(a, b) + 0.05f) / (std::min(a, b) + 0.05f); }

// Two pictures of the same moment tell where letters are and what lies behind them.
struct Pictures {
  // No frame is stepped between the captures, so the pictures differ only by the ink. The override
  // must be null again after each capture, or later drawing would keep it.
  static Pictures Take() {
    const auto in = [](const Color& ink) {
      Text::inkOfAll = &ink;
      Picture picture = CaptureScreen();
      Text::inkOfAll = nullptr;
      return picture;
    };
    // In the order of the members: clear letters leave what lies behind, black ones show where the
    // strokes are.
    return {in(kClear), in(kBlack)};
  }

  // The share of a pixel that black letters have darkened. On black nobody can tell.
  float CoverAt(size_t at) const {
    // The brightest channel has the most to lose, so it tells the cover best. If 200 falls to 50,
    // the cover is 1 - 50 / 200 = 0.75.
    const uint8_t* before = &behind.pixels[at];
    const int channel = static_cast<int>(std::max_element(before, before + 3) - before);
    // The limit also keeps a channel of 0 out of the division.
    return before[channel] < 24 ? 0 : 1 - static_cast<float>(black.pixels[at + channel]) / before[channel];
  }

  template <class Look>
  void Visit(const Rect& area, Look look) const {
    // Screen rectangles count y upwards and pictures count rows downwards. With a height of 720,
    // an area from y 100 to 130 becomes rows 590 to 619. The clamped, exclusive ends keep an area
    // that sticks out within the picture, and look gets the offset of a pixel's first byte.
    const auto [width, height] = behind.size;
    const auto pixel = [](float at, int limit) { return std::clamp(static_cast<int>(std::lround(at)), 0, limit); };
    const int right = pixel(area.XMax(), width), bottom = pixel(height - area.y, height);
    for (int y = pixel(height - area.YMax(), height); y < bottom; ++y) {
      for (int x = pixel(area.x, width); x < right; ++x) look((static_cast<size_t>(y) * width + x) * 4);
    }
  }

  Picture behind, black;
};

struct InkedLetter {
  Rect area;  // on the screen
  Color ink;
  float cover = 0;  // of the pixel that got most of the ink
};

// In the middle of what the letter covers.
float ContrastOf(const InkedLetter& letter, const Pictures& seen) {
  std::vector<float> contrasts;
  seen.Visit(letter.area, [&](size_t at) {
    // Leaves out the soft edges and the gaps between strokes, which would drag the contrast
    // towards 1.
    if (seen.CoverAt(at) < letter.cover / 2) return;
    const uint8_t* behind = &seen.behind.pixels[at];
    // The letter's colour is worked out, not read, because both pictures lack its own ink. Black
    // at half alpha over 255 gives 127.
    const auto mixed = [&](int channel, float ink) {
      return static_cast<uint8_t>(Lerp(static_cast<float>(behind[channel]), ink * 255, letter.ink.a));
    };
    const uint8_t front[] = {mixed(0, letter.ink.r), mixed(1, letter.ink.g), mixed(2, letter.ink.b)};
    contrasts.push_back(ContrastBetween(Luminance(front), Luminance(behind)));
  });
  // There must be at least one contrast. The caller sees to it by keeping only letters with some
  // cover, whose darkest pixel passes the test above.
  const auto middle = contrasts.begin() + static_cast<int>(contrasts.size()) / 2;
  std::nth_element(contrasts.begin(), middle, contrasts.end());
  return *middle;
}

// Unlike GrownShare it does not stop at a canvas, as groups and canvases further up fade the node
// too. A group at 0.5 on a canvas at 0.8 gives 0.4.
float FadeOf(const Node& node) {
  float fade = 1;
  for (const Node* at = &node; at; at = at->Parent()) {
    if (const auto* group = at->Get<CanvasGroup>(); group && group->IsEnabled()) fade *= std::max(group->alpha, 0.f);
    if (const auto* canvas = at->Get<Canvas>()) fade *= canvas->fade;
  }
  return Clamp01(fade);
}

// Those in sight, with the ink that reaches them.
std::vector<InkedLetter> LettersOf(Text& text, const Pictures& seen) {
  const Camera* camera = text.GetRectTransform().ViewCamera();
  const Node& node = text.GetNode();
  const std::optional<Rect> part = SeenPart(node);
  std::vector<InkedLetter> all;
  // No letters at all makes the caller count the text as hidden.
  if (!camera || !part) return all;

  const float alpha = text.GetColor().a * FadeOf(node);
  const auto onScreen = [&](Vec2 point) { return Vec2(camera->WorldToScreen(node.ToWorld(Vec3(point, 0)))); };
  const auto letters = text.Layout().Letters();
  for (int i = 0; i < static_cast<int>(letters.size()); ++i) {
    const TextLayout::Letter& letter = letters[i];
    if (letter.character <= ' ' || kThin.find(letter.character) != kThin.npos) continue;
    const Rect caret = text.CaretAt(i);
    // The caret gives the left edge and the height, and the scaled advance moves the far corner to
    // the letter's right side.
    const Vec2 a = onScreen(caret.Min()), b = onScreen(caret.Max() + Vec2(letter.advance * text.Layout().Scale(), 0));
    InkedLetter inked{Rect::FromCorners(glm::min(a, b), glm::max(a, b)),
                      letter.tinted ? letter.color : text.GetColor()};
    inked.ink.a = letter.tinted ? letter.color.a * alpha : alpha;
    // Clear ink has to go here, because the cover is later divided by its alpha. A letter half cut
    // off counts while its centre is in sight.
    if (inked.ink.a <= 0 || !part->Contains(inked.area.Center())) continue;
    seen.Visit(inked.area, [&](size_t at) { inked.cover = std::max(inked.cover, seen.CoverAt(at)); });
    all.push_back(inked);
  }
  return all;
}

// Of its palest colour, where a third of the letters are paler. None when something solid lies over most of it.
std::optional<float> ContrastOf(Text& text, const Pictures& seen) {
  constexpr float kHidden = 0.25f, kUnveiled = 0.88f;
  std::vector<InkedLetter> letters = LettersOf(text, seen);
  const size_t found = letters.size();
  // Measured against the ink's own alpha, so a faded text is not taken for a covered one: at alpha
  // 0.8 a letter needs a cover of 0.2.
  std::erase_if(letters, [](const InkedLetter& each) { return each.cover < kHidden * each.ink.a; });
  // More than two thirds must remain: of nine letters, seven are enough and six are not. It also
  // catches a text of which no letter was found.
  if (letters.size() * 3 <= found * 2) return std::nullopt;

  // What a veil over it takes from the best letter, it takes from all. The others only have thinner strokes.
  float arrives = 0;
  for (const InkedLetter& each : letters) arrives = std::max(arrives, each.cover / each.ink.a);
  std::map<std::array<float, 3>, std::vector<float>> byInk;
  for (InkedLetter& each : letters) {
    // When even the best letter arrives at only 0.5 of its ink, the alpha of them all is halved
    // before the contrast is taken. From kUnveiled on the ink stays as it is.
    if (arrives < kUnveiled) each.ink.a *= arrives;
    byInk[{each.ink.r, each.ink.g, each.ink.b}].push_back(ContrastOf(each, seen));
  }
  float palest = 21;
  for (auto& [ink, contrasts] : byInk) {
    // Of nine contrasts this takes the fourth lowest, so a few letters over a bright spot do not
    // condemn the text.
    const auto third = contrasts.begin() + static_cast<int>(contrasts.size()) / 3;
    std::nth_element(contrasts.begin(), third, contrasts.end());
    palest = std::min(palest, *third);
  }
  return palest;
}

// What lies on top may be a label inside a button, so this climbs to the nearest node that
// answers. Null means that a press there would reach nothing.
const Node* Answering(Vec2 point) {
  for (const Node* at = Input::NodeAt(point); at; at = at->Parent()) {
    if (sight::Answers(*at)) return at;
  }
  return nullptr;
}

// From its middle, until a press goes elsewhere.
float Reach(const Node& node, Vec2 middle, Vec2 step) {
  // In steps of one unit this ends at 60.5 units a side, about 12.6 mm for both sides together,
  // well beyond kLeastTarget.
  constexpr int kFarEnough = 60;
  int steps = 0;
  while (steps < kFarEnough && Answering(middle + step * static_cast<float>(steps + 1)) == &node) ++steps;
  // The edge lies between the last hit and the first miss, hence the half step. The sum is the
  // step's length only while it runs along one axis.
  return (static_cast<float>(steps) + 0.5f) * std::abs(step.x + step.y);
}

// What darkens all behind a window, and a lesson's frame round the thing that it is about, reach an edge of the screen.
struct Scrim {
  Rect area;
  uint32_t order;
};

std::vector<Scrim> FindScrims() {
  const Vec2 screen(Window::Size().width, Window::Size().height);
  std::vector<Scrim> all;
  for (const ColorArea* part : World::Root().GetAllBelow<ColorArea>()) {
    const Node& node = part->GetNode();
    const std::optional<Rect> area = part->GetRectTransform().ScreenRect();
    // Fading counts, so a scrim that is still faint does not yet hide what lies behind it.
    if (!area || !part->IsEnabled() || part->GetColor().a * FadeOf(node) < 0.3f) continue;
    const bool isAtEdge = area->x < 1 || area->y < 1 || area->XMax() > screen.x - 1 || area->YMax() > screen.y - 1;
    if (isAtEdge) all.push_back({*area, node.TreeOrder()});
  }
  return all;
}

// A node in the world lies behind any scrim over its middle. On a screen canvas the scrim must
// also come later in the tree, so one of order 40 hides a text of order 12 but not one of order
// 50.
bool IsBehind(const std::vector<Scrim>& scrims, const Node& node) {
  const Canvas* canvas = Canvas::Around(node);
  const bool isInWorld = !canvas || canvas->space == Canvas::Space::World;
  const Vec2 middle = sight::ScreenCenterOf(node);
  return std::ranges::any_of(scrims, [&](const Scrim& scrim) {
    return (isInWorld || scrim.order > node.TreeOrder()) && scrim.area.Contains(middle);
  });
}

std::vector<Words> ReadWords() {
  std::vector<Words> all;
  const std::vector<Scrim> scrims = FindScrims();
  for (Text* text : World::Root().GetAllBelow<Text>()) {
    Node& node = text->GetNode();
    if (!text->IsEnabled() || text->GetText().empty() || !IsMeant(node)) continue;
    if (IsBehind(scrims, node)) continue;
    const std::optional<Rect> seen = text->GetRectTransform().ScreenRect();
    const float height = text->GetRectTransform().LocalRect().height;
    if (!seen || height <= 0) continue;
    // A text 40 units high that takes 60 pixels, at 1.5 pixels to the unit, has a scale of 1.
    const float scale = seen->height / height / PixelsPerUnit();
    if (scale < kArriving) continue;
    const float size = text->SmallestSize() * scale;
    all.push_back({&node, text->PlainText(), size, size >= 30 || (text->IsBold() && size >= 24), GrownShare(node)});
  }
  return all;
}

// What is covered is dropped.
void MeasureContrast(std::vector<Words>& words) {
  const Pictures seen = Pictures::Take();
  // Without a picture the words keep their initial 21, so none is called pale.
  if (seen.behind.pixels.empty()) return;
  std::erase_if(words, [&](Words& each) {
    const std::optional<float> contrast = ContrastOf(*each.node->Get<Text>(), seen);
    each.contrast = contrast.value_or(0);
    return !contrast;
  });
}

// A control that only shows something, what lies behind everything else, and what a list has half scrolled away.
bool IsNoTarget(const Node& node) {
  const auto* control = node.Get<Control>();
  if (control && !control->IsInteractable()) return true;
  // The node must have a RectTransform, which FindTargets checks before it asks.
  const std::optional<Rect> whole = RectTransform::On(node)->ScreenRect(), seen = SeenPart(node);
  if (!whole || !seen) return true;
  const Vec2 screen(Window::Size().width, Window::Size().height);
  // With less than nine tenths of its width or height in view it is left out: 89 of 100 is too
  // little.
  return (whole->width >= screen.x && whole->height >= screen.y) || seen->width < whole->width * 0.9f ||
         seen->height < whole->height * 0.9f;
}

std::vector<Target> FindTargets() {
  std::vector<Target> all;
  const float unit = PixelsPerUnit();
  World::Root().Visit(
      [&](Node& node) {
        if (!RectTransform::On(node) || !sight::Answers(node) || !IsMeant(node) || IsNoTarget(node)) return;
        const Vec2 middle = sight::ScreenCenterOf(node);
        // If the middle is covered, a press there goes elsewhere and there is no reach to measure.
        if (Answering(middle) != &node) return;
        const float step = unit;
        // Opposite ways are added, so this is the whole width and height. Thirty steps to either
        // side give 61 units, or 6.3 mm, which is too small.
        const Vec2 reach(Reach(node, middle, {step, 0}) + Reach(node, middle, {-step, 0}),
                         Reach(node, middle, {0, step}) + Reach(node, middle, {0, -step}));
        all.push_back({&node, reach / unit / kUnitsPerMillimetre, GrownShare(node)});
      },
      Inactive::Skip);
  return all;
}

}  // namespace

Sheet Look() {
  Sheet seen{ReadWords(), FindTargets()};
  MeasureContrast(seen.words);
  return seen;
}

// A text of size 12 shown at 0.6 counts as 20. Its contrast is set to the best there is, since a
// fade could explain a pale text, so a settled sheet never complains of paleness.
Sheet Sheet::Settled() const {
  Sheet settled = *this;
  for (Words& each : settled.words) {
    each.size /= each.grown;
    each.contrast = 21;
  }
  for (Target& each : settled.targets) each.reach /= each.grown;
  return settled;
}

// Shot compares these lines as text between the raw and the settled sheet, so the wording must
// depend on the measurements alone.
std::vector<std::string> Complaints(const Sheet& seen) {
  std::vector<std::string> all;
  for (const Words& each : seen.words) {
    const std::string what = Concat(each.node->Path(), ": \"", each.text, "\" ");
    // 19.6 is the real limit.
    if (each.size < kLeastSize - kRounding)
      all.push_back(Concat(what, "is set in ", each.size, ", below ", kLeastSize));
    if (each.ArePale()) all.push_back(Concat(what, "has a contrast of ", each.contrast, " to 1"));
  }
  for (const Target& target : seen.targets) {
    // The shorter side decides: 12 x 6.5 mm is reported, 12 x 6.9 is about the least that passes.
    if (std::min(target.reach.x, target.reach.y) < kLeastTarget - kHair)
      all.push_back(Concat(target.node->Path(), " answers a finger on ", target.reach.x, " x ", target.reach.y, " mm"));
  }
  return all;
}

}  // namespace engine::legibility
