#include <gmock/gmock.h>

#include "Data/Language/DevelopmentReader.h"
#include "Engine/Platform/Device.h"
#include "data/EditedFiles.h"
#include "data/Reading.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Language, AMissingTextShowsItsSheetAndCode) {
  const EditedFiles files({{"text/language/soup", R"({"hot": {"ko": "", "en": "Hot"}})"},
                           {"text/language/soup.cold", R"({"cold": {"en": "Cold"}})"}});
  const EditedTables tables;
  EXPECT_EQ(data_language::Get_element("soup", "hot", "ko"), "");
  EXPECT_EQ(data_language::Get_element("soup", "hot", "zh"), "!!soup/hot!!");
  EXPECT_EQ(data_language::Get_element("stew", "hot", "en"), "!!stew/hot!!");
  EXPECT_EQ(data_language::Get_element("soup", "hot"), "!!soup/hot!!");
  const Reading english("en");
  EXPECT_EQ(AppServices::Text("soup", "cold"), "Cold");
}

TEST(Language, FollowsTheSystem) {
  for (const auto& [tag, code] : {std::pair("ko-KR", "ko"),
                                  {"en-GB", "en"},
                                  {"de", "en"},
                                  {"kok", "en"},
                                  {"zh", "zh"},
                                  {"zh-TW", "zh"},
                                  {"zh-CN", "zh-CN"},
                                  {"zh-Hans-HK", "zh-CN"},
                                  {"zh-Hant-CN", "zh"}}) {
    engine::Device::SetSystemLanguage(tag);
    EXPECT_EQ(data_language::Get_SystemLanguage(), code) << tag;
  }
  engine::Device::SetSystemLanguage("");
  EXPECT_FALSE(data_language::Get_isRightLanguageCode("zh-cn"));
}

TEST(Language, AFontChangesWheneverItIsNotTheLanguagesOwn) {
  EXPECT_FALSE(data_language::Get_font_shouldChange("CookiesSub", "zh"));
  EXPECT_FALSE(data_language::Get_font_shouldChange("NanumSub", "en"));
  EXPECT_FALSE(data_language::Get_font_shouldChange("Fonts/NotoSansSC-Medium", "zh"));
  EXPECT_TRUE(data_language::Get_font_shouldChange("NanumSub", "zh"));
  EXPECT_TRUE(data_language::Get_font_shouldChange("Arial", "zh-CN"));
}

TEST(Language, ATranslatorsSheetsAreFollowedAsTheyAreEdited) {
  const engine::files::TemporaryFolder folder;
  const std::string sheet = folder.Path() + "/soup.csv";
  engine::files::Replace(sheet, "name,ko,#memo,en\nhot,뜨거움,a note,Hot\nhot,둘째,,Second\n");
  EXPECT_THROW(data_language::DevelopmentBuildReaderAdapter(folder.Path()), std::runtime_error);

  engine::files::Replace(folder.Path() + "/language.txt", " ko \n");
  std::vector<std::string> messages;
  data_language::DevelopmentBuildReaderAdapter reader(folder.Path(),
                                                      [&](const std::string& message) { messages.push_back(message); });
  const std::string& first = reader.Get_element("soup", "hot");
  EXPECT_EQ(reader.Get_element("soup", "hot", "en"), "Hot");

  reader.WriteLanguageOptionFileTxt("en");
  engine::files::Replace(sheet, "name,en\nhot,Piping\n");
  reader.FollowChanges();
  EXPECT_EQ(reader.Get_element("soup", "hot"), "Piping");
  EXPECT_EQ(first, "뜨거움");

  engine::files::Remove(sheet);
  reader.FollowChanges();
  EXPECT_EQ(reader.Get_element("soup", "hot"), "!!soup/hot!!");
  EXPECT_THAT(messages, ElementsAre(HasSubstr("ko에서 en"), HasSubstr("soup가 변경"), HasSubstr("soup.csv가 삭제")));
}

}  // namespace
