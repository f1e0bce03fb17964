/*
 * Plays clips through OpenAL on a single device, whose state is in `current`. A Channel owns one
 * OpenAL source: ordinary clips share one decoded buffer per clip, while streamed clips and late
 * starts are fed in chunks by a Decoder. Channel::Update applies settings, refills the queue and
 * lists sources that have to start; EndFrame starts them together and frees those whose time to
 * fade has passed. All channels must be destroyed before Close, which resets the count and the
 * lists they use.
 */
#include "Engine/Sound/Output.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

#include "Engine/Core/Log.h"
#include "Engine/Sound/Decoder.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Sound/SoundClip.h"

namespace engine::output {
namespace {

// A stream lies two seconds ahead, which outlasts any loading, and gets there within a few frames.
constexpr int kChunkFrames = 8192, kChunks = 12, kChunksAFrame = 3;
// Bounds the channels in use; dying sources no longer count.
constexpr int kChannels = 64;
// Longer than the device computes ahead.
constexpr int kDyingFrames = 4;

// A wave that is cut off ends in a click. The device glides to a new gain, so what ends gets a moment without any.
struct DyingSource {
  ALuint source;
  std::vector<ALuint> buffers;
  int framesLeft;
};

// `decoded` is keyed by a clip's address, so a clip must stay in place while the device is open.
// The one filter serves all channels in turn.
struct Device {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  ALuint filter = 0;
  int channelsInUse = 0;
  std::unordered_map<const SoundClip*, ALuint> decoded;
  std::vector<ALuint> waiting;
  std::vector<DyingSource> dying;
};

// Never destroyed: sources may outlive the statics of this file.
Device& current = *new Device;

bool Adopt(ALCdevice* device, const ALCint* attributes) {
  if (!device) return false;
  // Stored before the steps that can fail, so that Close can clean up after them.
  current.device = device;
  current.context = alcCreateContext(device, attributes);
  if (!current.context || !alcMakeContextCurrent(current.context)) {
    Close();
    return false;
  }
  alGenFilters(1, &current.filter);
  alFilteri(current.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
  return true;
}

// A mono clip lies on both sides at its full level. OpenAL would place it in the middle, 4.5 dB below the music.
void Fill(ALuint buffer, const SoundClip& clip, const int16_t* samples, int64_t frames) {
  std::vector<int16_t> bothSides;
  if (clip.channels == 1) {
    bothSides.reserve(2 * frames);
    // The mono samples 5, 7 become 5, 5, 7, 7. Other clips go on as they are and must be stereo.
    for (const int16_t sample : std::span(samples, frames)) bothSides.insert(bothSides.end(), 2, sample);
    samples = bothSides.data();
  }
  alBufferData(buffer, AL_FORMAT_STEREO16, samples, static_cast<ALsizei>(2 * frames * sizeof(int16_t)), clip.rate);
}

ALuint Decoded(const SoundClip& clip) {
  // A new entry starts as 0, which is no buffer's name and so means that the clip is not decoded
  // yet.
  ALuint& buffer = current.decoded[&clip];
  if (buffer) return buffer;

  std::vector<int16_t> samples(clip.frames * clip.channels);
  // What could not be read stays zero, so the clip keeps its length and ends in silence.
  if (Decoder(clip.file).Read(samples) < clip.frames) LogError(clip.file, ": the sound breaks off");
  alGenBuffers(1, &buffer);
  Fill(buffer, clip, samples.data(), clip.frames);
  return buffer;
}

void Free(const DyingSource& dead) {
  // The source goes first, because OpenAL does not delete a buffer that a source still uses.
  alDeleteSources(1, &dead.source);
  alDeleteBuffers(static_cast<ALsizei>(dead.buffers.size()), dead.buffers.data());
}

ALint Ask(ALuint source, ALenum what) {
  ALint answer = 0;
  alGetSourcei(source, what, &answer);
  return answer;
}

// OpenAL's low-pass is set by its gain at 5 kHz: this is what a filter of second order has there.
float GainAtFiveKilohertz(float cutoff) { return 1 / std::sqrt(1 + std::pow(5000 / std::max(cutoff, 100.f), 4.f)); }

}  // namespace

// Where a dozen blows meet, the limiter lowers the peak instead of breaking it off.
bool Open() {
  const ALCint attributes[] = {ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
  return Adopt(alcOpenDevice(nullptr), attributes);
}

bool OpenLoopback(int rate) {
  // Stereo floats, the layout in which RenderLoopback hands over its span.
  const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                               ALC_FLOAT_SOFT,           ALC_FREQUENCY,   rate,
                               ALC_OUTPUT_LIMITER_SOFT,  ALC_TRUE,        0};
  return Adopt(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}

void Close() {
  // Sources go before buffers, and both while the context is still current. The device is last,
  // since OpenAL closes it only once its contexts are gone.
  for (const DyingSource& dying : current.dying) Free(dying);
  if (current.filter) alDeleteFilters(1, &current.filter);
  for (const auto& [clip, buffer] : current.decoded) alDeleteBuffers(1, &buffer);
  if (current.context) {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(current.context);
  }
  if (current.device) alcCloseDevice(current.device);
  current = {};
}

bool IsOpen() { return current.context != nullptr; }

bool IsLost() {
  // Without a device this stays true, so Mixer::Update does not try to open one in each frame.
  ALCint connected = ALC_TRUE;
  if (IsOpen()) alcGetIntegerv(current.device, ALC_CONNECTED, 1, &connected);
  return !connected;
}

void Suspend(bool suspended) {
  if (IsOpen()) (suspended ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(current.device);
}

void RenderLoopback(std::span<float> stereo) {
  alcRenderSamplesSOFT(current.device, stereo.data(), static_cast<ALCsizei>(stereo.size() / 2));
}

void Preload(const SoundClip& clip) {
  if (IsOpen() && !clip.IsStreamed()) Decoded(clip);
}

void EndFrame() {
  std::erase_if(current.dying, [](DyingSource& dying) {
    // A count of 0 is freed at the next EndFrame, a count of 4 at the fifth.
    const bool isDead = --dying.framesLeft < 0;
    if (isDead) Free(dying);
    return isDead;
  });
  if (current.waiting.empty()) return;
  // A single call starts all sources at the same moment, so sounds of one frame stay in step.
  alSourcePlayv(static_cast<ALsizei>(current.waiting.size()), current.waiting.data());
  current.waiting.clear();
}

std::unique_ptr<Channel> Channel::Make(const SoundClip& clip, double from) {
  if (!IsOpen() || current.channelsInUse == kChannels) return nullptr;
  ALuint source = 0;
  alGenSources(1, &source);
  if (!source) return nullptr;
  // A negative `from` is a delay: -0.5 seconds at 44100 hertz is frame -22050. A start beyond the
  // end becomes the last frame.
  return std::make_unique<Channel>(clip, source, std::min<int64_t>(std::llround(from * clip.rate), clip.frames - 1));
}

Channel::Channel(const SoundClip& clip, unsigned source, int64_t firstFrame) : clip(clip), source(source) {
  ++current.channelsInUse;
  alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
  // A shared buffer cannot begin with silence, so a delayed clip takes the way of a stream even
  // when it is short.
  if (!clip.IsStreamed() && firstFrame >= 0) {
    alSourcei(source, AL_BUFFER, static_cast<ALint>(Decoded(clip)));
    alSourcei(source, AL_SAMPLE_OFFSET, static_cast<ALint>(firstFrame));
    return;
  }
  decoder = std::make_unique<Decoder>(clip.file);
  if (firstFrame > 0) decoder->Seek(firstFrame);
  // Negative during a delay, so Position counts up to 0 until the sound begins.
  queueFront = firstFrame;
  silenceLeft = std::max<int64_t>(0, -firstFrame);
  buffers.resize(kChunks);
  alGenBuffers(kChunks, buffers.data());
  idleBuffers = buffers;
}

Channel::~Channel() {
  --current.channelsInUse;
  // Otherwise EndFrame would start a source that is about to be deleted.
  std::erase(current.waiting, source);
  const bool isHeard = settings.gain > 0 && Ask(source, AL_SOURCE_STATE) == AL_PLAYING;
  if (isHeard) alSourcef(source, AL_GAIN, 0);
  // The buffers go along, as the source may still be playing from them.
  current.dying.push_back({source, std::move(buffers), isHeard ? kDyingFrames : 0});
}

bool Channel::Update(Settings wanted) {
  if (wanted.paused) {
    // Pausing takes two updates: the first sets the gain to 0 and plays on, the second finds it at
    // 0 and pauses.
    wanted.paused = settings.gain <= 0;  // and until then it falls silent
    wanted.gain = 0;
  }
  if (wanted != settings) Apply(wanted);
  const ALint state = Ask(source, AL_SOURCE_STATE);
  // A source that has not started yet is not AL_STOPPED, so a new channel is not taken for a
  // finished one.
  const bool hasMore = decoder ? Refill() : state != AL_STOPPED;
  if (!hasMore) return false;

  // A stream also stands still after it has run dry.
  if (state != AL_PLAYING && !settings.paused) current.waiting.push_back(source);
  return true;
}

// Frames already taken off the queue plus the place within it: 8192 + 100 at 44100 hertz is about
// 0.19 seconds.
double Channel::Position() const { return static_cast<double>(queueFront + Ask(source, AL_SAMPLE_OFFSET)) / clip.rate; }

void Channel::Apply(const Settings& wanted) {
  alSourcef(source, AL_GAIN, wanted.gain);
  // OpenAL accepts only a pitch above 0.
  alSourcef(source, AL_PITCH, std::max(wanted.pitch, 0.001f));
  if (wanted.cutoff != settings.cutoff) {
    // OpenAL copies a filter's values when it is attached, so the shared filter is set first,
    // attached anew, and then free for the next channel.
    alFilterf(current.filter, AL_LOWPASS_GAINHF, GainAtFiveKilohertz(wanted.cutoff));
    alSourcei(source, AL_DIRECT_FILTER, wanted.cutoff < Mixer::kOpenCutoff ? current.filter : AL_FILTER_NULL);
  }
  // On a queue this flag would repeat the queued chunks; streams loop in QueueChunk instead.
  if (!decoder) alSourcei(source, AL_LOOPING, wanted.loop);
  // Resuming needs no call here: Update lists the source as waiting once `paused` is off.
  if (wanted.paused) alSourcePause(source);
  settings = wanted;
}

// False when nothing is queued any more.
bool Channel::Refill() {
  for (int played = Ask(source, AL_BUFFERS_PROCESSED); played > 0; --played) {
    alSourceUnqueueBuffers(source, 1, &idleBuffers.emplace_back());
    // Counting whole chunks is right because only the last chunk of a stream can be shorter.
    queueFront += kChunkFrames;
  }
  for (int count = 0; count < kChunksAFrame && !drained && !idleBuffers.empty(); ++count) drained = !QueueChunk();
  return idleBuffers.size() < buffers.size();
}

// False when it was the last.
bool Channel::QueueChunk() {
  // Zeroed, which supplies the silence before a delayed start. Mono uses just the first half.
  std::array<int16_t, 2 * kChunkFrames> storage{};
  const std::span samples(storage.data(), kChunkFrames * clip.channels);

  // A delay of 10000 frames fills the first chunk and 1808 frames of the second, where 6384
  // decoded ones follow.
  int64_t frames = std::min<int64_t>(silenceLeft, kChunkFrames);
  silenceLeft -= frames;
  frames += decoder->Read(samples.subspan(frames * clip.channels));
  // A short loop may start over several times in a chunk: 3000 frames go in as 3000, 3000 and
  // 2192.
  while (frames < kChunkFrames && settings.loop && decoder->Seek(0)) {
    const int64_t more = decoder->Read(samples.subspan(frames * clip.channels));
    // Without this, a file that yields nothing would keep the loop going forever.
    if (more == 0) break;
    frames += more;
  }
  if (frames == 0) return false;

  Fill(idleBuffers.back(), clip, samples.data(), frames);
  alSourceQueueBuffers(source, 1, &idleBuffers.back());
  idleBuffers.pop_back();
  // A clip that ends exactly with a chunk still returns true; the next call then finds no frames
  // and ends the stream.
  return frames == kChunkFrames;
}

}  // namespace engine::output
