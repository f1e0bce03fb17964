/*
 * Binds JSON text to described types and checks the round trip, the tolerance for unknown members
 * and the wording of problems. Order holds one field for each kind of value, and its toppings add
 * objects whose class is chosen by "$type". ReadJsonText fills an object and gathers problems in
 * the reader, and WriteJson turns the object back into text. A last test checks which resource
 * paths are found.
 */
#include <gtest/gtest.h>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/OrderedMap.h"
#include "Engine/Describe/Describe.h"

namespace engine {
namespace {

enum class Meal { Lunch, Supper };

struct Topping : Described {
  static void Describe(Class<Topping>& c) { c.Field("grams", &Topping::grams).Range(0, 100); }
  int grams = 0;
};

// Base brings in grams with its range. The alias lets "berry" be read as fruit, while writing uses
// "fruit".
struct Jam : Topping {
  static void Describe(Class<Jam>& c) {
    c.Base<Topping>();
    c.Field("fruit", &Jam::fruit).Alias("berry");
  }
  std::string fruit;
};
REGISTER_CLASS(Jam);

// The fields are written in the order in which they are described here, and the round trip
// compares whole texts, so a new order here changes the expected text too.
struct Order {
  static void Describe(Class<Order>& c) {
    MEMBERS(count, time);
    c.Field("stamp", &Order::stamp).AsNumber();
    MEMBERS(gold, share, meal, guests, toppings);
  }
  int count = 3;
  std::optional<int64_t> time;
  int64_t stamp = 0;
  double gold = 0;
  float share = 0;
  Meal meal = Meal::Lunch;
  OrderedMap<Meal, int> guests;
  std::vector<std::unique_ptr<Topping>> toppings;
};

TEST(JsonBinding, WritesWhatItReadByTheNumberRule) {
  // 9007199254740993 is 2^53 + 1, which a double cannot hold. It is written as a string unless the
  // field is described with AsNumber. The guests keep Supper before Lunch as read, and the null
  // among the toppings stays in its place.
  const std::string text =
      R"({"count":3,"time":"9007199254740993","stamp":9007199254740993,"gold":"1E+20","share":0.1,"meal":1,)"
      R"("guests":{"Supper":2,"Lunch":1},"toppings":[{"grams":1},{"$type":"Jam","grams":2,"fruit":"fig"},null]})";
  Order order;
  JsonReader reader;
  ASSERT_TRUE(ReadJsonText(order, text, reader)) << reader.Problems()[0];
  EXPECT_EQ(WriteJson(order).ToString(), text);
}

TEST(JsonBinding, KeepsDefaultsAndPassesOverStrangers) {
  Order order;
  // Without further arguments the reader passes over unknown members such as "new".
  JsonReader reader;
  EXPECT_TRUE(
      ReadJsonText(order, R"({"new": 1, "meal": "Supper", "toppings": [{"$type": "Jam", "berry": "elder"}]})", reader));
  EXPECT_EQ(order.count, 3);
  EXPECT_EQ(order.meal, Meal::Supper);
  EXPECT_EQ(dynamic_cast<Jam&>(*order.toppings.at(0)).fruit, "elder");
}

TEST(JsonBinding, SaysWhatIsWrongAndWhere) {
  // Each text must bring exactly one problem. 2147483648 is one more than a 32-bit int holds, and
  // the text with a zero byte is given its length of 4, or it would end at that byte.
  const std::pair<std::string, std::string> cases[] = {
      {"{\n// a comment\n\"cuont\": 1}", "f:3: Order has no field \"cuont\""},
      {R"({"count": 1.5})", "f:1: count: expected a whole number"},
      {R"({"count": 2147483648})", "f:1: count: the number is out of range"},
      {R"({"share": 1e39})", "f:1: share: the number is too large"},
      {R"({"meal": 2})", "f:1: meal: expected one of Lunch, Supper"},
      {R"({"guests": {"Tea": 1}})", "f:1: guests.Tea: is no valid key"},
      {R"({"toppings": [{}, {"grams": 101}]})", "f:1: toppings[1].grams: must lie between 0 and 100"},
      {R"({"toppings": [{"$type": "Order"}]})", "f:1: toppings[0]: \"Order\" is no kind of Topping"},
      {"{\n\"count\": ", "f:2: Invalid value."},
      {std::string(1'000'000, '['), "f:1: The nesting is too deep."},
      {std::string("{}\0{", 4), "f:1: This is not text."},
      {"\"\xFF\"", "f:1: Invalid encoding in string."},
      {std::string(Json::kMaxBytes + 1, ' '), "f:1: The text is too large."}};
  for (const auto& [text, problem] : cases) {
    Order order;
    // Refuse turns an unknown member into a problem, which the first case needs.
    JsonReader reader("f", JsonReader::Unknown::Refuse);
    ReadJsonText(order, text, reader);
    EXPECT_EQ(reader.Problems(), std::vector{problem});
  }
}

TEST(ResourcePaths, NeverLeaveTheResourceFolders) {
  // A path that does exist comes first, to show that the refusals below are not just an unfound
  // folder.
  EXPECT_TRUE(Resources::Exists("templates/lamp.json"));
  for (const char* path : {"../CMakeLists.txt", "templates/../../CMakeLists.txt", "/etc/passwd"}) {
    EXPECT_FALSE(Resources::Exists(path)) << path;
  }
}

}  // namespace
}  // namespace engine
