/*
 * Searches text with PCRE2. The constructor compiles the pattern, Match runs it once from an
 * offset and turns the group positions into views of the text, and Matches repeats Match to
 * collect successive results. Copies of a Regex share the compiled pattern, while each Match call
 * creates its own match data.
 */
#include "framework/core/util/Regex.h"

// Must come before pcre2.h, which uses it to map names such as pcre2_compile to the 8-bit library.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <stdexcept>

#include <pcre2.h>

#include "engine/base/Utf8.h"

namespace Halvik {

struct CompiledPattern {
  pcre2_code* Code = nullptr;

  ~CompiledPattern() { pcre2_code_free(Code); }
};

namespace {

const unsigned char* Bytes(std::string_view text) {
  // An empty view may have a null pointer, which the library rejects.
  return reinterpret_cast<const unsigned char*>(text.empty() ? "" : text.data());
}

}  // namespace

Regex::Regex(std::string_view pattern) {
  int error = 0;
  std::size_t place = 0;
  auto compiled = std::make_shared<CompiledPattern>();
  // PCRE2_MATCH_INVALID_UTF lets text with broken UTF-8 be searched instead of making the match
  // fail.
  compiled->Code =
      pcre2_compile(Bytes(pattern), pattern.size(), PCRE2_UTF | PCRE2_MATCH_INVALID_UTF, &error, &place, nullptr);
  if (compiled->Code == nullptr) {
    unsigned char message[200];
    pcre2_get_error_message(error, message, sizeof(message));
    throw std::invalid_argument("pattern " + std::string(pattern) + ", character " + std::to_string(place) + ": " +
                                reinterpret_cast<const char*>(message));
  }
  _compiled = std::move(compiled);
}

std::optional<RegexMatch> Regex::Match(std::string_view text, std::size_t start) const {
  // A start equal to the size is allowed, since an empty match can be found at the end.
  if (start > text.size()) return std::nullopt;
  const std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> found(
      pcre2_match_data_create_from_pattern(_compiled->Code, nullptr), pcre2_match_data_free);
  // Passing the offset instead of cutting the text lets lookbehinds and "^" see what comes before
  // it.
  if (pcre2_match(_compiled->Code, Bytes(text), text.size(), start, 0, found.get(), nullptr) < 0) return std::nullopt;

  const std::size_t* ends = pcre2_get_ovector_pointer(found.get());
  RegexMatch match;
  match._pattern = _compiled.get();
  match._start = ends[0];
  for (std::uint32_t group = 0; group < pcre2_get_ovector_count(found.get()); ++group, ends += 2) {
    // Unmatched groups keep their place as empty views: "(a)|(b)" on "b" gives "b", "", "b".
    const bool tookSomething = ends[0] != PCRE2_UNSET && ends[0] <= ends[1];
    match._groups.push_back(tookSomething ? text.substr(ends[0], ends[1] - ends[0]) : std::string_view());
  }
  return match;
}

std::vector<RegexMatch> Regex::Matches(std::string_view text) const {
  std::vector<RegexMatch> matches;
  // "a*" on "baa" gives "" at 0, "aa" at 1 and "" at 3; the start then becomes 4, past the end,
  // and Match stops the loop.
  for (std::size_t start = 0; auto match = Match(text, start);) {
    start = match->End();
    if (match->Text().empty()) {
      // Skip one character so that an empty match is not found again.
      start += std::max<std::size_t>(1, Utf8::Prefix(text.substr(start), 1).size());
    }
    matches.push_back(*std::move(match));
  }
  return matches;
}

std::string_view RegexMatch::FindGroupValue(const std::string& groupName) const {
  // The library expects a terminated name, hence the std::string. An unknown name gives a negative
  // number.
  const int group = pcre2_substring_number_from_name(_pattern->Code, Bytes(groupName));
  return group > 0 ? _groups[static_cast<std::size_t>(group)] : std::string_view();
}

}  // namespace Halvik
