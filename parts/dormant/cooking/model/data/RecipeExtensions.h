#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"

// The members that cooking adds to the host's items and fighters. Every object may be null.

namespace Parts {

class IFighterLog;
class IPlayerItem;
class IStaticItem;

namespace PlayerItemExtensions {

std::int32_t RecipeLevel(const IPlayerItem* item);      // 0: none
std::int32_t RecipeDishScore(const IPlayerItem* item);  // the best so far
std::int32_t RecipeStars(const IPlayerItem* item);

}  // namespace PlayerItemExtensions

namespace StaticItemExtensions {

std::vector<std::string> GetBattleTags(const IStaticItem* item);
// The most stars that a dish can earn, from level 1 on.
std::vector<std::int32_t> GetMaxScores(const IStaticItem* item);
std::int32_t GetMaxStars(const IStaticItem* item, std::int32_t level);

std::string RecipeQualityTranslated(std::int32_t quality);
std::string RecipeQualityTranslated(const IStaticItem* item);

}  // namespace StaticItemExtensions

namespace FighterLogExtensions {

std::uint64_t RecipeEquipped(const IFighterLog* fighter);  // 0: none

}  // namespace FighterLogExtensions

}  // namespace Parts
