/*
 * Keeps labels in step with the current language, in both wording and font. A language change sets
 * the default font and also reaches the labels as observers, whose OnChanged then looks up the
 * text again or swaps the font. Languages without a cut of their own use the family font.
 */
#include "Utilities/Widgets/ui_text.h"

#include "Engine/Assets/TemplateDraft.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Font.h"
#include "Engine/Ui/Text.h"
#include "Utilities/AppServices.h"

namespace {

// One family covers all four languages; Simplified Chinese and English set some of their punctuation elsewhere.
constexpr std::string_view kFamily = "fonts/ui", kSimplifiedCut = "fonts/ui.zh-CN", kEnglishCut = "fonts/ui.en";

void ChooseDefaultFont() { engine::Font::SetDefault(FontOfLanguage(AppServices::Language())); }

// The constant exists for its initialiser, which registers the listener; the comma expression
// merely supplies a value to store.
[[maybe_unused]] const bool followsLanguage = (AppServices::OnLanguageChanged().AddListener(&ChooseDefaultFont), true);

const engine::ImpliedComponent said{"ui_text_fixedLanguage", {"say"}};

}  // namespace

const engine::Font* FontOfLanguage(std::string_view language) {
  if (language == "en") return engine::Font::Load(kEnglishCut);
  return engine::Font::Load(language == "zh-CN" ? kSimplifiedCut : kFamily);
}

void LanguageLabel::Describe(Class<LanguageLabel>& c) { c.Base<Observer>(); }

Refresher* LanguageLabel::refresher() { return &AppServices::OnLanguageChanged(); }

engine::Text& LanguageLabel::textComp() {
  // Looked up on first use and kept. The node must have a Text, since the result is dereferenced.
  if (!textComp_) textComp_ = GetNode().Get<engine::Text>();
  return *textComp_;
}

REGISTER_CLASS(ui_text_fixedLanguage);
void ui_text_fixedLanguage::Describe(Class<ui_text_fixedLanguage>& c) {
  c.Base<LanguageLabel>();
  MEMBERS(sheet, code);
  c.Setter("say", &ui_text_fixedLanguage::Say);
  c.Validate(&ui_text_fixedLanguage::Problem);
}

void ui_text_fixedLanguage::Say(const std::string& sheetAndCode) {
  const size_t slash = sheetAndCode.find('/');
  if (slash != std::string::npos) sheet = sheetAndCode.substr(0, slash);
  // Without a slash, npos + 1 wraps to 0, so the whole string becomes the code and the sheet stays
  // as it was. "label/option.title" gives sheet "label" and code "option.title".
  code = sheetAndCode.substr(slash + 1);
}

std::string ui_text_fixedLanguage::Problem() const {
  if (!GetNode().Get<engine::Text>()) return "there is no Text on its node";
  // A text that begins with "!!" is taken to mean that the table has no such entry.
  return AppServices::Text(sheet, code).starts_with("!!") ? Concat("there is no text ", sheet, "/", code) : "";
}

void ui_text_fixedLanguage::OnChanged() {
  ChooseDefaultFont();  // the first language is loaded, not changed to
  textComp().SetText(AppServices::Text(sheet, code));
}

DESCRIBE(ui_text_setFont, LanguageLabel);

void ui_text_setFont::OnChanged() {
  const std::string& current = textComp().GetFont().name;
  // All three cuts count, so a label already switched to one of them is recognised again at the
  // next change.
  const bool isOfFamily = current == kFamily || current == kSimplifiedCut || current == kEnglishCut;
  if (isOfFamily && !GetNode().Get<ui_text_setFontPrevent>())
    textComp().SetFont(FontOfLanguage(AppServices::Language()));
}

DESCRIBE(ui_text_setFontPrevent, Component);
