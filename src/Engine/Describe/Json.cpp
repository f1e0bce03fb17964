/*
 * Turns text into a tree of Json values and back, and converts single values between kinds.
 * Json::Parse lets rapidjson's reader send events to a JsonBuilder, which hangs each value into
 * the innermost open container and stamps it with its line. ToString goes the other way and walks
 * the tree by recursion. The accessors share static empty values, so a question put to the wrong
 * kind gets an empty answer and not a failure.
 */
#include "Engine/Describe/Json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "Engine/Core/Log.h"
#include "Engine/Core/Utf8.h"

namespace engine {
namespace {

// The number must fill the whole text: "12" is 12, but "12 " and "+12" are none. from_chars
// ignores the locale.
template <class Number>
std::optional<Number> ParseWhole(std::string_view text) {
  Number number{};
  const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || stop != text.data() + text.size()) return {};
  return number;
}

std::string NumberText(double number) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  return Concat(number);
}

// The reader refuses a whole document for one broken character, so none is written.
template <class Writer>
void WriteText(std::string_view text, Writer& writer) {
  std::string mended;
  if (std::ranges::any_of(text, [](unsigned char byte) { return byte >= 0x80; })) {
    mended = Utf8::Encode(Utf8::Decode(text));
    text = mended;
  }
  writer.String(text.data(), text.size());
}

template <class Writer>
void Write(const Json& json, Writer& writer) {
  if (json.IsObject()) {
    writer.StartObject();
    for (const auto& [name, value] : json.Members()) {
      WriteText(name, writer);
      Write(value, writer);
    }
    writer.EndObject();
  } else if (json.IsArray()) {
    writer.StartArray();
    for (const Json& item : json.Items()) Write(item, writer);
    writer.EndArray();
  } else if (json.IsNull()) {
    writer.Null();
  } else if (json.IsText()) {
    WriteText(json.Text(), writer);
  } else if (const std::string text = *json.AsText(); json.IsBool() || std::isfinite(*json.AsNumber())) {
    // Null, lists, objects and texts were handled above, so AsText held a value. Written raw, a
    // number keeps the digits that AsText chose.
    writer.RawValue(text.data(), text.size(), rapidjson::kNumberType);
  } else {
    writer.String(text.data(), text.size());  // JSON has no number for it
  }
}

// A stream that can be asked where it is while the reader works: the library's own are copied for speed.
struct SourceStream : rapidjson::MemoryStream {
  using MemoryStream::MemoryStream;
};

}  // namespace

// Receives the reader's events and builds the tree without recursion.
class JsonBuilder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, JsonBuilder> {
 public:
  explicit JsonBuilder(std::string_view text) : stream(text.data(), text.size()), text(text) {}

  bool Null() { return Add({}); }
  bool Bool(bool value) { return Add(value); }
  bool String(const char* characters, size_t length, bool) { return Add(std::string(characters, length)); }
  // kParseNumbersAsStringsFlag sends numbers here as text. 12 becomes an integer; 12.0, 1e3 and
  // 9223372036854775808, one past the largest int64_t, become doubles; 1e999 fits neither and
  // stops the parse.
  bool RawNumber(const char* characters, size_t length, bool) {
    const std::string_view digits(characters, length);
    if (const auto whole = ParseWhole<int64_t>(digits)) return Add(*whole);
    const auto number = ParseWhole<double>(digits);
    return number ? Add(*number) : Refuse("The number is out of range.");
  }
  // The member starts out null, and the next Place fills it. A repeated name adds a second member,
  // but Find returns the first.
  bool Key(const char* characters, size_t length, bool) {
    std::get<Json::Object>(open.back()->content).push_back({std::string(characters, length), {}});
    return true;
  }
  bool StartObject() { return Open(Json::Object()); }
  bool StartArray() { return Open(Json::Array()); }
  bool EndObject(size_t) { return Close(); }
  bool EndArray(size_t) { return Close(); }

  // Counts on from where the last call stopped, so a whole parse scans the text once. Offsets
  // should therefore not go down: a smaller one gets the line already reached.
  int LineAt(size_t offset) {
    for (; counted < std::min(offset, text.size()); ++counted) line += text[counted] == '\n';
    return line;
  }

  SourceStream stream;
  Json root;
  const char* refusal = nullptr;

 private:
  // The token has just been read, so the stream still stands on its line. With nothing open the
  // value is the root; in an object it goes to the member that Key added last.
  Json& Place(Json value) {
    value.line = LineAt(stream.Tell());
    if (open.empty()) return root = std::move(value);
    if (auto* items = std::get_if<Json::Array>(&open.back()->content)) return items->emplace_back(std::move(value));
    return std::get<Json::Object>(open.back()->content).back().value = std::move(value);
  }
  bool Add(Json value) {
    Place(std::move(value));
    return true;
  }
  bool Open(Json container) {
    // 128 open containers are allowed; the 129th is refused.
    if (open.size() == Json::kMaxDepth) return Refuse("The nesting is too deep.");
    // The pointer stays good while the container is open: new values go only into the innermost
    // one, so no outer vector grows and moves its items.
    open.push_back(&Place(std::move(container)));
    return true;
  }
  bool Close() {
    open.pop_back();
    return true;
  }
  // False makes the reader stop, and Parse then reports `reason` in place of the library's
  // message.
  bool Refuse(const char* reason) {
    refusal = reason;
    return false;
  }

  std::string_view text;
  std::vector<Json*> open;
  size_t counted = 0;
  int line = 1;
};

std::optional<Json> Json::Parse(std::string_view text, std::string* error) {
  const auto fail = [error](int line, const char* reason) {
    if (error) *error = Concat(line, ": ", reason);
    return std::nullopt;
  };
  if (text.size() > kMaxBytes) return fail(1, "The text is too large.");
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);

  using namespace rapidjson;
  // The iterative parser keeps its state off the call stack, so deep nesting meets the builder's
  // limit and not a stack overflow. The encoding check keeps broken UTF-8 out of the tree.
  constexpr unsigned kFlags = kParseIterativeFlag | kParseCommentsFlag | kParseTrailingCommasFlag |
                              kParseNumbersAsStringsFlag | kParseValidateEncodingFlag;
  JsonBuilder builder(text);
  // MemoryStream reports its end as a zero character, so one inside the text would pass for the
  // end.
  if (const size_t zero = text.find('\0'); zero != text.npos) return fail(builder.LineAt(zero), "This is not text.");
  const ParseResult result = Reader().Parse<kFlags>(builder.stream, builder);
  if (!result.IsError()) return std::move(builder.root);
  return fail(builder.LineAt(result.Offset()), builder.refusal ? builder.refusal : GetParseError_En(result.Code()));
}

std::string Json::ToString(bool indented) const {
  rapidjson::StringBuffer buffer;
  if (indented) {
    rapidjson::PrettyWriter writer(buffer);
    writer.SetIndent(' ', 2);
    Write(*this, writer);
  } else {
    rapidjson::Writer writer(buffer);
    Write(*this, writer);
  }
  return {buffer.GetString(), buffer.GetSize()};
}

Json::Json() = default;
Json::Json(bool value) : content(value) {}
Json::Json(Whole whole) : content(whole.value) {}
// The detour through text makes 0.1f the double 0.1 and not 0.10000000149011612.
Json::Json(float value) : content(ParseWhole<double>(Concat(value)).value_or(value)) {}
Json::Json(double value) : content(value) {}
Json::Json(std::string text) : content(std::move(text)) {}
Json::Json(Array items) : content(std::move(items)) {}
Json::Json(Object members) : content(std::move(members)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

// Each level copies its whole subtree before its children do so again, so the cost grows with the
// depth.
Json Json::At(const Json& place) const {
  Json moved = *this;
  if (auto* items = std::get_if<Array>(&moved.content)) {
    for (Json& item : *items) item = item.At(place);
  } else if (auto* members = std::get_if<Object>(&moved.content)) {
    for (Member& member : *members) member.value = member.value.At(place);
  }
  moved.line = place.line;
  return moved;
}

// Any number but 0 is true, while the text "1" is none: only the four spellings below count.
std::optional<bool> Json::AsBool() const {
  if (IsBool()) return std::get<bool>(content);
  if (IsNumber()) return *AsNumber() != 0;
  if (Text() == "true" || Text() == "True") return true;
  if (Text() == "false" || Text() == "False") return false;
  return {};
}

std::optional<int64_t> Json::AsInteger() const {
  if (IsInteger()) return std::get<int64_t>(content);
  if (IsText()) return ParseWhole<int64_t>(Text());
  const auto* number = std::get_if<double>(&content);
  // 3.0 passes and 1.5 does not. Infinity equals its own trunc, so the size check has to stop it:
  // casting a double that int64_t cannot hold is undefined.
  if (!number || *number != std::trunc(*number) || !(std::abs(*number) < 0x1p63)) return {};
  return static_cast<int64_t>(*number);
}

std::optional<double> Json::AsNumber() const {
  if (IsInteger()) return static_cast<double>(std::get<int64_t>(content));
  if (IsNumber()) return std::get<double>(content);
  return IsText() ? ParseWhole<double>(Text()) : std::nullopt;
}

std::optional<std::string> Json::AsText() const {
  if (IsText()) return Text();
  if (IsBool()) return Concat(std::get<bool>(content));
  if (IsInteger()) return Concat(std::get<int64_t>(content));
  if (IsNumber()) return NumberText(std::get<double>(content));
  return {};
}

namespace {

// One static object for each kind lets the accessors return a reference even when the value holds
// something else.
template <class Kind, class Content>
const Kind& OrEmpty(const Content& content) {
  static const Kind empty;
  const auto* held = std::get_if<Kind>(&content);
  return held ? *held : empty;
}

}  // namespace

const std::string& Json::Text() const { return OrEmpty<std::string>(content); }
const Json::Array& Json::Items() const { return OrEmpty<Array>(content); }
const Json::Object& Json::Members() const { return OrEmpty<Object>(content); }

const Json* Json::Find(std::string_view name) const {
  for (const Member& member : Members()) {
    if (member.name == name) return &member.value;
  }
  return nullptr;
}

const Json& Json::operator[](std::string_view name) const {
  static const Json null;
  const Json* found = Find(name);
  return found ? *found : null;
}

Json& Json::Set(std::string_view name, Json value) {
  if (!IsObject()) content = Object();
  // Casting const away is allowed here, since Set itself is not const. A replaced member keeps its
  // place in the order.
  if (auto* found = const_cast<Json*>(Find(name))) {
    *found = std::move(value);
  } else {
    std::get<Object>(content).push_back({std::string(name), std::move(value)});
  }
  return *this;
}

Json& Json::Append(Json value) {
  if (!IsArray()) content = Array();
  std::get<Array>(content).push_back(std::move(value));
  return *this;
}

}  // namespace engine
