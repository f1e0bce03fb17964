/*
 * Formats the value and, if present, its addition through the same two steps, putting a plus sign
 * before a positive addition.
 */
#include "Utilities/Text/VariableText.h"

#include "Utilities/Text/Format.h"

std::string VariableText::ToString(std::string_view format) const {
  const auto word = [&](double number) {
    const std::string text = FormatNumber(number, format);
    return valueFormat.empty() ? text : Format(valueFormat, text);
  };
  if (!addValue) return word(value);
  return word(value) + Format(defaultAddValueFormat, (*addValue > 0 ? "+" : "") + word(*addValue));
}
