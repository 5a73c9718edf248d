/*
 * Damages a message in one to three rounds. Each round scans the text for the spans of its values,
 * draws one of them and overwrites it with a listed value or with a copy of another span. The scan
 * knows only quotes, backslashes and delimiters, not the grammar of a format.
 */
#pragma once

#include <algorithm>
#include <cctype>
#include <random>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Replaces up to three values of a JSON or XML text with values that no honest sender would choose. Mostly keeps the
// syntax intact, so that the receiver gets to see them. The result depends only on the text and the random numbers.
inline void ReplaceWithWrongValues(std::string& text, std::minstd_rand& random) {
  // Entries are drawn by index, so adding, removing or moving one changes what a given seed
  // produces.
  static const std::vector<std::string> Wrong = {"-1",
                                                 "0",
                                                 "1",
                                                 "7",
                                                 "1000000",
                                                 "2147483647",
                                                 "-2147483648",
                                                 "4294967296",
                                                 "9223372036854775807",
                                                 "-9223372036854775808",
                                                 "1e300",
                                                 "-0.5",
                                                 "null",
                                                 "true",
                                                 "[]",
                                                 "{}",
                                                 "[0,0,0,0]",
                                                 R"({"1":{}})",
                                                 R"("")",
                                                 R"("-1")",
                                                 R"("NaN")",
                                                 R"("T_OK")",
                                                 R"("{0}{1}{99999999999}")",
                                                 R"("<size=900><b>\u202Etxet")",
                                                 R"("../../../a")",
                                                 "\"" + std::string(5000, 'W') + "\""};
  // Yields 0 to `limit` - 1. The limit must not be 0, which is why the text is checked for values
  // before one is drawn.
  const auto below = [&](std::size_t limit) { return static_cast<std::size_t>(random()) % limit; };
  // The spans are collected anew in each round because a replacement shifts everything behind it.
  // A later round may hit a value that an earlier one put in.
  for (std::size_t left = 1 + below(3); left > 0; --left) {
    // A value is a quoted text, or anything between two delimiters.
    std::vector<std::pair<std::size_t, std::size_t>> values;
    constexpr std::string_view delimiters = " \t\n\r,:[]{}<>=\"";
    for (std::size_t at = 0; at < text.size();) {
      const std::size_t begin = at;
      if (text[at] == '"') {
        // The first step passes the opening quote. A backslash takes the next character with it,
        // so an escaped quote does not end the text.
        do at += text[at] == '\\' ? 2 : 1;
        while (at < text.size() && text[at] != '"');
        // Passes the closing quote. The limit matters if the text ends without one, as a final
        // backslash can even carry `at` past the end.
        at = std::min(at + 1, text.size());
      } else {
        at = std::min(text.find_first_of(delimiters, at), text.size());
      }
      // `isalnum` is undefined for negative values, which a plain char can have for bytes outside
      // ASCII.
      const auto first = static_cast<unsigned char>(text[begin]);
      const bool isValue = first == '"' || first == '-' || std::isalnum(first) != 0;
      // The scan stands on a delimiter and has not moved, so it must step on or it would loop
      // forever.
      if (at == begin) {
        ++at;
      } else if (isValue && (at == text.size() || text[at] != ':')) {  // not a key
        // In `{"a":12}` the quoted `a` is skipped because a colon follows, and 12 is stored as
        // begin 5, size 2.
        values.emplace_back(begin, at - begin);
      }
    }
    if (values.empty()) return;
    const auto [begin, size] = values[below(values.size())];
    const auto& [otherBegin, otherSize] = values[below(values.size())];
    // One time in five the new value comes from elsewhere in the text. Both draws can pick the
    // same span, and then this round changes nothing.
    text.replace(begin, size, below(5) == 0 ? text.substr(otherBegin, otherSize) : Wrong[below(Wrong.size())]);
  }
}
