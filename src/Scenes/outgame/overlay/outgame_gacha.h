#pragma once

#include <functional>

#include "Utilities/Vocabulary.h"

namespace engine {
class Animator;
class ParticleSystem;
class SoundSource;
}  // namespace engine

// The wait before a draw's result: a lid rattles ever harder until a tap, or its own steam, lifts it. The result opens
// under the lid that is still flying off.
class outgame_gacha : public Component {
 public:
  static void Describe(Class<outgame_gacha>& c);

  // `many`: ten small plates are served from under the lid.
  void Play_Start(std::function<void()> onFinished, bool many = false);
  void Play_End();
  void OnFinished();
  bool isPlaying() const { return obj_gacha->IsActiveSelf(); }

  void Created() override { obj_gacha->SetActive(false); }
  void Frame() override;

  Ref<Node> obj_gacha;
  Ref<engine::Animator> animator;
  Ref<engine::ParticleSystem> particle_start, particle_end;

 private:
  std::function<void()> action_onFinished;
  bool isEnding = false;
};

// On the animated node: fades the rattle in and out as the clips say, and hears their last event.
class outgame_gacha_anim : public Component {
 public:
  static void Describe(Class<outgame_gacha_anim>& c);

  void OnFinished();

  void Enabled() override;
  void Frame() override;

  Ref<engine::SoundSource> sfx_loop;
  bool sfx_loop_isOn = false;
  float lerpSpeed = 6, maxVolume = 1;
};
