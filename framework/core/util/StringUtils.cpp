/*
 * Shortens numbers for display and converts identifiers between two styles.
 * FormatBigNumberWithSymbols and BytesToHumanReadable drop the sign to choose a row with FormFor,
 * divide by its Unit and append its Suffix; small values are written in full.
 */
#include "framework/core/util/StringUtils.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/util/Culture.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik::StringUtils {
namespace {

// Returns the absolute value; safe for INT64_MIN.
std::uint64_t SizeOf(std::int64_t value) {
  // Unsigned subtraction wraps, so INT64_MIN gives 2^63, which a signed negation could not hold.
  return value < 0 ? 0 - static_cast<std::uint64_t>(value) : static_cast<std::uint64_t>(value);
}

// One row of a table: sizes less than Below are shown in Unit. Rows must be in ascending order.
struct ShortForm {
  std::uint64_t Below;
  std::uint64_t Unit;
  std::string_view Suffix;
};

// The last value of each range uses the next unit. Values just below it still round up to "1000k".
constexpr ShortForm ShortForms[] = {
    {999'999, 1'000, "k"},
    {999'999'999, 1'000'000, "M"},
    {999'999'999'999, 1'000'000'000, "B"},
    {UINT64_MAX, 1'000'000'000'000, "T"},
};

constexpr ShortForm ByteForms[] = {
    {1ull << 20, 1ull << 10, "kB"},
    {1ull << 30, 1ull << 20, " MB"},
    {1ull << 40, 1ull << 30, " GB"},
    {UINT64_MAX, 1ull << 40, " TB"},
};

template <std::size_t N>
const ShortForm& FormFor(std::uint64_t size, const ShortForm (&forms)[N]) {
  // The last row is left out of the search, so find_if returns it when no other fits.
  return *std::find_if(forms, forms + N - 1, [&](const ShortForm& form) { return size < form.Below; });
}

bool IsUpper(char c) {
  return c >= 'A' && c <= 'Z';
}

}  // namespace

std::string FormatBigNumberWithSymbols(std::int64_t value) {
  const std::uint64_t size = SizeOf(value);
  if (size < 10'000) return FormatLongNumber(value);
  const ShortForm& form = FormFor(size, ShortForms);
  const std::uint64_t step = form.Unit / 100;
  // Counting whole hundredths in integers makes rounding up exact: 12 341 with step 10 gives 1234
  // and a remainder, so 1235, shown as 12.35.
  const std::uint64_t hundredths = size / step + (size % step != 0);
  const double shown = static_cast<double>(hundredths) / 100;
  // The sign returns after rounding, so negative values also round away from zero.
  std::string text = TextOf(value < 0 ? -shown : shown);
  if (const auto point = text.find('.'); point != text.npos) text.replace(point, 1, Culture::DecimalSeparator());
  return text.append(form.Suffix);
}

std::string FormatLongNumber(std::int64_t number, bool forceSign) {
  std::string text = Format("{0:N0}", number);
  std::replace(text.begin(), text.end(), ',', ' ');
  // A negative number already carries its minus sign.
  return forceSign && number >= 0 ? '+' + text : text;
}

std::string BytesToHumanReadable(std::int64_t value, int roundDigits) {
  const std::uint64_t size = SizeOf(value);
  if (size < 1024) return std::to_string(value);
  const ShortForm& form = FormFor(size, ByteForms);
  // Dividing the signed value keeps the minus sign: -1536 gives "-1.5kB".
  return Round(static_cast<float>(value) / static_cast<float>(form.Unit), roundDigits).append(form.Suffix);
}

std::string CamelCaseToUnderscore(std::string_view name) {
  std::string result;
  for (char c : name) {
    // Each capital after the first character starts a word, so "HTMLPage" becomes "H_T_M_L_Page".
    if (IsUpper(c) && !result.empty()) result += '_';
    result += c;
  }
  return result;
}

std::string UnderscoreToCamelCase(std::string_view name) {
  std::string result;
  bool startsWord = true;
  for (char c : name) {
    // Underscores are dropped, even doubled ones: "a__b" becomes "AB". A digit also uses up the
    // word start, so "player_2d" becomes "Player2d".
    if (c != '_') result += startsWord && c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
    startsWord = c == '_';
  }
  return result;
}

}  // namespace Halvik::StringUtils
