/*
 * One scale value drives the whole toast, and one routine at a time moves it. Print stops the
 * running routine and starts Show, which grows the pivot, waits and then hands over to Close; a
 * tap goes straight to Close, which shrinks from whatever size was reached.
 */
#include "Scenes/outgame/hud/outgame_ui_toast.h"

#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"

namespace {

constexpr float kStaySeconds = 2;
constexpr float kCloseEnough = 0.01f;

// The result is a share from 0 to 1: at 60 frames a second it is 0.25, and a frame of 1/15 second
// or longer covers the whole rest at once.
float ShareOfTheRest() { return engine::Clamp01(Time::Delta() * 15); }

}  // namespace

DESCRIBE(outgame_ui_toast, Component, pivot, text_message, originScale, OnClick);

void outgame_ui_toast::Created() {
  SetScale(0);
  pivot->SetActive(false);
}

void outgame_ui_toast::Print(std::string_view message) {
  if (message.empty()) return;
  cor.Stop();
  text_message->SetText(message);
  cor = StartRoutine(Show());
}

void outgame_ui_toast::Print_LanguageCode(std::string_view code) { Print(data_language::Get_element("toast", code)); }

void outgame_ui_toast::Print_LanguageCode(std::string_view code, std::initializer_list<FormatArgument> args) {
  Print(FormatList(data_language::Get_element("toast", code), args));
}

void outgame_ui_toast::OnClick() {
  cor.Stop();
  cor = StartRoutine(Close());
}

void outgame_ui_toast::Hush() {
  // Comparing with exactly 1 works because Show snaps to it; a line still growing or already
  // shrinking is left alone.
  if (currentScale == 1) OnClick();
}

Routine outgame_ui_toast::Show() {
  SetScale(0);
  pivot->SetActive(true);
  while (currentScale < 1) {
    co_await NextFrame();
    const float scale = currentScale + (1 - currentScale) * ShareOfTheRest();
    SetScale(1 - scale <= kCloseEnough ? 1 : scale);
  }
  co_await Seconds(kStaySeconds);
  co_await Close();
}

Routine outgame_ui_toast::Close() {
  do {
    co_await NextFrame();
    const float scale = currentScale - currentScale * ShareOfTheRest();
    SetScale(scale <= kCloseEnough ? 0 : scale);
  } while (currentScale > 0);
  text_message->SetText("");
  pivot->SetActive(false);
}

void outgame_ui_toast::SetScale(float scale) {
  currentScale = scale;
  pivot->SetLocalScale(originScale * scale);
}
