/*
 * Tells a long press from a tap. PointerDown passes the press on at once and starts a routine; if
 * the pointer is still held after 0.3 seconds, the routine asks tell for the words, releases the
 * listeners above and shows the bubble. hasTold links the handlers: once it is set, the real
 * release and click are kept from those listeners, which have had their release already.
 */
#include "Scenes/widgets/ui_about.h"

#include <algorithm>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"

using engine::RectTransform;

DESCRIBE(ui_about, Component, bubble);

void ui_about::PointerDown(const engine::PointerEvent& event) {
  hasTold = false;
  HandOn(&PressListener::PointerDown, event);
  if (tell) waiting = StartRoutine(ShowIfHeld(event));
}

void ui_about::PointerUp(const engine::PointerEvent& event) {
  // Stopped first, so that a release within the 0.3 seconds never brings up a bubble.
  waiting.Stop();
  Hide();
  if (!hasTold) HandOn(&PressListener::PointerUp, event);
}

void ui_about::PointerClick(const engine::PointerEvent& event) {
  if (!hasTold) HandOn(&PressListener::PointerClick, event);
}

// The event is taken by value, because the coroutine is suspended beyond the call that handed it
// over, and a reference could outlive its target.
Routine ui_about::ShowIfHeld(engine::PointerEvent event) {
  constexpr float kSeconds = 0.3f;
  co_await Seconds(kSeconds);
  const Words words = tell();
  // With nothing to tell, hasTold stays false and the press still ends as an ordinary tap.
  if (words.name.empty()) co_return;
  hasTold = true;
  event.dragging = true;  // so that a button below lets go without a click
  HandOn(&PressListener::PointerUp, event);
  Show(words);
}

// On top of all, over the picture's upper edge, and whole: near the screen's side only its tail stays over the picture.
void ui_about::Show(const Words& words) {
  constexpr float kGap = 18, kMargin = 12;
  Node& screen = engine::Canvas::Around(GetNode())->GetNode();
  shown = &bubble->Instantiate(screen);
  shown->GetBelow<engine::Text>()->SetText(
      words.story.empty() ? words.name : Concat("<color=text_gold>", words.name, "</color>\n", words.story));
  // The box takes its size from the text just set, and the placing below reads that size.
  RectTransform::LayOutNow();

  RectTransform& box = *RectTransform::On(*shown);
  const Rect picture = RectTransform::On(GetNode())->BoundsIn(screen), area = RectTransform::On(screen)->LocalRect();
  const float wanted = picture.x + picture.width / 2, reach = area.width / 2 - box.Size().x / 2 - kMargin;
  // With the screen from -400 to 400 and a box 300 wide, reach is 400 - 150 - 12 = 238. A picture
  // centred at 350 puts the box at 238, and the tail moves 112 to the right to point at it. The
  // box must fit between the margins, as clamp needs its bounds in order.
  const float middle = area.x + area.width / 2, x = std::clamp(wanted, middle - reach, middle + reach);
  // Adding the part of the box below its pivot puts its lower edge kGap above the picture.
  shown->SetLocalPosition({x, picture.y + picture.height + kGap + box.Size().y * box.Pivot().y, 0});
  Node& tail = *shown->FindChild("tail");
  tail.SetLocalPosition(tail.LocalPosition() + Vec3(wanted - x, 0, 0));
}

void ui_about::Hide() {
  if (shown) shown->Destroy();
}

void ui_about::HandOn(Method method, const engine::PointerEvent& event) const {
  const auto* parent = GetNode().Parent();
  // The search starts at the parent, since this component is a PressListener too and would
  // otherwise find itself.
  const auto* nearest = parent ? dynamic_cast<const Component*>(parent->GetAbove<PressListener>()) : nullptr;
  if (!nearest) return;
  // The nearest node may carry several listeners, and all of them get the event.
  for (PressListener* listener : nearest->GetNode().GetAll<PressListener>()) (listener->*method)(event);
}
