/*
 * Runs a whole frame: gathers the renderers, fills a batch for each camera and has the painter
 * draw the batches into the window or a render target. One shared `Frame` serves the window,
 * captures and stills alike, so they reuse its buffers, and the counts are those of the latest
 * run. `Begin` must come before any filling, since it gathers the tree that the batches are filled
 * from. While a cover is set, the window shows only its colour and the pages are uploaded bit by
 * bit.
 */
#include "Engine/Draw/Drawing.h"

#include <optional>
#include <utility>

#include "Engine/Draw/Camera.h"
#include "Engine/Draw/DrawList.h"
#include "Engine/Draw/ImagePass.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Draw/Painter.h"
#include "Engine/Draw/RenderTarget.h"
#include "Engine/Tree/World.h"

namespace engine {

namespace {

constexpr int kStillShrinks = 4;

PixelBox Whole(PixelSize size) { return {0, 0, size.width, size.height}; }

// Rounds the edges and takes the size from them, so viewports that meet leave no gap and do not
// overlap. In a width of 101, two halves become 0 to 51 and 51 to 101.
PixelBox BoxOf(const Rect& shares, PixelSize size) {
  const auto at = [](float share, int length) { return static_cast<int>(std::lround(share * length)); };
  const int x = at(shares.x, size.width), y = at(shares.y, size.height);
  return {x, y, at(shares.XMax(), size.width) - x, at(shares.YMax(), size.height) - y};
}

// Makes a new target only when the size changes; references to the former one are then dead.
RenderTarget& OfSize(std::unique_ptr<RenderTarget>& target, PixelSize size) {
  if (!target || target->Size() != size) target = std::make_unique<RenderTarget>(size);
  return *target;
}

// Keeps its lists and buffers from frame to frame. A target that is none is the window.
class Frame {
 public:
  static Frame& Get() {
    static Frame frame;
    return frame;
  }

  void Begin(bool isInView = false) {
    counts = {};
    Pages::Get().NextFrame(isInView);
    list.Gather(World::Root());
  }

  void DrawScreen(RenderTarget* screen, bool isInView = false) {
    Begin(isInView);
    const std::span<Camera* const> cameras = Camera::All();
    if (batches.size() < cameras.size()) batches.resize(cameras.size());
    const auto targetOf = [screen](const Camera& camera) { return camera.target ? camera.target.get() : screen; };
    const auto isWhole = [](const Camera& camera) {
      return !camera.target && !camera.pass && camera.viewport == Rect{0, 0, 1, 1};
    };
    // From the front, since whatever lies behind something opaque needs no work at all.
    size_t front = cameras.size();
    bool isHidden = false;
    // `front` ends as the rearmost camera without a target of its own that still needs drawing. If
    // the middle one of three hides all behind it, the first is not filled and drawing starts at
    // the second. Cameras with their own targets are filled regardless, as nothing on the screen
    // can cover them.
    for (size_t i = cameras.size(); i-- > 0;) {
      const Camera& camera = *cameras[i];
      if (isHidden && !camera.target) continue;
      Fill(batches[i], camera, targetOf(camera));
      if (!camera.target) front = i;
      isHidden |= isWhole(camera) && batches[i].HidesAllBehind();
    }
    // A rearmost camera that clears the whole screen does this work itself; otherwise black fills
    // whatever the cameras leave open.
    const bool isCleared = front < cameras.size() && isWhole(*cameras[front]) && cameras[front]->clears;
    if (!isCleared) Painter::Get().Clear(Whole(Bind(screen)), kBlack);
    for (size_t i = 0; i < cameras.size(); ++i) {
      // Must pass over just those cameras that were not filled above, whose batches may still hold
      // an earlier frame.
      if (cameras[i]->target || i >= front) Draw(batches[i], *cameras[i], targetOf(*cameras[i]));
    }
  }

  void Draw(const Camera& camera, RenderTarget* target) {
    if (batches.empty()) batches.emplace_back();
    Fill(batches[0], camera, target);
    Draw(batches[0], camera, target);
  }

  void DrawToWindow() {
    if (cover) return DrawCover();
    if (Window::RenderSize() == Window::Size()) {
      // The in-between target is needed only while the render size differs from the window's, so
      // its memory is given back here.
      smallScreen.reset();
      return DrawScreen(nullptr, true);
    }
    DrawScreen(&OfSize(smallScreen, Window::RenderSize()), true);
    smallScreen->CopyToWindow();
  }

  DrawCounts counts;
  std::optional<Color> cover;

 private:
  // Filling the batch is what tells which pages the scene needs.
  void DrawCover() {
    Begin();
    if (batches.empty()) batches.emplace_back();
    // Each `Fill` starts the same batch anew, and none of them is drawn.
    for (const Camera* camera : Camera::All()) list.Fill(batches[0], *camera, camera->Aspect());
    Painter::Get().Clear(Whole(Bind(nullptr)), *cover);
    // The very first frame is to show as soon as it can.
    if (std::exchange(wasCovered, true)) Painter::Get().LinkOneAhead();
    // The cover was already painted in this frame, so the scene itself first appears with the next
    // one.
    if (Pages::Get().UploadSome()) cover.reset();
  }

  static PixelSize Bind(RenderTarget* target) {
    if (target) {
      target->Bind();
    } else {
      Painter::Get().BindWindow();
    }
    return SizeOf(target);
  }
  static PixelSize SizeOf(const RenderTarget* target) { return target ? target->Size() : Window::Size(); }

  void Fill(Batch& batch, const Camera& camera, const RenderTarget* target) {
    const PixelBox box = BoxOf(camera.viewport, SizeOf(target));
    // Comes before the size test so that a camera with an empty box is left with an empty batch
    // and not with its last quads.
    batch.Begin({});
    if (box.width <= 0 || box.height <= 0) return;
    list.Fill(batch, camera, static_cast<float>(box.width) / static_cast<float>(box.height));
  }

  void Draw(const Batch& batch, const Camera& camera, RenderTarget* target) {
    const PixelBox box = BoxOf(camera.viewport, SizeOf(target));
    if (box.width <= 0 || box.height <= 0) return;
    if (!camera.pass || !camera.pass->Prepare()) return DrawInto(batch, camera, target, box);

    // The camera draws into an image of its box's size, from 0, 0, and the pass then puts it at
    // the box's place in the target. The target must be bound again in between, since `DrawInto`
    // leaves the image bound. Cameras share this image, so passes of different sizes make it anew
    // each time.
    RenderTarget& image = OfSize(beforePass, {box.width, box.height});
    Painter::Get().Clear(Whole(Bind(&image)), kClear);
    DrawInto(batch, camera, &image, Whole(image.Size()));
    Bind(target);
    camera.pass->Draw(image, box);
    ++counts.calls;
  }

  void DrawInto(const Batch& batch, const Camera& camera, RenderTarget* target, const PixelBox& box) {
    Bind(target);
    Painter& painter = Painter::Get();
    if (camera.clears) painter.Clear(box, camera.background);
    counts.calls += painter.Draw(batch, box);
    counts.quads += batch.QuadCount();
  }

  bool wasCovered = false;
  DrawList list;
  std::vector<Batch> batches;  // by camera; they keep their buffers
  std::unique_ptr<RenderTarget> smallScreen, beforePass;
};

}  // namespace

void DrawFrame() {
  if (Window::IsOpen()) Frame::Get().DrawToWindow();
}

DrawCounts LastDrawCounts() { return Frame::Get().counts; }

void DrawCameras(std::span<Camera* const> cameras, RenderTarget& target) {
  // If the target cannot be bound, the counts and the gathered list stay as they were.
  if (!target.Bind()) return;
  Frame::Get().Begin();
  for (const Camera* camera : cameras) {
    if (camera) Frame::Get().Draw(*camera, &target);
  }
}

Picture Capture(std::span<Camera* const> cameras, PixelSize size) {
  RenderTarget target(size);
  DrawCameras(cameras, target);
  return target.Read();
}

Picture CaptureScreen() {
  RenderTarget target(Window::Size());
  if (target.Bind()) Frame::Get().DrawScreen(&target);
  return target.Read();
}

std::shared_ptr<RenderTarget> BlurredStill(std::span<Camera* const> cameras, float blur) {
  const PixelSize window = Window::Size();
  auto still = std::make_shared<RenderTarget>(PixelSize{window.width / kStillShrinks, window.height / kStillShrinks});
  DrawCameras(cameras, *still);
  Picture picture = still->Read();
  // Converts window pixels to those of the small still, rounding to the nearest whole with halves
  // going down: 6 gives 1, 8 gives 2, and 2 or less gives 0.
  picture.Blur(static_cast<int>(std::ceil(blur / kStillShrinks - 0.5f)));
  // With no pixels read back there is nothing to write, and the still keeps what was drawn.
  if (!picture.pixels.empty()) still->Write(std::move(picture));
  return still;
}

void LoadPicturesBehind(const Color& cover) {
  Pages::Get().Vacate();
  // Full opacity, whatever the caller's colour has. The next `DrawFrame` finds the cover set and
  // takes the loading path until the upload reports that it is done.
  Frame::Get().cover = cover.WithAlpha(1);
}

bool IsLoadingPictures() { return Frame::Get().cover.has_value(); }

void ReleasePages() { Pages::Get().Release(); }

}  // namespace engine
