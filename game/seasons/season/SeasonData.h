#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/base/TextSetter.h"

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class PlayerSeasonPassData;
class StaticSeason;

// The running season and the player's pass, for the season's screens.

std::int32_t CurrentSeasonNo();                             // 0 if it is unknown
std::shared_ptr<StaticSeason> FindSeason(std::int32_t no);  // null if it is unknown
std::shared_ptr<PlayerSeasonPassData> FindMySeasonPass();   // null if it is unknown
bool HasPremiumPass();                                      // the player's premium pass is active

void ShowSeasonName(TextSetter& label, const StaticSeason* season);  // `season` may be null

}  // namespace Zemlo
