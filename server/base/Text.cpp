#include "server/base/Text.h"

#include <charconv>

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

}  // namespace

bool IsValidUtf8(std::string_view text) {
  return ToUtf8(FromUtf8(text)) == text;  // the conversion replaces invalid sequences
}

std::string Truncate(std::string_view text, std::size_t codePoints) {
  if (text.size() <= codePoints) return std::string(text);
  icu::UnicodeString decoded = FromUtf8(text);
  decoded.truncate(decoded.moveIndex32(0, static_cast<std::int32_t>(codePoints)));
  return ToUtf8(decoded);
}

std::size_t CodePointCount(std::string_view text) {
  return static_cast<std::size_t>(FromUtf8(text).countChar32());
}

std::string Trim(std::string_view text) {
  std::string clean;
  for (char byte : text) {
    if (byte == '\n' || byte == '\t') byte = ' ';
    if (static_cast<unsigned char>(byte) >= 32 && byte != 127) clean += byte;
  }
  auto first = clean.find_first_not_of(' ');
  if (first == std::string::npos) return {};
  return clean.substr(first, clean.find_last_not_of(' ') - first + 1);
}

std::string CleanName(std::string_view text) {
  std::string name = Trim(text);
  const auto areSpaces = [](char first, char second) { return first == ' ' && second == ' '; };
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
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return parts;
}

std::optional<Int> ToNumber(std::string_view digits) {
  Int number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  if (error != std::errc() || end != digits.data() + digits.size() || digits.empty()) return {};
  return number;
}

}  // namespace Server
