#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// A JSON value that keeps its members in file order and remembers its line. Comments and trailing commas are read.
// Asking for what is not there is no error: `json["a"]["b"].AsInteger()` is simply none.
class Json {
 public:
  struct Member;
  using Array = std::vector<Json>;
  using Object = std::vector<Member>;

  static constexpr size_t kMaxDepth = 128;
  static constexpr size_t kMaxBytes = 64 << 20;

  // None for a text that is broken, too deep or too large; `error` then reads "LINE: what is wrong" and never quotes
  // it.
  static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
  // Compact, or with one member a line.
  std::string ToString(bool indented = false) const;

  Json();
  Json(std::nullptr_t) : Json() {}
  Json(bool value);
  template <std::integral T>
  Json(T value) : Json(Whole{static_cast<int64_t>(value)}) {}
  Json(float value);  // written with the digits that the float needs, not those of its double
  Json(double value);
  Json(std::string text);
  Json(std::string_view text) : Json(std::string(text)) {}
  Json(const char* text) : Json(std::string(text)) {}
  Json(Array items);
  Json(Object members);
  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(const Json&);
  Json& operator=(Json&&) noexcept;
  ~Json();

  bool IsNull() const { return content.index() == 0; }
  bool IsBool() const { return std::holds_alternative<bool>(content); }
  bool IsInteger() const { return std::holds_alternative<int64_t>(content); }
  bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(content); }
  bool IsText() const { return std::holds_alternative<std::string>(content); }
  bool IsArray() const { return std::holds_alternative<Array>(content); }
  bool IsObject() const { return std::holds_alternative<Object>(content); }
  int Line() const { return line; }
  // A copy that counts, with all that is in it, as written where `place` stands.
  Json At(const Json& place) const;

  // These convert where nothing is lost: "12" is an integer, 12 a text, 0 false; 1.5 is no integer.
  std::optional<bool> AsBool() const;
  std::optional<int64_t> AsInteger() const;
  std::optional<double> AsNumber() const;
  std::optional<std::string> AsText() const;

  // Empty for any other kind.
  const std::string& Text() const;
  const Array& Items() const;
  const Object& Members() const;

  const Json* Find(std::string_view name) const;
  // Null where there is no such member.
  const Json& operator[](std::string_view name) const;

  // Both turn any other kind into an object, or an array, first. Set replaces a member of that name.
  Json& Set(std::string_view name, Json value);
  Json& Append(Json value);

 private:
  friend class JsonBuilder;
  struct Whole {
    int64_t value;
  };
  explicit Json(Whole whole);

  std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> content;
  int line = 0;
};

struct Json::Member {
  std::string name;
  Json value;
};

}  // namespace engine
