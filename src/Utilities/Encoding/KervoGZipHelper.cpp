#include "Utilities/Encoding/KervoGZipHelper.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Utilities/Text/Strings.h"

namespace {

constexpr int kGzipWindow = MAX_WBITS + 16;
constexpr int kMemoryLevel = 8;
constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Runs `input` through an opened stream, and closes it.
std::string Pump(z_stream& stream, int (*step)(z_streamp, int), int (*close)(z_streamp), std::string_view input,
                 size_t limit) {
  const std::unique_ptr<z_stream, int (*)(z_streamp)> closer(&stream, close);
  stream.next_in = reinterpret_cast<const Bytef*>(input.data());
  stream.avail_in = static_cast<uInt>(input.size());
  std::string output;
  while (true) {
    char chunk[1 << 15];
    stream.next_out = reinterpret_cast<Bytef*>(chunk);
    stream.avail_out = sizeof chunk;
    const int result = step(&stream, Z_FINISH);
    const size_t produced = sizeof chunk - stream.avail_out;
    if (produced > limit - output.size()) throw std::runtime_error("gzip data unpacks to too much");
    output.append(chunk, produced);
    if (result == Z_STREAM_END) return output;
    const bool needsRoom = (result == Z_OK || result == Z_BUF_ERROR) && stream.avail_out == 0;
    if (!needsRoom) throw std::runtime_error("gzip data is broken or cut short");
  }
}

}  // namespace

std::string KervoGZipHelper::Zip(std::string_view p) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipWindow, kMemoryLevel, Z_DEFAULT_STRATEGY) != Z_OK) {
    throw std::bad_alloc();
  }
  return Pump(stream, deflate, deflateEnd, p, SIZE_MAX);
}

std::string KervoGZipHelper::Unzip(std::string_view buffer, size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, kGzipWindow) != Z_OK) throw std::bad_alloc();
  std::string text = Pump(stream, inflate, inflateEnd, buffer, limit);
  text.erase(0, text.size() - Extensions_String::WithoutByteOrderMark(text).size());
  return text;
}

std::optional<std::string> KervoGZipHelper::ZipToString(std::string_view p) {
  if (p.empty()) return {};
  return BytesToBase64(Zip(p));
}

std::optional<std::string> KervoGZipHelper::UnzipFromString(std::string_view str, size_t limit) {
  try {
    constexpr size_t kRoomForHeader = 64;
    if (str.size() / 2 > limit + kRoomForHeader) throw std::runtime_error("too long");
    return Unzip(Base64ToBytes(str), limit);
  } catch (const std::runtime_error& error) {
    // A clipboard may hold anything, a password too: its text stays out of the log.
    engine::LogError("Wrong data!: ", str.size(), " bytes, ", error.what());
    return {};
  }
}

std::string KervoGZipHelper::BytesToBase64(std::string_view strByte) {
  std::string text;
  text.reserve((strByte.size() + 2) / 3 * 4);
  for (size_t start = 0; start < strByte.size(); start += 3) {
    const size_t count = std::min<size_t>(3, strByte.size() - start);
    uint32_t group = 0;
    for (size_t i = 0; i < count; ++i) group |= static_cast<uint8_t>(strByte[start + i]) << (16 - 8 * i);
    for (size_t i = 0; i < 4; ++i) text += i <= count ? kBase64[group >> (18 - 6 * i) & 63] : '=';
  }
  return text;
}

std::string KervoGZipHelper::Base64ToBytes(std::string_view str) {
  std::string bytes;
  uint32_t pending = 0;
  size_t pendingBits = 0, digits = 0, padding = 0;
  for (const char character : str) {
    if (character == ' ' || character == '\t' || character == '\r' || character == '\n') continue;
    if (character == '=') {
      ++padding;
      continue;
    }
    const size_t digit = kBase64.find(character);
    if (digit == std::string_view::npos || padding > 0) throw std::runtime_error("not base64");
    ++digits;
    pending = pending << 6 | static_cast<uint32_t>(digit);
    pendingBits += 6;
    if (pendingBits >= 8) bytes += static_cast<char>(pending >> (pendingBits -= 8));
  }
  if (padding > 2 || (digits + padding) % 4 != 0) throw std::runtime_error("not base64");
  return bytes;
}
