#include "App/Startup/startup_ui.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_text.h"

REGISTER_CLASS(startup_ui_languageSelector);

DESCRIBE(startup_ui_warning, WarningPanel, button_uid, text_uid, OnClick_CopyUID);

void startup_ui_warning::Show(std::string_view text_code, std::string_view button_code, Action action,
                              const Arguments& args) {
  button_uid->SetActive(User::userAuth != nullptr);
  if (User::userAuth) text_uid->SetText(User::userAuth->uid);
  WarningPanel::Show(text_code, button_code, std::move(action), args);
}

void startup_ui_warning::OnClick_CopyUID() {
  if (User::userAuth) engine::Device::SetClipboard(User::userAuth->uid);
}

std::string startup_ui_warning::SupportUid() const {
  return User::userAuth ? User::userAuth->uid : User::Try_GetSavedAuth_UID().value_or("");
}

void startup_ui_languageSelector::Describe(Class<startup_ui_languageSelector>& c) {
  c.Base<Component>();
  MEMBERS(obj_bg, obj_languageList, obj_confirm, text_info, text_ok, text_cancel, OnClick_languageList,
          OnClick_confirm_Ok, OnClick_confirm_Cancel);
}

void startup_ui_languageSelector::Show(std::function<void()> onFinished) {
  AppServices::Play_SFX("outgame/sfx_wood_low");
  action_onFinished = std::move(onFinished);
  ShowViews(true, false);
}

void startup_ui_languageSelector::OnClick_languageList(std::string languageCode) {
  AppServices::Play_SFX("outgame/sfx_wood_low");
  targetLanguageCode = std::move(languageCode);
  const auto write = [this](engine::Text& text, std::string_view sheet, std::string_view code) {
    text.SetText(data_language::Get_element(sheet, code, targetLanguageCode));
    text.SetFont(FontOfLanguage(targetLanguageCode));
  };
  write(*text_info, "languageSelector", "confirmLanguage");
  write(*text_ok, "global", "ok");
  write(*text_cancel, "global", "cancel");
  ShowViews(false, true);
}

void startup_ui_languageSelector::OnClick_confirm_Ok() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  Main::ins()->options->Set_language(targetLanguageCode);
  Hide();
  if (const auto finished = std::exchange(action_onFinished, nullptr)) finished();
}

void startup_ui_languageSelector::OnClick_confirm_Cancel() {
  AppServices::Play_SFX("outgame/sfx_pop_neg");
  ShowViews(true, false);
}

void startup_ui_languageSelector::ShowViews(bool list, bool confirmation) {
  obj_bg->SetActive(list || confirmation);
  obj_languageList->SetActive(list);
  obj_confirm->SetActive(confirmation);
}

DESCRIBE(startup_ui_busy, Component);

void startup_ui_busy::Frame() {
  constexpr float kRoundSeconds = 1.1f, kHopSeconds = 0.45f, kApartSeconds = 0.16f, kHeight = 16;
  for (int i = 0; i < GetNode().ChildCount(); ++i) {
    const float intoHop = std::fmod(Time::UnscaledNow(), kRoundSeconds) - i * kApartSeconds;
    const float lift = std::sin(engine::Clamp01(intoHop / kHopSeconds) * engine::kPi);
    auto* place = GetNode().Child(i).Get<engine::RectTransform>();
    place->SetAnchoredPosition({place->AnchoredPosition().x, lift * kHeight});
  }
}
