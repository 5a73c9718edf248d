#include "engine/base/Suggest.h"

#include <algorithm>
#include <cctype>
#include <numeric>

namespace Engine {

namespace {

// Case-insensitive Levenshtein distance.
std::size_t Difference(std::string_view a, std::string_view b) {
  std::vector<std::size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (std::size_t i = 0; i < a.size(); ++i) {
    std::size_t diagonal = std::exchange(row[0], i + 1);
    for (std::size_t j = 0; j < b.size(); ++j) {
      const bool isSame =
          std::tolower(static_cast<unsigned char>(a[i])) == std::tolower(static_cast<unsigned char>(b[j]));
      const std::size_t changed = diagonal + (isSame ? 0 : 1);
      diagonal = row[j + 1];
      row[j + 1] = std::min({changed, row[j] + 1, diagonal + 1});
    }
  }
  return row.back();
}

}  // namespace

std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& names) {
  std::string_view best;
  std::size_t least = 1 + wrong.size() / 3;
  for (std::string_view name : names) {
    const std::size_t difference = Difference(wrong, name);
    if (difference > least || (difference == least && !best.empty())) continue;
    least = difference;
    best = name;
  }
  return best.empty() ? std::string() : " (" + std::string(best) + "?)";
}

}  // namespace Engine
