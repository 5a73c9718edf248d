/*
 * Turns a country code into a name to show, or into a number that can serve as a team id, and
 * back.
 */
#include "game/model/battle/CountryTeams.h"

#include <charconv>

#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"

namespace Zemlo::CountryTeams {

std::string NameOf(const std::string& countryCode) {
  std::string name;
  auto* localization = FindService<ILocalization>();
  return localization != nullptr && localization->TryTranslate(name, "T_" + countryCode) ? name : countryCode;
}

std::int64_t IdOf(const std::string& countryCode) {
  std::string digits;
  // The cast keeps bytes above 127 from becoming negative and adding a minus sign.
  for (const char letter : countryCode) digits += std::to_string(static_cast<unsigned char>(letter));
  std::int64_t id = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), id);
  // An empty code gives 0, as does one whose digits overflow 64 bits.
  return error == std::errc() && end == digits.data() + digits.size() ? id : 0;
}

std::string CodeOf(std::int64_t teamId) {
  std::string code;
  const std::string digits = std::to_string(teamId);
  // Two digits make one letter, which fits capitals, whose codes run from 65 to 90.
  for (std::size_t at = 0; at + 1 < digits.size(); at += 2) {
    code += static_cast<char>((digits[at] - '0') * 10 + digits[at + 1] - '0');
  }
  return code;
}

}  // namespace Zemlo::CountryTeams
