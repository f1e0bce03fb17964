/*
 * Reads PNG files into premultiplied pixels, blurs them and writes them out again. libpng's
 * simplified interface works with straight alpha, so `FromPng` multiplies the colours by it after
 * reading and `ToPng` divides them again before writing. `SavePng` builds on `ToPng`, whose empty
 * result stands for failure.
 */
#include "Engine/Draw/Picture.h"

#include <png.h>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"

namespace engine {

namespace {

constexpr unsigned kLongestSide = 8192;

// The mean of the 2 x radius + 1 pixels around each one of a row or column; the ends count as often as needed.
void BoxBlur(const uint8_t* from, uint8_t* to, int count, int stride, int radius) {
  // Keeps a running sum, so the cost does not depend on the radius. For 10, 20, 60 and radius 1 it
  // starts at 10 + 10 + 20 = 40, which gives 13, then adds 60 and drops 10 for 90, which gives 30.
  // `from` and `to` must differ, because pixels already passed are read again.
  const auto at = [&](int i) { return from[std::clamp(i, 0, count - 1) * stride]; };
  int sum = 0;
  for (int i = -radius; i <= radius; ++i) sum += at(i);
  for (int i = 0; i < count; ++i) {
    to[i * stride] = static_cast<uint8_t>((sum + radius) / (2 * radius + 1));
    sum += at(i + radius + 1) - at(i - radius);
  }
}

}  // namespace

std::optional<Picture> Picture::FromPng(std::span<const uint8_t> bytes, const std::string& source) {
  png_image image{.version = PNG_IMAGE_VERSION};
  const auto fail = [&](const char* reason) {
    LogError(source, ": not a usable PNG: ", reason);
    png_image_free(&image);
    return std::nullopt;
  };
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return fail(image.message);
  // Checked before the pixels get their memory; the longest sides allowed already take 256 MB.
  if (image.width > kLongestSide || image.height > kLongestSide) return fail("too large");

  // Whatever the file holds, libpng converts it to four bytes a pixel.
  image.format = PNG_FORMAT_RGBA;
  Picture picture{{static_cast<int>(image.width), static_cast<int>(image.height)}};
  picture.pixels.resize(PNG_IMAGE_SIZE(image));
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) return fail(image.message);
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    uint8_t* pixel = &picture.pixels[i];
    // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 100.
    for (int channel = 0; channel < 3; ++channel) pixel[channel] = (pixel[channel] * pixel[3] + 127) / 255;
  }
  return picture;
}

Color Picture::At(int x, int y) const {
  const uint8_t* pixel = &pixels.at((static_cast<size_t>(y) * size.width + x) * 4);
  return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

void Picture::Blur(int radius) {
  if (radius <= 0 || pixels.empty()) return;
  std::vector<uint8_t> across(pixels.size());
  const int rowBytes = size.width * 4;
  // Three boxes in a row are as good as a bell.
  for (int round = 0; round < 3; ++round) {
    for (int y = 0; y < size.height; ++y) {
      // Each channel is blurred by itself, four bytes apart. As the colours are premultiplied,
      // clear pixels bring no colour into their neighbours.
      for (int i = y * rowBytes; i < y * rowBytes + 4; ++i) BoxBlur(&pixels[i], &across[i], size.width, 4, radius);
    }
    for (int i = 0; i < rowBytes; ++i) BoxBlur(&across[i], &pixels[i], size.height, rowBytes, radius);
  }
}

std::vector<uint8_t> Picture::ToPng(bool withAlpha) const {
  const size_t channels = withAlpha ? 4 : 3;
  std::vector<uint8_t> straight(pixels.size() / 4 * channels);
  for (size_t i = 0; i < pixels.size() / 4; ++i) {
    uint8_t* pixel = &straight[i * channels];
    std::copy_n(&pixels[i * 4], channels, pixel);
    // Alpha 0 cannot be divided by, and 255 would change nothing.
    if (!withAlpha || pixel[3] == 0 || pixel[3] == 255) continue;
    // 100 at alpha 128 becomes 199. The limit is for colours above their alpha, which would not
    // fit into a byte.
    for (int channel = 0; channel < 3; ++channel) pixel[channel] = std::min(255, pixel[channel] * 255 / pixel[3]);
  }

  png_image image{.version = PNG_IMAGE_VERSION,
                  .width = static_cast<png_uint_32>(size.width),
                  .height = static_cast<png_uint_32>(size.height),
                  .format = withAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB,
                  .flags = PNG_IMAGE_FLAG_FAST};
  // An upper bound; writing sets the true length, to which the bytes are then cut.
  png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::vector<uint8_t> bytes(length);
  if (straight.empty() || !png_image_write_to_memory(&image, bytes.data(), &length, 0, straight.data(), 0, nullptr)) {
    return {};
  }
  bytes.resize(length);
  return bytes;
}

bool Picture::SavePng(const std::string& file) const {
  const std::vector<uint8_t> bytes = ToPng();
  if (bytes.empty()) LogError(file, ": there is no picture to save");
  return !bytes.empty() && files::Replace(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

}  // namespace engine
