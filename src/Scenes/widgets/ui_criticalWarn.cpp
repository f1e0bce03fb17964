#include "Scenes/widgets/ui_criticalWarn.h"

#include "App/Login/loaddata.h"
#include "App/Main.h"
#include "App/Server/EmergencyNotice.h"
#include "App/Server/MainController_serverAPI.h"
#include "App/Server/Main_serverStatus.h"
#include "Data/Language/Language.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Ui/Text.h"
#include "User/Account/KeptSaves.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

using Server = MainController_serverAPI;

constexpr float kRetrySeconds = 5;

// A stopped service says why before the call is tried again.
std::function<void()> RetryOf(void (*call)()) {
  return [call] { Server::Manual_GetMaintenanceNotice({}, call); };
}

std::string SupportPage() {
  return User::userAuth ? data_url::Get_CS(AppServices::Language(), User::userAuth->uid) : "";
}

}  // namespace

DESCRIBE(ui_criticalWarn, Observer_MultiRefresher, panel_Warn, panel_Warn_cs, panel_Wait, button_cs, button_csPage,
         text_info, text_retry, text_uid, button_quit, button_retry, button_earlier, OnClick_Retry, OnClick_Quit,
         OnClick_Earlier, OnClick_ShowCS, OnClick_CS, OnClick_CopyUID);

void ui_criticalWarn::Set_refreshers() {
  refreshers = {&Server::OnCriticalErrorStatusChanged, &Server::OnManualWorkingStatusChanged};
}

void ui_criticalWarn::OnChanged() {
  using enum Server::CriticalErrorStatus;
  const auto status = Server::criticalErrorStatus();
  const auto text = [status] { return data_language::Get_element("criticalWarn", engine::EnumName(status)); };

  switch (status) {
    case idle: CloseWarn(); break;
    case connectionFail_getServerStatuts: DrawWarn_Retry(text(), RetryOf(Server::Manual_GetServerStatus)); break;
    case connectionFail_getUserStatus: DrawWarn_Retry(text(), RetryOf(Server::Manual_GetUserStatus)); break;
    case timeError: DrawWarn_Ahead(User::userData->Get_time_calculated() - Main_serverStatus::Now()); break;
    case maintenance_scheduled: DrawWarn_Quit(EmergencyNotice::ins->emergencyNoticeMessage); break;
    default: DrawWarn_Quit(text());
  }
  panel_Wait->SetActive(Server::isManualWorking());
}

void ui_criticalWarn::DrawWarn_Quit(std::string_view text) {
  panel_Warn->SetActive(true);
  button_cs->SetActive(User::userAuth != nullptr);
  if (User::userAuth) text_uid->SetText(User::userAuth->uid);
  text_info->SetText(text);
  button_quit->GetNode().SetActive(true);
  button_retry->GetNode().SetActive(false);
  button_earlier->SetActive(false);
}

void ui_criticalWarn::DrawWarn_Ahead(TimeSpan ahead) {
  const bool hasEarlier = !KeptSaves::FromBefore(Main_serverStatus::Now()).empty();
  DrawWarn_Quit(Format(data_language::Get_element("criticalWarn", hasEarlier ? "timeError_kept" : "timeError"),
                       Extension_TimeSpan::ToString_ShortLanguage(ahead)));
  button_earlier->SetActive(hasEarlier);
  if (hasEarlier) button_cs->SetActive(false);
}

void ui_criticalWarn::DrawWarn_Retry(std::string_view text, std::function<void()> action) {
  action_retry = std::move(action);
  panel_Warn->SetActive(true);
  panel_Warn_cs->SetActive(false);
  text_info->SetText(text);
  button_quit->GetNode().SetActive(false);
  button_retry->GetNode().SetActive(true);
  button_earlier->SetActive(false);
  retryDelay = kRetrySeconds;
  DrawRetryButton();
}

void ui_criticalWarn::CloseWarn() {
  panel_Warn->SetActive(false);
  panel_Warn_cs->SetActive(false);
}

void ui_criticalWarn::Frame() {
  if (retryDelay <= 0) return;
  retryDelay -= Time::Delta();
  DrawRetryButton();
}

void ui_criticalWarn::DrawRetryButton() {
  const bool mayRetry = retryDelay <= 0;
  button_retry->interactable = mayRetry;
  text_retry->SetText(mayRetry ? data_language::Get_element("global", "retry")
                               : Extension_TimeSpan::ToString_ShortLanguage(TimeSpan::FromSeconds(retryDelay)));
  text_retry->SetColor(mayRetry ? engine::kWhite : ColorPalette::GetColor("text_red"));
}

void ui_criticalWarn::OnClick_Retry() {
  if (retryDelay > 0) return;
  action_retry ? action_retry() : OnClick_Quit();
}

void ui_criticalWarn::OnClick_Quit() { Main::ins()->ForceAppQuit(); }

// The save that is ahead is kept as well, for the day that it has reached.
void ui_criticalWarn::OnClick_Earlier() {
  std::string earlier = KeptSaves::FromBefore(Main_serverStatus::Now());
  User::SaveAll();
  engine::Preferences::KeepCopy(User::KEY_DATA);
  Main::ins()->ChangeScene("loaddata", loaddata::InitializeData{std::move(earlier)});
}

void ui_criticalWarn::OnClick_ShowCS() {
  panel_Warn_cs->SetActive(!panel_Warn_cs->IsActiveSelf());
  button_csPage->SetActive(!SupportPage().empty());
}

void ui_criticalWarn::OnClick_CS() {
  if (const std::string page = SupportPage(); !page.empty()) engine::Device::OpenAddress(page);
}

void ui_criticalWarn::OnClick_CopyUID() {
  if (User::userAuth) engine::Device::SetClipboard(User::userAuth->uid);
}

DESCRIBE(ui_criticalWarn_wait, Component, canvasGroup);

void ui_criticalWarn_wait::Enabled() { canvasGroup->alpha = 1; }
