#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Slider;
class Text;
class Toggle;
}  // namespace engine

// A page of the menu whose controls write straight into the options. It reads them once, when it is first shown.
class OptionPage : public Component {
 public:
  static void Describe(Class<OptionPage>& c);

  void Created() override;

 protected:
  virtual void SetUpControls() = 0;

  // Setting a control fires its handler, which changes no option and plays no sound until this is true.
  bool initialized = false;
};

class outgame_ui_window_menu_graphic : public OptionPage {
 public:
  static void Describe(Class<outgame_ui_window_menu_graphic>& c);

  void OnSlider_graphic_frameRate();
  void OnSlider_effect_glow();
  void OnToggle_graphic_highResolution();
  void OnToggle_graphic_hideNpc();

  Ref<engine::Slider> slider_graphic_frameRate, slider_effect_glow;
  Ref<engine::Text> text_graphic_frameRate, text_effect_glow;
  Ref<engine::Toggle> toggle_graphic_highResolution, toggle_graphic_hideNpc;

 protected:
  void SetUpControls() override;
};

class outgame_ui_window_menu_sound : public OptionPage {
 public:
  static void Describe(Class<outgame_ui_window_menu_sound>& c);

  void OnToggle_sound_mute();
  void OnSlider_sound_ambient();
  void OnSlider_sound_bgm();
  void OnSlider_sound_sfx();
  void OnToggle_sound_cook();

  Ref<engine::Toggle> toggle_sound_mute, toggle_sound_cook;
  Ref<engine::Slider> slider_sound_ambient, slider_sound_bgm, slider_sound_sfx;
  Ref<engine::Text> text_sound_ambient, text_sound_bgm, text_sound_sfx;

 protected:
  void SetUpControls() override;
};

// Two of its options ask before they change.
class outgame_ui_window_menu_ui : public OptionPage {
 public:
  static void Describe(Class<outgame_ui_window_menu_ui>& c);

  void OnToggle_ui_skip();
  void OnToggle_fight_text();
  void OnToggle_sciencific_notation();

  Ref<engine::Toggle> toggle_ui_skip, toggle_fight_text, toggle_sciencific_notation;

 protected:
  void SetUpControls() override;
};
