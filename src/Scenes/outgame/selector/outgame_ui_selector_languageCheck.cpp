/*
 * Asks for confirmation of a language change and then starts the scene that carries it out.
 * Initialize checks the chosen code and writes the three labels in that language, not in the
 * current one. Confirming passes the code on to the scene; cancelling only closes.
 */
#include "App/Main.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Widgets/ui_text.h"

// Asks before the language changes, in the language that was chosen: who cannot read the question will not say yes.
class outgame_ui_selector_languageCheck : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  FIELDS(Component, text_info, text_ok, text_cancel, On_Ok, On_Cancel);

  void Initialize(const Value& value) override {
    targetLanguageCode = value.As<std::string>().value_or("");
    // Checked before any text is looked up, since the font and the words below both depend on the
    // code.
    if (!data_language::Get_isRightLanguageCode(targetLanguageCode)) return On_Esc();
    Say(*text_info, "languageSelector", "confirmLanguage");
    Say(*text_ok, "button", "ok");
    Say(*text_cancel, "button", "cancel");
  }

  void On_Ok() {
    On_Esc();
    AppServices::Play_SFX("outgame/sfx_pop_pos");
    // The code is still there after On_Esc, which only switches the node off and does not clear
    // the member.
    Main::ins()->ChangeScene("languageChanger", targetLanguageCode);
  }

  void On_Cancel() {
    On_Esc();
    AppServices::Play_SFX("outgame/sfx_pop_neg");
  }

  void On_Esc() override { GetNode().SetActive(false); }

 private:
  void Say(engine::Text& label, std::string_view sheet, std::string_view code) const {
    // The font goes with the chosen language too, because the font of the current one may lack its
    // letters.
    label.SetFont(FontOfLanguage(targetLanguageCode));
    label.SetText(data_language::Get_element(sheet, code, targetLanguageCode));
  }

  Ref<engine::Text> text_info, text_ok, text_cancel;
  std::string targetLanguageCode;
};

REGISTER_CLASS(outgame_ui_selector_languageCheck);
