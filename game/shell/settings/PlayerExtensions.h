#pragma once

#include <concepts>
#include <cstdint>
#include <string_view>

#include "game/model/guilds/GuildMembers.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersInfo.h"

// Product data that the server adds to the shared player records.
namespace Zemlo::PlayerExtensions {

inline constexpr std::string_view GOALS_COUNT_KEY = "slp";

template <class T>
concept PlayerRecord =
    std::derived_from<T, GuildMember> || std::derived_from<T, Player> || std::derived_from<T, PlayerInfo>;

// Returns 0 if the server sent no count.
std::int32_t GoalsCount(const PlayerRecord auto& player) {
  return player.template GetExtensionData<std::int32_t>(GOALS_COUNT_KEY);
}

}  // namespace Zemlo::PlayerExtensions
