/*
 * Reads the options from one JSON text in the preferences, brings them into range and applies
 * frame rate and sound. Each change to sound ends in UpdateAudioOption, which sets all four buses
 * anew from the record and the forced mute, so the order of the changes does not matter.
 */
#include "App/Main_Options.h"

#include <algorithm>
#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Play/Application.h"
#include "Engine/Sound/Mixer.h"
#include "Utilities/AppServices.h"
#include "Utilities/Screen/ScreenManager.h"

using engine::Bus;
using engine::Mixer;

namespace {

// Gives nothing for text that does not parse, is no object or has a field the reader rejects.
// LoadOptions then takes the defaults as a whole, not a half-read record.
std::optional<Main_Options::OptionData> ReadStored(std::string_view text) {
  const std::optional<engine::Json> json = engine::Json::Parse(text);
  if (!json || !json->IsObject()) return std::nullopt;

  Main_Options::OptionData stored;
  engine::JsonReader reader;
  engine::ReadJson(stored, *json, reader);
  if (!reader.Ok()) return std::nullopt;

  // A stored record without a language becomes Korean, while a device with no usable record keeps
  // the language unset.
  if (!stored.language || stored.language->empty()) stored.language = "ko";
  for (float* share : {&stored.sound_ambient, &stored.sound_bgm, &stored.sound_sfx, &stored.effect_glow}) {
    *share = engine::Clamp01(*share);
  }
  return stored;
}

}  // namespace

void Main_Options::OptionData::Describe(engine::Class<OptionData>& c) {
  MEMBERS(graphic_frameRate, graphic_highResolution, graphic_hideNpc, sound_mute, sound_ambient, sound_bgm, sound_sfx,
          effect_glow, alarm_cook, alarm_stamina, ui_skip, sound_cook, fight_text, sciencific_notation, language);
}

Main_Options::Main_Options() : onLanguageChanged(AppServices::OnLanguageChanged()) {}

void Main_Options::LoadOptions() {
  myOptionData = ReadStored(engine::Preferences::GetString(PLAYERPREF_KEY)).value_or(OptionData());
  loaded = true;
  // Goes through the setter because ReadStored does not limit the frame rate; this clamps it and
  // hands it to the application.
  Set_graphic_frameRate(myOptionData.graphic_frameRate);
  UpdateAudioOption();
  Mixer::OnDeviceChanged().AddOnce(this, &Main_Options::UpdateAudioOption);
}

void Main_Options::SaveOptions() const {
  // Saving before LoadOptions would overwrite the player's stored choices with defaults.
  if (loaded) engine::Preferences::SetString(PLAYERPREF_KEY, engine::WriteJson(myOptionData).ToString());
}

void Main_Options::UpdateAudioOption() const {
  Mixer::Of(Bus::Master).decibels = sound_mute() || forceMuteState ? Mixer::kSilence : 0;
  Mixer::Of(Bus::Ambient).decibels = Get_DbFromVolume(sound_ambient());
  Mixer::Of(Bus::Music).decibels = Get_DbFromVolume(sound_bgm());
  Mixer::Of(Bus::Effects).decibels = Get_DbFromVolume(sound_sfx());
}

// Turns a linear share into decibels: 1 gives 0, 0.5 about -6 and 0.1 gives -20. Zero is taken
// apart, as its logarithm is minus infinity.
float Main_Options::Get_DbFromVolume(float volume) { return volume == 0 ? Mixer::kSilence : 20 * std::log10(volume); }

void Main_Options::Set_forceMute(bool forceMute) {
  forceMuteState = forceMute;
  UpdateAudioOption();
}

void Main_Options::Set_graphic_frameRate(int framesPerSecond) {
  myOptionData.graphic_frameRate = std::clamp(framesPerSecond, fRAMERATE_MIN, fRAMERATE_MAX);
  engine::Application::SetTargetFrameRate(myOptionData.graphic_frameRate);
}

void Main_Options::Set_graphic_highResolution(bool on) {
  myOptionData.graphic_highResolution = on;
  ScreenManager::highResolution = on;
  ScreenManager::OnScreenStateChanged.Invoke();
}

void Main_Options::Set_graphic_hideNpc(bool hide) {
  myOptionData.graphic_hideNpc = hide;
  onHideNpcChanged.Invoke();
}

void Main_Options::Set_sound_mute(bool mute) {
  myOptionData.sound_mute = mute;
  UpdateAudioOption();
}

void Main_Options::Set_effect_glow(float strength) { myOptionData.effect_glow = engine::Clamp01(strength); }

void Main_Options::Set_language(std::string_view code) {
  // Choosing the current language again does not notify the listeners.
  if (!loaded || myOptionData.language == code) return;
  myOptionData.language = code;
  onLanguageChanged.Invoke();
}

void Main_Options::SetVolume(float& channel, float volume) {
  channel = engine::Clamp01(volume);
  UpdateAudioOption();
}
