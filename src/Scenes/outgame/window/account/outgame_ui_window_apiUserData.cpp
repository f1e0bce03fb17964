/*
 * Shows the player's save slots on the server and lets them be overwritten or loaded. The outer
 * window owns the request and the loading flag and switches between three nodes; the inner page
 * hands each slot its metadata. Both observe the same CloudSlots() refresher, so neither passes
 * data to the other directly. A slot asks for confirmation and then calls
 * MainController_serverAPI; a load that brings text back ends in a change to the loaddata scene.
 */
#include <vector>

#include "App/Login/loaddata.h"
#include "App/Main.h"
#include "Data/Url.h"
#include "Engine/Core/Enum.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/ServerData.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

User::ServerData::SavedDataMetaBox& CloudSlots() { return User::serverData->savedDataMetaBox; }

}  // namespace

// The account's save slots on the server. It asks for them when what it knows of them is stale.
class outgame_ui_window_apiUserData : public Observer, public IOn_Esc {
 public:
  FIELDS(Observer, obj_enabled, obj_disabled, obj_refreshing, OnClick_Refresh);

  Refresher* refresher() override { return &CloudSlots().OnChanged; }

  void Enabled() override {
    Observer::Enabled();
    if (CloudSlots().CacheExpired()) RefreshSaveMetaDatas();
  }

  void Disabled() override {
    Observer::Disabled();
    isLoading = false;
  }

  void OnClick_Refresh() {
    // The waiting time set by the last reply decides here, while the automatic request in Enabled
    // asks CacheExpired.
    if (CloudSlots().CanRefresh()) return RefreshSaveMetaDatas();
    outgame::Ui().toast->Print_LanguageCode("tryAgainLater_seconds", {CloudSlots().GetRefreshValidAfterSeconds()});
  }

  void On_Esc() override { GetNode().SetActive(false); }

  Ref<Node> obj_enabled, obj_disabled, obj_refreshing;

 protected:
  void OnChanged() override {
    // Exactly one of the three nodes is active: refreshing while isLoading is set, otherwise
    // enabled or disabled by whether a list is held. An older list is therefore hidden during a
    // refresh.
    obj_refreshing->SetActive(isLoading);
    obj_enabled->SetActive(!isLoading && CloudSlots().list);
    obj_disabled->SetActive(!isLoading && !CloudSlots().list);
  }

 private:
  void RefreshSaveMetaDatas() {
    SetLoading(true);
    // Both outcomes end here. The waiting time is stored even if the window is gone by then, since
    // it belongs to the shared slots; only the loading flag needs the window.
    const auto finish = [window = Ref(this)](int secondsToNext) {
      CloudSlots().RefreshValidAfterSeconds(secondsToNext);
      if (window) window->SetLoading(false);
    };
    const auto failed = [finish](APIServer::ErrorCode) {
      // Without a list the window falls back to obj_disabled. With one it returns to the older
      // slots, and only the toast tells that the refresh failed.
      if (CloudSlots().list && outgame::ins) outgame::Ui().toast->Print_LanguageCode("serverConnectionFail");
      finish(5);
    };
    User::API_LoadUserDataMetas([finish](const auto&) { finish(20); }, failed);
  }

  void SetLoading(bool value) {
    isLoading = value;
    // isLoading is no part of the observed data, so the nodes are redrawn by hand.
    OnChanged();
  }

  bool isLoading = false;
};
REGISTER_CLASS(outgame_ui_window_apiUserData);

// One slot. The device's name comes from outside and is shown without tags, so the version has a text of its own.
class outgame_ui_window_apiUserData_enabled_slot : public Component {
 public:
  FIELDS(Component, slotIndex, obj_hasData, text_title, text_savedTime, text_savedDevice, text_savedVersion, obj_noData,
         button_load, OnClick_Save, OnClick_Load);

  void Show(const std::optional<User::SaveDataMeta>& meta) {
    // slotIndex counts from 0 and the title from 1, so index 0 is titled as slot 1.
    text_title->SetText(Format(AppServices::Text("global", "slot"), slotIndex + 1));
    obj_hasData->SetActive(meta.has_value());
    obj_noData->SetActive(!meta);
    button_load->interactable = meta && meta->CanLoad();
    if (!meta) return;

    const DateTime saved = UnixTime::DateTimeFromUnixTimestampMillis(meta->savedTime).ToLocalTime();
    text_savedTime->SetText(Extensions_DateTime::ToString_Language_Full(saved));
    text_savedDevice->SetText(meta->deviceModel);
    text_savedVersion->SetText(Concat("(v", meta->clientVersion, ")"));
    // Set in both cases because the text is reused: a slot that was red returns to the device
    // text's colour once its save can be loaded.
    text_savedVersion->SetColor(meta->CanLoad() ? text_savedDevice->GetColor() : kTooNew);
  }

  void OnClick_Save() {
    const auto save = [slot = slotIndex] { MainController_serverAPI::Manual_SaveUserData(slot, {}); };
    // Show left obj_hasData active if the slot is taken, so overwriting a save looks different
    // from filling an empty slot.
    outgame::Ui().selector->Show_Warning({.text_code = "api_userData_saveCheck",
                                          .action_ok = save,
                                          .look = obj_hasData->IsActiveSelf() ? "parting" : "warning"});
  }

  void OnClick_Load() {
    const auto load = [slot = slotIndex] { MainController_serverAPI::Manual_LoadUserData(slot, OnLoadSuccess); };
    outgame::Ui().selector->Show_Warning({.text_code = "api_userData_loadCheck", .action_ok = load, .look = "parting"});
  }

  int slotIndex = 0;
  Ref<Node> obj_hasData, obj_noData;
  Ref<engine::Text> text_title, text_savedTime, text_savedDevice, text_savedVersion;
  Ref<ui_button> button_load;

 private:
  static constexpr Color kTooNew{0.8f, 0, 0, 1};

  // Static, so the reply needs no slot component. Text is handed to the loaddata scene after
  // User::SaveAll; an empty reply keeps the scene and gives a toast if outgame still exists.
  static void OnLoadSuccess(const std::string& text) {
    if (!text.empty()) {
      User::SaveAll();
      Main::ins()->ChangeScene("loaddata", loaddata::InitializeData{text});
    } else if (outgame::ins) {
      outgame::Ui().toast->Print_LanguageCode("api_loadUserData_invalidData");
    }
  }
};
REGISTER_CLASS(outgame_ui_window_apiUserData_enabled_slot);

// The slots, once they are known, and whose they are.
class outgame_ui_window_apiUserData_enabled : public Observer {
 public:
  FIELDS(Observer, slotList, text_socialInfo, button_help, OnClick_Help, OnClick_Refresh);

  Refresher* refresher() override { return &CloudSlots().OnChanged; }

  void Enabled() override {
    Observer::Enabled();
    button_help->SetActive(!HelpAddress().empty());
    if (const auto& account = User::userAuth)
      text_socialInfo->SetText(Concat(engine::EnumName(account->socialType), " : ", account->socialName));
  }

  void RefreshSlots() {
    // Slots are matched by their own slotIndex, not by their position in slotList.
    for (const auto& slot : slotList) slot->Show(CloudSlots().GetSavedDataMeta(slot->slotIndex));
  }

  void OnClick_Help() {
    if (!HelpAddress().empty()) engine::Device::OpenAddress(HelpAddress());
  }
  // Goes through the window above, so both ways to refresh obey the same waiting time and show the
  // same loading state. This page has to sit below that window.
  void OnClick_Refresh() { GetNode().GetAbove<outgame_ui_window_apiUserData>()->OnClick_Refresh(); }

  std::vector<Ref<outgame_ui_window_apiUserData_enabled_slot>> slotList;
  Ref<engine::Text> text_socialInfo;
  Ref<Node> button_help;

 protected:
  void OnChanged() override { RefreshSlots(); }

 private:
  static std::string HelpAddress() { return data_url::Get_HelpSaveData(AppServices::Language()); }
};
REGISTER_CLASS(outgame_ui_window_apiUserData_enabled);
