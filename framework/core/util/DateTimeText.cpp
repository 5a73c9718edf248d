/*
 * Writes time points as ISO 8601 text in UTC and reads them back. Parsing moves a Reader through
 * the text once, field by field; a failed number yields 0 and sets a flag instead of stopping.
 * ParseDateTime therefore judges the result at the end, where it checks the flag, leftover text,
 * the calendar date and the range together.
 */
#include "framework/core/util/DateTimeText.h"

#include <charconv>
#include <cstdint>
#include <cstdio>

namespace Halvik {
namespace {

using namespace std::chrono;

// Consumes a string from the front. Failure is sticky.
class Reader {
 public:
  explicit Reader(std::string_view text) : _rest(text) {}

  // False leaves the text alone and is not a failure; mandatory characters need Require around the
  // call.
  bool Skip(std::string_view anyOf) {
    if (_rest.empty() || anyOf.find(_rest[0]) == std::string_view::npos) return false;
    _rest.remove_prefix(1);
    return true;
  }

  // Takes exactly the given count of digits, so "7" fails where two are expected.
  int Number(std::size_t digits, int largest) {
    int number = 0;
    for (std::size_t i = 0; i < digits; ++i) {
      if (_rest.empty() || _rest[0] < '0' || _rest[0] > '9') return Fail();
      number = number * 10 + (_rest[0] - '0');
      _rest.remove_prefix(1);
    }
    return number <= largest ? number : Fail();
  }

  // Parses fractional seconds, truncated to nanoseconds.
  nanoseconds Fraction() {
    if (!Skip(".")) return {};
    std::int64_t unit = 1'000'000'000;
    std::int64_t sum = 0;
    // A point needs at least one digit after it. "25" adds 200,000,000 and 50,000,000; after nine
    // digits unit is 0 and further digits add nothing.
    do {
      unit /= 10;
      sum += unit * Number(1, 9);
    } while (_isGood && !_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9');
    return nanoseconds(sum);
  }

  void Require(bool condition) { _isGood = _isGood && condition; }
  bool IsAtEnd() const { return _rest.empty(); }
  bool IsGood() const { return _isGood; }

 private:
  int Fail() {
    _isGood = false;
    return 0;
  }

  std::string_view _rest;
  bool _isGood = true;
};

}  // namespace

std::string DateTimeText(system_clock::time_point moment) {
  // Unlike a cast, floor keeps the time of day non-negative before 1970: -1 second is 23:59:59 on
  // 1969-12-31.
  const auto day = floor<days>(moment);
  const year_month_day date(day);
  const hh_mm_ss time(duration_cast<nanoseconds>(moment - day));
  char text[64];
  std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d.%09d", int(date.year()), unsigned(date.month()),
                unsigned(date.day()), int(time.hours().count()), int(time.minutes().count()),
                int(time.seconds().count()), int(time.subseconds().count()));
  std::string result = text;
  // "09.500000000" shrinks to "09.5" and "10.000000000" to "10."; the point shields the zeros of
  // the whole seconds.
  result.resize(result.find_last_not_of('0') + 1);
  if (result.back() == '.') result.pop_back();
  return result + 'Z';
}

std::optional<system_clock::time_point> ParseDateTime(std::string_view text) {
  Reader reader(text);
  const year year(reader.Number(4, 9999));
  reader.Require(reader.Skip("-"));
  const month month(reader.Number(2, 12));
  reader.Require(reader.Skip("-"));
  // 31 is only a coarse limit; date.ok() below refuses 30 February.
  const year_month_day date(year, month, day(reader.Number(2, 31)));

  nanoseconds time{};
  if (reader.Skip("T ")) {
    time += hours(reader.Number(2, 23));
    reader.Require(reader.Skip(":"));
    time += minutes(reader.Number(2, 59));
    if (reader.Skip(":")) {
      time += seconds(reader.Number(2, 59));
      time += reader.Fraction();
    }
  }
  if (!reader.Skip("Z") && !reader.IsAtEnd()) {
    const bool isEast = reader.Skip("+");
    reader.Require(isEast || reader.Skip("-"));
    minutes offset = hours(reader.Number(2, 14));
    reader.Require(reader.Skip(":"));
    offset += minutes(reader.Number(2, 59));
    // East is ahead of UTC, so 09:08+02:00 becomes 07:08.
    time -= isEast ? offset : -offset;
  }

  // The range of a 64-bit nanosecond clock.
  const bool isInRange = date.year() > std::chrono::year(1677) && date.year() < std::chrono::year(2262);
  if (!reader.IsGood() || !reader.IsAtEnd() || !date.ok() || !isInRange) return std::nullopt;
  return sys_days(date) + time;
}

}  // namespace Halvik
