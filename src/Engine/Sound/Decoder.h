#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace engine {

// Reads a sound file piece by piece. A frame is one sample of each channel.
class Decoder {
 public:
  explicit Decoder(const std::string& file);
  ~Decoder();
  Decoder(const Decoder&) = delete;
  Decoder& operator=(const Decoder&) = delete;

  // Why the file cannot be read; empty when it can.
  const std::string& Problem() const { return problem; }
  bool Seek(int64_t frame);
  // Returns the frames read: fewer than there is room for at the file's end, and where it is broken.
  int64_t Read(std::span<int16_t> samples);

  int64_t frames = 0;
  int rate = 0;
  int channels = 0;

 private:
  void* handle = nullptr;
  std::string problem;
};

}  // namespace engine
