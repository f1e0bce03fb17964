/*
 * Turns each play into a voice and moves the voices on as the mixer advances the source. Begin
 * only records a voice and joins the mixer; Advance then works out its settings, gets it an output
 * channel and removes it at its end. A voice without a channel keeps its place by the clock, so it
 * can become audible later at the right spot. Voices share the source's volume, pitch and pause,
 * but keep their own factors from when they were started.
 */
#include "Engine/Sound/SoundSource.h"

#include <cmath>
#include <random>

#include "Engine/Describe/Describe.h"
#include "Engine/Sound/Output.h"

namespace engine {
namespace {

// Slower, a sound is nothing but pressure on the loudspeaker.
constexpr float kSlowestPitch = 0.1f;

// Decibels to a factor: -20 gives 0.1 and 0 gives 1. At kSilence or below it is exactly 0.
float GainOf(Bus bus) {
  const float decibels = Mixer::Of(bus).decibels;
  return decibels > Mixer::kSilence ? std::pow(10.f, decibels / 20) : 0;
}

// Chance of its own: a sound more or less must not change what a seeded game draws.
float RandomPitch(float semitones) {
  static std::minstd_rand chance;
  // Even in semitones, not in the factor: a spread of 12 gives 0.5 to 2, and a spread of 0 gives
  // exactly 1.
  return std::exp2(std::uniform_real_distribution<float>(-1, 1)(chance) * semitones / 12);
}

}  // namespace

// One play in progress. `clip` is the take that was chosen, and `volume` and `pitch` already
// contain that take's own. `settings` are those of the last Advance, kept for Report.
struct SoundSource::Voice {
  uint64_t id;
  const SoundClip* clip;
  double position;  // negative until it starts
  float volume, pitch;
  Pace pace;
  bool oneShot;
  output::Channel::Settings settings{};
  std::unique_ptr<output::Channel> channel{};  // none while no device has room for it
};

DESCRIBE(SoundSource, Component, clip, bus, volume, pitch, loop, playOnEnable, Play, Stop);

SoundSource::SoundSource() = default;
SoundSource::~SoundSource() { Mixer::Leave(*this); }

void SoundSource::Enabled() {
  if (playOnEnable) Play();
}

void SoundSource::PlayDelayed(double seconds) {
  // Only the clip's previous play ends; one-shots sound on. Clearing the pause below lets paused
  // ones continue as well.
  std::erase_if(voices, [](const Voice& voice) { return !voice.oneShot; });
  paused = false;
  if (clip) Begin(*clip, seconds, {}, false);
}

void SoundSource::PlayOneShot(const SoundClip* shot, float shotVolume, Pace pace, float shotPitch) {
  if (shot) Begin(*shot, 0, {shotVolume, shotPitch, pace}, true);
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

void SoundSource::Begin(const SoundClip& played, double delay, Own own, bool oneShot) {
  if (!IsActiveAndEnabled()) return;
  static uint64_t lastId = 0;
  const SoundClip& take = played.NextTake();
  const float pitched = own.pitch * RandomPitch(take.pitchSpread);
  // A delay of 0.5 becomes position -0.5, and one of -2 starts two seconds in. The channel is left
  // to the next Advance.
  voices.push_back({++lastId, &take, -delay, own.volume * take.volume, pitched, own.pace, oneShot});
  Mixer::Join(*this);
}

bool SoundSource::Advance(float seconds) {
  std::erase_if(voices, [&](Voice& voice) { return !Advance(voice, seconds); });
  return !voices.empty();
}

bool SoundSource::Advance(Voice& voice, float seconds) const {
  // On the master bus, its own settings stay at their defaults, or the master's would count twice.
  // The gain below leaves out the second factor for the same reason.
  const Mixer::Settings own = bus == Bus::Master ? Mixer::Settings() : Mixer::Of(bus), master = Mixer::Of(Bus::Master);
  // A steady voice ignores the pitch of both buses, so a slow bus does not hold it either.
  // Otherwise 0.2 times 0.4 gives 0.08, below kSlowestPitch, and the voice waits.
  const float pace = voice.pace == Pace::Steady ? 1 : own.pitch * master.pitch;
  const output::Channel::Settings settings = voice.settings = {
      .gain = Clamp01(volume) * voice.volume * GainOf(Bus::Master) * (bus == Bus::Master ? 1 : GainOf(bus)),
      .pitch = std::max(0.f, pitch * voice.pitch * pace),
      .cutoff = std::min(own.cutoff, master.cutoff),
      .loop = loop && !voice.oneShot,
      .paused = paused || pace < kSlowestPitch};

  const bool fresh = !voice.channel;
  if (fresh) voice.channel = output::Channel::Make(*voice.clip, voice.position);
  if (voice.channel) {
    if (!voice.channel->Update(settings)) return false;
    // A channel made in this call was given the voice's position, so there is nothing to read back
    // until the next one.
    if (!fresh) voice.position = voice.channel->Position();
  } else if (!settings.paused) {
    // Goes on as if it were heard: half a second at pitch 2 moves it by one second.
    voice.position += seconds * settings.pitch;
  }

  const double length = voice.clip->Length();
  // A streamed loop counts on beyond its length, so 65 seconds into a clip of 60 becomes 5.
  if (settings.loop && voice.position >= length) voice.position = std::fmod(voice.position, length);
  return voice.channel || voice.position < length;
}

void SoundSource::Report(std::vector<Mixer::Sound>& sounds) const {
  for (const Voice& voice : voices) {
    const auto& [gain, pitch, cutoff, isLoop, isPaused] = voice.settings;
    // Delayed plays are left out until they begin. One without a channel is listed with gain 0,
    // since nobody hears it.
    if (voice.position >= 0) sounds.push_back({voice.id, voice.clip, voice.channel ? gain : 0, pitch, isPaused});
  }
}

// The voices stay with their positions, so the next Advance asks for new channels from there.
void SoundSource::DropChannels() {
  for (Voice& voice : voices) voice.channel.reset();
}

}  // namespace engine
