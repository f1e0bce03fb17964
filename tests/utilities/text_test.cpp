/*
 * Checks conversions between numbers and text, character tests on UTF-8 strings and the reading of
 * CSV sheets. The cases lie mostly at the borders: the ends of the integer range, not-a-number,
 * empty strings, and fields with quotes or line breaks.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <limits>

#include "Engine/Platform/Files.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Base36Converter.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/KervoCSV.h"
#include "Utilities/Text/Strings.h"
#include "doubles/ScopedAppServices.h"

namespace {

using BigNumToString::ToString_BigNum;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(BigNumbers, AreCutOffBehindTwoDecimals) {
  // Each letter stands for a further factor of 1000: 1e78 is step 26, "z", and 1e81 is step 27,
  // "aa". Digits are cut, not rounded, so 999999 gives "999.99a". Infinity is shown as the largest
  // double, and the scientific form begins at five digits.
  const struct {
    double amount;
    const char *letters, *scientific;
  } cases[] = {
      {0.5, "0", "0"},
      {999.9, "999", "999"},
      {1000, "1.00a", "1000"},
      {9999, "9.99a", "9999"},
      {12345, "12.34a", "1.23e4"},
      {999999, "999.99a", "9.99e5"},
      {1e23, "100.00g", "1.00e23"},
      {1e78, "1.00z", "1.00e78"},
      {1e81, "1.00aa", "1.00e81"},
      {1e156, "1.00az", "1.00e156"},
      {-123, "-123", "-123"},
      {-123456, "-123.45a", "-1.23e5"},
      {std::numeric_limits<double>::infinity(), "179.76cx", "1.79e308"},
      {std::numeric_limits<double>::quiet_NaN(), "0", "0"},
  };
  const ScopedAppServices services;
  for (const auto& [amount, letters, scientific] : cases) {
    AppServices::Hooks().scientificNotation = [] { return false; };
    EXPECT_EQ(ToString_BigNum(amount), letters);
    AppServices::Hooks().scientificNotation = [] { return true; };
    EXPECT_EQ(ToString_BigNum(amount), scientific);
  }
}

TEST(BigNumbers, IntegersAndFloatsKeepTheirOwnDigits) {
  EXPECT_EQ(ToString_BigNum(1999), "1.99a");
  EXPECT_EQ(ToString_BigNum(std::numeric_limits<int>::min()), "-2.14c");
  // Widened to a double this float is 99999997952, which would be cut to "99.99c".
  EXPECT_EQ(ToString_BigNum(1e11f), "100.00c");
  EXPECT_EQ(ToString_BigNum(12299999.0f), "12.29b");
  // These letters have no zero: 703 = 26 * 26 + 26 + 1 gives "a" three times.
  EXPECT_EQ(BigNumToString::ToBase26(703), "aaa");
}

TEST(Base36, CoversTheWholeRangeAndRefusesTheRest) {
  // INT64_MIN has no positive counterpart in int64_t, so negating it first would overflow. Its
  // text ends in 8 where that of INT64_MAX ends in 7.
  const std::pair<int64_t, const char*> cases[] = {
      {0, "0"}, {-35, "-Z"}, {36, "10"}, {INT64_MAX, "1Y2P0IJ32E8E7"}, {INT64_MIN, "-1Y2P0IJ32E8E8"}};
  for (const auto& [number, text] : cases) {
    EXPECT_EQ(Base36Converter::Encode(number), text);
    EXPECT_EQ(Base36Converter::Decode(text), number);
  }
  EXPECT_EQ(Base36Converter::Decode(" z "), 35);
  EXPECT_EQ(Base36Converter::Compare("z", "10"), 1);
  EXPECT_EQ(Base36Converter::Compare("-z", "-10"), -1);

  // The first two lie one past either end of the range. A minus counts only in front, and the
  // message quotes the text in capitals.
  const std::pair<const char*, const char*> refused[] = {{"1Y2P0IJ32E8E8", "greater than"},
                                                         {"-1Y2P0IJ32E8E9", "less than"},
                                                         {"1-a", "Invalid value: \"1-A\"."},
                                                         {"", "empty"}};
  for (const auto& refusal : refused) {
    EXPECT_THAT([&] { Base36Converter::Decode(refusal.first); },
                ThrowsMessage<std::invalid_argument>(HasSubstr(refusal.second)));
  }
}

TEST(Strings, KnowLettersAndDigitsOfEveryScript) {
  using namespace Extensions_String;
  EXPECT_TRUE(IsLetterOrDigit("감자湯7é"));
  EXPECT_FALSE(IsLetterOrDigit("감자。"));
  EXPECT_TRUE(IsDigit("12３"));
  EXPECT_FALSE(IsDigit("1a"));
  EXPECT_FALSE(IsDigit(""));
  EXPECT_EQ(CountCharacters("감자 감", U'감'), 2);
  EXPECT_EQ(Extensions_Int::ToRoman(1994), "MCMXCIV");
}

TEST(Sheets, ReadQuotedFieldsEmptyLinesAndColumnsBySuffix) {
  const engine::files::TemporaryFolder folder;
  // The stream is a temporary that closes at the end of this statement, so the file is complete
  // before it is read.
  std::ofstream(folder.Path() + "/foods.csv") << "\xEF\xBB\xBFnickname,name\r\n\"a, \"\"b\"\"\r\nc\"d, e\r\n\r\nlast,";

  const std::vector<KervoCSV> sheets = LanguageDataLoader::GetCSVs(folder.Path());
  ASSERT_EQ(sheets.size(), 1u);
  const KervoCSV& sheet = sheets[0];
  EXPECT_EQ(sheet.csvName, "foods");
  EXPECT_THAT(sheet.header->headers, ElementsAre("nickname", "name"));
  ASSERT_EQ(sheet.rows.size(), 3u);
  // Inside quotes a doubled quote becomes one and CRLF a plain line feed. Text behind the closing
  // quote joins the field, and the blank before "e" is kept.
  EXPECT_THAT(sheet.rows[0].row, ElementsAre("a, \"b\"\ncd", " e"));
  EXPECT_THAT(sheet.rows[2].row, ElementsAre("last", ""));
  // "nickname" also ends in "name" and comes first, so this reads column 0. The empty line became
  // a row without fields, hence the out_of_range below.
  EXPECT_EQ(sheet.rows[2]["name"], "last");
  EXPECT_THROW(sheet.rows[1]["name"], std::out_of_range);
  EXPECT_THROW(sheet.rows[0]["price"], std::runtime_error);
  EXPECT_THROW(KervoCSV(folder.Path() + "/none.csv", true), std::runtime_error);
}

}  // namespace
