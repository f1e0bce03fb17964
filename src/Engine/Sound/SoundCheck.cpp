// What a sound file alone can tell: whether it clicks, lags, clips or pushes the loudspeaker, how loud it is among its
// kind, and whether anybody plays it.
#include <algorithm>
#include <atomic>
#include <cmath>
#include <span>
#include <thread>
#include <vector>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Mentions.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Json.h"
#include "Engine/Sound/Decoder.h"
#include "Engine/Sound/SoundClip.h"

namespace engine {
namespace {

using Wave = std::vector<float>;  // both sides as one

// Sixteen-bit samples run from -32768 to 32767, so dividing by this gives -1 up to just under 1.
constexpr float kFullScale = 32768;

// The lower bound keeps silence from becoming minus infinity: 0 gives -120 dB, 0.5 about -6, and 1
// gives 0.
float Decibels(float value) { return 20 * std::log10(std::max(value, 1e-6f)); }

// Decodes the whole file into memory, piece by piece, until the decoder hands out no more frames.
// The result has one value per frame, so an index divided by the rate is a time in seconds.
Wave Read(const SoundClip& clip) {
  Decoder decoder(clip.file);
  std::vector<int16_t> piece(size_t{1} << 16);
  Wave wave;
  while (const int64_t frames = decoder.Read(piece)) {
    for (int64_t at = 0; at < frames * clip.channels; at += clip.channels) {
      // In stereo this is the mean of left and right: 16384 and 0 give 0.25. In mono both indices
      // are the same sample, which is added twice and halved again.
      wave.push_back((piece[at] + piece[at + clip.channels - 1]) / (2 * kFullScale));
    }
  }
  return wave;
}

float Highest(std::span<const float> wave) {
  float highest = 0;
  for (const float sample : wave) highest = std::max(highest, std::abs(sample));
  return highest;
}

// How far a sample lies off the straight line through its neighbours, doubled. The caller must
// keep `at` off the first and the last sample.
float Bend(const Wave& wave, size_t at) { return std::abs(wave[at - 1] - 2 * wave[at] + wave[at + 1]); }

// A wave that breaks off bends more at the joint than anywhere near it.
bool ClicksBetween(const Wave& first, const Wave& second, int rate) {
  // Up to 50 ms from each side, 2205 samples at 44100 Hz, or less when one wave is shorter. The
  // joint then lies between near - 1 and near.
  const size_t near = std::min({first.size(), second.size(), static_cast<size_t>(rate / 20)});
  Wave joined(first.end() - static_cast<std::ptrdiff_t>(near), first.end());
  joined.insert(joined.end(), second.begin(), second.begin() + static_cast<std::ptrdiff_t>(near));
  // Starts just under the 0.0051 asked for below, so that a joint with hardly any bend is not
  // reported, however smooth its surroundings.
  float atJoint = 0.005f, elsewhere = 0;
  for (size_t at = 1; at + 1 < joined.size(); ++at) {
    // Only the bends at near - 1 and near reach across the joint. The first test is written as a
    // sum because near - 2 would wrap round for a very short wave.
    float& place = at + 2 > near && at < near + 1 ? atJoint : elsewhere;
    place = std::max(place, Bend(joined, at));
  }
  // With a sharpest bend of 0.02 elsewhere, the joint must exceed 0.03. Noisy sounds bend sharply
  // throughout, and so may bend more at their joint, too.
  return atJoint > std::max(0.0051f, 1.5f * elsewhere);
}

struct Judged {
  const SoundClip& clip;
  std::string kind;
  bool isLoop;
  float phone;        // its loudest moment on a phone, as the game plays it
  float least, most;  // what its kind has there
};

// Gives the faults as one text, parted by semicolons, or an empty one. It runs on several threads
// at once, so it keeps to its own locals and leaves the logging to CheckSounds.
std::string FaultsOf(const Judged& sound) {
  constexpr float kMostOffset = 0.003f, kEffectPeak = -3, kLatest = 0.012f, kCutOff = 0.02f;
  const Wave wave = Read(sound.clip);
  const float peak = Highest(wave);
  const bool isEffect = sound.clip.path.starts_with("sound/sfx/");
  std::string faults;
  const auto add = [&](const auto&... parts) { faults += Concat(faults.empty() ? "" : "; ", parts...); };

  double sum = 0;
  for (const float sample : wave) sum += sample;
  // The mean of a wave that swings evenly about zero is near 0. One of 0.0123 is above the limit
  // and is reported as 1.2 %.
  const auto offset = static_cast<float>(std::abs(sum / static_cast<double>(wave.size())));
  if (offset > kMostOffset) add("it pushes the loudspeaker out by ", std::lround(offset * 1000) / 10.0, " %");
  if (peak >= 1 - 1 / kFullScale) add("it clips");
  // Effects that play once should peak between -4 and -2 dB, roughly 0.63 to 0.79 of full scale.
  if (isEffect && !sound.isLoop && std::abs(Decibels(peak) - kEffectPeak) > 1)
    add("its peak is ", std::lround(Decibels(peak)), " dB");
  // The wave follows itself, so its last moments are joined to its first, as in a loop.
  if (sound.isLoop && ClicksBetween(wave, wave, sound.clip.rate)) add("it clicks where it repeats");
  if (isEffect && !sound.isLoop) {
    // The sound begins at the first sample above a hundredth of the peak, 40 dB below it. If there
    // is none, the whole length counts as silence.
    const auto first = std::find_if(wave.begin(), wave.end(), [&](float s) { return std::abs(s) > peak / 100; });
    const float silence = static_cast<float>(first - wave.begin()) / static_cast<float>(sound.clip.rate);
    if (silence > kLatest) add("it begins ", std::lround(silence * 1000), " ms late");
    // The last three samples must have come down to 0.02. The minimum is needed because last() may
    // not ask for more samples than the span has.
    if (Highest(std::span(wave).last(std::min<size_t>(wave.size(), 3))) > kCutOff) add("its end is cut off");
  }
  if (sound.phone < sound.least || sound.phone > sound.most) {
    // The factor that leads to the middle of the range. Heard at -24 with a range of -20 to -16, a
    // sound lacks 6 dB, so a volume of 0.5 becomes 1. The present volume is multiplied because
    // `phone` already contains it.
    const float change = std::pow(10.0f, ((sound.least + sound.most) / 2 - sound.phone) / 20);
    add("on a phone it is heard at ", std::lround(sound.phone), " LUFS, and a ", sound.kind, " at ", sound.least,
        " to ", sound.most, ": give it a volume of ", std::lround(sound.clip.volume * change * 100) / 100.0);
  }
  return faults;
}

// By its path, or by what follows its folder. A tune's parts have one name.
bool IsCalled(const SoundClip& clip) {
  // The search starts behind "sound/", so "sound/sfx/outgame/sfx_coin" becomes "outgame/sfx_coin".
  // Without a further slash, npos + 1 is 0 and the whole path remains.
  std::string name = clip.path.substr(clip.path.find('/', std::string_view("sound/").size()) + 1);
  for (const std::string_view part : {"_intro", "_loop"}) {
    if (name.ends_with(part)) name.resize(name.size() - part.size());
  }
  return Mentions::OfProject().Quote(name) || Mentions::OfProject().Quote(clip.path);
}

// Loads the clips and gathers their measurements on one thread, since SoundClip::Find fills a map
// without a lock. Only the slow decoding is shared among workers.
void CheckSounds() {
  std::vector<const SoundClip*> clips, takes;
  for (const char* ending : {".flac", ".ogg", ".wav"}) {
    for (const std::string& path : Resources::List("sound", ending)) {
      const SoundClip* clip = SoundClip::Load(path);
      if (!clip) continue;
      clips.push_back(clip);
      takes.insert(takes.end(), clip->takes.begin(), clip->takes.end());
    }
  }

  struct Finding {
    Judged sound;
    std::string faults;
  };
  std::vector<Finding> findings;
  const Json loudness = Resources::ReadJson("sound/loudness.json").value_or(Json());
  for (const SoundClip* clip : clips) {
    const Json& measured = loudness["sounds"][clip->path];
    const std::string kind(measured["kind"].AsText().value_or(""));
    const Json::Array& range = loudness["kinds"][kind].Items();
    // A range is a lowest and a highest loudness. Without both there is nothing to compare with,
    // so the clip's other checks are skipped, too.
    if (range.size() != 2) {
      LogError(clip->file, ": its kind is not among those of assets/sound/effects.json");
      continue;
    }
    const auto number = [](const Json& value) { return static_cast<float>(value.AsNumber().value_or(0)); };
    const float heard = number(measured["phone"]) + Decibels(clip->volume);
    findings.push_back(
        {{*clip, kind, measured["loops"].AsBool().value_or(false), heard, number(range[0]), number(range[1])}, ""});
    // Takes are reached through the first recording, so they need no mention of their own.
    const bool isTake = std::find(takes.begin(), takes.end(), clip) != takes.end();
    if (!isTake && !IsCalled(*clip)) LogError(clip->file, ": nobody plays it");
  }
  {
    // Each index is handed out once and each worker writes only to that finding, so no lock is
    // needed. The vector must not grow meanwhile. The block's end joins the threads, before `next`
    // goes and before the faults are read.
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::thread::hardware_concurrency());
    for (std::jthread& worker : workers) {
      worker = std::jthread([&] {
        for (size_t at; (at = next++) < findings.size();) findings[at].faults = FaultsOf(findings[at].sound);
      });
    }
  }
  for (const auto& [sound, faults] : findings) {
    if (!faults.empty()) LogError(sound.clip.file, ": ", faults);
  }
}

const AssetCheck check("sounds", CheckSounds);

}  // namespace
}  // namespace engine
