#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Platform/Window.h"

namespace engine {

// Pixels in main memory: premultiplied RGBA, top row first.
struct Picture {
  // None, with a log line that names `source`, for anything but a whole PNG of a sane size.
  static std::optional<Picture> FromPng(std::span<const uint8_t> bytes, const std::string& source);

  Color At(int x, int y) const;
  // A soft blur whose standard deviation is about `radius` pixels.
  void Blur(int radius);
  // Without alpha, what is not opaque lies over black.
  std::vector<uint8_t> ToPng(bool withAlpha = true) const;
  // False, with a log line, when the file cannot be written.
  bool SavePng(const std::string& file) const;

  PixelSize size;
  std::vector<uint8_t> pixels;
};

}  // namespace engine
