#include "Engine/Sound/SoundSource.h"

#include <cmath>
#include <random>

#include "Engine/Describe/Describe.h"
#include "Engine/Sound/Output.h"

namespace engine {
namespace {

float GainOf(Bus bus) {
  const float decibels = Mixer::Of(bus).decibels;
  return decibels > Mixer::kSilence ? std::pow(10.f, decibels / 20) : 0;
}

// Chance of its own: a sound more or less must not change what a seeded game draws.
float RandomPitch(float semitones) {
  static std::minstd_rand chance;
  return std::exp2(std::uniform_real_distribution<float>(-1, 1)(chance) * semitones / 12);
}

}  // namespace

struct SoundSource::Voice {
  const SoundClip* clip;
  double position;  // negative until it starts
  float volume, pitch;
  bool oneShot;
  std::unique_ptr<output::Channel> channel;  // none while no device has room for it
};

DESCRIBE(SoundSource, Component, clip, bus, volume, pitch, loop, playOnEnable, Play, Stop);

SoundSource::SoundSource() = default;
SoundSource::~SoundSource() { Mixer::Leave(*this); }

void SoundSource::Enabled() {
  if (playOnEnable) Play();
}

void SoundSource::PlayDelayed(double seconds) {
  std::erase_if(voices, [](const Voice& voice) { return !voice.oneShot; });
  paused = false;
  if (clip) Begin(*clip, seconds > 0 ? seconds : 0, 1, false);
}

void SoundSource::PlayOneShot(const SoundClip* shot, float shotVolume) {
  if (shot) Begin(*shot, 0, shotVolume, true);
}

void SoundSource::Stop() {
  voices.clear();
  paused = false;
}

bool SoundSource::IsPlaying() const { return !voices.empty() && !paused; }

float SoundSource::Time() const {
  for (const Voice& voice : voices) {
    if (!voice.oneShot) return static_cast<float>(std::max(0.0, voice.position));
  }
  return 0;
}

void SoundSource::Begin(const SoundClip& played, double delay, float ownVolume, bool oneShot) {
  if (!IsActiveAndEnabled()) return;
  voices.push_back({&played, -delay, ownVolume * played.volume, RandomPitch(played.pitchSpread), oneShot});
  Mixer::Join(*this);
}

bool SoundSource::Advance(float seconds) {
  std::erase_if(voices, [&](Voice& voice) { return !Advance(voice, seconds); });
  return !voices.empty();
}

bool SoundSource::Advance(Voice& voice, float seconds) const {
  const Mixer::Settings own = bus == Bus::Master ? Mixer::Settings() : Mixer::Of(bus), master = Mixer::Of(Bus::Master);
  const output::Channel::Settings settings{
      .gain = Clamp01(volume) * voice.volume * GainOf(Bus::Master) * (bus == Bus::Master ? 1 : GainOf(bus)),
      .pitch = std::max(0.f, pitch * voice.pitch * own.pitch * master.pitch),
      .cutoff = std::min(own.cutoff, master.cutoff),
      .loop = loop && !voice.oneShot,
      .paused = paused};

  const bool fresh = !voice.channel;
  if (fresh) voice.channel = output::Channel::Make(*voice.clip, voice.position);
  if (voice.channel) {
    if (!voice.channel->Update(settings)) return false;
    if (!fresh) voice.position = voice.channel->Position();
  } else if (!paused) {
    voice.position += seconds * settings.pitch;
  }

  const double length = voice.clip->Length();
  if (settings.loop && voice.position >= length) voice.position = std::fmod(voice.position, length);
  return voice.channel || voice.position < length;
}

void SoundSource::DropChannels() {
  for (Voice& voice : voices) voice.channel.reset();
}

}  // namespace engine
