/*
 * Turns the server controller's status into a warning panel with a text and the buttons that fit
 * it. OnChanged picks the Draw method, and each drawing gives ShowButtons the full set to show.
 * The clicks act on what the last drawing left behind: action_retry and retryDelay for a retry,
 * earlier for the save that is offered. Frame counts the delay down and unlocks the retry button.
 */
#include "Scenes/widgets/ui_criticalWarn.h"

#include <algorithm>

#include "App/Login/loaddata.h"
#include "App/Main.h"
#include "App/Server/EmergencyNotice.h"
#include "App/Server/MainController_serverAPI.h"
#include "App/Server/Main_serverStatus.h"
#include "Data/Language/Language.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"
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
  // The call is a plain function pointer captured by value, so the action can be stored and run
  // long after OnChanged has returned.
  return [call] { Server::Manual_GetMaintenanceNotice({}, call); };
}

std::string_view Words(std::string_view code) { return data_language::Get_element("criticalWarn", code); }

std::string SupportPage() {
  // Empty when nobody is signed in; the callers take an empty address to mean that there is no
  // page to open.
  return User::userAuth ? data_url::Get_CS(AppServices::Language(), User::userAuth->uid) : "";
}

}  // namespace

DESCRIBE(ui_criticalWarn, Observer_MultiRefresher, panel_Warn, panel_Warn_cs, panel_Wait, button_cs, button_csPage,
         text_info, text_retry, text_uid, button_quit, button_retry, button_leave, button_playOn, button_earlier,
         button_earlierSurely, OnClick_Retry, OnClick_Quit, OnClick_PlayOn, OnClick_Earlier, OnClick_EarlierSurely,
         OnClick_ShowCS, OnClick_CS, OnClick_CopyUID);

void ui_criticalWarn::Set_refreshers() {
  // Either of the two redraws the whole widget. A change of the working flag during a retry
  // warning therefore starts the retry delay again.
  refreshers = {&Server::OnCriticalErrorStatusChanged, &Server::OnManualWorkingStatusChanged};
}

void ui_criticalWarn::OnChanged() {
  using enum Server::CriticalErrorStatus;
  const auto status = Server::criticalErrorStatus();
  // The enumerator's name is the key of its text, spelling included, so renaming one means
  // renaming its row in the language table. The lookup is a lambda because some cases below do not
  // need it.
  const auto text = [status] { return Words(engine::EnumName(status)); };

  switch (status) {
    case idle: CloseWarn(); break;
    case connectionFail_getServerStatuts: DrawWarn_Retry(text(), RetryOf(Server::Manual_GetServerStatus)); break;
    case connectionFail_getUserStatus: DrawWarn_Retry(text(), RetryOf(Server::Manual_GetUserStatus)); break;
    case timeError: DrawWarn_Ahead(); break;
    case maintenance_scheduled: DrawWarn_Quit(EmergencyNotice::ins->emergencyNoticeMessage); break;
    // A status without a case of its own ends in its text and the quit button.
    default: DrawWarn_Quit(text());
  }
  // Independent of the status: the wait panel can lie over a warning or appear without one.
  panel_Wait->SetActive(Server::isManualWorking());
}

void ui_criticalWarn::DrawWarn_Quit(std::string_view text) {
  panel_Warn->SetActive(true);
  button_cs->SetActive(User::userAuth != nullptr);
  if (User::userAuth) text_uid->SetText(User::userAuth->uid);
  text_info->SetText(text);
  ShowButtons({&button_quit->GetNode()});
}

void ui_criticalWarn::DrawWarn_Ahead() {
  const DateTime now = Main_serverStatus::Now();
  const std::string ahead = Extension_TimeSpan::ToString_ShortLanguage(User::userData->Get_time_calculated() - now);
  // The offer is kept in a member, because the clicks on the earlier save read it later.
  earlier = KeptSaves::ToOffer(KeptSaves::Cause::Ahead, now);
  if (!earlier) {
    DrawWarn_Quit(Format(Words("timeError"), ahead));
    // DrawWarn_Quit has just shown the quit button; this second call replaces it with leaving or
    // playing on.
    return ShowButtons({button_leave, button_playOn});
  }
  DrawWarn_Quit(Format(Words("timeError_kept"), ahead, earlier->When()));
  // Has to come after DrawWarn_Quit, which switches this button on for a signed-in player.
  button_cs->SetActive(false);
  ShowButtons({button_leave, button_earlier, button_playOn});
}

void ui_criticalWarn::DrawWarn_Retry(std::string_view text, std::function<void()> action) {
  action_retry = std::move(action);
  panel_Warn->SetActive(true);
  panel_Warn_cs->SetActive(false);
  text_info->SetText(text);
  ShowButtons({&button_retry->GetNode()});
  // Set before the button is drawn, so that it is locked from the start and shows the remaining
  // time.
  retryDelay = kRetrySeconds;
  DrawRetryButton();
}

void ui_criticalWarn::ShowButtons(std::initializer_list<Node*> shown) {
  // Each button that a warning may show must be in this list. One left out would keep its state
  // from the warning before.
  for (Node* button : {&button_quit->GetNode(), &button_retry->GetNode(), button_leave.Get(), button_playOn.Get(),
                       button_earlier.Get(), button_earlierSurely.Get()}) {
    button->SetActive(std::ranges::find(shown, button) != shown.end());
  }
}

void ui_criticalWarn::CloseWarn() {
  panel_Warn->SetActive(false);
  panel_Warn_cs->SetActive(false);
}

void ui_criticalWarn::Frame() {
  if (retryDelay <= 0) return;
  retryDelay -= Time::Delta();
  // Also drawn in the frame that ends the delay: 0.01 seconds left less a frame of 0.016 gives
  // -0.006, which unlocks the button. From the next frame on, the check above returns.
  DrawRetryButton();
}

void ui_criticalWarn::DrawRetryButton() {
  const bool mayRetry = retryDelay <= 0;
  button_retry->interactable = mayRetry;
  text_retry->SetText(mayRetry ? data_language::Get_element("global", "retry")
                               : Extension_TimeSpan::ToString_ShortLanguage(TimeSpan::FromSeconds(retryDelay)));
  text_retry->SetColor(ColorPalette::GetColor(mayRetry ? "text_paper" : "tomato_deep"));
}

void ui_criticalWarn::OnClick_Retry() {
  if (retryDelay > 0) return;
  // Without a stored action the button quits instead.
  action_retry ? action_retry() : OnClick_Quit();
}

void ui_criticalWarn::OnClick_Quit() { Main::ins()->ForceAppQuit(); }

// What takes time stands still until the clock is there, so that nothing is paid twice.
void ui_criticalWarn::OnClick_PlayOn() {
  // Set before ResetAll, so that whatever runs within it already finds the flag.
  User::waitsForClock = true;
  Server::ResetAll();  // Its next calls were put down by the other clock.
}

// A tap that would cost more than a day is asked about, and the answers have changed sides.
void ui_criticalWarn::OnClick_Earlier() {
  // Only reached with an offered copy, as its button is shown only when DrawWarn_Ahead found one.
  // A loss of 24 hours goes straight on, while 25 hours brings up the question.
  const TimeSpan lost = User::userData->Get_time_calculated() - earlier->data->Get_time_calculated();
  if (lost.TotalDays() <= 1) return OnClick_EarlierSurely();
  text_info->SetText(Format(Words("timeError_sure"), earlier->When()));
  ShowButtons({button_playOn, button_earlierSurely});
}

// The save that is ahead makes way, and is offered again once the clock has reached it.
void ui_criticalWarn::OnClick_EarlierSurely() {
  // Saved before the scene changes, since the loading scene is given the earlier text and the
  // present state would otherwise be lost.
  User::SaveAll();
  Main::ins()->ChangeScene("loaddata", loaddata::InitializeData{earlier->text});
}

void ui_criticalWarn::OnClick_ShowCS() {
  panel_Warn_cs->SetActive(!panel_Warn_cs->IsActiveSelf());
  // Asked again at each tap, because the address depends on the language and on who is signed in.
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
