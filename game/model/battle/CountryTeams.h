#pragma once

#include <cstdint>
#include <string>

// Countries as teams of a continental tournament.
namespace Zemlo::CountryTeams {

std::string NameOf(const std::string& countryCode);  // the code itself if it has no translation
// A number for places that identify teams by one: "DE" is 6869. Returns 0 if the code is too long.
std::int64_t IdOf(const std::string& countryCode);
std::string CodeOf(std::int64_t teamId);  // the reverse of IdOf

}  // namespace Zemlo::CountryTeams
