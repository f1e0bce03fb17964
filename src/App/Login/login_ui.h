#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "App/Server/APIServer.h"
#include "App/Startup/WarningPanel.h"
#include "User/Account/User.h"

namespace engine {
class Toggle;
}
class login;
class ui_button;

class login_ui_warning : public WarningPanel {
 public:
  login_ui_warning() : WarningPanel("login_warning") {}
  static void Describe(Class<login_ui_warning>& c);
};

// The terms and the privacy policy, to be accepted one by one before signing in.
class login_ui_agreement : public Component {
 public:
  static void Describe(Class<login_ui_agreement>& c);
  void Enabled() override;

  bool UserAgreed() const;
  void OnToggleChanged();
  void OnClick_TermsOfServiceURL();
  void OnClick_privacyURL();
  void OnClick_Ok();

  Ref<::login> login;
  Ref<engine::Toggle> toggle_termsOfService, toggle_privacy;
  Ref<ui_button> button_ok;
};

// One cloud slot: when and where it was saved, or that it is empty.
class login_ui_savedData_enabled_slot : public Component {
 public:
  static void Describe(Class<login_ui_savedData_enabled_slot>& c);

  void Refresh(std::optional<User::SaveDataMeta> slotMeta);
  void OnClick_Load();

  int slotIndex = 0;
  Ref<Node> obj_hasData, obj_noData;
  Ref<engine::Text> text_slot, text_savedTime, text_savedDevice;
  Ref<ui_button> button_load;

 private:
  std::optional<User::SaveDataMeta> meta;
};

// The chooser's view of the account and its slots.
class login_ui_savedData_enabled : public Component {
 public:
  static void Describe(Class<login_ui_savedData_enabled>& c);

  void Refresh(const std::vector<User::SaveDataMeta>& metas);
  void OnClick_Refresh();

  std::vector<Ref<login_ui_savedData_enabled_slot>> slotList;
  Ref<engine::Text> text_socialInfo;
};

// Asks which cloud save to go on with. It shows the slots, that they are being fetched again, or that this failed.
class login_ui_savedData : public Component {
 public:
  static void Describe(Class<login_ui_savedData>& c);

  void Show(const std::vector<User::SaveDataMeta>& slot_metas, std::function<void(int)> onSelected,
            std::function<void()> onCancelled);
  void OnSlotToLoadSelected(int slot_index);
  void OnClick_Refresh();
  void On_Esc();

  Ref<Node> obj_enabled, obj_disabled, obj_refreshing;
  Ref<login_ui_savedData_enabled> enabledView;

 private:
  void ShowSlots(const std::vector<User::SaveDataMeta>& metas);
  void ShowUnavailable(APIServer::ErrorCode code);
  void ShowOnly(const Node* view);

  std::function<void(int)> onSlotToLoadSelected;
  std::function<void()> onSlotSelectCancelled;
};
