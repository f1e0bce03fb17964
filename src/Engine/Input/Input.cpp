/*
 * Queues what happens to pointers, keys and text, and delivers it in order when the world's input
 * step calls `BeginFrame`. Delivery sets the flags that the queries read, passes pointer reports
 * to one router per pointer and text to the typist. The went-down and went-up flags and the wheel
 * last until the next `BeginFrame` clears them. All of this lives in a single `State`, which
 * `Reset` replaces.
 */
#include "Engine/Input/Input.h"

#include <array>
#include <bitset>
#include <string>
#include <vector>

#include "Engine/Input/HitTest.h"
#include "Engine/Input/PointerRouter.h"
#include "Engine/Platform/Window.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

namespace engine {
namespace {

constexpr float kCentimetresPerInch = 2.54f;
constexpr size_t kKeyCount = static_cast<size_t>(Key::Count);

struct Report {
  enum Kind { Move, Press, Release, Leave, Cancel, Scroll, KeyDown, KeyUp, Type, Compose };
  Kind kind;
  int index = 0;  // of the pointer or key
  Vec2 point{};
  std::string text;
};

struct State {
  State() {
    for (int id = 0; id < Input::kPointers; ++id) pointers[id] = PointerRouter(id);
  }

  std::vector<Report> reports;
  std::array<PointerRouter, Input::kPointers> pointers;
  std::bitset<Input::kPointers> wentDown, wentUp;
  std::bitset<kKeyCount> keysHeld, keysDown, keysUp;
  Vec2 wheel{};
  float dragThreshold = 0.2f;
  Ref<TypingListener> typist;
};

State& Now() {
  static State state;
  return state;
}

void QueuePointer(Report::Kind kind, int pointerId, Vec2 position = {}) {
  // Delivery indexes the routers by this number unchecked, so numbers out of range are dropped
  // here.
  if (pointerId >= 0 && pointerId < Input::kPointers) Now().reports.push_back({kind, pointerId, position});
}

bool Has(const std::bitset<kKeyCount>& keys, Key key) {
  return static_cast<size_t>(key) < kKeyCount && keys[static_cast<size_t>(key)];
}

void Press(int pointerId, Vec2 position) {
  State& state = Now();
  // The typist loses the keyboard before the press is routed; a listener that begins typing on
  // this very press therefore keeps it.
  if (const auto* typist = dynamic_cast<const Component*>(state.typist.Get())) {
    const Node* hit = Input::NodeAt(position);
    if (!hit || !hit->IsAtOrBelow(typist->GetNode())) Input::BeginTyping(nullptr);
  }
  state.wentDown[pointerId] = true;
  state.pointers[pointerId].Press(position);
}

void Release(int pointerId, bool mayClick) {
  State& state = Now();
  // Asked before the router clears `held`; a release without a press sets no flag.
  if (state.pointers[pointerId].State().held) state.wentUp[pointerId] = true;
  state.pointers[pointerId].Release(mayClick);
}

void KeyDown(int key) {
  State& state = Now();
  const bool isRepeat = state.keysHeld[key];
  const bool isModifier = Key{key} == Key::Shift || Key{key} == Key::Control || Key{key} == Key::Alt;
  // The typist gets the key, repeats included, and the flags stay untouched. Modifiers go on to
  // the flags, so `KeyHeld` can tell of them while somebody types.
  if (state.typist && !isModifier) return state.typist->KeyPressed(Key{key});
  state.keysHeld[key] = true;
  if (!isRepeat) state.keysDown[key] = true;
}

void KeyUp(int key) {
  State& state = Now();
  // A key whose press went to the typist was not marked as held, so its release sets no flag
  // either.
  if (state.keysHeld[key]) state.keysUp[key] = true;
  state.keysHeld[key] = false;
}

void CancelAll() {
  for (int id = 0; id < Input::kPointers; ++id) Release(id, false);
  for (size_t key = 0; key < kKeyCount; ++key) KeyUp(static_cast<int>(key));
}

void Deliver(const Report& report) {
  State& state = Now();
  switch (report.kind) {
    case Report::Move: return state.pointers[report.index].Move(report.point, Input::DragThresholdPixels());
    case Report::Press: return Press(report.index, report.point);
    case Report::Release: return Release(report.index, true);
    case Report::Leave: return state.pointers[report.index].Leave();
    case Report::Cancel: return CancelAll();
    // Queries see the sum of the frame, while listeners under pointer 0 get each report by itself.
    case Report::Scroll: state.wheel += report.point; return state.pointers[0].Wheel(report.point);
    case Report::KeyDown: return KeyDown(report.index);
    case Report::KeyUp: return KeyUp(report.index);
    case Report::Type: return state.typist ? state.typist->Typed(report.text) : void();
    case Report::Compose: return state.typist ? state.typist->Composing(report.text) : void();
  }
}

void BeginFrame() {
  State& state = Now();
  state.wentDown = state.wentUp = 0;
  state.keysDown = state.keysUp = 0;
  state.wheel = {};
  // A listener may queue more while this runs. So the size is asked again each time, which
  // delivers the new reports in this same frame, and a report is moved out first, since a growing
  // vector would leave a reference into it dangling.
  for (size_t i = 0; i < state.reports.size(); ++i) Deliver(Report(std::move(state.reports[i])));
  // Things can move under a pointer that rests, so a held one looks again when nothing was
  // reported.
  if (state.reports.empty()) {
    for (PointerRouter& pointer : state.pointers) {
      if (pointer.State().held) pointer.LookAgain();
    }
  }
  state.reports.clear();
}

// Only the initialiser matters: it hooks the two functions into the world during static
// initialisation.
[[maybe_unused]] const bool joinedTheFrame =
    (World::OnInput().Add(&BeginFrame), World::OnReset().Add(&Input::Reset), true);

}  // namespace

void Input::MovePointer(Vec2 position, int pointerId) { QueuePointer(Report::Move, pointerId, position); }
void Input::PressPointer(Vec2 position, int pointerId) { QueuePointer(Report::Press, pointerId, position); }
void Input::LeavePointer(int pointerId) { QueuePointer(Report::Leave, pointerId); }
void Input::Cancel() { Now().reports.push_back({Report::Cancel}); }
void Input::Scroll(Vec2 notches) { Now().reports.push_back({Report::Scroll, 0, notches}); }
void Input::TypeText(std::string_view text) { Now().reports.push_back({.kind = Report::Type, .text{text}}); }
void Input::Compose(std::string_view text) { Now().reports.push_back({.kind = Report::Compose, .text{text}}); }

void Input::ReleasePointer(Vec2 position, int pointerId) {
  // The move goes first, so that the release is judged at its own place; it can still start a
  // drag.
  QueuePointer(Report::Move, pointerId, position);
  QueuePointer(Report::Release, pointerId);
}

void Input::SetKey(Key key, bool down) {
  if (static_cast<size_t>(key) >= kKeyCount) return;
  Now().reports.push_back({down ? Report::KeyDown : Report::KeyUp, static_cast<int>(key)});
}

Vec2 Input::PointerPosition(int pointerId) { return Now().pointers.at(pointerId).State().position; }
bool Input::PointerHeld(int pointerId) { return Now().pointers.at(pointerId).State().held; }
bool Input::PointerWentDown(int pointerId) { return Now().wentDown.test(pointerId); }
bool Input::PointerWentUp(int pointerId) { return Now().wentUp.test(pointerId); }
Vec2 Input::Wheel() { return Now().wheel; }
bool Input::KeyHeld(Key key) { return Has(Now().keysHeld, key); }
bool Input::KeyWentDown(Key key) { return Has(Now().keysDown, key); }
bool Input::KeyWentUp(Key key) { return Has(Now().keysUp, key); }
bool Input::AnyKeyWentDown() { return Now().keysDown.any(); }

Node* Input::NodeAt(Vec2 position) { return HitAt(position).node; }

void Input::SetDragThreshold(float centimetres) { Now().dragThreshold = centimetres; }

float Input::DragThresholdPixels() {
  // At 96 dots an inch, 0.2 cm are 7.56 pixels, which gives 7.
  return std::max(1.f, std::floor(Now().dragThreshold * Window::DotsPerInch() / kCentimetresPerInch));
}

void Input::BeginTyping(TypingListener* listener) {
  // The new listener is in place before the old one is told, so an old one that calls `EndTyping`
  // from `TypingEnded` changes nothing.
  TypingListener* before = std::exchange(Now().typist, listener);
  if (before && before != listener) before->TypingEnded();
}

void Input::EndTyping(TypingListener* listener) {
  if (Typist() == listener) BeginTyping(nullptr);
}

TypingListener* Input::Typist() { return Now().typist; }

// Waiting reports are dropped as well, and the drag threshold returns to 0.2 cm.
void Input::Reset() { Now() = State(); }

}  // namespace engine
