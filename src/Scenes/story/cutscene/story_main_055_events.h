#pragma once

#include <optional>
#include <string>

#include "Utilities/Vocabulary.h"

namespace engine {
class SoundSource;
}

// The lullaby that goes wrong. It plays on sources of its own, so that it can droop, recover, sway and fade.
class story_main_055_events : public Component {
 public:
  static void Describe(Class<story_main_055_events>& c);

  void BGM_Warp(float time) { warp = Ramp{1, warpMin, time}; }
  void BGM_BackToNormal(float time);
  void DoPitchPingpong() { shouldPitchPingpong = true; }
  void FadeoutBGM(float time) { fadeout = Ramp{1, 0, time}; }

  void Started() override;
  void Frame() override;

  std::string bgmCode;
  Ref<engine::SoundSource> bgmSource_intro, bgmSource_loop;
  float warpMin = 0.1f, pitchPingpongAmount = 0.05f;

 private:
  struct Ramp {
    float from, to, time, count = 0;
  };

  // This frame's value. The ramp is dropped as it gives its last.
  static float Advance(std::optional<Ramp>& ramp);

  std::optional<Ramp> warp, backToNormal, fadeout;
  bool shouldPitchPingpong = false;
};
