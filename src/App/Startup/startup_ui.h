#pragma once

#include "App/Startup/WarningPanel.h"

// The start-up's warning. It also shows the player's number, which support will ask for.
class startup_ui_warning : public WarningPanel {
 public:
  startup_ui_warning() : WarningPanel("startup_warning") {}
  static void Describe(Class<startup_ui_warning>& c);

  void Show(std::string_view text_code, std::string_view button_code, Action action,
            const Arguments& args = {}) override;
  void OnClick_CopyUID();

  Ref<Node> button_uid;
  Ref<engine::Text> text_uid;

 private:
  std::string SupportUid() const override;
};

// A list of the languages, and a question in the one that was picked.
class startup_ui_languageSelector : public Component {
 public:
  static void Describe(Class<startup_ui_languageSelector>& c);

  void Show(std::function<void()> onFinished);
  void Hide() { ShowViews(false, false); }
  void OnClick_languageList(std::string languageCode);
  void OnClick_confirm_Ok();
  void OnClick_confirm_Cancel();

  Ref<Node> obj_bg, obj_languageList, obj_confirm;
  Ref<engine::Text> text_info, text_ok, text_cancel;

 private:
  void ShowViews(bool list, bool confirmation);

  std::function<void()> action_onFinished;
  std::string targetLanguageCode;
};

// Shows that something is going on: its children hop, one after the other.
class startup_ui_busy : public Component {
 public:
  static void Describe(Class<startup_ui_busy>& c);
  void Frame() override;
};
