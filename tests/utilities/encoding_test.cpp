/*
 * Checks the two ways text is packed: gzip in Base64, as used for the clipboard, and the XOR
 * cipher with its JSON formatting. Text has to survive a round trip unchanged, and damaged input
 * has to be refused without its content being logged.
 */
#include <gmock/gmock.h>

#include "Engine/Core/Utf8.h"
#include "Utilities/Encoding/KervoFileEnigma.h"
#include "Utilities/Encoding/KervoGZipHelper.h"
#include "support/LogCapture.h"

namespace {

using namespace KervoGZipHelper;
using KervoFileEnigma::EncryptDecrypt;

TEST(Gzip, KeepsAnyText) {
  for (const std::string& text : {std::string("감자 수프 🍲"), std::string("a\0b", 3), std::string(1 << 16, 'x')}) {
    EXPECT_EQ(UnzipFromString(*ZipToString(text)), text);
  }
  EXPECT_EQ(Unzip(Zip("")), "");
  // A leading byte order mark is dropped on unpacking, so a parser sees the brace first.
  EXPECT_EQ(Unzip(Zip("\xEF\xBB\xBF{}")), "{}");
  EXPECT_FALSE(ZipToString(""));
}

// The space in front and the line break behind must not spoil the decoding.
TEST(Gzip, ReadsWhatAnotherProgramPacked) { EXPECT_EQ(UnzipFromString(" H4sIAAAAAAAAAyvOLy0AAPygCBkEAAAA\n"), "soup"); }

// The cases fail at different steps: no Base64, no gzip data, no text, a last byte cut off, and
// one byte more than the limit once unpacked.
TEST(Gzip, RefusesAWrongClipboardWithoutLoggingIt) {
  const std::string packed = Zip("soup of the day");
  for (const std::string& wrong :
       {std::string("my password!"), BytesToBase64("not gzip"), std::string(),
        BytesToBase64(packed.substr(0, packed.size() - 1)), *ZipToString(std::string(kClipboardLimit + 1, ' '))}) {
    // A new capture for each text, so that one message cannot satisfy the check for the next.
    LogCapture log;
    EXPECT_FALSE(UnzipFromString(wrong));
    EXPECT_TRUE(log.Has("Wrong data!: "));
    EXPECT_FALSE(log.Has("password"));
  }
}

TEST(Base64, PadsAsTheStandardDoes) {
  const std::pair<const char*, const char*> cases[] = {{"f", "Zg=="}, {"fo", "Zm8="}, {"foo\xFB\xFF\xFE", "Zm9v+//+"}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(BytesToBase64(bytes), text);
    EXPECT_EQ(Base64ToBytes(text), bytes);
  }
  for (const char* wrong : {"Zg", "Z===", "Zg==Zg=="}) EXPECT_THROW(Base64ToBytes(wrong), std::runtime_error) << wrong;
}

TEST(AssetCipher, CombinesCodeUnitsWithTheRepeatingKey) {
  const std::string key(KervoFileEnigma::Key());
  // XOR of the key with itself gives zeros, and the second half shows that the key starts over.
  EXPECT_EQ(EncryptDecrypt(key + key), std::string(2 * key.size(), '\0'));

  // The pot is two code units, so the letter after it meets the key's fourth character.
  const std::string text = "감🍲x";
  const std::u32string scrambled = engine::Utf8::Decode(EncryptDecrypt(text));
  // Decoding counts code points, so the pot is one of three here although it used up two
  // characters of the key.
  ASSERT_EQ(scrambled.size(), 3u);
  EXPECT_EQ(scrambled[0], U'감' ^ key[0]);
  EXPECT_EQ(scrambled[2], U'x' ^ key[3]);
  EXPECT_EQ(EncryptDecrypt(EncryptDecrypt(text)), text);
}

TEST(AssetCipher, ReformatsJsonInFileOrder) {
  const std::string compact = R"({"b":[1,2.5],"a":"x y"})";
  EXPECT_THAT(KervoFileEnigma::FormatJson(compact), testing::HasSubstr("\n  \"b\""));
  // Only the space between tokens goes; the one inside "x y" stays.
  EXPECT_EQ(KervoFileEnigma::DeformatJson(KervoFileEnigma::FormatJson(compact)), compact);
  EXPECT_THROW(KervoFileEnigma::DeformatJson("{"), std::runtime_error);
}

}  // namespace
