/*
 * Keeps the choices in one OptionData record, which is the part that gets stored, behind getters
 * and setters. Some setters also pass the change on: volumes and mute to the mixer, the frame rate
 * to the application, hidden NPCs and language to refreshers. Others, such as the alarms, only
 * change the record for whoever reads it next. LoadOptions has to come first, since SaveOptions
 * does nothing until then.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Utilities/Notification/Refresher.h"

namespace engine {
template <class T>
class Class;
}

// The player's choices on this device, as `Main::ins()->options`. A setter acts at once but does not save; the root
// saves them whenever the player leaves. Before LoadOptions all read as those of a new player, without a language.
class Main_Options : public engine::Object {
 public:
  // The whole record lies under this one key, so another key would leave the stored options
  // unread.
  static constexpr std::string_view PLAYERPREF_KEY = "options";
  static constexpr int fRAMERATE_MIN = 15;
  static constexpr int fRAMERATE_MAX = 60;

  // The initial values here are the defaults that LoadOptions falls back on.
  struct OptionData {
    static void Describe(engine::Class<OptionData>& c);

    int graphic_frameRate = fRAMERATE_MAX;
    bool graphic_highResolution = false;
    bool graphic_hideNpc = false;
    bool sound_mute = false;
    // Shares from 0 to 1, clamped on loading and in SetVolume. Get_DbFromVolume relies on it: 2
    // would amplify by about 6 decibels, and a negative share has no logarithm.
    float sound_ambient = 1, sound_bgm = 1, sound_sfx = 1;
    float effect_glow = 1;
    bool alarm_cook = true, alarm_stamina = true;
    bool ui_skip = false;
    bool sound_cook = true;
    bool fight_text = true;
    bool sciencific_notation = false;
    std::optional<std::string> language;
  };

  Main_Options();

  void LoadOptions();
  void SaveOptions() const;
  bool IsLoaded() const { return loaded; }

  void UpdateAudioOption() const;
  static float Get_DbFromVolume(float volume);
  // Silence that is not the player's choice, and is never saved.
  void Set_forceMute(bool forceMute);

  int graphic_frameRate() const { return myOptionData.graphic_frameRate; }
  bool graphic_highResolution() const { return myOptionData.graphic_highResolution; }
  bool graphic_hideNpc() const { return myOptionData.graphic_hideNpc; }
  bool sound_mute() const { return myOptionData.sound_mute; }
  float sound_ambient() const { return myOptionData.sound_ambient; }
  float sound_bgm() const { return myOptionData.sound_bgm; }
  float sound_sfx() const { return myOptionData.sound_sfx; }
  float effect_glow() const { return myOptionData.effect_glow; }
  bool alarm_cook() const { return myOptionData.alarm_cook; }
  bool alarm_stamina() const { return myOptionData.alarm_stamina; }
  bool ui_skip() const { return myOptionData.ui_skip; }
  bool sound_cook() const { return myOptionData.sound_cook; }
  bool fight_text() const { return myOptionData.fight_text; }
  bool sciencific_notation() const { return myOptionData.sciencific_notation; }
  // The view points into the stored string, so copy it if it must outlast the next Set_language or
  // LoadOptions.
  std::string_view language() const { return myOptionData.language ? *myOptionData.language : std::string_view(); }

  void Set_graphic_frameRate(int framesPerSecond);
  void Set_graphic_highResolution(bool on);
  void Set_graphic_hideNpc(bool hide);
  void Set_sound_mute(bool mute);
  void Set_sound_ambient(float volume) { SetVolume(myOptionData.sound_ambient, volume); }
  void Set_sound_bgm(float volume) { SetVolume(myOptionData.sound_bgm, volume); }
  void Set_sound_sfx(float volume) { SetVolume(myOptionData.sound_sfx, volume); }
  void Set_effect_glow(float strength);
  void Set_alarm_cook(bool on) { myOptionData.alarm_cook = on; }
  void Set_alarm_stamina(bool on) { myOptionData.alarm_stamina = on; }
  void Set_ui_skip(bool on) { myOptionData.ui_skip = on; }
  void Set_sound_cook(bool on) { myOptionData.sound_cook = on; }
  void Set_fight_text(bool on) { myOptionData.fight_text = on; }
  void Set_sciencific_notation(bool on) { myOptionData.sciencific_notation = on; }
  // Ignored before LoadOptions.
  void Set_language(std::string_view code);

  // A reference to the refresher of AppServices, bound in the constructor; code that listens there
  // hears Set_language without knowing this class.
  Refresher& onLanguageChanged;
  Refresher onHideNpcChanged;  // The town listens while it is shown.

 private:
  void SetVolume(float& channel, float volume);

  OptionData myOptionData;
  bool loaded = false;
  // Held apart from sound_mute, and either one silences the master bus. Ending a forced mute
  // therefore leaves the player's own mute in place.
  bool forceMuteState = false;
};
