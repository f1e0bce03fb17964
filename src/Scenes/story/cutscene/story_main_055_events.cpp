/*
 * Plays a tune as an intro and a loop, and bends the loop's pitch and volume. The events merely
 * store a ramp or a flag, which Frame applies from then on. The intro is left as it is.
 */
#include "Scenes/story/cutscene/story_main_055_events.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"

DESCRIBE(story_main_055_events, Component, bgmCode, bgmSource_intro, bgmSource_loop, warpMin, pitchPingpongAmount,
         BGM_Warp, BGM_BackToNormal, DoPitchPingpong, FadeoutBGM);

void story_main_055_events::Started() {
  const engine::SoundClip* intro = Main::ins()->Sound->LoadBGMIntro(bgmCode);
  const engine::SoundClip* loop = Main::ins()->Sound->LoadBGMLoop(bgmCode);
  if (!intro || !loop) return;
  bgmSource_intro->clip = intro;
  bgmSource_intro->loop = false;
  bgmSource_intro->Play();
  bgmSource_loop->clip = loop;
  bgmSource_loop->loop = true;
  // The delay is the intro's length, so the loop comes in as the intro ends.
  bgmSource_loop->PlayDelayed(intro->Length());
}

// Starts from the current pitch, so recovering halfway through a warp makes no jump.
void story_main_055_events::BGM_BackToNormal(float time) { backToNormal = Ramp{bgmSource_loop->pitch, 1, time}; }

float story_main_055_events::Advance(std::optional<Ramp>& ramp) {
  // A time of 0 gives the end value at once and avoids dividing by it. Otherwise, a ramp from 1 to
  // 0 over 2 seconds gives 0.5 after 1 second.
  if (ramp->time <= 0 || ramp->count > ramp->time) return std::exchange(ramp, std::nullopt)->to;
  const float value = engine::Lerp(ramp->from, ramp->to, ramp->count / ramp->time);
  ramp->count += Time::Delta();
  return value;
}

void story_main_055_events::Frame() {
  engine::SoundSource& tune = *bgmSource_loop;
  if (warp) tune.pitch = Advance(warp);
  // Written after the warp, so it wins while both run.
  if (backToNormal) tune.pitch = Advance(backToNormal);
  if (shouldPitchPingpong && !warp && !backToNormal) {
    tune.pitch = 1 + std::sin(static_cast<float>(Time::Now()) * 0.5f) * pitchPingpongAmount;
  }
  if (!fadeout) return;
  tune.volume = Advance(fadeout);
  // Advance has just dropped the ramp, so this holds in the last frame alone.
  if (!fadeout) tune.Stop();
}
