#include "Scenes/outgame/window/menu/outgame_ui_window_menu_options.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Utilities/AppServices.h"

namespace {

constexpr float kPercent = 100;

Main_Options& Options() { return *Main::ins()->options; }

void Pop(bool positive) { AppServices::Play_SFX(positive ? "outgame/sfx_pop_pos" : "outgame/sfx_pop_neg"); }

// Tells the handler also when the slider stood there already, so that its number is written.
void SetUp(engine::Slider& slider, float min, float max, bool wholeNumbers, float value) {
  slider.wholeNumbers = wholeNumbers;
  slider.SetBounds(min, max);
  slider.SetValueSilently(value);
  slider.onValueChanged.Invoke(slider.GetValue());
}

int ShowWhole(const engine::Slider& slider, engine::Text& label) {
  const auto value = static_cast<int>(slider.GetValue());
  label.SetText(Concat(value));
  return value;
}

float ShowShare(const engine::Slider& slider, engine::Text& label) {
  label.SetText(Format("{0:0%}", slider.GetValue()));
  return slider.GetValue();
}

}  // namespace

void OptionPage::Describe(Class<OptionPage>& c) { c.Base<Component>(); }

void OptionPage::Created() {
  SetUpControls();
  initialized = true;
}

DESCRIBE(outgame_ui_window_menu_graphic, OptionPage, slider_graphic_frameRate, text_graphic_frameRate,
         slider_effect_glow, text_effect_glow, toggle_graphic_highResolution, toggle_graphic_hideNpc,
         OnSlider_graphic_frameRate, OnSlider_effect_glow, OnToggle_graphic_highResolution, OnToggle_graphic_hideNpc);

void outgame_ui_window_menu_graphic::SetUpControls() {
  SetUp(*slider_graphic_frameRate, Main_Options::fRAMERATE_MIN, Main_Options::fRAMERATE_MAX, true,
        static_cast<float>(Options().graphic_frameRate()));
  toggle_graphic_highResolution->SetOn(Options().graphic_highResolution());
  toggle_graphic_hideNpc->SetOn(Options().graphic_hideNpc());
  SetUp(*slider_effect_glow, 0, kPercent, true, Options().effect_glow() * kPercent);
}

void outgame_ui_window_menu_graphic::OnSlider_graphic_frameRate() {
  const int frameRate = ShowWhole(*slider_graphic_frameRate, *text_graphic_frameRate);
  if (initialized) Options().Set_graphic_frameRate(frameRate);
}

void outgame_ui_window_menu_graphic::OnSlider_effect_glow() {
  const int percent = ShowWhole(*slider_effect_glow, *text_effect_glow);
  if (initialized) Options().Set_effect_glow(static_cast<float>(percent) / kPercent);
}

void outgame_ui_window_menu_graphic::OnToggle_graphic_highResolution() {
  if (!initialized) return;
  Options().Set_graphic_highResolution(toggle_graphic_highResolution->IsOn());
  Pop(!Options().graphic_highResolution());
}

void outgame_ui_window_menu_graphic::OnToggle_graphic_hideNpc() {
  if (!initialized) return;
  Options().Set_graphic_hideNpc(toggle_graphic_hideNpc->IsOn());
  Pop(!Options().graphic_hideNpc());
}

DESCRIBE(outgame_ui_window_menu_sound, OptionPage, toggle_sound_mute, slider_sound_ambient, text_sound_ambient,
         slider_sound_bgm, text_sound_bgm, slider_sound_sfx, text_sound_sfx, toggle_sound_cook, OnToggle_sound_mute,
         OnSlider_sound_ambient, OnSlider_sound_bgm, OnSlider_sound_sfx, OnToggle_sound_cook);

void outgame_ui_window_menu_sound::SetUpControls() {
  toggle_sound_mute->SetOn(Options().sound_mute());
  SetUp(*slider_sound_ambient, 0, 1, false, Options().sound_ambient());
  SetUp(*slider_sound_bgm, 0, 1, false, Options().sound_bgm());
  SetUp(*slider_sound_sfx, 0, 1, false, Options().sound_sfx());
  toggle_sound_cook->SetOn(Options().sound_cook());
}

void outgame_ui_window_menu_sound::OnToggle_sound_mute() {
  if (!initialized) return;
  Options().Set_sound_mute(toggle_sound_mute->IsOn());
  if (!Options().sound_mute()) Pop(true);
}

void outgame_ui_window_menu_sound::OnSlider_sound_ambient() {
  const float volume = ShowShare(*slider_sound_ambient, *text_sound_ambient);
  if (initialized) Options().Set_sound_ambient(volume);
}

void outgame_ui_window_menu_sound::OnSlider_sound_bgm() {
  const float volume = ShowShare(*slider_sound_bgm, *text_sound_bgm);
  if (initialized) Options().Set_sound_bgm(volume);
}

void outgame_ui_window_menu_sound::OnSlider_sound_sfx() {
  const float volume = ShowShare(*slider_sound_sfx, *text_sound_sfx);
  if (initialized) Options().Set_sound_sfx(volume);
}

void outgame_ui_window_menu_sound::OnToggle_sound_cook() {
  if (!initialized) return;
  Pop(!Options().sound_cook());
  Options().Set_sound_cook(toggle_sound_cook->IsOn());
}

DESCRIBE(outgame_ui_window_menu_ui, OptionPage, toggle_ui_skip, toggle_fight_text, toggle_sciencific_notation,
         OnToggle_ui_skip, OnToggle_fight_text, OnToggle_sciencific_notation);

void outgame_ui_window_menu_ui::SetUpControls() {
  toggle_ui_skip->SetOn(Options().ui_skip());
  toggle_fight_text->SetOn(Options().fight_text());
  toggle_sciencific_notation->SetOn(Options().sciencific_notation());
}

// Cancelling turns a toggle back, which fires its handler again: that then finds nothing to ask.
void outgame_ui_window_menu_ui::OnToggle_ui_skip() {
  if (!initialized || toggle_ui_skip->IsOn() == Options().ui_skip()) return;
  if (!toggle_ui_skip->IsOn()) {
    Pop(false);
    return Options().Set_ui_skip(false);
  }
  outgame::Ui().selector->Show_Warning({
      .text_code = "option_ui_skip",
      .action_ok = [toggle = toggle_ui_skip] { Options().Set_ui_skip(toggle->IsOn()); },
      .action_cancel = [toggle = toggle_ui_skip] { toggle->SetOn(false); },
  });
}

void outgame_ui_window_menu_ui::OnToggle_fight_text() {
  if (!initialized) return;
  Pop(!Options().fight_text());
  Options().Set_fight_text(toggle_fight_text->IsOn());
}

void outgame_ui_window_menu_ui::OnToggle_sciencific_notation() {
  if (!initialized || toggle_sciencific_notation->IsOn() == Options().sciencific_notation()) return;
  const auto writeNumbersAnew = [toggle = toggle_sciencific_notation] {
    Options().Set_sciencific_notation(toggle->IsOn());
    Main::ins()->ChangeScene("outgame");
  };
  outgame::Ui().selector->Show_Warning({
      .text_code = "sciencific_notation_restart",
      .action_ok = writeNumbersAnew,
      .action_cancel = [toggle = toggle_sciencific_notation] { toggle->SetOn(Options().sciencific_notation()); },
  });
}
