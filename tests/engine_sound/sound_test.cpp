/*
 * Plays generated waves through a loopback mixer and measures what comes out. The fixture writes
 * each wave as a FLAC file into a temporary resource folder, and SourceOf loads it into a new
 * SoundSource. Hear steps the game by a frame and then draws just as much sound from the mixer, so
 * both times advance together. Tests then compare the samples with the wave itself, or only their
 * peak. Others run without a device, record to a file or load broken clips.
 */
#include <gtest/gtest.h>
#include <sndfile.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <set>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Math.h"
#include "Engine/Sound/Decoder.h"
#include "Engine/Sound/SoundRecorder.h"
#include "Engine/Sound/SoundSource.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

using namespace engine;

namespace {

constexpr int kRate = 44100;

// The height is 0.5, and at 441 Hz one wave takes exactly 100 frames, which the tests below rely
// on.
float Sine(float hertz, int frame) { return 0.5f * static_cast<float>(std::sin(2 * M_PI * hertz * frame / kRate)); }

float Peak(const std::vector<float>& heard) {
  float peak = 0;
  // Only the second half counts, so that a start, a fade or a change of volume has settled.
  for (size_t i = heard.size() / 2; i < heard.size(); ++i) peak = std::max(peak, std::abs(heard[i]));
  return peak;
}

class Sound : public testing::Test {
 protected:
  Sound() {
    folder = testing::TempDir() + "sound_XXXXXX";
    // mkdtemp writes the real name over the X's in place, so the folder is valid only from here
    // on.
    EXPECT_TRUE(mkdtemp(folder.data()));
    Resources::AddRoot(folder);
    EXPECT_TRUE(Mixer::OpenLoopback(kRate));
  }
  ~Sound() override {
    // The mixer stops before the folder goes, because a streamed clip may still be reading its
    // file.
    Mixer::Close();
    Resources::RemoveRoot(folder);
    std::filesystem::remove_all(folder);
  }

  // Clips are remembered by path, so each gets a new one.
  std::string Write(int frames, const std::function<float(int)>& wave, int channels = 2, std::string path = "") {
    // The count is static, so names stay different across all tests of one run and no clip is
    // taken from an earlier one.
    static int count = 0;
    if (path.empty()) path = Concat("clip", ++count);
    SF_INFO info{.samplerate = kRate, .channels = channels, .format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16};
    SNDFILE* file = sf_open(FileOf(path).c_str(), SFM_WRITE, &info);
    std::vector<float> samples;
    // Every channel gets the same sample, so listening to the left one is enough.
    for (int frame = 0; frame < frames; ++frame) samples.insert(samples.end(), channels, wave(frame));
    // This call counts in frames, not in single samples.
    sf_writef_float(file, samples.data(), frames);
    sf_close(file);
    return path;
  }
  std::string FileOf(const std::string& path) const { return folder + "/" + path + ".flac"; }

  SoundSource& SourceOf(int frames, const std::function<float(int)>& wave) {
    SoundSource& source = Spawn<SoundSource>();
    source.clip = SoundClip::Load(Write(frames, wave));
    return source;
  }

  // The left ear, frame after frame of the game.
  static std::vector<float> Hear(float seconds) {
    // One frame of the game at 60 per second is 735 frames of sound, or 1470 values for two
    // channels.
    std::vector<float> left, both(2 * kRate / 60);
    for (long frame = std::lround(seconds * 60); frame > 0; --frame) {
      StepFrames();
      Mixer::Listen(both);
      for (size_t i = 0; i < both.size(); i += 2) left.push_back(both[i]);
    }
    return left;
  }

  std::string folder;
};

TEST_F(Sound, ALoopFollowsItsIntroAndItselfWithoutAGap) {
  // The intro ends 37 frames into a wave, so a gap or a wrong start would show. The loop holds
  // seven whole waves and therefore joins onto itself, and at 700 frames it is shorter than one
  // frame of the game.
  constexpr int kIntro = 6 * kRate + 37, kLoop = 700;
  const auto tune = [](int frame) { return Sine(441, frame); };
  SoundSource& intro = SourceOf(kIntro, tune);
  // The loop takes up the wave at the point where the intro leaves it.
  SoundSource& loop = SourceOf(kLoop, [&](int frame) { return tune(kIntro + frame); });
  loop.loop = true;
  intro.Play();
  loop.PlayDelayed(intro.clip->Length());

  const std::vector<float> heard = Hear(7);
  // The device's limiter looks a little ahead, which delays everything alike.
  int delay = 0;
  while (std::abs(heard.at(delay + 1)) < 0.01f) ++delay;
  // The tune is 0 at frame 0 and about 0.03 at frame 1, so the search stops one short of the first
  // audible frame, and that is where the tune starts.
  for (int frame = 0; frame + delay < std::ssize(heard); ++frame) {
    ASSERT_NEAR(heard[frame + delay], tune(frame), 0.002f) << "at frame " << frame;
  }
  EXPECT_FALSE(intro.IsPlaying());
  EXPECT_TRUE(loop.IsPlaying());
}

TEST_F(Sound, VolumesMultiplyAndActOnWhatAlreadySounds) {
  SoundSource& source = SourceOf(kRate, [](int frame) { return Sine(441, frame); });
  source.bus = Bus::Music;
  source.loop = true;
  source.Play();

  // The expected peak is 0.5 * volume * 10^(decibels / 20). So -20 gives 0.05, and -6.02 on both
  // the music and the master bus halves twice, to 0.125. The first case turns down the effects
  // bus, which must not touch music.
  const struct {
    float volume, music, effects, master, peak;
  } cases[] = {{1, 0, -80, 0, 0.5f},
               {0.5f, 0, 0, 0, 0.25f},
               {1, -20, 0, 0, 0.05f},
               {1, -6.02f, 0, -6.02f, 0.125f},
               {1, 0, 0, -80, 0}};
  for (const auto& c : cases) {
    source.volume = c.volume;
    Mixer::Of(Bus::Music).decibels = c.music;
    Mixer::Of(Bus::Effects).decibels = c.effects;
    Mixer::Of(Bus::Master).decibels = c.master;
    EXPECT_NEAR(Peak(Hear(0.1f)), c.peak, 0.003f);
  }
}

TEST_F(Sound, TheLowPassMufflesHighTonesOnly) {
  Mixer::Of(Bus::Effects).cutoff = 1000;
  // One tone lies far below the cutoff of 1000 and the other far above, so the slope of the filter
  // does not matter.
  for (const auto& [hertz, passes] : {std::pair{150.f, true}, {6000.f, false}}) {
    SoundSource& source = SourceOf(kRate, [hertz = hertz](int frame) { return Sine(hertz, frame); });
    source.Play();
    EXPECT_NEAR(Peak(Hear(0.2f)), passes ? 0.5f : 0, 0.05f) << hertz;
    source.Stop();
  }
}

TEST_F(Sound, KeepsTheSameTimeWithAndWithoutADevice) {
  for (const int seconds : {2, 6}) {  // decoded whole, and streamed
    for (const bool heard : {true, false}) {
      SCOPED_TRACE(Concat(seconds, " s, heard: ", heard));
      heard ? void(Mixer::OpenLoopback(kRate)) : Mixer::Close();
      // Without a device there is nothing to draw sound from, so only the game's frames move the
      // source on.
      const auto pass = [&](float time) { heard ? void(Hear(time)) : StepSeconds(time); };
      SoundSource& source = SourceOf(seconds * kRate, [](int frame) { return Sine(441, frame); });
      // At half pitch one second of the game covers half a second of the clip.
      Mixer::Of(Bus::Effects).pitch = 0.5f;
      source.Play();
      pass(1);
      EXPECT_NEAR(source.Time(), 0.5f, 0.02f);

      source.Pause();
      pass(1);
      EXPECT_NEAR(source.Time(), 0.5f, 0.02f);
      EXPECT_FALSE(source.IsPlaying());

      source.Resume();
      Mixer::Of(Bus::Effects).pitch = 1;
      // The source stands at 0.5 s, so this brings it to 0.1 s before the end, and the next 0.2 s
      // carry it past. For the clip of 2 s that is 1.9 and then 2.1.
      pass(seconds - 0.6f);
      EXPECT_TRUE(source.IsPlaying());
      pass(0.2f);
      EXPECT_FALSE(source.IsPlaying());
    }
  }
}

TEST_F(Sound, AStreamGoesOnAfterALongFrameAndOnANewDevice) {
  // The first two seconds are silent, so a stream that started over would be caught by its
  // silence.
  SoundSource& source = SourceOf(9 * kRate, [](int frame) { return frame < 2 * kRate ? 0 : Sine(441, frame); });
  source.Play();
  Hear(0.5f);
  std::vector<float> missed(2 * 4 * kRate);
  // Four seconds are drawn at once with no frame of the game between, as after a long stall. The
  // stream must then be heard at about 4.5 s, well inside the tone.
  Mixer::Listen(missed);
  EXPECT_NEAR(Peak(Hear(0.2f)), 0.5f, 0.01f);

  const float before = source.Time();
  // Opening again replaces the device while the source plays; it has to go on from the same place.
  Mixer::OpenLoopback(kRate);
  EXPECT_NEAR(Peak(Hear(0.2f)), 0.5f, 0.01f);
  EXPECT_NEAR(source.Time(), before + 0.2f, 0.04f);
}

TEST_F(Sound, OneShotsOverlapAndAllEndsWithTheNode) {
  SoundSource& source = SourceOf(kRate, [](int frame) { return Sine(441, frame); });
  source.PlayOneShot(source.clip, 0.5f);
  source.PlayOneShot(source.clip);
  // Both start in the same frame and so in step: 0.5 * 0.5 + 0.5 = 0.75.
  EXPECT_NEAR(Peak(Hear(0.1f)), 0.75f, 0.01f);

  source.GetNode().SetActive(false);
  // Playing on a node that is switched off must stay silent.
  source.Play();
  EXPECT_NEAR(Peak(Hear(0.1f)), 0, 0.001f);

  source.playOnEnable = true;
  source.GetNode().SetActive(true);
  for (int i = 0; i < 300; ++i) source.PlayOneShot(source.clip, 0);  // more than the device has channels
  // The silent shots must not push out the sound that began when the node was enabled.
  EXPECT_NEAR(Peak(Hear(0.1f)), 0.5f, 0.01f);
  Hear(1);
  EXPECT_FALSE(source.IsPlaying());
}

// From one frame to the next the wave moves by 0.03 at most, and a click by its height.
TEST_F(Sound, EndsAndPausesWithoutAClick) {
  for (const int seconds : {2, 6}) {  // decoded whole, and streamed
    SoundSource& source = SourceOf(seconds * kRate, [](int frame) { return Sine(441, frame); });
    std::vector<float> heard;
    // The pieces are joined into one list, so a jump between two of them is caught as well.
    const auto hear = [&] {
      const std::vector<float> more = Hear(0.2f);
      heard.insert(heard.end(), more.begin(), more.end());
    };
    source.Play();
    hear();
    source.Pause();
    hear();
    source.Resume();
    hear();
    source.Stop();
    hear();
    for (size_t i = 1; i < heard.size(); ++i) {
      ASSERT_LT(std::abs(heard[i] - heard[i - 1]), 0.04f) << seconds << " s, at " << static_cast<double>(i) / kRate;
    }
  }
}

TEST_F(Sound, PlaysAOneShotAtAPitchOfItsOwn) {
  SoundSource& source = SourceOf(kRate, [](int frame) { return Sine(441, frame); });
  // At pitch 2 the clip of one second lasts half a second, which lies between the two checks.
  source.PlayOneShot(source.clip, 1, SoundSource::Pace::OfBus, 2);
  Hear(0.4f);
  EXPECT_TRUE(source.IsPlaying());
  Hear(0.2f);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Sound, WaitsWhileItsBusStandsStillUnlessItsPaceIsSteady) {
  SoundSource& source = SourceOf(kRate, [](int frame) { return Sine(441, frame); });
  source.Play();
  Hear(0.2f);
  // A pitch this close to zero counts as standing still, so silence is expected and not a very low
  // hum.
  Mixer::Of(Bus::Effects).pitch = 0.01f;
  EXPECT_NEAR(Peak(Hear(0.5f)), 0, 0.001f);
  // A steady shot ignores the pitch of its bus and sounds while the source itself waits.
  source.PlayOneShot(source.clip, 0.5f, SoundSource::Pace::Steady);
  EXPECT_NEAR(Peak(Hear(0.5f)), 0.25f, 0.01f);
  Mixer::Of(Bus::Effects).pitch = 1;
  // The source has kept its place at 0.2 s through a whole second. The 0.9 s that follow take it
  // past the end of the clip.
  EXPECT_NEAR(source.Time(), 0.2f, 0.04f);
  Hear(0.9f);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Sound, PlaysAllTakesOfAClipButNoneTwiceRunning) {
  const auto silence = [](int) { return 0.f; };
  // The numbered files are takes of "hit"; loading the plain name must find all three.
  for (const char* path : {"hit_2", "hit_3", "hit"}) Write(kRate, silence, 1, path);
  const SoundClip* hit = SoundClip::Load("hit");
  std::set<std::string> names;
  // Ends once every take has come up, however long that needs, and fails as soon as one repeats
  // directly.
  for (const SoundClip* last = nullptr; names.size() < 3;) {
    const SoundClip* take = &hit->NextTake();
    ASSERT_NE(take, last);
    names.insert((last = take)->name);
  }
  EXPECT_EQ(names, (std::set<std::string>{"hit", "hit_2", "hit_3"}));
}

TEST_F(Sound, ARecorderWritesWhatIsHeardAndWhen) {
  const std::string wav = folder + "/heard.wav";
  SoundSource& source = SourceOf(kRate, [](int frame) { return Sine(441, frame); });
  for (int life = 0; life < 2; ++life) {
    // The recorder lives for one turn of the loop, 1.5 s, and the next one opens the same file.
    // Two lives make the 3 s checked below.
    const SoundRecorder recorder(wav);
    StepSeconds(0.5f);
    source.Play();
    StepSeconds(0.25f);
    source.Pause();
    StepSeconds(0.25f);
    source.Stop();
    StepSeconds(0.5f);
  }
  Decoder decoder(wav);
  EXPECT_EQ(decoder.frames, 3 * kRate) << "the second one goes on where the first has ended";
  std::vector<int16_t> samples(2 * decoder.frames);
  decoder.Read(samples);
  const auto isLoud = [&](float second) {
    const auto from = samples.begin() + 2 * std::lround(second * kRate);
    // The 1000 values are 500 frames of two channels, or five whole waves, so the crest is always
    // met. Half height is about 16,000 of 32,767, well over the threshold.
    return *std::max_element(from, from + 1000) > 10000;
  };
  for (const auto& [second, loud] :
       {std::pair{0.4f, false}, {0.6f, true}, {0.9f, false}, {2.1f, true}, {2.4f, false}}) {
    EXPECT_EQ(isLoud(second), loud) << second;
  }

  std::ifstream notes(folder + "/heard.txt");
  // Only the time and the turn are compared; the rest of each line is read and dropped.
  std::string found, second, turn, rest;
  while (notes >> second >> turn && std::getline(notes, rest)) found += Concat(second, " ", turn, ", ");
  // The times of the second life are those of the first plus 1.5.
  EXPECT_EQ(found, "0.5 start, 0.75 pause, 1 end, 2 start, 2.25 pause, 2.5 end, ");
}

TEST_F(Sound, ABrokenFileIsAnErrorThatNamesIt) {
  // The frequency changes from frame to frame, which leaves the encoder little to compress.
  const auto noise = [](int frame) { return Sine(frame % 977, frame); };
  const std::string cut = Write(kRate, noise), text = Write(1, noise), empty = Write(1, noise);
  std::filesystem::resize_file(FileOf(cut), std::filesystem::file_size(FileOf(cut)) / 2);
  std::ofstream(FileOf(text)) << "no sound at all";
  std::filesystem::resize_file(FileOf(empty), 0);

  // The last file is sound in itself but has six channels, and it is turned down like the damaged
  // ones.
  for (const std::string& path : {cut, text, empty, Write(100, noise, 6)}) {
    LogCapture log;
    EXPECT_EQ(SoundClip::Find(path), nullptr);
    EXPECT_TRUE(log.Has(path + ".flac: no usable sound")) << log.Text();
  }
  LogCapture log;
  // A clip that does not exist is no error: the search gives null and logs nothing.
  EXPECT_EQ(SoundClip::Find("not/there"), nullptr);
  EXPECT_EQ(log.Text(), "");
}

}  // namespace
