#pragma once

#include <string>
#include <vector>

#include "Engine/Sound/Mixer.h"

namespace engine {

// An ear in place of the sound device: while it lives, it hears what the game plays, frame by frame, and notes when
// each sound starts, waits, goes on and ends.
class SoundRecorder {
 public:
  static constexpr int kRate = 44100;

  enum class Turn { start, pause, resume, end };
  struct Note {
    double second;  // of the recording
    Turn turn;
    Mixer::Sound sound;
  };

  // With a WAV file, the recording goes to its end from time to time, and the notes into a text file beside it, one a
  // line: second, turn, number, clip, gain, pitch.
  explicit SoundRecorder(std::string wavFile = "");
  ~SoundRecorder();
  SoundRecorder(const SoundRecorder&) = delete;
  SoundRecorder& operator=(const SoundRecorder&) = delete;

  static void RemoveFiles(const std::string& wavFile);

  // When a clip, such as "sfx/outgame/tick", or another of its takes has started.
  std::vector<double> StartsOf(std::string_view clip) const;

  // Since the last writing.
  std::vector<float> samples;  // left and right in turn
  std::vector<Note> notes;

 private:
  void Hear();
  void Compare();
  void Write();

  const std::string file;
  int64_t frames = 0;
  std::vector<Mixer::Sound> before;
};

}  // namespace engine
