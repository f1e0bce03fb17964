#pragma once

#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Utilities/Text/TaggedString.h"
#include "Utilities/Vocabulary.h"

namespace KervoStory {

class story_manager_talkbox;

enum class TalkboxPrintState { Printing, PrintDone_Wait, Paused, Done };

// Types a line into the talk box, at most a character a frame. Talkers are codes of the sheet "character", lines
// codes of the story's sheet.
class story_manager_talkbox_Printer : public Component {
 public:
  static void Describe(Class<story_manager_talkbox_Printer>& c);

  void Initialize();
  void Begin();
  void End() { canSkip = isWorking = false; }

  // Nothing of the line before is carried over. A hidden talker is named "???".
  void PrintScript(std::string_view talker_string_id, std::string_view dialogue_string_id, float speed, bool isHidden);
  void PrintEmptyScript() { PrintScript("", "", 1, false); }
  void PrintOnce(std::string_view talker_string_id, std::string_view dialogue_string_id);
  // Shows the line whole. The delay keeps a double tap from passing over it unread.
  void FinishPrint(float delay);

  void EnableSkip() { canSkip = true; }
  void DisableSkip();
  void ShowTalkerIcon();
  void HideTalkerIcon();

  TalkboxPrintState printState() const { return state; }

  void Started() override { StartRoutine(Print()); }
  void Disabled() override { StopAllRoutines(); }

  int PrintPerSecond = 45;
  Ref<story_manager_talkbox> ui;
  bool canSkip = false;
  Event<> OnPrintBegin, OnPrintDone;

 private:
  static constexpr float kExtraDelayOnOverflow = 0.5f;

  const TaggedString& TextOf(std::string_view sheet, std::string_view id);
  Routine Print();
  void Step();
  void Type();
  void Show(std::string_view text);
  void ShowWhole();
  void finish_print();
  void Scroll();

  TalkboxPrintState state = TalkboxPrintState::Done;
  bool isWorking = false;
  engine::NameMap<TaggedString> taggedStringDict;  // by "sheet/id"
  const TaggedString* name = &TaggedString::Empty;
  const TaggedString* line = &TaggedString::Empty;
  float print_time_count = 0, print_speed = 1, delayAfterFinish = 0;
  int last_print_index = 0;
  int shownLength = 0;
  bool overflows = false;  // what is shown is higher than its view
};

}  // namespace KervoStory
