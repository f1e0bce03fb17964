/*
 * Fills a question dialog from the data it is opened with, has a hero ask it, and turns the answer
 * into a sound, a closed dialog and an optional action. Initialize copies the data into initData,
 * and the handlers read that copy later. Both answers end in Answer, and Escape takes the same
 * path as the cancel button.
 */
#include "Scenes/outgame/selector/outgame_ui_selector_warning.h"

#include "Data/Characters/Character.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/widgets/Outfit.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button_holdable.h"

DESCRIBE(outgame_ui_selector_warning, Component, button_cancel, text_info, text_ok, text_cancel, asker, mood,
         OPTIONAL(held), OPTIONAL(gauge), On_Ok, On_Cancel, On_Tap);

void outgame_ui_selector_warning::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given) return GetNode().SetActive(false);

  initData = *given;
  const std::string& message = data_language::Get_element("selector_warning", initData.text_code);
  // A message without parameters is shown as it stands and skips the formatter.
  text_info->SetText(initData.param.empty() ? message : FormatList(message, initData.param));
  button_cancel->SetActive(initData.canCancel);
  text_ok->SetText(data_language::Get_element("button", initData.ok_code));
  text_cancel->SetText(data_language::Get_element("button", initData.cancel_code));
  CallAsker();
}

// Crumb takes people fishing; all else is Pottle's business.
void outgame_ui_selector_warning::CallAsker() {
  // The test is on the prefix, so a longer code that starts with "goFishing" gets hero_003 too.
  const char* who = initData.text_code.starts_with("goFishing") ? "hero_003" : "hero_000";
  asker->SetRig(Outfit::Figure(*data::character().Get_element<data_character_element_hero>(who)));
  asker->Play(mood, true);
  asker->Advance(0);
}

void outgame_ui_selector_warning::On_Ok() {
  if (initData.action_ok) Answer("outgame/sfx_pop_pos", initData.action_ok);
}

void outgame_ui_selector_warning::On_Cancel() {
  // Escape arrives here without the button, so hiding button_cancel is not enough and canCancel is
  // tested again. An empty action_cancel still closes the dialog, because Answer checks the action
  // itself.
  if (initData.canCancel) Answer("outgame/sfx_pop_neg", initData.action_cancel);
}

void outgame_ui_selector_warning::On_Tap() { held->Refuse(data_language::Get_element("toast", "holdToBeSure")); }

void outgame_ui_selector_warning::Frame() {
  // A tap-only template has no held and skips this; one that has held needs gauge as well.
  if (held) gauge->SetFillAmount(held->longClickPercentage());
}

// The action is a copy: it may open this dialog again, with other data.
void outgame_ui_selector_warning::Answer(std::string_view sound, std::function<void()> action) {
  AppServices::Play_SFX(sound);
  GetNode().SetActive(false);
  if (action) action();
}
