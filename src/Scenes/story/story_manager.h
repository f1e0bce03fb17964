#pragma once

#include <string>

#include "Utilities/Script/KervoScriptRunnerBehaviour.h"
#include "Utilities/Vocabulary.h"

class data_story_element;
class story;
class story_element;
class ui_button;
class ui_button_holdable;
namespace engine {
class Skeleton;
}
namespace KervoStory {
class story_manager_talkbox;
class story_manager_talkbox_Printer;
}  // namespace KervoStory

enum class StoryStatus { BeforeStart, Running, Finish };

// Runs a story's script, and has the commands that cutscenes and dialogues share: lines, fades, sound and waits.
// Whatever Describe names a script may call, so the screen's controls are wired in code.
class story_manager : public KervoScriptRunnerBehaviour {
 public:
  static void Describe(Class<story_manager>& c);

  // Throws when the story lacks its template or script, or the script cannot be read.
  virtual void Initialize(story& scene, const data_story_element& row);
  virtual void OnSkipClicked() = 0;

  // A tap shows a line whole, and the next one goes on.
  void OnClickScreen();
  // Goes on after each line, without hurrying it.
  void OnHoldingFastForward();
  void FinishTriggerWait() { animatorCalledTrigger = true; }

  void Created() override;
  void Frame() override;

  Ref<KervoStory::story_manager_talkbox> talkbox;
  Ref<ui_button> tapArea;
  Ref<ui_button_holdable> fastForward;
  StoryStatus cutscene_status = StoryStatus::BeforeStart;
  Ref<story> root;
  Ref<story_element> myElement;
  const data_story_element* storyData = nullptr;

 protected:
  using Id = std::string;

  KervoStory::story_manager_talkbox_Printer& printer() const;
  void BeginStory();

  // Whoever stands on the stage moves the mouth, and the head, while the line is written.
  virtual void Speak(engine::Skeleton& figure);

  virtual void print(Id talker_string_id, Id dialogue_string_id);
  virtual void print(Id talker_string_id, Id dialogue_string_id, float print_speed);
  virtual void print_empty();
  virtual void print_once(Id talker_string_id, Id dialogue_string_id);
  Routine wait_user_input();

 private:
  static constexpr float kDelayAfterTap = 0.25f;

  bool AcceptsTaps() const;
  void OnScriptFinished();
  void FallSilent();

  Routine show_talkbox();
  Routine hide_talkbox();
  Routine fadeout() { return fadeout(1); }
  Routine fadein() { return fadein(1); }
  Routine whiteout() { return whiteout(1); }
  Routine whitein() { return whitein(1); }
  Routine fadeout(float fade_time);
  Routine fadein(float fade_time);
  Routine whiteout(float fade_time);
  Routine whitein(float fade_time);
  void show_talker_icon();
  void set_talker_icon(Id talker_id);
  void hide_talker_icon();
  Routine print_and_wait_user_input(Id talker_string_id, Id dialogue_string_id);
  Routine print_and_wait_user_input_set_icon(Id talker_string_id, Id dialogue_string_id, bool showTalkerIcon);
  void enable_skip();
  void disable_skip();
  void director_play_clip(Id trigger_name);
  void play_bgm(Id bgm_data_name) { play_bgm(bgm_data_name, 1); }
  void play_bgm(Id bgm_data_name, float volume);
  void stop_bgm();
  Routine stop_bgm(float time);
  void play_ambient(Id ambient_name);
  void stop_ambient();
  void play_sfx(Id sfx_name);
  Routine wait(float wait_time);
  Routine wait_print_finish();
  Routine wait_trigger();

  std::string nextSpeaker;  // who may only now step onto the stage, with the line
  Ref<engine::Skeleton> speaker;
  bool userTappedDialogueArea = false;
  bool animatorCalledTrigger = false;
};
