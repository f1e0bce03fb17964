#pragma once

#include <functional>
#include <initializer_list>
#include <optional>

#include "User/Account/KeptSaves.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

// Covers a scene while the game cannot go on (prefabs/widgets/critical_warn), with the one way out that there is: to
// try again, or to quit. It also covers it while a call of the player's is under way. The server controller holds the
// truth; this only shows it.
class ui_criticalWarn : public Observer_MultiRefresher {
 public:
  static void Describe(Class<ui_criticalWarn>& c);

  void DrawWarn_Quit(std::string_view text);
  // The save is ahead of the clock. The player may go on with it, which loses nothing, or with a copy from before.
  void DrawWarn_Ahead();
  void DrawWarn_Retry(std::string_view text, std::function<void()> action);
  void CloseWarn();

  void OnClick_Retry();
  void OnClick_Quit();
  void OnClick_PlayOn();
  void OnClick_Earlier();
  void OnClick_EarlierSurely();
  void OnClick_ShowCS();
  void OnClick_CS();
  void OnClick_CopyUID();

  void Frame() override;

  Ref<Node> panel_Warn, panel_Warn_cs, panel_Wait, button_cs;
  Ref<Node> button_csPage;  // only where support has a page
  Ref<Node> button_leave, button_playOn;
  Ref<Node> button_earlier, button_earlierSurely;
  Ref<engine::Text> text_info, text_retry, text_uid;
  Ref<ui_button> button_quit, button_retry;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void ShowButtons(std::initializer_list<Node*> shown);
  void DrawRetryButton();

  std::optional<KeptSaves::Game> earlier;  // the copy that is offered
  float retryDelay = 0;
  std::function<void()> action_retry;
};

// The overlay for waiting, which is wholly there from its first frame.
class ui_criticalWarn_wait : public Component {
 public:
  static void Describe(Class<ui_criticalWarn_wait>& c);

  void Enabled() override;

  Ref<engine::CanvasGroup> canvasGroup;
};
