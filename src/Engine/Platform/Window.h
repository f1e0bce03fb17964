#pragma once

#include <string>

namespace engine {

struct PixelSize {
  int width = 0;
  int height = 0;

  bool operator==(const PixelSize&) const = default;
};

// The one window and its OpenGL ES context. Its size can be read and set before it is open, so that layout and input
// work in a run that never draws. Events are left to whoever runs the main loop.
class Window {
 public:
  struct Options {
    std::string title;
    std::string icon;  // a BMP by its resource path
    PixelSize size{1280, 720};
    bool offscreen = false;
    bool verticalSync = true;
  };

  // False, with a log line, when there is no display or no OpenGL ES 3. A run is offscreen or not for good.
  static bool Open(const Options& options);
  // For whoever needs a picture in a run without a window: opens one offscreen unless one is open.
  static bool EnsureOpen();
  static void Close();
  static bool IsOpen();
  // For the moment at which the display is found to have gone, on whichever thread that happens. The process ends when
  // `handler` returns.
  static void WhenDisplayGoes(void (*handler)());
  // Counts the contexts there have been, so that a holder of graphics memory can tell that its own is gone.
  static int ContextNumber();

  // In native pixels. Screen points are measured in these, from the lower left.
  static PixelSize Size();
  static void SetSize(PixelSize size);
  static float Aspect();
  // Native pixels for each unit in which the system reports the pointer.
  static float PixelsPerPoint();
  static float DotsPerInch();

  // Frames are drawn at this size and stretched over the window. An empty size means the window's own.
  static PixelSize RenderSize();
  static void SetRenderSize(PixelSize size);

  static void SetFullScreen(bool fullScreen);
  static bool IsFullScreen();
  // Of the display that the window is on; without one, the window's own.
  static PixelSize DisplaySize();
  static void Present();
};

}  // namespace engine
