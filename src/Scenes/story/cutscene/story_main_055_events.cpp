#include "Scenes/story/cutscene/story_main_055_events.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"

using Lullaby = story_main_055_events;

REGISTER_CLASS(story_main_055_events);
void Lullaby::Describe(Class<Lullaby>& c) {
  c.Base<Component>();
  c.Field("bgmCode", &Lullaby::bgmCode);
  c.Field("bgmSource_intro", &Lullaby::bgmSource_intro);
  c.Field("bgmSource_loop", &Lullaby::bgmSource_loop);
  c.Field("warpMin", &Lullaby::warpMin);
  c.Field("pitchPingpongAmount", &Lullaby::pitchPingpongAmount);
  c.Method("BGM_Warp", &Lullaby::BGM_Warp);
  c.Method("BGM_BackToNormal", &Lullaby::BGM_BackToNormal);
  c.Method("DoPitchPingpong", &Lullaby::DoPitchPingpong);
  c.Method("FadeoutBGM", &Lullaby::FadeoutBGM);
}

void Lullaby::Started() {
  const engine::SoundClip* intro = Main::ins()->Sound->LoadBGMIntro(bgmCode);
  const engine::SoundClip* loop = Main::ins()->Sound->LoadBGMLoop(bgmCode);
  if (!intro || !loop) return;
  bgmSource_intro->clip = intro;
  bgmSource_intro->loop = false;
  bgmSource_intro->Play();
  bgmSource_loop->clip = loop;
  bgmSource_loop->loop = true;
  bgmSource_loop->PlayDelayed(intro->Length());
}

void Lullaby::BGM_BackToNormal(float time) { backToNormal = Ramp{bgmSource_loop->pitch, 1, time}; }

float Lullaby::Advance(std::optional<Ramp>& ramp) {
  if (ramp->time <= 0 || ramp->count > ramp->time) return std::exchange(ramp, std::nullopt)->to;
  const float value = engine::Lerp(ramp->from, ramp->to, ramp->count / ramp->time);
  ramp->count += Time::Delta();
  return value;
}

void Lullaby::Frame() {
  engine::SoundSource& tune = *bgmSource_loop;
  if (warp) tune.pitch = Advance(warp);
  if (backToNormal) tune.pitch = Advance(backToNormal);
  if (shouldPitchPingpong && !warp && !backToNormal) {
    tune.pitch = 1 + std::sin(static_cast<float>(Time::Now()) * 0.5f) * pitchPingpongAmount;
  }
  if (!fadeout) return;
  tune.volume = Advance(fadeout);
  if (!fadeout) tune.Stop();
}
