/*
 * Turns the words of a script into numbers, flags, texts and vectors. Numbers pass through
 * ReadNumber, which answers nothing on failure; its callers then log through Complain and fall
 * back to zero, so one bad value does not stop a script. RefuseEnum throws the logged message
 * instead.
 */
#include "Utilities/Script/ScriptLiterals.h"

#include <charconv>
#include <cmath>

#include "Engine/Core/Log.h"
#include "Engine/Describe/ClassInfo.h"
#include "Utilities/Text/Strings.h"

using namespace Extensions_String;

namespace {

std::string Complain(std::string_view text, std::string_view type, std::string_view where) {
  std::string message = engine::Concat("StoryScriptParser Error : ", text, " is not an ", type, " type!", where);
  engine::LogError(message);
  return message;
}

template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {
  // The whole text must be one finite number: 12a, inf, an empty text and a value out of range all
  // fail. from_chars takes no leading plus, so +5 loses it, while +-5 keeps it and fails.
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number{};
  const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
  if (error != std::errc() || end != text.end() || !std::isfinite(number)) return {};
  return number;
}

}  // namespace

std::optional<int> ScriptLiterals::TryParseInt(std::string_view text) { return ReadNumber<int>(text); }

int ScriptLiterals::ParseToInt(std::string_view text, std::string_view where) {
  const std::optional<int> number = TryParseInt(text);
  if (!number) Complain(text, "Integer", where);
  return number.value_or(0);
}

float ScriptLiterals::ParseToFloat(std::string_view text, std::string_view where) {
  const std::optional<float> number = ReadNumber<float>(Replace(ToUpper(text), "F", ""));
  if (!number) Complain(text, "Float", where);
  return number.value_or(0);
}

bool ScriptLiterals::ParseToBool(std::string_view text, std::string_view where) {
  const std::string word = ToUpper(Trim(text));
  if (word != "TRUE" && word != "FALSE") Complain(text, "Bool", where);
  return word == "TRUE";
}

std::string ScriptLiterals::ParseToString(std::string_view text) {
  // Only a text that opens with a quote loses its quotes, and then the inner ones too: "a"b" reads
  // as ab.
  return text.starts_with('"') ? Replace(text, "\"", "") : std::string(text);
}

engine::Vec2 ScriptLiterals::ParseToVector2(std::string_view text, std::string_view where) {
  // Vector2(0.5, 1) is cut into "0.5" and " 1", and ReadNumber trims the space. Parts after the
  // second are ignored.
  const std::vector<std::string> parts = Split(Replace(Replace(text, "Vector2(", ""), ")", ""), ',');
  if (text.starts_with("Vector2") && parts.size() >= 2)
    return {ParseToFloat(parts[0], where), ParseToFloat(parts[1], where)};
  Complain(text, "Vector2", where);
  return {0, 0};
}

void ScriptLiterals::RefuseEnum(std::string_view text, const std::type_info& type, std::string_view where) {
  throw ScriptParseError(Complain(text, engine::TypeName(type), where));
}
