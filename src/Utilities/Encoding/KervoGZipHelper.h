#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// Text to gzip and back: saves go to the server as gzip bytes, town layouts through the clipboard as base64 of them.
// Bytes are held in std::string. What comes from outside is never unpacked beyond `limit` bytes.
namespace KervoGZipHelper {

inline constexpr size_t kSaveLimit = 64 << 20;
inline constexpr size_t kClipboardLimit = 4 << 20;

std::string Zip(std::string_view p);
// Throws std::runtime_error for bytes that are not gzip, are cut short or unpack to too much.
std::string Unzip(std::string_view buffer, size_t limit = kSaveLimit);

// None for the empty text.
std::optional<std::string> ZipToString(std::string_view p);
// None, and a log line, for anything that is wrong.
std::optional<std::string> UnzipFromString(std::string_view str, size_t limit = kClipboardLimit);

std::string BytesToBase64(std::string_view strByte);
// Skips white space; throws std::runtime_error for anything else that is not base64.
std::string Base64ToBytes(std::string_view str);

}  // namespace KervoGZipHelper
