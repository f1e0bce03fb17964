/*
 * Mixes the game's sounds into memory instead of a device and keeps a list of what happened to
 * each play. Once the mixer announces a mix, Hear first lets Compare note the changes and then
 * fetches as many samples as the frame lasted. `frames` counts what has been heard and gives the
 * notes their times. With a file, Write appends samples and notes from time to time and empties
 * both; without one they pile up in memory.
 */
#include "Engine/Sound/SoundRecorder.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Sound/SoundClip.h"

namespace engine {
namespace {

// Ten seconds of two sides, 882000 values.
constexpr size_t kWrittenAtOnce = size_t{2} * 10 * SoundRecorder::kRate;

std::string NotesBeside(const std::string& wavFile) {
  return std::filesystem::path(wavFile).replace_extension(".txt").string();
}

std::string_view ShortPath(const SoundClip& clip) {
  constexpr std::string_view kTop = "sound/";
  return std::string_view(clip.path).substr(clip.path.starts_with(kTop) ? kTop.size() : 0);
}

}  // namespace

SoundRecorder::SoundRecorder(std::string wavFile) : file(std::move(wavFile)) {
  if (!Mixer::OpenLoopback(kRate)) LogError("There is nothing to mix the sounds with");
  Mixer::OnMixed().Add(this, &SoundRecorder::Hear);
  // Nothing has been heard yet, but this creates the file, or sets `frames` to the length of one
  // that exists, so that the first notes already count from there.
  Write();
}

SoundRecorder::~SoundRecorder() {
  // Comes first, so that no further mix calls Hear while the recorder is being taken down.
  Mixer::OnMixed().RemoveAll(this);
  Mixer::Close();
  // What still sounds ends with the recording; otherwise its start would have no matching end.
  for (const Mixer::Sound& sound : before) notes.push_back({static_cast<double>(frames) / kRate, Turn::end, sound});
  Write();
}

void SoundRecorder::RemoveFiles(const std::string& wavFile) {
  std::error_code ignored;
  std::filesystem::remove(wavFile, ignored);
  std::filesystem::remove(NotesBeside(wavFile), ignored);
}

// Sees only the notes still in memory, so with a file those already written are missing. An
// unknown clip gives an empty list.
std::vector<double> SoundRecorder::StartsOf(std::string_view clip) const {
  const SoundClip* wanted = SoundClip::Load(Concat("sound/", clip));
  std::vector<double> starts;
  for (const auto& [second, turn, sound] : notes) {
    const bool isOne =
        wanted && (sound.clip == wanted || std::count(wanted->takes.begin(), wanted->takes.end(), sound.clip));
    if (turn == Turn::start && isOne) starts.push_back(second);
  }
  return starts;
}

void SoundRecorder::Hear() {
  // Must come before `frames` grows, so that a change bears the time at which this frame's samples
  // begin.
  Compare();
  const size_t heard = samples.size();
  // Real time, whatever the game's own speed: a sixtieth of a second gives 735 frames, which are
  // 1470 values.
  const auto added = static_cast<int64_t>(std::lround(Time::UnscaledDelta() * kRate));
  samples.resize(heard + 2 * added);
  if (added > 0) Mixer::Listen(std::span(samples).subspan(heard));
  frames += added;
  if (!file.empty() && samples.size() >= kWrittenAtOnce) Write();
}

// A play that is new has started, one that is missing has ended.
void SoundRecorder::Compare() {
  std::vector<Mixer::Sound> now = Mixer::Sounding();
  const auto in = [](const std::vector<Mixer::Sound>& list, const Mixer::Sound& sound) {
    return std::find_if(list.begin(), list.end(), [&](const Mixer::Sound& other) { return other.id == sound.id; });
  };
  const auto note = [&](Turn turn, const Mixer::Sound& sound) {
    notes.push_back({static_cast<double>(frames) / kRate, turn, sound});
  };
  for (const Mixer::Sound& sound : before) {
    if (in(now, sound) == now.end()) note(Turn::end, sound);
  }
  for (const Mixer::Sound& sound : now) {
    const auto known = in(before, sound);
    if (known == before.end()) note(Turn::start, sound);
    // A new play counts as not paused before, so one that begins paused gets a start and then a
    // pause.
    if (sound.paused != (known != before.end() && known->paused))
      note(sound.paused ? Turn::pause : Turn::resume, sound);
  }
  before = std::move(now);
}

void SoundRecorder::Write() {
  if (file.empty()) return;
  SF_INFO info{.samplerate = kRate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
  // Opening for reading and writing keeps what the file already holds; opening for writing alone
  // would empty it.
  SNDFILE* wav = sf_open(file.c_str(), SFM_RDWR, &info);
  // Samples and notes are kept on this way out, so a later call can still write them.
  if (!wav) return LogError(file, ": cannot be written: ", sf_strerror(nullptr));
  // Without this, a mix louder than full scale would wrap round to the opposite sign when turned
  // into 16 bits.
  sf_command(wav, SFC_SET_CLIPPING, nullptr, SF_TRUE);
  const int64_t end = sf_seek(wav, 0, SEEK_END);
  if (frames == 0) frames = end;  // an earlier life of the game has begun this file
  sf_writef_float(wav, samples.data(), static_cast<sf_count_t>(samples.size() / 2));
  sf_close(wav);
  samples.clear();

  std::ofstream list(NotesBeside(file), std::ios::app);
  for (const auto& [second, turn, sound] : notes) {
    list << Concat(second, '\t', EnumName(turn), '\t', sound.id, '\t', ShortPath(*sound.clip), '\t', sound.gain, '\t',
                   sound.pitch, '\n');
  }
  notes.clear();
}

}  // namespace engine
