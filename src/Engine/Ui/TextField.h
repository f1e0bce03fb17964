#pragma once

#include <string>

#include "Engine/Input/Input.h"
#include "Engine/Ui/Control.h"

namespace engine {

class Text;

// Lets the player type into a Text, with input methods for Korean and Chinese. A tap begins; Return, the back key or a
// press elsewhere ends. What is typed is never read as tags. The label slides in its parent to keep the caret in sight.
class TextField : public Control, public PressListener, public TypingListener {
 public:
  enum class Accepts { Line, Lines, Integer, Decimal };

  static void Describe(Class<TextField>& c);

  const std::string& GetText() const { return text; }
  // What the field does not accept is left out.
  void SetText(std::string_view value);
  void SetTextSilently(std::string_view value);
  bool IsEditing() const { return Input::Typist() == this; }
  void BeginEditing();

  void PointerClick(const PointerEvent& event) override;
  void Typed(std::string_view typed) override;
  void Composing(std::string_view unsettled) override;
  void KeyPressed(Key key) override;
  void TypingEnded() override;
  Rect TypingArea() const override;

  void LateFrame() override;
  void Disabled() override { Input::EndTyping(this); }

  Accepts accepts = Accepts::Line;
  int characterLimit = 2000;
  Event<const std::string&> onValueChanged, onEndEdit;

 private:
  void ShowValue() override;
  bool Allows(char32_t character, const std::u32string& present, int at) const;
  void Splice(int from, int to, std::string_view inserted);
  void MoveCaret(int to);
  void MoveCaretByLine(float lines);
  void Erase(int character);
  void KeepInSight(const Rect& caretPlace);
  void SlideLabel(Vec2 by);

  std::string text;
  Ref<Text> label;
  Ref<Node> placeholder, whileEditing;
  Ref<RectTransform> caret;  // a child of the label

  std::string composition;
  int caretAt = 0;  // in characters
  float secondsAtRest = 0;
  Vec2 slid{};
};

}  // namespace engine
