/*
 * Types lines into the talk box from a routine that takes one step a frame between Begin and End.
 * PrintScript resets the counters and selects name and line, Type reveals the text, and
 * finish_print shows the rest and reports the end; FinishPrint takes a short cut there, with or
 * without a delay. Name and line are pointers into the text cache or to the shared empty string,
 * so the cache must not be cleared while they point into it. Each change of the line's text goes
 * through Show, which also decides whether the step has to scroll.
 */
#include "Scenes/story/story_manager_talkbox_Printer.h"

#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_manager_talkbox.h"
#include "Utilities/Layout/Extensions_Ui.h"

namespace KervoStory {

using enum TalkboxPrintState;

REGISTER_CLASS(story_manager_talkbox_Printer);
void story_manager_talkbox_Printer::Describe(Class<story_manager_talkbox_Printer>& c) {
  c.Base<Component>();
  c.Field("PrintPerSecond", &story_manager_talkbox_Printer::PrintPerSecond).Range(1, 1000);
  MEMBERS(ui);
}

void story_manager_talkbox_Printer::Initialize() {
  // Both pointers leave the cache before it is cleared, or they would dangle.
  name = line = &TaggedString::Empty;
  taggedStringDict.clear();
  ui->nameText->SetText("");
  Show("");
}

void story_manager_talkbox_Printer::Begin() {
  canSkip = isWorking = true;
  PrintEmptyScript();
}

void story_manager_talkbox_Printer::PrintScript(std::string_view talker_string_id, std::string_view dialogue_string_id,
                                                float speed, bool isHidden) {
  ui->nextIcon->SetActive(false);
  state = Printing;
  // Only the name is hidden; the icon below is still chosen by the talker's own id.
  name = &TextOf("character", isHidden ? "hidden" : talker_string_id);
  line = &TextOf(ui->root->storySheetName(), dialogue_string_id);
  print_speed = speed;
  print_time_count = delayAfterFinish = 0;
  last_print_index = shownLength = 0;
  OnPrintBegin.Invoke();

  // The flag still describes the line before, and Show("") overwrites it, so the scroll has to
  // come first.
  if (overflows) ui->talkTextScroll->ScrollToTop();
  ui->nameText->SetText("");
  Show("");
  ui->SetTalkerIcon(talker_string_id);
  // Comparing addresses works because TextOf returns the one shared Empty for an empty id.
  // SetTalkerIcon made room according to the old name plate, so this call must follow it.
  ui->MakeRoom(name != &TaggedString::Empty);
}

void story_manager_talkbox_Printer::PrintOnce(std::string_view talker_string_id, std::string_view dialogue_string_id) {
  PrintScript(talker_string_id, dialogue_string_id, 1, false);
  finish_print();
}

void story_manager_talkbox_Printer::FinishPrint(float delay) {
  if (delay <= 0) return finish_print();
  state = PrintDone_Wait;
  ShowWhole();
  // ShowWhole has just measured the full text, so the flag is right for it: a delay of 0.25
  // becomes 0.75 when the line overflows. OnPrintDone fires only after that time.
  delayAfterFinish = delay + (overflows ? kExtraDelayOnOverflow : 0);
}

void story_manager_talkbox_Printer::DisableSkip() {
  canSkip = false;
  ui->nextIcon->SetActive(false);
}

void story_manager_talkbox_Printer::ShowTalkerIcon() { ui->SetShowTalkerIcon(true); }
void story_manager_talkbox_Printer::HideTalkerIcon() { ui->SetShowTalkerIcon(false); }

const TaggedString& story_manager_talkbox_Printer::TextOf(std::string_view sheet, std::string_view id) {
  if (id.empty()) return TaggedString::Empty;
  // An existing entry is left as it is, so the language data is asked once per key until
  // Initialize clears the cache.
  const auto [entry, isNew] = taggedStringDict.try_emplace(Concat(sheet, "/", id));
  if (isNew) entry->second.SetText(data_language::Get_element(sheet, id));
  return entry->second;
}

// A routine, not a frame hook: it runs after the script, so a new line has its first character in its first frame.
Routine story_manager_talkbox_Printer::Print() {
  while (true) {
    // Waiting comes before the check, so an idle printer still gives up the frame instead of
    // spinning.
    co_await NextFrame();
    if (isWorking) Step();
  }
}

void story_manager_talkbox_Printer::Step() {
  switch (state) {
    case Printing: Type(); break;
    case PrintDone_Wait:
      delayAfterFinish -= Time::Delta();
      if (delayAfterFinish > 0) return;
      finish_print();
      break;
    case Done: {
      const bool saysSomething = name != &TaggedString::Empty || line != &TaggedString::Empty;
      // Set anew in each step, so the marker follows canSkip and the panel's movement even after
      // the line is done.
      ui->nextIcon->SetActive(saysSomething && canSkip && !ui->shouldHideNextImage());
      break;
    }
    case TalkboxPrintState::Paused: break;
  }
  if (overflows) Scroll();
}

void story_manager_talkbox_Printer::Type() {
  if (last_print_index >= line->RawStringLength()) return finish_print();
  // Text is laid out only when a character is added. A line of three shows 1, 2 and 3 characters,
  // and finishes once the index reaches 3.
  if (shownLength != last_print_index + 1) {
    shownLength = last_print_index + 1;
    ui->nameText->SetText(name->ToString());
    Show(line->Substring(0, shownLength));
  }
  print_time_count += Time::Delta();
  // At 45 a second and speed 1 a character stands for at least 0.022 s. With frames of 0.0167 s
  // that takes two of them, as the count restarts from zero without keeping the surplus.
  if (print_time_count < 1.f / static_cast<float>(PrintPerSecond) / print_speed) return;
  print_time_count = 0;
  ++last_print_index;
}

void story_manager_talkbox_Printer::Show(std::string_view text) {
  ui->talkText->SetText(text);
  overflows = Extensions_Text::PredictTextHeight(*ui->talkText, text) >= ui->talkTextScroll->Viewport().Size().y;
}

void story_manager_talkbox_Printer::ShowWhole() {
  ui->nameText->SetText(name->ToString());
  Show(line->ToString());
}

void story_manager_talkbox_Printer::finish_print() {
  // Done is set before the event, so a listener that starts the next line does not have its
  // Printing state overwritten.
  state = Done;
  ShowWhole();
  OnPrintDone.Invoke();
}

// One unit a frame.
void story_manager_talkbox_Printer::Scroll() {
  engine::ScrollView& view = *ui->talkTextScroll;
  const float hiddenHeight = ui->talkText->GetRectTransform().Size().y - view.Viewport().Size().y;
  const float position = view.NormalizedPosition().y;
  // The position falls from 1 to 0 at the end of the text. With 200 units hidden a step is 0.005,
  // so the end is reached after 200 frames; the check on the height also prevents a division by
  // zero.
  if (hiddenHeight > 0 && position > 0) view.SetNormalizedPosition(1, std::max(0.f, position - 1 / hiddenHeight));
}

}  // namespace KervoStory
