/*
 * Checks, cuts and cleans UTF-8 text, mostly by converting it to ICU's UTF-16 strings and back.
 * Indexes into those strings count UTF-16 units, so the loops step with moveIndex32 to avoid
 * splitting a surrogate pair. Split, ToNumber and the last step of CleanName work on bytes.
 */
#include "server/base/Text.h"

#include <charconv>

#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace Server {

namespace {

icu::UnicodeString FromUtf8(std::string_view text) {
  return icu::UnicodeString::fromUTF8(text);
}

std::string ToUtf8(const icu::UnicodeString& text) {
  std::string bytes;
  text.toUTF8String(bytes);
  return bytes;
}

bool IsLineBreak(UChar32 character) {
  // A carriage return is not listed, so Trim drops it as a control character: "a\r\nb" becomes "a
  // b", with one space.
  return character == '\n' || character == 0x85 || character == 0x2028 || character == 0x2029;
}

// The pictographs include those that Unicode has reserved for future emoji.
bool IsVisible(UChar32 character) {
  constexpr UChar32 blankBraillePattern = 0x2800;
  const bool isDrawn = u_isgraph(character) != 0 || u_hasBinaryProperty(character, UCHAR_EXTENDED_PICTOGRAPHIC) != 0;
  // Some characters count as graphic but draw nothing, such as the Hangul filler U+3164, which is
  // a letter to Unicode.
  return isDrawn && character != blankBraillePattern &&
         u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) == 0;
}

bool HasVisibleCharacter(const icu::UnicodeString& text) {
  for (std::int32_t at = 0; at < text.length(); at = text.moveIndex32(at, 1)) {
    if (IsVisible(text.char32At(at))) return true;
  }
  return false;
}

}  // namespace

bool IsValidUtf8(std::string_view text) {
  // A U+FFFD already in the text survives the round trip and is valid.
  return ToUtf8(FromUtf8(text)) == text;  // the conversion replaces invalid sequences
}

std::string Truncate(std::string_view text, std::size_t codePoints) {
  // A code point takes at least one byte, so a text this short cannot exceed the limit.
  if (text.size() <= codePoints) return std::string(text);
  icu::UnicodeString decoded = FromUtf8(text);
  decoded.truncate(decoded.moveIndex32(0, static_cast<std::int32_t>(codePoints)));
  return ToUtf8(decoded);
}

std::size_t CodePointCount(std::string_view text) {
  return static_cast<std::size_t>(FromUtf8(text).countChar32());
}

std::string Trim(std::string_view text) {
  icu::UnicodeString decoded = FromUtf8(text);
  icu::UnicodeString clean;
  for (std::int32_t at = 0; at < decoded.length(); at = decoded.moveIndex32(at, 1)) {
    const UChar32 character = decoded.char32At(at);
    const bool isSpace = character == '\t' || IsLineBreak(character);
    if (isSpace || !u_isISOControl(character)) clean.append(isSpace ? ' ' : character);
  }
  // The check matters for text made only of invisible characters, which trim() would leave in
  // place.
  return HasVisibleCharacter(clean) ? ToUtf8(clean.trim()) : "";
}

std::string CleanName(std::string_view text) {
  std::string name = Trim(text);
  const auto areSpaces = [](char first, char second) { return first == ' ' && second == ' '; };
  // Keeps the first space of each run. Comparing bytes works because a space byte never occurs
  // inside a longer UTF-8 sequence.
  name.erase(std::ranges::unique(name, areSpaces).begin(), name.end());
  return name;
}

std::string FoldCase(std::string_view text) {
  return ToUtf8(FromUtf8(text).foldCase());
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  while (!text.empty()) {
    auto end = std::min(text.find(separator), text.size());
    if (end > 0) parts.emplace_back(text.substr(0, end));
    // The last part has no separator after it, so end + 1 would go past the text. Splitting
    // ",a,,b" at commas gives "a" and "b".
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return parts;
}

std::optional<Int> ToNumber(std::string_view digits) {
  Int number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  // The whole text must be a number that fits: "-5" is accepted, but "12a", "+5" and an
  // overflowing value are not.
  if (error != std::errc() || end != digits.data() + digits.size() || digits.empty()) return {};
  return number;
}

}  // namespace Server
