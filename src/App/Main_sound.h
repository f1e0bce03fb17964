#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Engine/Tree/Component.h"

namespace engine {
struct SoundClip;
class SoundSource;
}  // namespace engine

// The root's sound service: one ambient, one piece of music, and effects by name. It makes its own sources, and takes
// ambients and music from the Main_AssetBundle on its node or above. What is missing is silent.
class Main_sound : public engine::Component {
 public:
  struct bgm_element {
    std::string name;
    double leftAt = 0;  // where it was when it last ended, in seconds from the start of its intro
  };

  // The mixer's parameters by name: "Master_Volume", "Ambient_Volume", "Bgm_Volume", "Sfx_Volume" (decibels),
  // "Sfx_Pitch", "Bgm_Cutoff", "Ambient_Cutoff" (hertz).
  struct AudioMixer {
    bool SetFloat(std::string_view name, float value) const;
    std::optional<float> GetFloat(std::string_view name) const;
  };

  static constexpr float MINIMUM_DELTA_TIME = 0.1f;
  static constexpr float SFX_TIME_MIN = 0.1f;

  static void Describe(engine::Class<Main_sound>& c);

  // The fight's time scale: slow motion lowers the effects and muffles the rest. It stays until it is set again.
  float deltaTime() const { return _deltaTime; }
  void Set_deltaTime(float scale);

  const engine::SoundClip* LoadAmbient(std::string_view ambientCode) const;
  void Play_Ambient(std::string_view name) { Play_Ambient(LoadAmbient(name)); }
  void Play_Ambient(const engine::SoundClip* clip);
  void FadeOut_Ambient_AndPlay(std::string_view name);
  void FadeOut_Ambient() { FadeOut_Ambient_AndPlay(""); }
  void Stop_Ambient();

  const engine::SoundClip* LoadBGMIntro(std::string_view bgmCode) const;
  const engine::SoundClip* LoadBGMLoop(std::string_view bgmCode) const;
  bgm_element* Get_BGM(std::string_view bgmCode);
  void Play_BGM(std::string_view bgmCode, float volume = 1) { Play_BGM(Get_BGM(bgmCode), volume); }
  void Play_BGM(bgm_element* bgm, float volume);
  // Rises out of silence where this piece was left, so that who comes and goes hears more than its beginning.
  void Resume_BGM(std::string_view bgmCode) { Resume_BGM(Get_BGM(bgmCode)); }
  void Resume_BGM(bgm_element* bgm);
  // `velocity`: the share of the full volume that goes in a second.
  void FadeOut_BGM_AndPlay(std::string_view bgmCode, float velocity);
  void FadeOut_BGM_AndResume(std::string_view bgmCode, float velocity);
  void FadeOut_BGM(float velocity) { FadeOut_BGM_AndPlay("", velocity); }
  void Stop_BGM();
  float bgm_volume() const { return _bgm_volume; }
  void Set_bgm_volume(float volume);

  // By its path below sound/sfx, such as "outgame/sfx_coin".
  void Play_SFX(std::string_view name);
  void Play_SFX(const engine::SoundClip* clip);

  void Created() override;
  void LateFrame() override;
  void Paused(bool paused) override;

  AudioMixer audioMixer;
  engine::Ref<engine::SoundSource> ambient, bgm_intro, bgm_loop, sfx;

 private:
  const engine::SoundClip* LoadFromBundle(std::string_view key, std::string_view name) const;
  engine::Routine FadeAmbientTo(const engine::SoundClip* next);
  engine::Routine FadeBGMTo(bgm_element* next, float velocity, bool resumes);
  engine::Routine RaiseBGM();
  void Begin_BGM(bgm_element* bgm, double second, float volume);

  float _deltaTime = 1;
  float _bgm_volume = 1;
  engine::RoutineHandle cor_Ambient, cor_BGM;
  engine::NameMap<bgm_element> dic;
  bgm_element* playing = nullptr;
  engine::NameMap<float> SfxPlayTimeDic;
};
