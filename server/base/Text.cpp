#include "server/base/Text.h"

#include <charconv>

namespace Server {

namespace {

bool StartsLetter(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

char32_t LowerLetter(char32_t letter) {
  if (letter >= 'A' && letter <= 'Z') return letter + 32;
  if (letter >= 0xC0 && letter <= 0xDE && letter != 0xD7) return letter + 32;
  if (letter >= 0x100 && letter <= 0x137) return letter | 1;
  if (letter >= 0x139 && letter <= 0x148) return letter % 2 ? letter + 1 : letter;
  if (letter >= 0x14A && letter <= 0x177) return letter | 1;
  if (letter >= 0x179 && letter <= 0x17E) return letter % 2 ? letter + 1 : letter;
  if (letter >= 0x391 && letter <= 0x3A9) return letter + 32;
  if (letter >= 0x410 && letter <= 0x42F) return letter + 32;
  if (letter >= 0x400 && letter <= 0x40F) return letter + 80;
  return letter;
}

}  // namespace

std::string Truncate(std::string_view text, std::size_t letters) {
  for (std::size_t at = 0; at < text.size(); ++at)
    if (StartsLetter(text[at]) && letters-- == 0) return std::string(text.substr(0, at));
  return std::string(text);
}

std::size_t CodePointCount(std::string_view text) {
  return static_cast<std::size_t>(std::count_if(text.begin(), text.end(), StartsLetter));
}

std::string Trim(std::string_view text) {
  std::string clean;
  for (char letter : text)
    if (static_cast<unsigned char>(letter) >= 32 && letter != 127) clean += letter;
  auto first = clean.find_first_not_of(' ');
  if (first == std::string::npos) return {};
  return clean.substr(first, clean.find_last_not_of(' ') - first + 1);
}

std::string ToLower(std::string_view text) {
  std::string lower;
  for (std::size_t at = 0; at < text.size(); ++at) {
    auto byte = static_cast<unsigned char>(text[at]);
    if (byte < 0x80) {
      lower += static_cast<char>(LowerLetter(byte));
    } else if (byte >= 0xC2 && byte < 0xE0 &&
               at + 1 < text.size()) {  // two bytes hold every letter that has a case here
      char32_t letter = LowerLetter(((byte & 0x1Fu) << 6) | (static_cast<unsigned char>(text[++at]) & 0x3Fu));
      lower += static_cast<char>(0xC0 | (letter >> 6));
      lower += static_cast<char>(0x80 | (letter & 0x3F));
    } else {
      lower += text[at];
    }
  }
  return lower;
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
