#include "App/SignIn/MarketVendor.h"
#include "Data/Language/Language.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/ServerData.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Notification/Observer.h"

// Sends a code as it was typed. The field keeps one that was refused.
class outgame_ui_window_apiCoupon : public Component, public IOn_Esc {
 public:
  FIELDS(Component, inputField, OnClick_Submit);

  void Enabled() override { ClearInputField(); }
  void ClearInputField() { inputField->SetText(""); }

  void OnClick_Submit() {
    AppServices::Play_SFX("outgame/sfx_pop_pos");
    if (engine::Utf8::Length(inputField->GetText()) != kCodeLength)
      return outgame::Ui().toast->Print_LanguageCode("api_coupon_need16digits");
    MainController_serverAPI::Manual_UseCoupon(inputField->GetText(), [window = Ref(this)] {
      if (window) window->ClearInputField();
    });
  }

  void On_Esc() override { outgame::Ui().window->Open("menu"); }

  Ref<engine::TextField> inputField;

 private:
  static constexpr size_t kCodeLength = 16;
};
REGISTER_CLASS(outgame_ui_window_apiCoupon);

// The number by which support knows the player, and the way to the channel's support page.
class outgame_ui_window_apiCs : public Component, public IOn_Esc {
 public:
  FIELDS(Component, text_uid, OnClick_Link, OnClick_CopyUID);

  void Enabled() override { text_uid->SetText(Format(data_language::Get_element("global", "cs_uid"), Uid())); }
  void OnClick_Link() { MarketVendorDelegator::PlatformStrategy().CallCS(); }
  void OnClick_CopyUID() {
    engine::Device::SetClipboard(Uid());
    outgame::Ui().toast->Print_LanguageCode("saveTown_clipboard_copied");
  }
  void On_Esc() override { outgame::Ui().window->Open("menu"); }

  Ref<engine::Text> text_uid;

 private:
  static std::string Uid() { return User::userAuth ? User::userAuth->uid : ""; }
};
REGISTER_CLASS(outgame_ui_window_apiCs);

class outgame_ui_window_apiNotice : public Observer, public IOn_Esc {
 public:
  FIELDS(Observer, text_notice, none);

  Refresher* refresher() override { return &User::serverData->notice.onChanged; }
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Text> text_notice;
  Ref<Node> none;

 protected:
  void OnChanged() override {
    const std::string message = User::serverData->notice.message.value_or("");
    text_notice->SetText(message);
    none->SetActive(message.empty());
  }
};
REGISTER_CLASS(outgame_ui_window_apiNotice);

// Turns a guest into a linked account, whose game is uploaded at once.
class outgame_ui_window_apiLinkSocial : public Component, public IOn_Esc {
 public:
  FIELDS(Component, OnClick_Apple);

  void OnClick_Apple() {
    MainController_serverAPI::Manual_LinkSocial(SocialType::APPLE, [window = Ref(this)] {
      User::API_SaveUserData(0, {}, {});
      if (window) window->On_Esc();
    });
  }
  void On_Esc() override { GetNode().SetActive(false); }
};
REGISTER_CLASS(outgame_ui_window_apiLinkSocial);
