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

// One place where a pattern fits. It looks into the text that was searched, and must not outlive it
// or the pattern.
class RegexMatch {
 public:
  std::string_view Text() const { return _groups[0]; }
  std::size_t Start() const { return _start; }
  std::size_t End() const { return _start + Text().size(); }

  // What a named group "(?<name>...)" took; empty when it took nothing or is not in the pattern.
  std::string_view FindGroupValue(const std::string& groupName) const;

 private:
  friend class Regex;
  const CompiledPattern* _pattern = nullptr;
  std::size_t _start = 0;
  std::vector<std::string_view> _groups;
};

// A search pattern for UTF-8 texts, made once. Threads may share it.
class Regex {
 public:
  // Throws std::invalid_argument when the pattern is broken.
  explicit Regex(std::string_view pattern);

  // The first match from a place on. A text on which the pattern would take forever does not match.
  std::optional<RegexMatch> Match(std::string_view text, std::size_t start = 0) const;
  std::vector<RegexMatch> Matches(std::string_view text) const;

 private:
  std::shared_ptr<const CompiledPattern> _compiled;
};

}  // namespace Halvik
