/*
 * Text helpers for typed lines: splitting them into words and back, joining, finding a common
 * prefix and lowering case. They keep no state.
 */
#include "framework/diagnostics/console/ConsoleText.h"

#include <algorithm>

#include <unicode/uchar.h>

#include "engine/base/Utf8.h"

namespace Halvik::DevConsole {

std::vector<std::string> UserInputSplitter::Split(std::string_view text) {
  const bool isBalanced = std::ranges::count(text, '"') % 2 == 0;
  std::vector<std::string> words;
  bool isQuoted = false;
  std::size_t begin = 0;
  // Runs one step past the end so that the last word is closed like the others. With an odd number
  // of quotes no space counts as a separator, and only that last step cuts a word.
  for (std::size_t at = 0; at <= text.size(); ++at) {
    if (at < text.size()) {
      if (text[at] == '"') isQuoted = !isQuoted;
      if (text[at] != ' ' || isQuoted || !isBalanced) continue;
    }
    std::string_view word = text.substr(begin, at - begin);
    begin = at + 1;
    // Repeated spaces yield nothing, but a pair of quotes is two characters long here and so
    // survives as an empty word after stripping.
    if (word.empty()) continue;
    while (word.starts_with('"')) word.remove_prefix(1);
    while (word.ends_with('"')) word.remove_suffix(1);
    words.emplace_back(word);
  }
  return words;
}

std::string UserInputSplitter::Join(std::span<const std::string> words) {
  std::vector<std::string> quoted;
  for (const std::string& word : words) {
    quoted.push_back(word.empty() || word.find(' ') != word.npos ? '"' + word + '"' : word);
  }
  return JoinTexts(quoted, " ");
}

std::string JoinTexts(std::span<const std::string> texts, std::string_view separator) {
  std::string joined;
  for (const std::string& text : texts) {
    if (&text != texts.data()) joined += separator;
    joined += text;
  }
  return joined;
}

std::string LongestCommonPrefix(std::span<const std::string> texts) {
  if (texts.empty()) return {};
  std::string prefix = texts.front();
  // The comparison stops at the end of the shorter text, so lengths may differ: "kick" and "kill"
  // leave "ki".
  for (const std::string& text : texts) prefix.erase(std::ranges::mismatch(prefix, text).in1, prefix.end());
  return prefix;
}

std::string ToLowerCase(std::string_view text) {
  std::string lowerCase;
  for (std::size_t at = 0; at < text.size();) {
    // Goes by code points, not bytes, so letters outside ASCII are lowered too.
    Utf8::Append(lowerCase, static_cast<char32_t>(u_tolower(static_cast<UChar32>(Utf8::Next(text, at)))));
  }
  return lowerCase;
}

}  // namespace Halvik::DevConsole
