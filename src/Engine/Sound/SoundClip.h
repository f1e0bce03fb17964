#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A sound file and how loud it should be played. Clips live for the whole run and hold no samples: short ones are
// decoded when they are first played, long ones are streamed.
struct SoundClip {
  // By resource path without the ending, such as "sound/sfx/outgame/sfx_coin". None and a log line when it is
  // missing or broken.
  static const SoundClip* Load(std::string_view path);
  // The same, but a missing clip is not worth a log line.
  static const SoundClip* Find(std::string_view path);
  // For the Validate of a class that names an effect below sound/sfx, or none.
  static std::string ProblemOfEffect(std::string_view name);

  double Length() const { return static_cast<double>(frames) / rate; }  // seconds
  bool IsStreamed() const { return Length() > 5; }
  // Decodes a short clip and its takes now, so that their first play does not have to.
  void Preload() const;
  // This one or another of its takes, but never the one of last time: the ear knows a recording again at once.
  const SoundClip& NextTake() const;

  std::string name;  // the path's last part
  std::string file;
  int64_t frames = 0;
  int rate = 0;
  int channels = 0;
  float volume = 1;
  float pitchSpread = 0;  // each play is up to so many semitones higher or lower
  std::string path;
  // Further recordings of the same: "hit_2", "hit_3" … beside "hit". Nobody asks for them by name.
  std::vector<const SoundClip*> takes;

 private:
  mutable size_t lastTake = 0;
};

}  // namespace engine
