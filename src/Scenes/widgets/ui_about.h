#pragma once

#include <functional>
#include <string>

#include "Engine/Input/Pointer.h"
#include "Utilities/Vocabulary.h"

// Held for a moment, the picture on its node says in a bubble what it is, until it is let go. A mere tap belongs to
// whatever lies below: a popup that closes, a row that opens.
class ui_about : public Component, public engine::PressListener {
 public:
  struct Words {
    std::string name, story;
  };

  static void Describe(Class<ui_about>& c);

  void PointerDown(const engine::PointerEvent& event) override;
  void PointerUp(const engine::PointerEvent& event) override;
  void PointerClick(const engine::PointerEvent& event) override;
  void Disabled() override { Hide(); }

  std::function<Words()> tell;  // only asked when somebody wants to know
  const Template* bubble = nullptr;

 private:
  using Method = void (engine::PressListener::*)(const engine::PointerEvent&);

  Routine ShowIfHeld(engine::PointerEvent event);
  void Show(const Words& words);
  void Hide();
  void HandOn(Method method, const engine::PointerEvent& event) const;

  RoutineHandle waiting;
  Ref<Node> shown;
  bool hasTold = false;
};
