/*
 * Checks reading and writing of JSON with Item, a type that has one member of each supported kind.
 * Read collects errors as lines of path and message, so a test can check the values and the errors
 * of the same input. Reading is tolerant: a bad value gives one error and keeps its member as it
 * was, while the other members are still filled. Writing is checked through exact text, including
 * the order of members.
 */
#include <gtest/gtest.h>

#include "engine/base/Type.h"

namespace Engine {
namespace {

enum class Quality { None, Common, Rare };
// Registered without UnknownIsZero, unlike Quality, so an unknown name such as C is an error.
enum class Strict { A, B };

struct Point {
  float X = 0, Y = 0;
};
// With WriteText, this makes a Point a single JSON string such as "800 200". The point is assigned
// after both checks, so text that does not hold exactly two numbers leaves it unchanged.
bool ParseText(std::string_view text, Point& point) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers) || numbers.size() != 2) return false;
  point = {numbers[0], numbers[1]};
  return true;
}
// The casts drop fractions, so 800.0 is written as 800, which is the form the round trip expects.
std::string WriteText(const Point& point) {
  return std::to_string(int(point.X)) + " " + std::to_string(int(point.Y));
}

struct Item {
  std::uint64_t Id = 0;
  std::int8_t Small = 0;
  Quality Rarity = Quality::None;
  Strict Letter = Strict::B;
  std::string Name;
  bool IsOpen = false;
  std::optional<double> Price;
  std::vector<int> Numbers;
  std::map<int, std::string> Texts;
  // Makes the type recursive. A null pointer is left out when writing, like an empty Price, while
  // empty strings, lists and maps are written.
  std::shared_ptr<Item> Inner;
  Point Place;
};

// The alias is an extra name for reading and is matched without regard to case: EPIC is read as
// Rare.
ENUM(Quality, None, Common, Rare).UnknownIsZero().Alias("epic", Quality::Rare);
ENUM(Strict, A, B);

// Members are written in this order. The round trip compares whole texts, so moving a line here
// changes its result.
TYPE(Item, void) {
  Member("id", &Item::Id);
  Member("small", &Item::Small);
  Member("q", &Item::Rarity);
  Member("letter", &Item::Letter);
  Member("name", &Item::Name);
  Member("open", &Item::IsOpen);
  Member("price", &Item::Price);
  Member("numbers", &Item::Numbers);
  Member("texts", &Item::Texts);
  Member("inner", &Item::Inner);
  Member("place", &Item::Place);
}

struct Outcome {
  Item Value;
  std::string Errors;
};

// One line per error, with the path first. Tests count line breaks to count errors, and an error
// at the root has an empty path, so its line starts with a colon.
Outcome Read(std::string_view json) {
  Outcome outcome;
  FromJson(json, outcome.Value, [&](std::string_view message, std::string_view path) {
    outcome.Errors += std::string(path) + ": " + std::string(message) + "\n";
  });
  return outcome;
}

}  // namespace

TEST(Json, RoundTripsEveryMemberType) {
  // The id is the largest 64-bit unsigned value and small is the least 8-bit one. The inner item
  // keeps its defaults apart from the id, which shows what is written for empty members.
  const std::string json =
      R"({"id":18446744073709551615,"small":-128,"q":"Rare","letter":"A","name":"Zażółć \"x\"","open":true,)"
      R"("price":2.0,"numbers":[1,2],"texts":{"7":"a","8":"b"},"inner":{"id":1,"small":0,"q":"None","letter":"B",)"
      R"("name":"","open":false,"numbers":[],"texts":{},"place":"0 0"},"place":"800 200"})";
  Outcome outcome = Read(json);
  EXPECT_EQ(outcome.Errors, "");
  EXPECT_EQ(ToJson(outcome.Value), json);
}

TEST(Json, AcceptsLenientInput) {
  // An unknown key is skipped with all that it contains, numbers and strings are converted into
  // each other, and 1 is read as true. The last key is name with an escaped letter, so it replaces
  // the 12 read before.
  Outcome outcome = Read(
      R"({"unknown":{"a":[1,{"b":2}]},"id":"42","q":"EPIC","open":1,"numbers":[2.5,3.5],"name":12,"inner":null,"na\u006de":"x"})");
  EXPECT_EQ(outcome.Errors, "");
  EXPECT_EQ(outcome.Value.Id, 42u);
  EXPECT_EQ(outcome.Value.Rarity, Quality::Rare);
  EXPECT_TRUE(outcome.Value.IsOpen);
  // Halves are rounded to the even neighbor: 2.5 gives 2 and 3.5 gives 4.
  EXPECT_EQ(outcome.Value.Numbers, (std::vector{2, 4}));
  EXPECT_EQ(outcome.Value.Name, "x");
  EXPECT_EQ(outcome.Value.Inner, nullptr);
}

TEST(Json, ReadsNumbersOfEveryLength) {
  std::vector<std::int64_t> numbers = {0, INT64_MAX, INT64_MIN};
  // Each step adds one digit from 1 to 9: 1, 12, 124, 1248. The limit keeps the multiplication by
  // ten from overflowing, and the longest numbers are the two limits in the list above.
  for (std::int64_t number = 1; number < INT64_MAX / 10; number = number * 10 + number % 9 + 1) {
    numbers.insert(numbers.end(), {number, -number});
  }
  std::vector<std::int64_t> read;
  EXPECT_TRUE(
      FromJson(ToJson(numbers), read, [](std::string_view message, std::string_view) { ADD_FAILURE() << message; }));
  EXPECT_EQ(read, numbers);
}

TEST(Json, RejectsIntegersJustOutsideTheRange) {
  // As doubles, the negative values would all round to the lowest valid integer and seem to fit,
  // so the check has to be exact, also for the one written with a fraction.
  for (const char* json :
       {"-9223372036854775809", "-9223372036854776000", "-9223372036854775809.0", "9223372036854775808"}) {
    std::int64_t number = 7;
    int errors = 0;
    FromJson(json, number, [&](std::string_view, std::string_view) { ++errors; });
    EXPECT_EQ(number, 7) << json;
    EXPECT_EQ(errors, 1) << json;
  }
}

TEST(Json, DescribesOnlyTheFirstOfManyBadValues) {
  std::string json = "[\"x\"";
  for (int i = 1; i < 1000; ++i) json += ",\"x\"";
  const std::string errors = Read("{\"numbers\":" + json + "],\"name\":\"ok\"}").Errors;
  // The first 20 bad values get a line each and one more line sums up the other 980.
  EXPECT_EQ(std::ranges::count(errors, '\n'), 21);
  EXPECT_TRUE(errors.ends_with("\n: invalid values not reported: 980\n")) << errors;
}

TEST(Json, EachBadValueGivesOneErrorAndTheRestIsApplied) {
  struct Case {
    std::string Json;
    std::string Error;
  };
  // Nests 5000 objects around a 1. Its first brace is cut off below, where the case opens the
  // outer object itself to put the name first.
  std::string deep;
  for (int i = 0; i < 5000; ++i) deep += R"({"inner":)";
  deep += "1" + std::string(5000, '}');
  // Mostly the name comes after the bad value, which shows that reading went on. Where the input
  // is cut off or its syntax is broken, the name comes first, because what follows may be lost. An
  // Error that is just a path leaves the wording of the message open.
  const Case cases[] = {
      {R"({"small":300,"name":"ok"})", "small: 300 is out of range\n"},
      {R"({"id":-1,"name":"ok"})", "id: the number is out of range\n"},
      {R"({"price":-NaN,"name":"ok"})", "price: "},
      {R"({"price":-Infinity,"name":"ok"})", "price: "},
      {R"({"price":"nan","name":"ok"})", "price: "},
      {R"({"open":-inf,"name":"ok"})", "open: "},
      {R"({"name":"ok","texts":{"7":-NaN}})", "texts.7: "},
      {R"({"id":1e400,"name":"ok"})", "id: "},
      {R"({"id":99999999999999999999999,"name":"ok"})", "id: "},
      {R"({"id":{"x":[1]},"name":"ok"})", "id: expected a number, got an object\n"},
      {R"({"numbers":[1,"x",3],"name":"ok"})", "numbers[1]: expected a number, got \"x\"\n"},
      {R"({"letter":"C","name":"ok"})", "letter: \"C\" is not a known name\n"},
      {R"({"place":"left","name":"ok"})", "place: \"left\" is not a valid Point\n"},
      {R"({"texts":{"x":"a","7":"b"},"name":"ok"})", "texts.x: \"x\" is not a valid Int32\n"},
      {R"({"name":"ok","inner":{"id":5,"numbers":[1,2)", "inner.numbers"},
      {R"({"name":"ok","texts":{"7":"cut o)", "texts.7: unexpected end of input"},
      {R"({"name":"ok","inner":{"id" 5}})", "inner"},
      {R"({"name":"ok"} trailing)", ""},
      {"{\"name\":\"ok\",\"texts\":{\"7\":\"\xff\xfe\"}}", ": "},
      {R"({"name":"ok",)" + deep.substr(1), "inner.inner"},
  };
  for (const Case& one : cases) {
    Outcome outcome = Read(one.Json);
    SCOPED_TRACE(one.Json.substr(0, 80));
    EXPECT_EQ(outcome.Value.Name, "ok");
    EXPECT_TRUE(outcome.Errors.starts_with(one.Error)) << outcome.Errors;
    // Together with the prefix check above, this makes sure that there was exactly one error, also
    // where the expected prefix is empty.
    EXPECT_EQ(std::ranges::count(outcome.Errors, '\n'), 1) << outcome.Errors;
  }
  EXPECT_EQ(Read("").Errors, ": the input is empty\n");
  EXPECT_EQ(Read("12").Errors, ": expected an object, got a number\n");
}

TEST(Json, WritesShortestRoundTripNumbers) {
  // Whole floating-point numbers keep a decimal part, as in 2.0, and NAN becomes null. A float is
  // written with the digits a float needs: 0.1, not the longer digits of its value as a double.
  EXPECT_EQ(ToJson(std::vector<double>{0.1, 2, 1e300, NAN}), "[0.1,2.0,1e+300,null]");
  EXPECT_EQ(ToJson(std::vector<float>{0.1f, -3}), "[0.1,-3.0]");
  EXPECT_EQ(ToJson(std::map<std::string, int>{{"a", 1}}, true), "{\n  \"a\": 1\n}");
}

}  // namespace Engine
