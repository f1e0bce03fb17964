/*
 * Backs the login screen's consent panel and its chooser of cloud saves. The chooser's Show keeps
 * two callbacks and hands the metas to the enabled view, which deals them out to its cells. A
 * click on a cell goes through login::ins() to the chooser, which hides itself and runs the kept
 * callback with the slot index. A refresh fetches the metas again and switches between sibling
 * views, while the callbacks of the last Show stay in force.
 */
#include "App/Login/login_ui.h"

#include <algorithm>

#include "App/Login/login.h"
#include "App/Server/APIServer.h"
#include "App/Startup/EntrySteps.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Text.h"
#include "Utilities/AppServices.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"
#include "Utilities/Widgets/ui_button.h"

REGISTER_CLASS(login_ui_agreement);
REGISTER_CLASS(login_ui_savedData_enabled_slot);

DESCRIBE(login_ui_warning, WarningPanel);

void login_ui_agreement::Describe(Class<login_ui_agreement>& c) {
  c.Base<Component>();
  MEMBERS(login, toggle_termsOfService, toggle_privacy, button_ok, OnToggleChanged, OnClick_TermsOfServiceURL,
          OnClick_privacyURL, OnClick_Ok);
}

// Consent does not carry over from an earlier showing. The button is locked here directly, because
// OnToggleChanged would also play its sound.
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
  // Tested again, so that a click with a toggle off goes no further than the sound.
  if (UserAgreed()) login->ShowViewOnUserAgree();
}

void login_ui_savedData_enabled_slot::Describe(Class<login_ui_savedData_enabled_slot>& c) {
  c.Base<Component>();
  MEMBERS(slotIndex, obj_hasData, obj_noData, text_slot, text_savedTime, text_savedDevice, button_load, OnClick_Load);
}

void login_ui_savedData_enabled_slot::Refresh(std::optional<User::SaveDataMeta> slotMeta) {
  meta = std::move(slotMeta);
  // Slots count from 0 in the data and from 1 on screen: slotIndex 0 is shown as 1.
  text_slot->SetText(Format(AppServices::Text("global", "slot"), slotIndex + 1));
  obj_hasData->SetActive(meta.has_value());
  obj_noData->SetActive(!meta);
  // An empty slot ends here, so the time, the device and the button keep what an earlier Refresh
  // gave them.
  if (!meta) return;

  const DateTime saved = UnixTime::DateTimeFromUnixTimestampMillis(meta->savedTime).ToLocalTime();
  text_savedTime->SetText(Extensions_DateTime::ToString_Language_Full(saved));
  const std::string version = Concat("(v", meta->clientVersion, ")");
  text_savedDevice->SetText(
      Concat(meta->deviceModel, " ", meta->CanLoad() ? version : "<color=#cc0000>" + version + "</color>"));
  button_load->interactable = meta->CanLoad();
}

void login_ui_savedData_enabled_slot::OnClick_Load() {
  // An empty slot can be picked as well and passes its index on; only a save that fails CanLoad is
  // ignored.
  if (!meta || meta->CanLoad()) login::ins()->ui_savedData->OnSlotToLoadSelected(slotIndex);
}

DESCRIBE(login_ui_savedData_enabled, Component, slotList, text_socialInfo, OnClick_Refresh);

void login_ui_savedData_enabled::Refresh(const std::vector<User::SaveDataMeta>& metas) {
  text_socialInfo->SetText(Format("{0} : {1}", User::userAuth->socialType, User::userAuth->socialName));
  for (login_ui_savedData_enabled_slot* cell : slotList) {
    // Matched by saveSlot, not by position: if the only meta has saveSlot 2, cells 0 and 1 show as
    // empty. Of two metas for one slot the first counts.
    const auto meta = std::find_if(metas.begin(), metas.end(), [&](auto& m) { return m.saveSlot == cell->slotIndex; });
    cell->Refresh(meta != metas.end() ? std::optional(*meta) : std::nullopt);
  }
}

void login_ui_savedData_enabled::OnClick_Refresh() { GetNode().GetAbove<login_ui_savedData>()->OnClick_Refresh(); }

DESCRIBE(login_ui_savedData, Component, obj_enabled, obj_disabled, obj_refreshing, enabledView, OnClick_Refresh,
         On_Esc);

void login_ui_savedData::Show(const std::vector<User::SaveDataMeta>& slot_metas, std::function<void(int)> onSelected,
                              std::function<void()> onCancelled) {
  onSlotToLoadSelected = std::move(onSelected);
  onSlotSelectCancelled = std::move(onCancelled);
  GetNode().SetActive(true);
  ShowSlots(slot_metas);
}

void login_ui_savedData::OnSlotToLoadSelected(int slot_index) {
  if (!onSlotToLoadSelected) return;
  // Hidden before the callback runs, so that a callback which calls Show again does not have its
  // chooser closed afterwards.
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

// Compares addresses, so showing one view hides the other two.
void login_ui_savedData::ShowOnly(const Node* view) {
  for (Node* each : {obj_enabled, obj_disabled, obj_refreshing}) each->SetActive(each == view);
}
