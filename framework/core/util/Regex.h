#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik {

struct CompiledPattern;

// A match. It refers to the searched text and the pattern, and must not outlive either.
class RegexMatch {
 public:
  std::string_view Text() const { return _groups[0]; }
  std::size_t Start() const { return _start; }
  std::size_t End() const { return _start + Text().size(); }

  // Returns the text captured by "(?<name>...)", or an empty string if the group is unmatched or unknown.
  std::string_view FindGroupValue(const std::string& groupName) const;

 private:
  friend class Regex;
  const CompiledPattern* _pattern = nullptr;
  std::size_t _start = 0;
  std::vector<std::string_view> _groups;
};

// A compiled regular expression for UTF-8 text. Thread-safe.
class Regex {
 public:
  // Throws std::invalid_argument if the pattern is invalid.
  explicit Regex(std::string_view pattern);

  // Returns the first match at or after `start`. Exceeding the backtracking limit counts as no match.
  std::optional<RegexMatch> Match(std::string_view text, std::size_t start = 0) const;
  std::vector<RegexMatch> Matches(std::string_view text) const;

 private:
  std::shared_ptr<const CompiledPattern> _compiled;
};

}  // namespace Halvik
