#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>

#include "Engine/Core/Enum.h"
#include "Engine/Core/Math.h"

// A mistake after which a script cannot be read any further.
class ScriptParseError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The values that a script can spell. A text that does not convert is logged, followed by `where`, and reads as the
// type's zero; a wrong name of an enum is logged and thrown.
struct ScriptLiterals {
  static std::optional<int> TryParseInt(std::string_view text);

  static int ParseToInt(std::string_view text, std::string_view where = {});
  static float ParseToFloat(std::string_view text, std::string_view where = {});  // "1.5", "2f"
  static bool ParseToBool(std::string_view text, std::string_view where = {});    // "True", "false"
  static std::string ParseToString(std::string_view text);
  static engine::Vec2 ParseToVector2(std::string_view text, std::string_view where = {});  // "Vector2(0.5, 1)"

  template <class E>
  static E ParseToEnum(std::string_view text, std::string_view where = {}) {
    if (const std::optional<E> value = engine::ParseEnum<E>(text)) return *value;
    RefuseEnum(text, typeid(E), where);
  }

 private:
  [[noreturn]] static void RefuseEnum(std::string_view text, const std::type_info& type, std::string_view where);
};
