#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

// The sound device. Every Channel must be gone before it closes.
namespace engine {

class Decoder;
struct SoundClip;

namespace output {

bool Open();
bool OpenLoopback(int rate);
void Close();
bool IsOpen();
// The device was unplugged.
bool IsLost();
void Suspend(bool suspended);
void RenderLoopback(std::span<float> stereo);

void Preload(const SoundClip& clip);
// Starts all channels that have become ready, on one and the same sample, and frees those that have died away.
void EndFrame();

// One clip on its way to the device.
class Channel {
 public:
  struct Settings {
    float gain = 1;
    float pitch = 1;
    float cutoff = 0;
    bool loop = false;
    bool paused = false;
    bool operator==(const Settings&) const = default;
  };

  // From so many seconds into the clip; a negative time is silence before it. None when the device has no channel left.
  static std::unique_ptr<Channel> Make(const SoundClip& clip, double from);
  Channel(const SoundClip& clip, unsigned source, int64_t firstFrame);
  ~Channel();  // without a click

  // Once a frame. False when the clip has played to its end.
  bool Update(Settings wanted);
  // Seconds, as given to Make; a streamed loop counts on beyond its length.
  double Position() const;

 private:
  void Apply(const Settings& wanted);
  bool Refill();
  bool QueueChunk();

  const SoundClip& clip;
  unsigned source = 0;
  Settings settings{.gain = -1};

  // Of a stream only.
  std::unique_ptr<Decoder> decoder;
  std::vector<unsigned> buffers, idleBuffers;
  int64_t queueFront = 0;  // the frame at which the oldest queued buffer begins
  int64_t silenceLeft = 0;
  bool drained = false;
};

}  // namespace output
}  // namespace engine
