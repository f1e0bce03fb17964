#pragma once

#include <memory>
#include <span>

#include "Engine/Draw/Picture.h"

namespace engine {

class Camera;
class RenderTarget;

struct DrawCounts {
  int calls = 0;
  int quads = 0;
};

// Draws every enabled camera, each to its target or to the window; `Window::Present` then shows the frame.
void DrawFrame();
// What the last of these functions sent to the graphics card.
DrawCounts LastDrawCounts();

// What follows needs no open window. The cameras draw in the order given, enabled or not.
void DrawCameras(std::span<Camera* const> cameras, RenderTarget& target);
Picture Capture(std::span<Camera* const> cameras, PixelSize size);
// What the window would show now, at the window's size.
Picture CaptureScreen();
// What the cameras see, small and soft, to stand in for them behind a window. `blur` is in window pixels.
std::shared_ptr<RenderTarget> BlurredStill(std::span<Camera* const> cameras, float blur = 6);

// For a new scene, whose pictures would hold up its first frame: `DrawFrame` shows nothing but `cover` until they have
// reached the graphics card, a few in each frame.
void LoadPicturesBehind(const Color& cover);
bool IsLoadingPictures();
// Gives back the memory of all atlas pages; those that are still needed return with the next frame.
void ReleasePages();

}  // namespace engine
