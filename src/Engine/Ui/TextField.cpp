/*
 * Edits a string at a caret that is counted in characters, and mirrors it in a label. Typing,
 * pasting, erasing and SetText all go through Splice, which filters the input, stores the text and
 * hands over to MoveCaret, which has ShowValue refresh what is seen. Splice's callers raise the
 * events, so SetTextSilently raises none. While editing, LateFrame slides the label and puts the
 * caret in place.
 */
#include "Engine/Ui/TextField.h"

#include "Engine/Core/Time.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"

namespace engine {
namespace {

constexpr float kCaretPeriod = 1.1f;
constexpr float kCaretMargin = 4;

int LengthOf(std::string_view text) { return static_cast<int>(Utf8::Length(text)); }

}  // namespace

DESCRIBE(TextField, Control, text, label, placeholder, whileEditing, caret, accepts, characterLimit, onValueChanged,
         onEndEdit);

void TextField::SetText(std::string_view value) {
  if (text == value) return;
  const std::string before = text;
  SetTextSilently(value);
  // The filter may leave the text as it was, so the outcome is compared, not the request.
  if (text != before) onValueChanged.Invoke(std::string(text));
}

void TextField::SetTextSilently(std::string_view value) { Splice(0, LengthOf(text), value); }

bool TextField::Allows(char32_t character, const std::u32string& present, int at) const {
  if (accepts == Accepts::Line || accepts == Accepts::Lines) {
    return character >= ' ' || (character == '\n' && accepts == Accepts::Lines);
  }
  // Nothing goes before a minus sign: in -12 a 5 is refused at 0 but taken at 1.
  if (at == 0 && present.starts_with('-')) return false;
  if (character == '.') return accepts == Accepts::Decimal && present.find('.') == present.npos;
  return (character >= '0' && character <= '9') || (character == '-' && at == 0);
}

void TextField::Splice(int from, int to, std::string_view inserted) {
  std::u32string characters = Utf8::Decode(text);
  from = std::clamp(from, 0, static_cast<int>(characters.size()));
  characters.erase(from, std::max(to - from, 0));
  for (size_t next = 0; next < inserted.size() && static_cast<int>(characters.size()) < characterLimit;) {
    const char32_t character = Utf8::Next(inserted, next);
    // Refused characters are skipped and the rest still tried, each against the text so far: 1.2.3
    // pasted into an empty decimal field becomes 1.23.
    if (Allows(character, characters, from)) characters.insert(characters.begin() + from++, character);
  }
  text = Utf8::Encode(characters);
  MoveCaret(from);
}

void TextField::MoveCaret(int to) {
  caretAt = std::clamp(to, 0, LengthOf(text));
  // The blink starts over, so the caret is fully visible right after each move.
  secondsAtRest = 0;
  ShowValue();
}

void TextField::MoveCaretByLine(float lines) {
  if (!label) return;
  const Rect place = label->CaretAt(caretAt);
  MoveCaret(label->CaretNear(place.Center() - Vec2(0, lines * place.height)));
}

void TextField::BeginEditing() {
  if (!IsInteractable() || !IsActiveAndEnabled()) return;
  Input::BeginTyping(this);
  MoveCaret(LengthOf(text));
}

void TextField::PointerClick(const PointerEvent& event) {
  if (!IsEditing()) return BeginEditing();
  const auto point = label ? label->GetRectTransform().ScreenToLocal(event.position, event.camera) : std::nullopt;
  // With a composition in it the label holds more letters than the text, so its positions wouldn't
  // fit caretAt.
  if (point && composition.empty()) MoveCaret(label->CaretNear(*point));
}

void TextField::Typed(std::string_view typed) {
  const std::string before = text;
  // Before Splice, whose refresh would otherwise show the composition beside the typed text.
  composition.clear();
  Splice(caretAt, caretAt, typed);
  if (text != before) onValueChanged.Invoke(std::string(text));
}

void TextField::Composing(std::string_view unsettled) {
  composition = unsettled;
  MoveCaret(caretAt);
}

void TextField::KeyPressed(Key key) {
  if (!composition.empty()) return;  // the input method has them
  if (key == Key{'v'} && Input::KeyHeld(Key::Control)) return Typed(Device::Clipboard());
  switch (key) {
    case Key::Left: return MoveCaret(caretAt - 1);
    case Key::Right: return MoveCaret(caretAt + 1);
    case Key::Up: return MoveCaretByLine(-1);
    case Key::Down: return MoveCaretByLine(1);
    case Key::Home: return MoveCaret(0);
    case Key::End: return MoveCaret(LengthOf(text));
    case Key::Backspace: return Erase(caretAt - 1);
    case Key::Delete: return Erase(caretAt);
    case Key::Return:
    case Key::KeypadEnter: return accepts == Accepts::Lines ? Typed("\n") : Input::EndTyping(this);
    case Key::Escape: return Input::EndTyping(this);
    default: return;
  }
}

void TextField::Erase(int character) {
  if (character < 0 || character >= LengthOf(text)) return;
  Splice(character, character + 1, "");
  onValueChanged.Invoke(std::string(text));
}

// A syllable that is still being put together is what the player sees, so it is kept.
void TextField::TypingEnded() {
  // A copy, since Typed clears composition before it reads what it was given.
  Typed(std::string(composition));
  onEndEdit.Invoke(std::string(text));
}

Rect TextField::TypingArea() const { return GetRectTransform().ScreenRect().value_or(Rect{}); }

void TextField::ShowValue() {
  if (!IsInteractable()) Input::EndTyping(this);
  if (placeholder) placeholder->SetActive(text.empty() && composition.empty());
  if (whileEditing) whileEditing->SetActive(IsEditing());
  if (caret) caret->GetNode().SetActive(IsEditing());
  if (!label) return;
  // Shows what was typed letter for letter, and keeps the label's positions in step with caretAt.
  label->SetTags(false);
  const std::string_view head = Utf8::Substring(text, 0, caretAt);
  label->SetText(Concat(head, composition, std::string_view(text).substr(head.size())));
  if (!IsEditing()) SlideLabel(-slid);
}

void TextField::LateFrame() {
  if (!IsEditing() || !label) return;
  const Rect place = label->CaretAt(caretAt + LengthOf(composition));
  KeepInSight(place);
  if (!caret) return;
  secondsAtRest += Time::UnscaledDelta();
  // The place is in the label's space and PlaceOver takes the parent's, so the caret has to stand
  // right under the label, where it also slides along.
  caret->PlaceOver(Rect::Around(place.Center(), {caret->Size().x, place.height}));
  if (auto* graphic = caret->GetNode().Get<Graphic>()) {
    graphic->SetAlpha(Clamp01(0.6f + std::cos(secondsAtRest / kCaretPeriod * 2 * kPi)));
  }
}

// As little as shows the caret, and never so far that room is left behind the end of the text.
void TextField::KeepInSight(const Rect& caretPlace) {
  const Rect view = label->GetRectTransform().LocalRect();
  const Vec2 excess = label->Layout().Size() + Vec2(kCaretMargin, 0) - view.Size();
  Vec2 wanted = slid;
  // Starts from the present slide, so a caret in sight moves nothing. In a view from 0 to 100 with
  // text 150 wide, a caret at 150 asks for -54, which is also the furthest that the next line
  // allows; back at 20 it asks for -20.
  wanted.x = std::max(std::min(wanted.x, view.XMax() - kCaretMargin - caretPlace.x), view.x - caretPlace.x);
  wanted.x = std::clamp(wanted.x, std::min(-excess.x, 0.f), 0.f);
  if (accepts == Accepts::Lines) {
    wanted.y = std::min(std::max(wanted.y, view.y - caretPlace.y), view.YMax() - caretPlace.YMax());
    wanted.y = std::clamp(wanted.y, 0.f, std::max(excess.y, 0.f));
  }
  SlideLabel(wanted - slid);
}

void TextField::SlideLabel(Vec2 by) {
  if (by == Vec2(0)) return;
  // Holds only what was added here, so taking it back leaves the label where it stood without
  // sliding.
  slid += by;
  RectTransform& rectangle = label->GetRectTransform();
  rectangle.SetAnchoredPosition(rectangle.AnchoredPosition() + by);
}

}  // namespace engine
