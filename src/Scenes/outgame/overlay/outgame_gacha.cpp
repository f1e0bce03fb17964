/*
 * Runs an animation in two stages, "start" and "end", then calls one stored action. Play_Start
 * rewinds everything to the first stage, Play_End moves on to the second, and Frame makes each
 * step itself when the current clip has run out. The second component fades a looping sound and
 * passes its own OnFinished on to the first.
 */
#include "Scenes/outgame/overlay/outgame_gacha.h"

#include <algorithm>
#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Sound/SoundSource.h"
#include "Scenes/outgame/HasRunOut.h"
#include "Scenes/outgame/outgame.h"

DESCRIBE(outgame_gacha, Component, obj_gacha, animator, particle_start, particle_end, Play_End);

void outgame_gacha::Play_Start(std::function<void()> onFinished, bool many) {
  action_onFinished = std::move(onFinished);
  isEnding = false;
  obj_gacha->SetActive(true);
  animator->SetBool("many", many);
  animator->SetTrigger("start");
  particle_start->Clear();
  particle_start->Play();
  particle_end->Stop();
  particle_end->Clear();
}

void outgame_gacha::Play_End() {
  // The test itself raises isEnding, so a second call during the end changes nothing.
  if (!isPlaying() || std::exchange(isEnding, true)) return;
  // Withdraws a start that the animator hasn't taken up yet, so that it can't fire after the end.
  animator->ResetTrigger("start");
  animator->SetTrigger("end");
  particle_start->Stop();
  particle_end->Play();
}

void outgame_gacha::Frame() {
  if (!isPlaying() || !HasRunOut(*animator, isEnding ? "end" : "start")) return;
  isEnding ? OnFinished() : Play_End();
}

void outgame_gacha::OnFinished() {
  obj_gacha->SetActive(false);
  // Frame and the clip's event can both lead here. The action is emptied before it runs, so it
  // runs once and may itself call Play_Start with a new one.
  if (const auto action = std::exchange(action_onFinished, nullptr)) action();
}

DESCRIBE(outgame_gacha_anim, Component, sfx_loop, sfx_loop_isOn, lerpSpeed, maxVolume, OnFinished);

void outgame_gacha_anim::OnFinished() { outgame::ins->gacha->OnFinished(); }

void outgame_gacha_anim::Enabled() {
  sfx_loop_isOn = false;
  sfx_loop->volume = 0;
  sfx_loop->Stop();
}

void outgame_gacha_anim::Frame() {
  constexpr float kInaudible = 0.001f;
  // With lerpSpeed 6 and a frame of 0.05 s the step is 0.3, so a rise from 0 to 1 goes 0.3, then
  // 0.51. The clamp keeps a long frame from overshooting.
  const float step = std::clamp(static_cast<float>(Time::Delta()) * lerpSpeed, 0.f, 1.f);
  sfx_loop->volume = std::lerp(sfx_loop->volume, sfx_loop_isOn ? maxVolume : 0.f, step);
  if (sfx_loop_isOn && !sfx_loop->IsPlaying()) sfx_loop->Play();
  if (!sfx_loop_isOn && sfx_loop->volume < kInaudible) sfx_loop->Stop();
}
