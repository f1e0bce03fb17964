/*
 * Writes the render size and the native window size to a text each frame, and can switch to a
 * smaller full-screen size for comparison.
 */
#include "App/Services/KervoScreenHelper.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Vocabulary.h"

using engine::Window;

// Shows the size that frames are drawn at beside the window's own.
class DisplayTest : public Component {
 public:
  FIELDS(Component, text, SetRes);

  void Frame() override {
    const Vec2 native = KervoScreenHelper::GetNativeFullWindowSize();
    text->SetText(
        Format("Screen.width: {0}, Screen.height: {1}", Window::RenderSize().width, Window::RenderSize().height) +
        Format("\nkervoNative.x: {0}, kervoNative.y: {1}", native.x, native.y));
  }

  // Each call halves the current size: 1920 by 1080 becomes 960 by 540, then 480 by 270.
  void SetRes() {
    Window::SetRenderSize({Window::RenderSize().width / 2, Window::RenderSize().height / 2});
    Window::SetFullScreen(true);
  }

  Ref<engine::Text> text;
};

REGISTER_CLASS(DisplayTest);
