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

PixelBox BoxOf(const Rect& shares, PixelSize size) {
  const auto at = [](float share, int length) { return static_cast<int>(std::lround(share * length)); };
  const int x = at(shares.x, size.width), y = at(shares.y, size.height);
  return {x, y, at(shares.XMax(), size.width) - x, at(shares.YMax(), size.height) - y};
}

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

  void Begin() {
    counts = {};
    Pages::Get().NextFrame();
    list.Gather(World::Root());
  }

  void DrawScreen(RenderTarget* screen) {
    Begin();
    const std::span<Camera* const> cameras = Camera::All();
    const auto first = std::ranges::find_if(cameras, [](const Camera* camera) { return !camera->target; });
    const bool covered =
        first != cameras.end() && (*first)->clears && !(*first)->pass && (*first)->viewport == Rect{0, 0, 1, 1};
    if (!covered) Painter::Get().Clear(Whole(Bind(screen)), kBlack);
    for (const Camera* camera : cameras) Draw(*camera, camera->target ? camera->target.get() : screen);
  }

  void Draw(const Camera& camera, RenderTarget* target) {
    const PixelBox box = BoxOf(camera.viewport, Bind(target));
    if (box.width <= 0 || box.height <= 0) return;
    if (!camera.pass || !camera.pass->Prepare()) return DrawInto(camera, target, box);

    RenderTarget& image = OfSize(beforePass, {box.width, box.height});
    Painter::Get().Clear(Whole(Bind(&image)), kClear);
    DrawInto(camera, &image, Whole(image.Size()));
    Bind(target);
    camera.pass->Draw(image, box);
    ++counts.calls;
  }

  void DrawToWindow() {
    if (cover) return DrawCover();
    if (Window::RenderSize() == Window::Size()) {
      smallScreen.reset();
      return DrawScreen(nullptr);
    }
    DrawScreen(&OfSize(smallScreen, Window::RenderSize()));
    smallScreen->CopyToWindow();
  }

  DrawCounts counts;
  std::optional<Color> cover;

 private:
  // Filling the batch is what tells which pages the scene needs.
  void DrawCover() {
    Begin();
    for (const Camera* camera : Camera::All()) list.Fill(batch, *camera, camera->Aspect());
    Painter::Get().Clear(Whole(Bind(nullptr)), *cover);
    // The very first frame is to show as soon as it can.
    if (std::exchange(wasCovered, true)) Painter::Get().LinkOneAhead();
    if (Pages::Get().UploadSome()) cover.reset();
  }

  static PixelSize Bind(RenderTarget* target) {
    if (target) {
      target->Bind();
    } else {
      Painter::Get().BindWindow();
    }
    return target ? target->Size() : Window::Size();
  }

  void DrawInto(const Camera& camera, RenderTarget* target, const PixelBox& box) {
    list.Fill(batch, camera, static_cast<float>(box.width) / static_cast<float>(box.height));
    Bind(target);  // a renderer may have touched a target of its own
    Painter& painter = Painter::Get();
    if (camera.clears) painter.Clear(box, camera.background);
    counts.calls += painter.Draw(batch, box);
    counts.quads += batch.QuadCount();
  }

  bool wasCovered = false;
  DrawList list;
  Batch batch;
  std::unique_ptr<RenderTarget> smallScreen, beforePass;
};

}  // namespace

void DrawFrame() {
  if (Window::IsOpen()) Frame::Get().DrawToWindow();
}

DrawCounts LastDrawCounts() { return Frame::Get().counts; }

void DrawCameras(std::span<Camera* const> cameras, RenderTarget& target) {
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
  picture.Blur(static_cast<int>(std::ceil(blur / kStillShrinks - 0.5f)));
  if (!picture.pixels.empty()) still->Write(std::move(picture));
  return still;
}

void LoadPicturesBehind(const Color& cover) {
  Pages::Get().Vacate();
  Frame::Get().cover = cover.WithAlpha(1);
}

bool IsLoadingPictures() { return Frame::Get().cover.has_value(); }

void ReleasePages() { Pages::Get().Release(); }

}  // namespace engine
