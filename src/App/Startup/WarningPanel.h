#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Utilities/Text/Format.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// A stop on the way into the game: one message and one button or two, over everything else and taking all taps. Each
// scene has its own, which names the sheet that its messages come from.
class WarningPanel : public Component {
 public:
  using Action = std::function<void()>;
  using Arguments = std::vector<FormatArgument>;

  static void Describe(Class<WarningPanel>& c);
  void Created() override;

  // `button_code` is of the sheet "button". Without an action the button only closes the panel.
  virtual void Show(std::string_view text_code, std::string_view button_code, Action action,
                    const Arguments& args = {});
  void ShowRawText(std::string_view raw_text, std::string_view button_code, Action action, const Arguments& args = {});
  // For when there are no texts to look up.
  void ShowWords(std::string_view message, std::string_view caption, Action action);
  // Adds a second way on to the warning that is showing.
  void Offer(std::string_view button_code, Action action);
  void OnClick() { CloseAndRun(action_onClick); }
  void OnClick_Other() { CloseAndRun(action_other); }
  void OnClick_Cs();

  Ref<Node> panel;
  Ref<Node> button_cs;     // May be missing. Shown where there is a page to write to.
  Ref<Node> button_other;  // May be missing, with its caption.
  Ref<engine::Text> text_info, text_button, text_other;

 protected:
  explicit WarningPanel(std::string_view sheet) : sheet(sheet) {}
  // The panel goes first, so that the action may show the next one.
  void CloseAndRun(Action& action);
  // Whom customer support should look for.
  virtual std::string SupportUid() const;

 private:
  std::string SupportAddress() const;

  std::string_view sheet;
  Action action_onClick, action_other;
};
