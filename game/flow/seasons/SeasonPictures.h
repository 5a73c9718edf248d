#pragma once

#include <cstdint>

namespace Zemlo {

class StaticSeasonBackground;

// Returns the file id of a picture of the running season, or 0: SeasonPicture(&StaticSeasonBackground::HomeBg).
std::uint64_t SeasonPicture(std::uint64_t StaticSeasonBackground::* picture);

}  // namespace Zemlo
