/*
 * Checks the text formatter against a table of patterns, values and results, then its handling of
 * translated, broken and named patterns. Format fills in arguments by number and FormatDic by
 * name, and both return the pattern itself when it cannot be filled.
 */
#include "Utilities/Text/Format.h"

#include <gtest/gtest.h>

#include <limits>

#include "Utilities/Math/KervoPivot.h"
#include "Utilities/Math/KervoPoint.h"
#include "Utilities/Text/VariableText.h"
#include "Utilities/Time/DateTime.h"

namespace {

using Extensions_String::FormatDic;

// Rounding starts from the shortest decimal form and takes halves away from zero: 1.005 is stored
// slightly below that value and still gives 1.01. A result that rounds to zero loses its minus
// sign and, with three sections, uses the third, so 0.2 gives "none".
TEST(Format, WritesAValueAsItsPlaceholderAsks) {
  const struct {
    std::string_view pattern;
    FormatArgument value;
    std::string_view expected;
  } cases[] = {
      {"{0}", -42, "-42"},
      {"{0}", 0.1f * 3, "0.3"},
      {"{0}", 1234.5, "1234.5"},
      {"{0}", 0.0001, "0.0001"},
      {"{0}", 1.5e20, "1.5E+20"},
      {"{0}", -0.0, "0"},
      {"{0}", std::numeric_limits<float>::infinity(), "Infinity"},
      {"{0:N0}", std::numeric_limits<int64_t>::min(), "-9,223,372,036,854,775,808"},
      {"{0:N0}", 999.5, "1,000"},
      {"{0:n0}", 123456, "123,456"},
      {"{0:N0}", 1e21, "1,000,000,000,000,000,000,000"},
      {"{0:F2}", 1.005, "1.01"},
      {"{0:F2}", 0.004f, "0.00"},
      {"{0:F0}", -0.4, "0"},
      {"{0:D3}", 7, "007"},
      {"{0:X2}", 10, "0A"},
      {"{0:P1}", 0.125, "12.5 %"},
      {"{0:00}", 5, "05"},
      {"{0:00}", 123, "123"},
      {"{0:0.00}", 2, "2.00"},
      {"{0:0.#}", 2.04f, "2"},
      {"{0:#.##}", 0.5, ".5"},
      {"{0:#,##0}", 1234567, "1,234,567"},
      {"{0:0%}", 0.285f, "29%"},
      {"{0:0%}", 0, "0%"},
      {"{0:0.##%}", 0.12345, "12.35%"},
      {"{0:0.#%}", 0.99999, "100%"},
      {"{0:0.#%}", -0.015f, "-1.5%"},
      {"{0:+0;-0;'none'}", 3, "+3"},
      {"{0:+0;-0;'none'}", -3, "-3"},
      {"{0:+0;-0;'none'}", 0.2, "none"},
      {"[{0,5:F1}]", 1, "[  1.0]"},
      {"[{0, -4}]", "감자", "[감자  ]"},
      {"{{{0}}}", true, "{True}"},
      {"{0}", KervoPivot::Left_Top, "Left_Top"},
      {"{0}", KervoPoint{-4, 10}, "(-4,10)"},
      {"{0:HH:mm}", DateTime(2026, 1, 5, 8, 7), "08:07"},
      {"{0:N0}", VariableText{.value = 1000}, "1,000"},
      {"{0:N0}", VariableText{.value = 10, .addValue = 2}, "10<color=green>(+2)</color>"},
      {"{0:0.#}", VariableText{.value = 10, .addValue = -2, .valueFormat = "{0}s"}, "10s<color=green>(-2s)</color>"},
  };
  for (const auto& [pattern, value, expected] : cases) EXPECT_EQ(Format(pattern, value), expected) << pattern;
}

TEST(Format, ATranslationMayReorderRepeatAndLeaveOutArguments) {
  // Unused arguments are no error, as a language may not need each of them.
  EXPECT_EQ(Format("{1} {0} {1}", "a", "b", "unused"), "b a b");
}

// A missing argument, a stray brace or an absurd width must neither throw nor pad, because the
// pattern may come from a translation.
TEST(Format, APatternThatDoesNotFormatShowsItself) {
  for (const char* pattern : {"{0} of {1}", "{0", "a } b", "{}", "{-1}", "{x}", "{0,wide}", "{0,999999999}"}) {
    EXPECT_EQ(Format(pattern, 1), pattern);
  }
  // One unknown name leaves the whole pattern as it is, including the gold that could have been
  // filled in.
  EXPECT_EQ(FormatDic("{@gold} {@gem}", {{"gold", 5}}), "{@gold} {@gem}");
}

// One name is the beginning of the other, so plain text replacement would put 1200 in front of
// "Rate".
TEST(Format, NamedPlaceholdersMatchWholeNames) {
  EXPECT_EQ(FormatDic("{@damage:N0} at {@damageRate:0%}", {{"damage", 1200}, {"damageRate", 0.5f}}), "1,200 at 50%");
}

}  // namespace
