#pragma once

#include <string>
#include <string_view>

namespace Halvik {

// Replaces every occurrence from left to right, without searching the replacements. An empty pattern matches nothing.
inline std::string ReplaceAll(std::string text, std::string_view pattern, std::string_view replacement) {
  if (pattern.empty()) return text;
  for (auto at = text.find(pattern); at != text.npos; at = text.find(pattern, at + replacement.size())) {
    text.replace(at, pattern.size(), replacement);
  }
  return text;
}

}  // namespace Halvik
