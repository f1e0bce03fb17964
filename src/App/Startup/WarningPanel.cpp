#include "App/Startup/WarningPanel.h"

#include "Data/Url.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"

DESCRIBE(WarningPanel, Component, panel, OPTIONAL(button_cs), OPTIONAL(button_other), OPTIONAL(text_other), text_info,
         text_button, OnClick, OnClick_Other, OnClick_Cs);

void WarningPanel::Created() { panel->SetActive(false); }

void WarningPanel::Show(std::string_view text_code, std::string_view button_code, Action action,
                        const Arguments& args) {
  ShowRawText(AppServices::Text(sheet, text_code), button_code, std::move(action), args);
}

void WarningPanel::ShowRawText(std::string_view raw_text, std::string_view button_code, Action action,
                               const Arguments& args) {
  const std::string message = args.empty() ? std::string(raw_text) : FormatList(raw_text, args);
  ShowWords(message, AppServices::Text("button", button_code), std::move(action));
}

void WarningPanel::ShowWords(std::string_view message, std::string_view caption, Action action) {
  text_info->SetText(message);
  text_button->SetText(caption);
  action_onClick = std::move(action);
  if (button_cs) button_cs->SetActive(data::IsLoaded() && !SupportAddress().empty());
  if (button_other) button_other->SetActive(false);
  panel->SetActive(true);
}

void WarningPanel::Offer(std::string_view button_code, Action action) {
  text_other->SetText(AppServices::Text("button", button_code));
  action_other = std::move(action);
  button_other->SetActive(true);
}

void WarningPanel::CloseAndRun(Action& action) {
  panel->SetActive(false);
  if (const Action taken = std::exchange(action, nullptr)) taken();
}

void WarningPanel::OnClick_Cs() { engine::Device::OpenAddress(SupportAddress()); }

std::string WarningPanel::SupportAddress() const { return data_url::Get_CS(AppServices::Language(), SupportUid()); }

std::string WarningPanel::SupportUid() const { return User::userAuth ? User::userAuth->uid : ""; }
