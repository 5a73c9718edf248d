/*
 * Turns a country code into a display name, or the code itself if no translation is found, and
 * into a numeric id.
 */
#include "game/seasons/tournaments/model/CountryTeams.h"

#include <charconv>

#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"

namespace Zemlo::CountryTeams {

std::string NameOf(const std::string& countryCode) {
  std::string name;
  auto* localization = GameServices::TryGetService<ILocalization>();
  return localization != nullptr && localization->TryTranslate(name, "T_" + countryCode) ? name : countryCode;
}

// Joins the decimal character codes: "DE" gives "68" and "69", so 6869. An empty or overflowing
// result gives 0.
std::int64_t IdOf(const std::string& countryCode) {
  std::string digits;
  for (const char letter : countryCode) digits += std::to_string(static_cast<unsigned char>(letter));
  std::int64_t id = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), id);
  return error == std::errc() && end == digits.data() + digits.size() ? id : 0;
}

}  // namespace Zemlo::CountryTeams
