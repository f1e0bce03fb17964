#pragma once

#include <string>

#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Font;
class Text;
}  // namespace engine

// The cut of the game's font for that language.
const engine::Font* FontOfLanguage(std::string_view language);

// A label that is drawn anew when the player changes the language.
class LanguageLabel : public Observer {
 public:
  static void Describe(Class<LanguageLabel>& c);

  Refresher* refresher() override;

 protected:
  engine::Text& textComp();

 private:
  Ref<engine::Text> textComp_;
};

// Shows one text of the language table. Templates write it on the node: "say": "label/option.title".
class ui_text_fixedLanguage : public LanguageLabel {
 public:
  static void Describe(Class<ui_text_fixedLanguage>& c);

  std::string sheet = "global";
  std::string code;

 protected:
  void OnChanged() override;

 private:
  void Say(const std::string& sheetAndCode);
  std::string Problem() const;
};

// Gives a label that names one cut of the game's font the cut for the current language. Labels without a font of their
// own follow the language anyway, and any other font is a choice that stays.
class ui_text_setFont : public LanguageLabel {
 public:
  static void Describe(Class<ui_text_setFont>& c);

 protected:
  void OnChanged() override;
};

// Marks a label that keeps its font, such as the name of a language.
class ui_text_setFontPrevent : public Component {
 public:
  static void Describe(Class<ui_text_setFontPrevent>& c);
};
