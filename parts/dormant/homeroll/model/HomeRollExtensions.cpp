/*
 * Reads the module's values out of host objects by their short keys, with one getter for each
 * value and owner.
 */
#include "parts/dormant/homeroll/model/HomeRollExtensions.h"

#include "parts/dormant/cooking/model/data/FeatureMember.h"
#include "parts/dormant/cooking/model/data/PlayerMiniGames.h"

namespace Parts {

std::vector<std::int32_t> PlayerExtensions::GetSabotageStatusSlots(const IPlayer* player) {
  return FeatureMember<std::vector<std::int32_t>>(player, "sab");
}

std::vector<std::int32_t> PlayerInfoExtensions::GetSabotageStatusSlots(const IPlayerInfo* player) {
  // The key is the same as for IPlayer, so a change of the key concerns both getters.
  return FeatureMember<std::vector<std::int32_t>>(player, "sab");
}

std::shared_ptr<SabotageData> PlayerMiniGamesExtensions::GetSabotageData(const PlayerMiniGames* miniGames) {
  return FeatureMember<std::shared_ptr<SabotageData>>(miniGames, "sabotage");
}
std::shared_ptr<RaidData> PlayerMiniGamesExtensions::GetRaidData(const PlayerMiniGames* miniGames) {
  return FeatureMember<std::shared_ptr<RaidData>>(miniGames, "raid");
}

// CookingRollAttackPreloader takes 0 to mean that the item has no model, so 0 must not stand for a
// real asset.
std::uint64_t StaticItemExtensions::GetIconAsset3dId(const IStaticItem* item) {
  return FeatureMember<std::uint64_t>(item, "fi3d");
}

}  // namespace Parts
