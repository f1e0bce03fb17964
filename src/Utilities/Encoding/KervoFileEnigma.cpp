#include "Utilities/Encoding/KervoFileEnigma.h"

#include <stdexcept>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Describe/Json.h"
#include "Engine/Platform/Files.h"

namespace {

std::string Rewrite(std::string_view text, bool indented) {
  std::string error;
  const std::optional<engine::Json> json = engine::Json::Parse(text, &error);
  if (!json) throw std::runtime_error("Not JSON, line " + error);
  return json->ToString(indented);
}

std::string ReadSource(const std::string& path) {
  std::optional<std::string> text = engine::files::Read(path);
  if (!text) throw std::runtime_error("No file at " + path);
  return std::move(*text);
}

}  // namespace

std::string_view KervoFileEnigma::Key() { return BRIMVALE_ASSET_KEY; }

// An ASCII key changes only the low seven bits of a code unit, so the halves of a surrogate pair stay a pair and can
// be combined without leaving the code point.
std::string KervoFileEnigma::EncryptDecrypt(std::string_view str) {
  constexpr char32_t kFirstPaired = 0x10000;
  constexpr int kBitsOfLowHalf = 10;
  auto nextKey = [key = Key(), index = size_t{0}]() mutable -> char32_t {
    if (index == key.size()) index = 0;
    return key[index++];
  };

  std::string result;
  result.reserve(str.size());
  for (size_t offset = 0; offset < str.size();) {
    char32_t character = engine::Utf8::Next(str, offset);
    if (character >= kFirstPaired)
      character = kFirstPaired + ((character - kFirstPaired) ^ nextKey() << kBitsOfLowHalf);
    engine::Utf8::Append(result, character ^ nextKey());
  }
  return result;
}

std::string KervoFileEnigma::EncryptDecryptTextAsset(std::string_view path) {
  const std::optional<std::string> scrambled = engine::Resources::Read(engine::Concat(path, ".bytes"));
  if (!scrambled) throw std::runtime_error(engine::Concat("No text asset at ", path));
  return EncryptDecrypt(*scrambled);
}

bool KervoFileEnigma::EnsureCryption(std::string_view encryptedTextAssetPath, const std::string& rawTxtPath) {
  return EncryptDecryptTextAsset(encryptedTextAssetPath) == ReadSource(rawTxtPath);
}

bool KervoFileEnigma::EnsureCryptionJsonText(std::string_view encryptedTextAssetPath, const std::string& rawTxtPath) {
  return EncryptDecryptTextAsset(encryptedTextAssetPath) == DeformatJson(ReadSource(rawTxtPath));
}

std::string KervoFileEnigma::DeformatJson(std::string_view json) { return Rewrite(json, false); }

std::string KervoFileEnigma::FormatJson(std::string_view json) { return Rewrite(json, true); }
