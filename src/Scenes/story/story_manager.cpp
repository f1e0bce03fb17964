#include "Scenes/story/story_manager.h"

#include <limits>
#include <stdexcept>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/Progress/Story.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/story/Overloads.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_closeup.h"
#include "Scenes/story/story_element.h"
#include "Scenes/story/story_manager_talkbox.h"
#include "Scenes/story/story_manager_talkbox_Printer.h"
#include "Scenes/story/story_ui.h"
#include "Utilities/Widgets/ui_button_holdable.h"

using KervoStory::TalkboxPrintState;

namespace {

Main_sound& Sound() { return *Main::ins()->Sound; }

// Only what happens after the wait has begun ends it.
Routine WaitForSignal(bool* signal) {
  *signal = false;
  co_await Until([signal] { return *signal; });
  *signal = false;
}

// Over all that actors, portraits and full hands play.
enum SpeechTrack { kGesture = 5, kMouth };

// What an actor looks like now, in the words of a portrait's faces.
std::string_view MoodOf(engine::Skeleton& actor) {
  constexpr std::pair<std::string_view, std::string_view> kMoods[] = {
      {"Cry", "hurt"}, {"Face_hurt", "hurt"}, {"Angry", "fight"}, {"Face_fight", "fight"}, {"Face_blink", "blink"}};
  for (const auto& [animation, mood] : kMoods) {
    for (int track = 0; track < kGesture; ++track) {
      const engine::TrackEntry* entry = actor.tracks.Current(track);
      if (entry && entry->animation->name == animation) return mood;
    }
  }
  return "idle";
}

}  // namespace

void story_manager::Describe(Class<story_manager>& c) {
  using M = story_manager;
  c.Base<KervoScriptRunnerBehaviour>();
  MEMBERS(talkbox, tapArea, fastForward, show_talkbox, hide_talkbox);
  c.Method("fadeout", Taking<>(&M::fadeout));
  c.Method("fadeout", Taking<float>(&M::fadeout));
  c.Method("fadein", Taking<>(&M::fadein));
  c.Method("fadein", Taking<float>(&M::fadein));
  c.Method("whiteout", Taking<>(&M::whiteout));
  c.Method("whiteout", Taking<float>(&M::whiteout));
  c.Method("whitein", Taking<>(&M::whitein));
  c.Method("whitein", Taking<float>(&M::whitein));
  MEMBERS(show_talker_icon, set_talker_icon, hide_talker_icon);
  c.Method("print", Taking<Id, Id>(&M::print));
  c.Method("print", Taking<Id, Id, float>(&M::print));
  MEMBERS(print_empty, print_once, print_and_wait_user_input, print_and_wait_user_input_set_icon, enable_skip,
          disable_skip, director_play_clip);
  c.Method("play_bgm", Taking<Id>(&M::play_bgm));
  c.Method("play_bgm", Taking<Id, float>(&M::play_bgm));
  c.Method("stop_bgm", Taking<>(&M::stop_bgm));
  c.Method("stop_bgm", Taking<float>(&M::stop_bgm));
  MEMBERS(play_ambient, stop_ambient, play_sfx, wait, wait_print_finish, wait_user_input, wait_trigger);
}

void story_manager::Created() {
  KervoScriptRunnerBehaviour::Created();
  tapArea->OnClick.Add(this, &story_manager::OnClickScreen);
  fastForward->OnClick.Add(this, &story_manager::OnHoldingFastForward);
  fastForward->OnHold.Add(this, &story_manager::OnHoldingFastForward);
}

void story_manager::Initialize(story& scene, const data_story_element& row) {
  storyData = &row;
  root = &scene;
  const Template* own = row.story_element_prefab();
  if (!own) throw std::runtime_error("it has no template");
  myElement = own->Instantiate(GetNode()).Get<story_element>();
  myElement->Initialize(scene);
  talkbox->Initialize(scene);
  printer().OnPrintDone.Add(this, &story_manager::FallSilent);
}

void story_manager::BeginStory() {
  const std::optional<std::string> script = storyData->textAsset();
  if (!script) throw std::runtime_error("it has no script");
  printer().Begin();
  cutscene_status = StoryStatus::Running;
  StartScript(*script, [this](const std::string&) { OnScriptFinished(); });
}

void story_manager::OnScriptFinished() {
  talkbox->nameText->SetText("");
  talkbox->talkText->SetText("");
  printer().End();
  cutscene_status = StoryStatus::Finish;
  OnSkipClicked();
}

KervoStory::story_manager_talkbox_Printer& story_manager::printer() const { return *talkbox->printer; }

bool story_manager::AcceptsTaps() const { return cutscene_status == StoryStatus::Running && printer().canSkip; }

void story_manager::OnClickScreen() {
  if (!AcceptsTaps()) return;
  if (printer().printState() == TalkboxPrintState::Done) userTappedDialogueArea = true;
  if (printer().printState() == TalkboxPrintState::Printing) printer().FinishPrint(kDelayAfterTap);
}

void story_manager::OnHoldingFastForward() {
  if (AcceptsTaps() && printer().printState() == TalkboxPrintState::Done) userTappedDialogueArea = true;
}

Routine story_manager::show_talkbox() { return talkbox->ShowTalkbox(); }

Routine story_manager::hide_talkbox() {
  co_await talkbox->HideTalkbox();
  print_empty();
}

Routine story_manager::fadeout(float fade_time) { return root->ui->fader->IE_FadeOut(fade_time); }
Routine story_manager::fadein(float fade_time) { return root->ui->fader->IE_FadeIn(fade_time); }
Routine story_manager::whiteout(float fade_time) { return root->ui->fader->IE_WhiteOut(fade_time); }
Routine story_manager::whitein(float fade_time) { return root->ui->fader->IE_WhiteIn(fade_time); }

void story_manager::show_talker_icon() { printer().ShowTalkerIcon(); }
void story_manager::set_talker_icon(Id talker_id) { talkbox->SetTalkerIcon(talker_id); }
void story_manager::hide_talker_icon() { printer().HideTalkerIcon(); }

void story_manager::Frame() {
  if (nextSpeaker.empty()) return;
  if (engine::Skeleton* figure = story_closeup::FindOnStage(GetNode(), nextSpeaker)) Speak(*figure);
  nextSpeaker.clear();
}

void story_manager::Speak(engine::Skeleton& figure) {
  speaker = &figure;
  const engine::Rig& rig = *figure.GetRig();
  const auto play = [&](const std::string& animation, int track) {
    if (rig.FindAnimation(animation)) figure.Play(animation, true, track);
  };
  play(Concat("Talk_", MoodOf(figure)), kMouth);
  const engine::TrackEntry* pose = figure.tracks.Current(0);
  if (pose && pose->animation == rig.FindAnimation("Idle")) play("Say_idle", kGesture);
}

void story_manager::FallSilent() {
  nextSpeaker.clear();
  if (!speaker) return;
  speaker->tracks.Clear(kGesture);
  speaker->tracks.Clear(kMouth);
  speaker = nullptr;
}

void story_manager::print(Id talker_string_id, Id dialogue_string_id) {
  print(talker_string_id, dialogue_string_id, 1);
}

void story_manager::print(Id talker_string_id, Id dialogue_string_id, float print_speed) {
  printer().PrintScript(talker_string_id, dialogue_string_id, print_speed, false);
  FallSilent();
  nextSpeaker = talker_string_id;
}

void story_manager::print_empty() { printer().PrintEmptyScript(); }

void story_manager::print_once(Id talker_string_id, Id dialogue_string_id) {
  printer().PrintOnce(talker_string_id, dialogue_string_id);
}

Routine story_manager::print_and_wait_user_input(Id talker_string_id, Id dialogue_string_id) {
  print(talker_string_id, dialogue_string_id);
  co_await wait_user_input();
}

Routine story_manager::print_and_wait_user_input_set_icon(Id talker_string_id, Id dialogue_string_id,
                                                          bool showTalkerIcon) {
  talkbox->SetShowTalkerIcon(showTalkerIcon);
  co_await print_and_wait_user_input(talker_string_id, dialogue_string_id);
}

void story_manager::enable_skip() { printer().EnableSkip(); }
void story_manager::disable_skip() { printer().DisableSkip(); }

void story_manager::director_play_clip(Id trigger_name) {
  engine::Animator* director = myElement->animator;
  if (!director) return LogError(storyData->name, " has no director to play ", trigger_name);
  for (const auto& parameter : director->Parameters()) director->SetBool(parameter.name, false);
  director->SetTrigger(trigger_name);
}

void story_manager::play_bgm(Id bgm_data_name, float volume) { Sound().Play_BGM(bgm_data_name, volume); }
void story_manager::stop_bgm() { Sound().FadeOut_BGM(1); }

Routine story_manager::stop_bgm(float time) {
  Sound().FadeOut_BGM(time > 0 ? 1 / time : std::numeric_limits<float>::max());
  if (time > 0) co_await Seconds(time);
}

void story_manager::play_ambient(Id ambient_name) {
  Sound().Stop_Ambient();  // a fade that still runs would take the new one along
  Sound().Play_Ambient(ambient_name);
}
void story_manager::stop_ambient() { Sound().FadeOut_Ambient(); }
void story_manager::play_sfx(Id sfx_name) { Sound().Play_SFX(sfx_name); }

Routine story_manager::wait(float wait_time) { co_await Seconds(wait_time); }

Routine story_manager::wait_print_finish() {
  co_await Until([this] { return printer().printState() == TalkboxPrintState::Done; });
}

Routine story_manager::wait_user_input() { return WaitForSignal(&userTappedDialogueArea); }
Routine story_manager::wait_trigger() { return WaitForSignal(&animatorCalledTrigger); }
