/*
 * Finds sound files by resource path, checks that they can be played and remembers the outcome for
 * the whole run. Load and ProblemOfEffect both go through Find, which opens a file only on the
 * first request for its path. Find also gathers the numbered takes, which NextTake later chooses
 * from. The map and the random generator are shared without a lock, so calls must not overlap.
 */
#include "Engine/Sound/SoundClip.h"

#include <array>
#include <optional>
#include <random>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Sound/Decoder.h"
#include "Engine/Sound/Output.h"

namespace engine {
namespace {

constexpr std::array kEndings{".flac", ".ogg", ".wav"};
constexpr int kLowestRate = 8'000, kHighestRate = 192'000, kLongestSeconds = 3600;

// The order matters: the rate is checked before it divides, and the channels before a frame is
// read into an array with room for two samples.
std::string ProblemOf(Decoder& decoder) {
  if (!decoder.Problem().empty()) return decoder.Problem();
  if (decoder.channels > 2) return "more than two channels";
  if (decoder.rate < kLowestRate || decoder.rate > kHighestRate) return Concat("a rate of ", decoder.rate, " Hz");
  if (decoder.frames <= 0) return "empty";
  if (decoder.frames / decoder.rate > kLongestSeconds) return "longer than an hour";

  std::array<int16_t, 2> last;
  // Reading the very last frame shows whether the file really holds as many as it claims.
  if (!decoder.Seek(decoder.frames - 1) || decoder.Read(last) != 1) return "cut short";
  return "";
}

std::optional<SoundClip> Open(std::string_view path, const std::string& file) {
  Decoder decoder(file);
  if (const std::string problem = ProblemOf(decoder); !problem.empty()) {
    LogError(file, ": no usable sound: ", problem);
    return std::nullopt;
  }
  static const Json levels = Resources::ReadJson("sound/levels.json").value_or(Json());
  SoundClip clip;
  clip.path = path;
  clip.name = path.substr(path.rfind('/') + 1);
  clip.file = file;
  clip.frames = decoder.frames;
  clip.rate = decoder.rate;
  clip.channels = decoder.channels;
  clip.volume = static_cast<float>(levels[path]["volume"].AsNumber().value_or(1));
  clip.pitchSpread = static_cast<float>(levels[path]["pitch"].AsNumber().value_or(0));
  return clip;
}

}  // namespace

const SoundClip* SoundClip::Find(std::string_view path) {
  // An empty optional marks a path that was tried in vain, so it is neither searched for nor
  // logged again.
  static NameMap<std::optional<SoundClip>> clips;
  if (const auto known = clips.find(path); known != clips.end()) return known->second ? &*known->second : nullptr;

  // Must stay valid while the search for takes adds entries to the same map. That search starts at
  // "_2" and stops at the first gap: without "hit_3", "hit_4" is not found.
  std::optional<SoundClip>& clip = clips[std::string(path)];
  for (const char* ending : kEndings) {
    // When several endings exist, the last one in kEndings wins.
    if (const auto file = Resources::Locate(Concat(path, ending))) clip = Open(path, *file);
  }
  if (!clip) return nullptr;
  while (const SoundClip* take = Find(Concat(clip->path, "_", clip->takes.size() + 2))) clip->takes.push_back(take);
  return &*clip;
}

const SoundClip* SoundClip::Load(std::string_view path) {
  const SoundClip* clip = Find(path);
  if (!clip) LogWarning("No sound \"", path, "\"");
  return clip;
}

std::string SoundClip::ProblemOfEffect(std::string_view name) {
  return name.empty() || Find(Concat("sound/sfx/", name)) ? "" : Concat("no sound \"", name, "\"");
}

void SoundClip::Preload() const {
  output::Preload(*this);
  for (const SoundClip* take : takes) output::Preload(*take);
}

const SoundClip& SoundClip::NextTake() const {
  // Chance of its own: a sound more or less must not change what a seeded game draws.
  static std::minstd_rand chance;
  if (takes.empty()) return *this;
  // Steps on by 1 to takes.size() places in a ring that includes this clip, so it cannot land on
  // the last one again. With two takes and lastTake 0, the result is 1 or 2.
  lastTake = (lastTake + 1 + chance() % takes.size()) % (takes.size() + 1);
  return lastTake == 0 ? *this : *takes[lastTake - 1];
}

}  // namespace engine
