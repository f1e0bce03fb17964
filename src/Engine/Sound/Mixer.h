#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Engine/Core/Event.h"

namespace engine {

struct SoundClip;
class SoundSource;

// All others feed Master.
enum class Bus { Master, Ambient, Music, Effects };

// The buses, and the device behind them. What a frame has changed is heard from its end on. Until a device is open, or
// when there is none, sounds run silently by the frames' time.
class Mixer {
 public:
  static constexpr float kSilence = -80;       // decibels
  static constexpr float kOpenCutoff = 22000;  // hertz

  struct Settings {
    float decibels = 0;
    float pitch = 1;
    float cutoff = kOpenCutoff;  // of the low-pass
  };
  // Back at their defaults when the world is reset.
  static Settings& Of(Bus bus);

  // The system's device. Having none is no error; one that is unplugged is replaced, and all sounds go on where they
  // were.
  static void Open();
  static void Close();
  static Event<>& OnDeviceChanged();
  // While the game is in the background.
  static void Suspend(bool suspended);

  // A device that plays only when `Listen` asks it for its next frames, left and right in turn.
  static bool OpenLoopback(int rate = 44100);
  static void Listen(std::span<float> stereo);

  // One play of a clip, as the last frame has left it.
  struct Sound {
    uint64_t id;  // no other play has it
    const SoundClip* clip;
    float gain, pitch;
    bool paused;
  };
  static std::vector<Sound> Sounding();
  // The frame's sounds are with the device.
  static Event<>& OnMixed();

 private:
  friend class SoundSource;
  static void Join(SoundSource& source);
  static void Leave(SoundSource& source);
  static void Update();
  static const bool joinedTheFrame;
};

}  // namespace engine
