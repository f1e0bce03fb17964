/*
 * Puts a short timed wait in front of an action: a gauge fills, a closing animation plays out, and
 * then the finishing action is called. Initialize starts Work as a routine, and progress keeps
 * hold of it so that a skip, a cancel or a new opening can stop it. Finish and On_Cancel empty
 * initData before they call anything, so one opening runs at most one of its two actions, and that
 * once.
 */
#include "Scenes/outgame/selector/outgame_ui_selector_working.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/HasRunOut.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "Utilities/Widgets/ui_button.h"

namespace {
constexpr float kWorkSeconds = 2;
// Whoever has waited so often is offered the option never to wait again.
constexpr int kWaitsBeforeTheOffer = 10;
constexpr std::string_view KEY_WAITS = "work_waits";
}  // namespace

DESCRIBE(outgame_ui_selector_working_element, Component, sources, On_Start, On_Finished, PlayAudioSource);

void outgame_ui_selector_working_element::On_Finished() {
  // Work waits for this flag after it has set the "Done" trigger.
  isAnimationDone = true;
  LogInfo("Done!!");
}

void outgame_ui_selector_working_element::PlayAudioSource(int source_index) {
  // The index comes from a clip, and one outside the list plays nothing.
  if (source_index >= 0 && source_index < std::ssize(sources)) sources[source_index]->Play();
}

// Looked up on first use and then kept; the node has to carry an Animator, since the result is
// dereferenced.
engine::Animator& outgame_ui_selector_working_element::animator() {
  if (!_animator) _animator = GetNode().Get<engine::Animator>();
  return *_animator;
}

DESCRIBE(outgame_ui_selector_working, Component, prefabSwapper, img_fill, text_fill, button_skip, button_close,
         obj_never, On_Skip, On_NeverWait, On_Cancel);

std::string_view outgame_ui_selector_working::Get_String_doing(Type type) {
  return data_language::Get_element("workingEnum", engine::EnumName(type));
}

std::string_view outgame_ui_selector_working::Get_String_done(Type) {
  return data_language::Get_element("global", "workDone");
}

void outgame_ui_selector_working::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given) return GetNode().SetActive(false);

  initData = *given;
  ++openings;
  const int waits = engine::Preferences::GetInt(KEY_WAITS);
  // The stored count stops at ten. The tenth opening reads 9 and stores 10; the eleventh reads 10
  // and is the first to show obj_never.
  if (waits < kWaitsBeforeTheOffer) engine::Preferences::SetInt(KEY_WAITS, waits + 1);
  obj_never->SetActive(waits >= kWaitsBeforeTheOffer);
  // The swap has to come before the routine starts, because Work takes its play from the enabled
  // object.
  prefabSwapper->SwapTo(engine::EnumName(initData.type));
  // An old routine left running would reach Finish and run the new opening's action too early.
  progress.Stop();
  progress = StartRoutine(Work());
}

Routine outgame_ui_selector_working::Work() {
  SetDone(false);
  const Ref play = prefabSwapper->enabledObject()->Get<outgame_ui_selector_working_element>();
  // The same play may have run before. A flag still set from then would end the wait for "Done" at
  // once.
  play->isAnimationDone = false;
  play->animator().ResetTrigger("Done");
  play->animator().SetTrigger("Doing");

  for (float time = 0; time < kWorkSeconds;) {
    // Time is added before the gauge is drawn, so the last pass shows it full: from 1.99 a frame
    // of 0.02 gives 2.01 / 2 = 1.005.
    time += Time::Delta();
    img_fill->SetFillAmount(time / kWorkSeconds);
    co_await NextFrame();
  }

  play->animator().SetTrigger("Done");
  SetDone(true);
  // Either the clip's call or HasRunOut ends the wait, so the finish doesn't hang on the clip's
  // call alone.
  co_await Until([play] { return play->isAnimationDone || HasRunOut(play->animator(), "Done"); });
  Finish();
}

void outgame_ui_selector_working::SetDone(bool done) {
  isDone = done;
  button_close->interactable = button_skip->interactable = !done;
  text_fill->SetText(done ? Get_String_done(initData.type) : Get_String_doing(initData.type));
}

void outgame_ui_selector_working::On_Skip() {
  progress.Stop();
  Finish();
}

void outgame_ui_selector_working::On_NeverWait() {
  // The option is stored first; this wait then ends as a skip, so its finishing action still runs.
  Main::ins()->options->Set_ui_skip(true);
  On_Skip();
}

void outgame_ui_selector_working::Finish() {
  // If the action opens this dialog again, Initialize raises openings, say from 3 to 4, and the
  // mismatch keeps the new work visible. For the same reason initData is emptied before the call:
  // afterwards it would wipe the new data.
  const int opening = openings;
  if (const auto action = std::exchange(initData, {}).action_onFinished) action();
  if (opening == openings) GetNode().SetActive(false);  // The action may have begun the next piece of work.
}

void outgame_ui_selector_working::On_Cancel() {
  // Escape doesn't pass through button_close, so the flag has to block it here once the work is
  // done.
  if (isDone) return;
  progress.Stop();
  GetNode().SetActive(false);
  if (const auto action = std::exchange(initData, {}).action_onCancel) action();
}
