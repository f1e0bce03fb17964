#pragma once

#include <vector>

#include "Engine/Sound/Mixer.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Tree/Component.h"

namespace engine {

// Plays its clip, and any number of one-shots over it, for as long as it is enabled. Volume, pitch and bus act on what
// already sounds; a new `clip` waits for the next Play. Whatever is played in one frame starts on the same sample.
// While its bus stands next to still, what it plays waits.
class SoundSource : public Component {
 public:
  // Whether the bus's pitch, such as a slow motion, reaches a sound.
  enum class Pace { OfBus, Steady };

  static void Describe(Class<SoundSource>& c);
  SoundSource();
  ~SoundSource() override;

  // From the beginning. Without a clip it only ends what it was playing.
  void Play() { PlayDelayed(0); }
  // Exact to the sample, so one clip can follow another without a gap. A negative delay begins that far into the clip.
  void PlayDelayed(double seconds);
  void PlayOneShot(const SoundClip* shot, float shotVolume = 1, Pace pace = Pace::OfBus, float shotPitch = 1);
  // These three act on the one-shots, too.
  void Stop();
  void Pause() { paused = true; }
  void Resume() { paused = false; }

  // Also while it waits for a delayed start, and while only a one-shot sounds.
  bool IsPlaying() const;
  // Seconds into the clip.
  float Time() const;

  void Enabled() override;
  void Disabled() override { Stop(); }

  const SoundClip* clip = nullptr;
  Bus bus = Bus::Effects;
  float volume = 1;
  float pitch = 1;
  bool loop = false;
  bool playOnEnable = false;

 private:
  friend class Mixer;
  struct Voice;

  struct Own {
    float volume = 1, pitch = 1;
    Pace pace = Pace::OfBus;
  };

  void Begin(const SoundClip& played, double delay, Own own, bool oneShot);
  // False when nothing sounds any more.
  bool Advance(float seconds);
  bool Advance(Voice& voice, float seconds) const;
  void DropChannels();
  void Report(std::vector<Mixer::Sound>& sounds) const;

  std::vector<Voice> voices;
  bool paused = false;
};

}  // namespace engine
