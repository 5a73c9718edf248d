#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/contracts/StaticContracts.h"
#include "parts/dormant/homeroll/model/Raid.h"
#include "parts/dormant/homeroll/model/Sabotage.h"

// The module's data inside objects of the host. The server sends each of these values whole.

namespace Parts {

class PlayerMiniGames;

namespace PlayerExtensions {
// One number for each element of the player's restaurant; above 0 if it is destroyed.
std::vector<std::int32_t> GetSabotageStatusSlots(const IPlayer* player);
}  // namespace PlayerExtensions

namespace PlayerInfoExtensions {
std::vector<std::int32_t> GetSabotageStatusSlots(const IPlayerInfo* player);
}

namespace PlayerMiniGamesExtensions {
std::shared_ptr<SabotageData> GetSabotageData(const PlayerMiniGames* miniGames);
std::shared_ptr<RaidData> GetRaidData(const PlayerMiniGames* miniGames);
}  // namespace PlayerMiniGamesExtensions

namespace StaticItemExtensions {
std::uint64_t GetIconAsset3dId(const IStaticItem* item);
}

}  // namespace Parts
