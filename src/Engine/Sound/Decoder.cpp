/*
 * Reads 16-bit samples through libsndfile; the constructor opens the file and copies its length,
 * rate and channels, which stay 0 if that fails.
 */
#include "Engine/Sound/Decoder.h"

#include <sndfile.h>

namespace engine {

Decoder::Decoder(const std::string& file) {
  SF_INFO info{};
  handle = sf_open(file.c_str(), SFM_READ, &info);
  // With no handle, libsndfile reports why the last opening failed.
  if (!handle) problem = sf_strerror(nullptr);
  frames = info.frames;
  rate = info.samplerate;
  channels = info.channels;
}

Decoder::~Decoder() {
  if (handle) sf_close(static_cast<SNDFILE*>(handle));
}

bool Decoder::Seek(int64_t frame) { return handle && sf_seek(static_cast<SNDFILE*>(handle), frame, SEEK_SET) == frame; }

int64_t Decoder::Read(std::span<int16_t> samples) {
  if (!handle) return 0;
  // Room is counted in whole frames: 2048 samples in stereo are 1024.
  return sf_readf_short(static_cast<SNDFILE*>(handle), samples.data(), std::ssize(samples) / channels);
}

}  // namespace engine
