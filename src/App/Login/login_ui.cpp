#include "App/Login/login_ui.h"

#include <algorithm>

#include "App/Login/login.h"
#include "App/Startup/EntrySteps.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Text.h"
#include "Utilities/AppServices.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"
#include "Utilities/Widgets/ui_button.h"

REGISTER_CLASS(login_ui_warning);
REGISTER_CLASS(login_ui_agreement);
REGISTER_CLASS(login_ui_savedData);
REGISTER_CLASS(login_ui_savedData_enabled);
REGISTER_CLASS(login_ui_savedData_enabled_slot);

void login_ui_warning::Describe(Class<login_ui_warning>& c) { c.Base<WarningPanel>(); }

void login_ui_agreement::Describe(Class<login_ui_agreement>& c) {
  using Self = login_ui_agreement;
  c.Base<Component>();
  c.Field("login", &Self::login);
  c.Field("toggle_termsOfService", &Self::toggle_termsOfService);
  c.Field("toggle_privacy", &Self::toggle_privacy);
  c.Field("button_ok", &Self::button_ok);
  c.Method("OnToggleChanged", &Self::OnToggleChanged);
  c.Method("OnClick_TermsOfServiceURL", &Self::OnClick_TermsOfServiceURL);
  c.Method("OnClick_privacyURL", &Self::OnClick_privacyURL);
  c.Method("OnClick_Ok", &Self::OnClick_Ok);
}

void login_ui_agreement::Enabled() {
  toggle_termsOfService->SetOnSilently(false);
  toggle_privacy->SetOnSilently(false);
  button_ok->interactable = false;
}

bool login_ui_agreement::UserAgreed() const { return toggle_termsOfService->IsOn() && toggle_privacy->IsOn(); }

void login_ui_agreement::OnToggleChanged() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  button_ok->interactable = UserAgreed();
}

void login_ui_agreement::OnClick_TermsOfServiceURL() { OpenPage(data_url::Get_TermsOfService); }
void login_ui_agreement::OnClick_privacyURL() { OpenPage(data_url::Get_PrivacyPolicy); }

void login_ui_agreement::OnClick_Ok() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  if (UserAgreed()) login->ShowViewOnUserAgree();
}

void login_ui_savedData_enabled_slot::Describe(Class<login_ui_savedData_enabled_slot>& c) {
  using Self = login_ui_savedData_enabled_slot;
  c.Base<Component>();
  c.Field("slotIndex", &Self::slotIndex);
  c.Field("obj_hasData", &Self::obj_hasData);
  c.Field("obj_noData", &Self::obj_noData);
  c.Field("text_slot", &Self::text_slot);
  c.Field("text_savedTime", &Self::text_savedTime);
  c.Field("text_savedDevice", &Self::text_savedDevice);
  c.Field("button_load", &Self::button_load);
  c.Method("OnClick_Load", &Self::OnClick_Load);
}

void login_ui_savedData_enabled_slot::Refresh(std::optional<User::SaveDataMeta> slotMeta) {
  meta = std::move(slotMeta);
  text_slot->SetText(Format(AppServices::Text("global", "slot"), slotIndex + 1));
  obj_hasData->SetActive(meta.has_value());
  obj_noData->SetActive(!meta);
  if (!meta) return;

  const DateTime saved = UnixTime::DateTimeFromUnixTimestampMillis(meta->savedTime).ToLocalTime();
  text_savedTime->SetText(Extensions_DateTime::ToString_Language_Full(saved));
  const std::string version = Concat("(v", meta->clientVersion, ")");
  text_savedDevice->SetText(
      Concat(meta->deviceModel, " ", meta->CanLoad() ? version : "<color=#cc0000>" + version + "</color>"));
  button_load->interactable = meta->CanLoad();
}

void login_ui_savedData_enabled_slot::OnClick_Load() {
  if (!meta || meta->CanLoad()) login::ins()->ui_savedData->OnSlotToLoadSelected(slotIndex);
}

void login_ui_savedData_enabled::Describe(Class<login_ui_savedData_enabled>& c) {
  c.Base<Component>();
  c.Field("slotList", &login_ui_savedData_enabled::slotList);
  c.Field("text_socialInfo", &login_ui_savedData_enabled::text_socialInfo);
  c.Method("OnClick_Refresh", &login_ui_savedData_enabled::OnClick_Refresh);
}

void login_ui_savedData_enabled::Refresh(const std::vector<User::SaveDataMeta>& metas) {
  text_socialInfo->SetText(Format("{0} : {1}", User::userAuth->socialType, User::userAuth->socialName));
  for (login_ui_savedData_enabled_slot* cell : slotList) {
    const auto meta = std::find_if(metas.begin(), metas.end(), [&](auto& m) { return m.saveSlot == cell->slotIndex; });
    cell->Refresh(meta != metas.end() ? std::optional(*meta) : std::nullopt);
  }
}

void login_ui_savedData_enabled::OnClick_Refresh() { GetNode().GetAbove<login_ui_savedData>()->OnClick_Refresh(); }

void login_ui_savedData::Describe(Class<login_ui_savedData>& c) {
  c.Base<Component>();
  c.Field("obj_enabled", &login_ui_savedData::obj_enabled);
  c.Field("obj_disabled", &login_ui_savedData::obj_disabled);
  c.Field("obj_refreshing", &login_ui_savedData::obj_refreshing);
  c.Field("enabledView", &login_ui_savedData::enabledView);
  c.Method("OnClick_Refresh", &login_ui_savedData::OnClick_Refresh);
  c.Method("On_Esc", &login_ui_savedData::On_Esc);
}

void login_ui_savedData::Show(const std::vector<User::SaveDataMeta>& slot_metas, std::function<void(int)> onSelected,
                              std::function<void()> onCancelled) {
  onSlotToLoadSelected = std::move(onSelected);
  onSlotSelectCancelled = std::move(onCancelled);
  GetNode().SetActive(true);
  ShowSlots(slot_metas);
}

void login_ui_savedData::OnSlotToLoadSelected(int slot_index) {
  if (!onSlotToLoadSelected) return;
  GetNode().SetActive(false);
  onSlotToLoadSelected(slot_index);
}

void login_ui_savedData::OnClick_Refresh() {
  ShowOnly(obj_refreshing);
  User::API_LoadUserDataMetas(WhileAlive(this, &login_ui_savedData::ShowSlots),
                              WhileAlive(this, &login_ui_savedData::ShowUnavailable));
}

void login_ui_savedData::On_Esc() {
  GetNode().SetActive(false);
  if (onSlotSelectCancelled) onSlotSelectCancelled();
}

void login_ui_savedData::ShowSlots(const std::vector<User::SaveDataMeta>& metas) {
  ShowOnly(obj_enabled);
  enabledView->Refresh(metas);
}

void login_ui_savedData::ShowUnavailable(APIServer::ErrorCode) { ShowOnly(obj_disabled); }

void login_ui_savedData::ShowOnly(const Node* view) {
  for (Node* each : {obj_enabled, obj_disabled, obj_refreshing}) each->SetActive(each == view);
}
