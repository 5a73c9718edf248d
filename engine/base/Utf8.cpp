/*
 * Decodes, encodes, measures and cuts UTF-8 text, even if it is ill-formed. Functions that need
 * code point values go through DecodeAt, while lengths and prefixes only classify bytes, with one
 * of two length functions given as a template argument.
 */
#include "engine/base/Utf8.h"

#include <cstdint>

#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace Engine::Utf8 {
namespace {

// Returns a negative value for an ill-formed sequence.
UChar32 DecodeAt(std::string_view text, std::size_t& at) {
  UChar32 codePoint = 0;
  // Moves `at` by at least one byte even for an ill-formed sequence, so the decoding loops end.
  U8_NEXT(text.data(), at, text.size(), codePoint);
  return codePoint;
}

// Lengths are counted at each code point's first byte, without decoding: whole server frames are measured.
std::uint8_t CodePointsAt(char byte) {
  return !U8_IS_TRAIL(byte);
}
std::uint8_t Utf16UnitsAt(char byte) {
  // A lead byte with three trail bytes starts a code point above U+FFFF, which takes a surrogate
  // pair: 1 + 1 = 2 units.
  return CodePointsAt(byte) + (U8_COUNT_TRAIL_BYTES_UNSAFE(byte) == 3);
}

template <auto LengthAt>
std::size_t SumOfLengths(std::string_view text) {
  std::size_t length = 0;
  for (const char byte : text) length += LengthAt(byte);
  return length;
}

template <auto LengthAt>
std::string_view LongestPrefix(std::string_view text, std::size_t limit) {
  std::size_t length = 0;
  for (std::size_t at = 0; at < text.size(); ++at) {
    length += LengthAt(text[at]);
    // Trail bytes add 0, so the limit is exceeded only at a first byte and no code point is split.
    // With a limit of 3 UTF-16 units, "a" and two emoji of four bytes add up to 1, 3 and 5, and
    // the cut is at byte 5.
    if (length > limit) return text.substr(0, at);
  }
  return text;
}

}  // namespace

char32_t Next(std::string_view text, std::size_t& at) {
  const UChar32 codePoint = DecodeAt(text, at);
  return codePoint < 0 ? ReplacementCharacter : static_cast<char32_t>(codePoint);
}

void Append(std::string& text, char32_t codePoint) {
  // U8_APPEND_UNSAFE does not check its input, so values without a UTF-8 form are replaced first.
  if (codePoint > U'\U0010FFFF' || U_IS_SURROGATE(codePoint)) codePoint = ReplacementCharacter;
  char bytes[U8_MAX_LENGTH];
  std::size_t size = 0;
  U8_APPEND_UNSAFE(bytes, size, codePoint);
  text.append(bytes, size);
}

void AppendAsUtf16(std::u16string& target, std::string_view text) {
  for (std::size_t at = 0; at < text.size();) {
    const char32_t codePoint = Next(text, at);
    char16_t units[U16_MAX_LENGTH];
    std::size_t size = 0;
    U16_APPEND_UNSAFE(units, size, codePoint);
    target.append(units, size);
  }
}

std::size_t Length(std::string_view text) {
  return SumOfLengths<CodePointsAt>(text);
}

std::size_t Utf16Length(std::string_view text) {
  return SumOfLengths<Utf16UnitsAt>(text);
}

std::string_view Prefix(std::string_view text, std::size_t maxCodePoints) {
  return LongestPrefix<CodePointsAt>(text, maxCodePoints);
}

std::string_view Utf16Prefix(std::string_view text, std::size_t maxUnits) {
  return LongestPrefix<Utf16UnitsAt>(text, maxUnits);
}

std::string ReplaceInvalid(std::string_view text, char32_t replacement) {
  std::string result;
  // The input before this offset is already copied or replaced. Valid text is appended in one
  // piece at the next ill-formed sequence or at the end.
  std::size_t copied = 0;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t begin = at;
    if (DecodeAt(text, at) >= 0) continue;
    while (at < text.size() && U8_IS_TRAIL(text[at])) ++at;
    result += text.substr(copied, begin - copied);
    Append(result, replacement);
    copied = at;
  }
  result += text.substr(copied);
  return result;
}

}  // namespace Engine::Utf8
