/*
 * Plays ambient, music and effects through four sources on child nodes, which Created makes before
 * anything else here can use them. Music is an intro source followed by a looping one, timed
 * together in Begin_BGM, and Stop_BGM notes where a piece was left so that Resume_BGM can go on
 * from there. Fades are routines, one handle for ambient and one for music, and a new fade stops
 * the one before. Volumes, pitch and cutoffs can also be reached by name, straight in the mixer's
 * buses.
 */
#include "App/Main_sound.h"

#include "App/Main_AssetBundle.h"
#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Tree/Node.h"

using namespace engine;

namespace {

constexpr float kClosedCutoff = 1000;

struct Parameter {
  std::string_view name;
  Bus bus;
  float Mixer::Settings::*setting;
};

constexpr Parameter kParameters[] = {
    {"Master_Volume", Bus::Master, &Mixer::Settings::decibels},
    {"Ambient_Volume", Bus::Ambient, &Mixer::Settings::decibels},
    {"Bgm_Volume", Bus::Music, &Mixer::Settings::decibels},
    {"Sfx_Volume", Bus::Effects, &Mixer::Settings::decibels},
    {"Sfx_Pitch", Bus::Effects, &Mixer::Settings::pitch},
    {"Bgm_Cutoff", Bus::Music, &Mixer::Settings::cutoff},
    {"Ambient_Cutoff", Bus::Ambient, &Mixer::Settings::cutoff},
};

// Gives the address of the live setting in the mixer, so that a write through it takes effect
// there. Null for a name that is not in the table.
float* FindParameter(std::string_view name) {
  for (const Parameter& parameter : kParameters) {
    if (parameter.name == name) return &(Mixer::Of(parameter.bus).*parameter.setting);
  }
  return nullptr;
}

SoundSource* AddSource(Node& parent, std::string name, Bus bus, bool loop) {
  SoundSource& source = parent.AddChild(std::move(name)).Add<SoundSource>();
  source.bus = bus;
  source.loop = loop;
  return &source;
}

}  // namespace

bool Main_sound::AudioMixer::SetFloat(std::string_view name, float value) const {
  float* parameter = FindParameter(name);
  if (parameter) *parameter = value;
  return parameter != nullptr;
}

std::optional<float> Main_sound::AudioMixer::GetFloat(std::string_view name) const {
  const float* parameter = FindParameter(name);
  return parameter ? std::optional(*parameter) : std::nullopt;
}

DESCRIBE(Main_sound, Component);

void Main_sound::Created() {
  ambient = AddSource(GetNode(), "ambient", Bus::Ambient, true);
  bgm_intro = AddSource(GetNode(), "bgm_intro", Bus::Music, false);
  bgm_loop = AddSource(GetNode(), "bgm_loop", Bus::Music, true);
  sfx = AddSource(GetNode(), "sfx", Bus::Effects, false);
}

void Main_sound::LateFrame() {
  // Entries are never removed and run on below zero. Play_SFX only asks whether the time is above
  // zero.
  for (auto& [name, secondsLeft] : SfxPlayTimeDic) secondsLeft -= Time::Delta();
}

void Main_sound::Paused(bool paused) { Mixer::Suspend(paused); }

void Main_sound::Set_deltaTime(float scale) {
  // A scale of 0.1 gives 0 and the closed cutoff, 0.55 gives 0.5 and the middle, 1 gives the open
  // one. Beyond these ends the cutoff stays put, while the pitch below follows the scale
  // unclamped.
  const float openness = Clamp01((scale - MINIMUM_DELTA_TIME) / (1 - MINIMUM_DELTA_TIME));
  Mixer::Of(Bus::Effects).pitch = scale;
  Mixer::Of(Bus::Music).cutoff = Mixer::Of(Bus::Ambient).cutoff = Lerp(kClosedCutoff, Mixer::kOpenCutoff, openness);
  _deltaTime = scale;
}

const SoundClip* Main_sound::LoadFromBundle(std::string_view key, std::string_view name) const {
  const auto* bundles = GetNode().GetAbove<Main_AssetBundle>();
  const AssetBundle* bundle = bundles ? bundles->GetAssetBundle(key) : nullptr;
  return bundle ? bundle->LoadClip(name) : nullptr;
}

const SoundClip* Main_sound::LoadAmbient(std::string_view ambientCode) const {
  return LoadFromBundle(Main_AssetBundle::ASSETBUNDLE_AMBIENT_PATH, ambientCode);
}

void Main_sound::Play_Ambient(const SoundClip* clip) {
  ambient->volume = 1;
  ambient->clip = clip;
  ambient->Play();
}

void Main_sound::FadeOut_Ambient_AndPlay(std::string_view name) {
  cor_Ambient.Stop();
  // An empty name fades to silence. The clip is looked up before the routine starts, so the
  // routine does not hold on to the caller's text.
  cor_Ambient = StartRoutine(FadeAmbientTo(name.empty() ? nullptr : LoadAmbient(name)));
}

void Main_sound::Stop_Ambient() {
  cor_Ambient.Stop();
  ambient->Stop();
}

Routine Main_sound::FadeAmbientTo(const SoundClip* next) {
  if (ambient->IsPlaying()) {
    while (ambient->volume > 0) {
      ambient->volume = Clamp01(ambient->volume - Time::Delta());
      co_await NextFrame();
    }
  }
  // Also puts the volume back to 1, which the fade has brought down to 0.
  Play_Ambient(next);
}

const SoundClip* Main_sound::LoadBGMIntro(std::string_view bgmCode) const {
  return LoadFromBundle(Main_AssetBundle::ASSETBUNDLE_BGM_PATH, Concat(bgmCode, "_intro"));
}

const SoundClip* Main_sound::LoadBGMLoop(std::string_view bgmCode) const {
  return LoadFromBundle(Main_AssetBundle::ASSETBUNDLE_BGM_PATH, Concat(bgmCode, "_loop"));
}

Main_sound::bgm_element* Main_sound::Get_BGM(std::string_view bgmCode) {
  if (bgmCode.empty()) return nullptr;
  // An entry that exists is left as it is, and with it the leftAt that Resume_BGM needs. `playing`
  // points into this map, so entries must stay where they are.
  return &dic.try_emplace(std::string(bgmCode), bgm_element{std::string(bgmCode)}).first->second;
}

void Main_sound::Play_BGM(bgm_element* bgm, float volume) { Begin_BGM(bgm, 0, volume); }

void Main_sound::Resume_BGM(bgm_element* bgm) {
  // With nothing to go on from, the piece starts at full volume instead of rising.
  if (!bgm || bgm->leftAt == 0) return Play_BGM(bgm, 1);
  Begin_BGM(bgm, bgm->leftAt, 0);
  // Has to come after Begin_BGM, which stops whatever cor_BGM holds.
  cor_BGM = StartRoutine(RaiseBGM());
}

void Main_sound::Begin_BGM(bgm_element* bgm, double second, float volume) {
  // Both sources, or the intro of the piece before would sound on over one that has none.
  Stop_BGM();
  const SoundClip* intro = bgm ? LoadBGMIntro(bgm->name) : nullptr;
  const SoundClip* loop = bgm ? LoadBGMLoop(bgm->name) : nullptr;
  // With neither part found the old piece is still stopped, and `playing` stays null.
  if (!intro && !loop) return;

  const double introLength = intro ? intro->Length() : 0;
  bgm_intro->clip = second < introLength ? intro : nullptr;
  bgm_intro->PlayDelayed(-second);
  bgm_loop->clip = loop;
  // With an intro of 8 seconds: from 0, the loop waits 8. From 3, the intro starts 3 seconds in
  // and the loop waits 5. From 11, there is no intro and the loop starts 3 seconds in.
  bgm_loop->PlayDelayed(introLength - second);
  Set_bgm_volume(volume);
  playing = bgm;
}

void Main_sound::FadeOut_BGM_AndPlay(std::string_view bgmCode, float velocity) {
  cor_BGM.Stop();
  cor_BGM = StartRoutine(FadeBGMTo(Get_BGM(bgmCode), velocity, false));
}

void Main_sound::FadeOut_BGM_AndResume(std::string_view bgmCode, float velocity) {
  cor_BGM.Stop();
  cor_BGM = StartRoutine(FadeBGMTo(Get_BGM(bgmCode), velocity, true));
}

void Main_sound::Stop_BGM() {
  cor_BGM.Stop();
  if (playing) {
    // Read before the sources are stopped. The intro is loaded anew for its length, since a piece
    // resumed past its intro has no clip in bgm_intro. An intro of 8 seconds and a loop at 3 give
    // 11.
    const bool inIntro = bgm_intro->IsPlaying() || !bgm_loop->clip;
    const SoundClip* intro = inIntro ? nullptr : LoadBGMIntro(playing->name);
    playing->leftAt = inIntro ? bgm_intro->Time() : (intro ? intro->Length() : 0) + bgm_loop->Time();
  }
  playing = nullptr;
  bgm_intro->Stop();
  bgm_loop->Stop();
}

// Both sources and the field move together, so the step from intro to loop does not change the
// volume.
void Main_sound::Set_bgm_volume(float volume) { bgm_intro->volume = bgm_loop->volume = _bgm_volume = Clamp01(volume); }

Routine Main_sound::FadeBGMTo(bgm_element* next, float velocity, bool resumes) {
  if (bgm_intro->IsPlaying() || bgm_loop->IsPlaying()) {
    // At a velocity of 0.5, full volume takes two seconds to go. The velocity must be above 0, or
    // this never ends.
    while (_bgm_volume > 0) {
      Set_bgm_volume(_bgm_volume - Time::Delta() * velocity);
      co_await NextFrame();
    }
  }
  // Has to stay the last step: both ways lead to Stop_BGM, which stops cor_BGM, the handle for
  // this very fade.
  resumes ? Resume_BGM(next) : Play_BGM(next, 1);
}

Routine Main_sound::RaiseBGM() {
  while (_bgm_volume < 1) {
    co_await NextFrame();
    Set_bgm_volume(_bgm_volume + Time::Delta());
  }
}

void Main_sound::Play_SFX(std::string_view name) {
  static std::string path;  // kept, since the till rings with every sale
  Play_SFX(SoundClip::Find(path.assign("sound/sfx/").append(name)));
}

void Main_sound::Play_SFX(const SoundClip* clip) {
  if (!clip) return;
  // A clip not heard before gets a new entry at 0 and so passes the test below. The same name
  // within SFX_TIME_MIN is dropped.
  float& secondsLeft = SfxPlayTimeDic[clip->name];
  if (secondsLeft > 0) return;
  // A finger's answer sounds at once, also while a lesson lets the fight stand still.
  const bool isInterface = clip->path.starts_with("sound/sfx/outgame/");
  sfx->PlayOneShot(clip, 1, isInterface ? SoundSource::Pace::Steady : SoundSource::Pace::OfBus);
  secondsLeft = SFX_TIME_MIN;
}
