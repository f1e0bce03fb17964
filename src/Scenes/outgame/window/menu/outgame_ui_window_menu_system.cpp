#include "App/BuildHelper_Asset.h"
#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/outgame_webView.h"
#include "Scenes/outgame/window/account/Leaving.h"
#include "Scenes/outgame/window/menu/outgame_ui_window_menu_options.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button.h"

// The reminders, the version, and the doors that need no account.
class outgame_ui_window_menu_system_new : public OptionPage {
 public:
  FIELDS(OptionPage, text_version, toggle_alarm_cook, toggle_alarm_stamina, OnToggle_alarm_cook, OnToggle_alarm_stamina,
         OnClick_Credit, OnClick_Coupon, OnClick_Notice, OnClick_Exit);

  void Enabled() override { text_version->SetText(Main::ins()->buildOptions->versionFullStringWithBundleCode()); }

  void OnToggle_alarm_cook() {
    if (!initialized) return;
    SoundSwitch(options().alarm_cook());
    options().Set_alarm_cook(toggle_alarm_cook->IsOn());
  }

  void OnToggle_alarm_stamina() {
    if (!initialized) return;
    SoundSwitch(options().alarm_stamina());
    options().Set_alarm_stamina(toggle_alarm_stamina->IsOn());
  }

  void OnClick_Credit() { Main::ins()->ChangeScene("credit"); }
  void OnClick_Coupon() { outgame::Ui().window->Open("apiCoupon"); }
  void OnClick_Notice() { outgame_webView::Show(data_url::Get_Notice(options().language())); }
  void OnClick_Exit() {
    outgame::Ui().selector->Show_Warning({.text_code = "exitGame", .action_ok = [] { Main::ins()->ForceAppQuit(); }});
  }

  Ref<engine::Text> text_version;
  Ref<engine::Toggle> toggle_alarm_cook, toggle_alarm_stamina;

 private:
  static Main_Options& options() { return *Main::ins()->options; }
  static void SoundSwitch(bool wasOn) { AppServices::Play_SFX(wasOn ? "outgame/sfx_pop_neg" : "outgame/sfx_pop_pos"); }

  void SetUpControls() override {
    toggle_alarm_cook->SetOn(options().alarm_cook());
    toggle_alarm_stamina->SetOn(options().alarm_stamina());
  }
};
REGISTER_CLASS(outgame_ui_window_menu_system_new);

// The same with support and the ways out of the account. A guest who wants support is offered a link.
class outgame_ui_window_menu_system : public outgame_ui_window_menu_system_new {
 public:
  FIELDS(outgame_ui_window_menu_system_new, button_withdrawal, OnClick_CS, OnClick_Logout, OnClick_Withdrawal);

  void Enabled() override {
    outgame_ui_window_menu_system_new::Enabled();
    button_withdrawal->GetNode().SetActive(!Leaving::IsGuest());
  }

  void OnClick_CS() {
    if (Leaving::IsGuest()) {
      const auto link = [] { outgame::Ui().window->Open("apiLinkSocial"); };
      outgame::Ui().selector->Show_Warning(
          {.text_code = "api_cs_needSocialLogin", .ok_code = "link", .action_ok = link});
    } else {
      outgame::Ui().window->Open("apiCs");
    }
  }
  void OnClick_Logout() { Leaving::AskToLogOut(); }
  void OnClick_Withdrawal() { Leaving::AskToWithdraw(); }

  Ref<ui_button> button_withdrawal;
};
REGISTER_CLASS(outgame_ui_window_menu_system);

// The account's doors without the reminders. Our menu has it beside the page above, for the privacy policy.
// A guest who wants support is turned away here.
class outgame_ui_window_menu_userinfo : public Component {
 public:
  FIELDS(Component, OnClick_Coupon, OnClick_CS, OnClick_Logout, OnClick_PrivacyPolicy);

  void OnClick_Coupon() { outgame::Ui().window->Open("apiCoupon"); }
  void OnClick_CS() {
    if (Leaving::IsGuest()) {
      outgame::Ui().selector->Show_Warning(
          {.text_code = "anonymous_not_allowed", .action_ok = [] {}, .canCancel = false});
    } else {
      outgame::Ui().window->Open("apiCs");
    }
  }
  void OnClick_Logout() { Leaving::AskToLogOut(); }
  void OnClick_PrivacyPolicy() { engine::Device::OpenAddress(data_url::Get_PrivacyPolicy(AppServices::Language())); }
};
REGISTER_CLASS(outgame_ui_window_menu_userinfo);
