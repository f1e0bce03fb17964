#pragma once

#include <span>
#include <string_view>

#include "Utilities/Text/Format.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// One line that grows in, stays two seconds and shrinks away. A new message takes the place of the last; a tap ends it.
class outgame_ui_toast : public Component {
 public:
  static void Describe(Class<outgame_ui_toast>& c);

  // The empty message is ignored.
  void Print(std::string_view message);
  // A text of the sheet "toast": Print_LanguageCode("tryAgainLater_seconds", {5}).
  void Print_LanguageCode(std::string_view code);
  void Print_LanguageCode(std::string_view code, std::initializer_list<FormatArgument> args);
  void Print_TestOnly(std::string_view message) { Print(message); }
  void OnClick();
  // The same for a line that has had its time to be read.
  void Hush();

  void Created() override;

  Ref<Node> pivot;
  Ref<engine::Text> text_message;
  Vec3 originScale{1};

 private:
  Routine Show();
  Routine Close();
  void SetScale(float scale);

  float currentScale = 0;
  RoutineHandle cor;
};
