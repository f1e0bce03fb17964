#pragma once

#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Window.h"
#include "Engine/Ui/RectTransform.h"
#include "support/Frames.h"

// A test with one canvas and one finger. Points are pixels from the upper left, as places in templates are.
class InterfaceTest : public testing::Test {
 protected:
  ~InterfaceTest() override {
    engine::World::Reset();
    engine::Window::SetSize({1280, 720});
  }

  // `members` are those of the canvas's node: R"("/panel": {"at": [0, 0, 100, 50]})".
  void Show(std::string_view members) {
    templates.push_back(engine::Template::FromText("canvas", engine::Concat("{\"Canvas\": {}, ", members, "}")));
    ASSERT_TRUE(templates.back());
    canvas = &templates.back()->Instantiate(engine::World::Root());
    StepFrames();
  }

  engine::Node& At(std::string_view path) const { return *engine::Ref(canvas->Find(path)); }
  template <class T>
  T& The(std::string_view path) const {
    return *engine::Ref(At(path).Get<T>());
  }
  // x, y, width and height on the screen, to a tenth of a pixel.
  std::vector<float> PlaceOf(std::string_view path) const {
    const engine::Rect area = The<engine::RectTransform>(path).ScreenRect().value();
    std::vector<float> place{area.x, Flipped(area.Max()).y, area.width, area.height};
    for (float& each : place) each = std::round(each * 10) / 10;
    return place;
  }

  void Press(engine::Vec2 point) {
    engine::Input::PressPointer(finger = Flipped(point));
    StepFrames();
  }
  void MoveTo(engine::Vec2 point) {
    engine::Input::MovePointer(finger = Flipped(point));
    StepFrames();
  }
  void Release() {
    engine::Input::ReleasePointer(finger);
    StepFrames();
  }
  void Tap(engine::Vec2 point) {
    Press(point);
    Release();
  }
  // Rests before it lets go, so that nothing glides on.
  void Drag(engine::Vec2 from, engine::Vec2 to) {
    Press(from);
    MoveTo(to);
    StepFrames(30);
    Release();
  }

  engine::Node* canvas = nullptr;

 private:
  static engine::Vec2 Flipped(engine::Vec2 point) { return {point.x, engine::Window::Size().height - point.y}; }

  std::vector<std::unique_ptr<engine::Template>> templates;
  engine::Vec2 finger{};
};
