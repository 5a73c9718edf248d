/*
 * Picks the name closest to a misspelt one by edit distance, halved for abbreviations, and formats
 * it as a hint.
 */
#include "engine/base/Suggest.h"

#include <algorithm>
#include <cctype>
#include <numeric>

namespace Engine {

namespace {

bool IsSameLetter(char a, char b) {
  return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
}

// Case-insensitive Levenshtein distance.
std::size_t Difference(std::string_view a, std::string_view b) {
  std::vector<std::size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (std::size_t i = 0; i < a.size(); ++i) {
    std::size_t diagonal = std::exchange(row[0], i + 1);
    for (std::size_t j = 0; j < b.size(); ++j) {
      const std::size_t changed = diagonal + (IsSameLetter(a[i], b[j]) ? 0 : 1);
      // `row[j + 1]` still holds the previous row's value here; it must be saved before the next
      // line overwrites it.
      diagonal = row[j + 1];
      row[j + 1] = std::min({changed, row[j] + 1, diagonal + 1});
    }
  }
  return row.back();
}

// True if one text is the other with characters left out, such as "_type" and "_panelType".
bool IsShortened(std::string_view a, std::string_view b) {
  if (a.size() > b.size()) std::swap(a, b);
  for (const char c : b) {
    if (!a.empty() && IsSameLetter(a.front(), c)) a.remove_prefix(1);
  }
  return a.empty();
}

}  // namespace

std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& names) {
  std::string_view best;
  // The largest distance accepted, which only the first match may equal; later names must be
  // strictly closer. For "_type" the limit is 1 + 5 / 3 = 2, and "_panelType" needs 5 insertions,
  // halved to 2, so it is suggested.
  std::size_t least = 1 + wrong.size() / 3;
  for (std::string_view name : names) {
    const std::size_t difference = Difference(wrong, name) / (IsShortened(wrong, name) ? 2 : 1);
    if (difference > least || (difference == least && !best.empty())) continue;
    least = difference;
    best = name;
  }
  return best.empty() ? std::string() : " (" + std::string(best) + "?)";
}

}  // namespace Engine
