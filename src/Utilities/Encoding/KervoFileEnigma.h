#pragma once

#include <string>
#include <string_view>

// Scrambles the tables that ship with the game, so that they are not plain to read. This is an encoding, not a
// secret: never use it for player data or tokens. Scrambled text is UTF-8 and may hold NUL characters.
namespace KervoFileEnigma {

// ASCII. The build takes it from tools/asset_key.txt, both for the game and for packing the assets.
std::string_view Key();

// Its own inverse: each UTF-16 code unit is combined with the key's next character.
std::string EncryptDecrypt(std::string_view str);
// Of the resource `path` + ".bytes". Throws std::runtime_error when there is none.
std::string EncryptDecryptTextAsset(std::string_view path);

// Whether a packed asset still says what its source file says: exactly, or as compact JSON.
bool EnsureCryption(std::string_view encryptedTextAssetPath, const std::string& rawTxtPath);
bool EnsureCryptionJsonText(std::string_view encryptedTextAssetPath, const std::string& rawTxtPath);

// The same JSON without and with indentation. Throw std::runtime_error for a text that is not JSON.
std::string DeformatJson(std::string_view json);
std::string FormatJson(std::string_view json);

}  // namespace KervoFileEnigma
