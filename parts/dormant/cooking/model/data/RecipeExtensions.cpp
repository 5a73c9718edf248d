/*
 * Reads the values that cooking stores on items and fighters by handing a string key and the
 * expected type to FeatureMember. Two helpers go further: GetMaxStars picks one level out of the
 * list from GetMaxScores, and RecipeQualityTranslated turns a quality number into a localized
 * name.
 */
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"

#include <array>

#include "parts/core/contracts/BattleContracts.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/contracts/StaticContracts.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/dormant/cooking/model/data/FeatureMember.h"

namespace Parts {

std::int32_t PlayerItemExtensions::RecipeLevel(const IPlayerItem* item) {
  return FeatureMember<std::int32_t>(item, "rl");
}
std::int32_t PlayerItemExtensions::RecipeDishScore(const IPlayerItem* item) {
  return FeatureMember<std::int32_t>(item, "rds");
}
std::int32_t PlayerItemExtensions::RecipeStars(const IPlayerItem* item) {
  return FeatureMember<std::int32_t>(item, "ss");
}

std::vector<std::string> StaticItemExtensions::GetBattleTags(const IStaticItem* item) {
  return FeatureMember<std::vector<std::string>>(item, "btags");
}
std::vector<std::int32_t> StaticItemExtensions::GetMaxScores(const IStaticItem* item) {
  return FeatureMember<std::vector<std::int32_t>>(item, "max_stars");
}
std::int32_t StaticItemExtensions::GetMaxStars(const IStaticItem* item, std::int32_t level) {
  const std::vector<std::int32_t> stars = GetMaxScores(item);
  // Levels count from 1 and the list from 0: with {3, 4, 5}, level 2 reads index 1 and gives 4,
  // while levels 0 and 4 fall outside and give 0.
  return level >= 1 && level <= std::ssize(stars) ? stars[static_cast<std::size_t>(level - 1)] : 0;
}

std::string StaticItemExtensions::RecipeQualityTranslated(std::int32_t quality) {
  constexpr std::array<const char*, 5> names = {"COMMON", "UNCOMMON", "RARE", "EPIC", "LEGENDARY"};
  // Quality 4 gives the key "QUALITY_EPIC"; a number outside 1 to 5 gives "QUALITY_unknown".
  const bool isKnown = quality >= 1 && quality <= std::ssize(names);
  return Localize(std::string("QUALITY_") + (isKnown ? names[static_cast<std::size_t>(quality - 1)] : "unknown"));
}
std::string StaticItemExtensions::RecipeQualityTranslated(const IStaticItem* item) {
  // A null item passes 0, which lies below the known range and so ends in the unknown name.
  return RecipeQualityTranslated(item == nullptr ? 0 : item->GetQuality());
}

std::uint64_t FighterLogExtensions::RecipeEquipped(const IFighterLog* fighter) {
  return FeatureMember<std::uint64_t>(fighter, "rcp");
}

}  // namespace Parts
