/*
 * Takes versioned file names apart and checks them, with string functions that share only constant
 * patterns. The first group cuts a name down with regular expressions, while Split counts fixed
 * offsets back from a dot and copies nothing. Split accepts digests in either letter case,
 * although the patterns match lower case only, so its digests need IsSameHash for comparison.
 */
#include "framework/assets/catalogue/AssetNameRules.h"

#include <algorithm>

#include "framework/core/util/Regex.h"

namespace Halvik::AssetNameRules {

namespace {

constexpr std::size_t HashLength = 32;

const Regex HashGroupRegex("_(?<hash>[a-f0-9]{32})");
const Regex Version4Regex(R"(^\d+\.\d+\.\d+\.\d+_)");
const Regex Version3Regex(R"(^\d+\.\d+\.\d+_)");
const Regex BundleSuffixRegex(R"(\.bundle)");
const Regex PlatformPrefixRegex("^(i|a|null)_");

std::string WithoutMatches(std::string_view text, const Regex& regex) {
  std::string kept;
  std::size_t start = 0;
  for (const RegexMatch& match : regex.Matches(text)) {
    kept += text.substr(start, match.Start() - start);
    start = match.End();
  }
  return kept.append(text.substr(start));
}

}  // namespace

std::string GetAssetBundleName(std::string_view fileName) {
  std::string name = RemoveHashAndBundleSuffix(fileName);
  // The platform prefix must go first because the version patterns are anchored to the start:
  // "i_1.2.3_hero" becomes "1.2.3_hero", then "hero".
  for (const Regex* prefix : {&PlatformPrefixRegex, &Version4Regex, &Version3Regex}) {
    name = WithoutMatches(name, *prefix);
  }
  return name;
}

std::string RemoveHashAndBundleSuffix(std::string_view fileName) {
  return WithoutMatches(WithoutMatches(fileName, BundleSuffixRegex), HashGroupRegex);
}

std::optional<std::string> GetHash(std::string_view fileName) {
  const auto match = HashGroupRegex.Match(fileName);
  if (!match) return std::nullopt;
  return std::string(match->FindGroupValue("hash"));
}

std::optional<VersionedName> Split(std::string_view fileName) {
  // A dot beyond index 32 leaves room for "_" and a digest before it, so the subtraction below
  // cannot wrap. In "hero_", 32 digits and ".bundle", the dot is at 37 and the underscore at 4.
  for (std::size_t dot = fileName.rfind('.'); dot != std::string_view::npos && dot > HashLength;
       dot = fileName.rfind('.', dot - 1)) {
    const std::size_t underscore = dot - HashLength - 1;
    const std::string_view hash = fileName.substr(underscore + 1, HashLength);
    const bool isHash = hash.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
    if (isHash && fileName[underscore] == '_') return VersionedName{fileName.substr(0, underscore), hash};
  }
  return std::nullopt;
}

bool IsSameHash(std::string_view first, std::string_view second) {
  // Bit 5 is the letter case, and is set in all decimal digits.
  return std::ranges::equal(first, second, [](char a, char b) { return (a | 0x20) == (b | 0x20); });
}

bool IsSafeFileName(std::string_view fileName) {
  if (fileName.empty() || fileName == "." || fileName == "..") return false;
  // Unsigned bytes keep UTF-8 bytes from 0x80 up from comparing as negative and being rejected as
  // control characters.
  return std::ranges::none_of(fileName, [](unsigned char byte) { return byte < ' ' || byte == '/' || byte == '\\'; });
}

}  // namespace Halvik::AssetNameRules
