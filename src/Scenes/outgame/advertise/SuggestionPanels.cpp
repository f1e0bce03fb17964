// The panels that suggest one thing, and lead there.

#include "Data/Economy/Shop.h"
#include "Data/Language/Language.h"
#include "Data/Url.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/advertise/outgame_ui_advertise.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Shop/API.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/NumberFormat.h"

class outgame_ui_advertise_saveData : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, OnClick_OK);
  void OnClick_OK() { CloseInto("apiUserData"); }
};
REGISTER_CLASS(outgame_ui_advertise_saveData);

class outgame_ui_advertise_socialLogin : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, OnClick_OK);
  void OnClick_OK() { CloseInto("apiLinkSocial"); }
};
REGISTER_CLASS(outgame_ui_advertise_socialLogin);

class outgame_ui_advertise_rating : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, OnClick_Rate);

  void OnClick_Rate() {
    AppServices::Play_SFX("outgame/sfx_pop_pos");
    engine::Device::OpenAddress(data_url::Get_StorePage());
    Close();
  }
};
REGISTER_CLASS(outgame_ui_advertise_rating);

// The first share ever brings a present.
class outgame_ui_advertise_sns : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, OnClick_NetworkA, OnClick_NetworkB);

  void OnClick_NetworkA() { Share(data_url::Get_ShareA()); }
  void OnClick_NetworkB() { Share(data_url::Get_ShareB(data_language::Get_element("label", "advertise.sns.post"))); }

  void On_Esc() override {
    outgame::Ui().selector->Show_Warning({.text_code = "snsShare_cancel", .action_ok = [self = Ref(this)] {
                                            if (self) self->Close();
                                          }});
  }

 private:
  void Share(std::string_view page) {
    AppServices::Play_SFX("outgame/sfx_pop_pos");
    if (const auto reward = User::userData->api->Try_Sns_Share()) outgame::ins->ShowReward(*reward);
    engine::Device::OpenAddress(page);
    Close();
  }
};
REGISTER_CLASS(outgame_ui_advertise_sns);

// A package of the shop. Each amount stands in a cell of its own, which is left out when the package has none of it.
class PackagePanel : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, text_title, text_info, text_gemAmount, text_bigAmount, OnClick_OK);

  void OnClick_OK() { CloseInto("currency", "package"); }

  Ref<engine::Text> text_title, text_info, text_gemAmount, text_bigAmount;

 protected:
  void Draw(std::string_view product, std::string_view bigCurrency) {
    text_title->SetText(data_language::Get_element("iap", product));
    text_info->SetText(data_language::Get_element("iap", Concat(product, "_info")));
    const RewardItem& rewards = data::iap().Get_element(product)->rewards;
    DrawAmount(*text_gemAmount, rewards.Get_CurruncyValue("normal_gem"));
    DrawAmount(*text_bigAmount, rewards.Get_BigCurruncyValue(bigCurrency));
  }

 private:
  static void DrawAmount(engine::Text& text, std::optional<double> amount) {
    text.GetNode().Parent()->SetActive(amount.has_value());
    if (amount) text.SetText(FormatNumber(*amount));
  }
};
REGISTER_CLASS(PackagePanel);

class outgame_ui_advertise_iap_package_mining : public PackagePanel {
 public:
  FIELDS(PackagePanel);
  void Enabled() override { Draw("package_mining", "normal_mining"); }
};
REGISTER_CLASS(outgame_ui_advertise_iap_package_mining);

class outgame_ui_advertise_iap_package_rank : public PackagePanel {
 public:
  FIELDS(PackagePanel);
  void Enabled() override { Draw("package_rank", "normal_ether"); }
};
REGISTER_CLASS(outgame_ui_advertise_iap_package_rank);

class outgame_ui_advertise_iap_package_stamina : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, OnClick_OK);
  void OnClick_OK() { CloseInto("currency", "stamina"); }
};
REGISTER_CLASS(outgame_ui_advertise_iap_package_stamina);
