#pragma once

#include <cstdint>

#include "engine/base/Ref.h"

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class PlayerHistoryStats;

// What a player has won in one or more seasons.
struct CareerTotals {
  std::int32_t WonLines = 0;
  std::int32_t WonBattles = 0;
  std::int32_t Bosses = 0;
  std::int32_t Tanks = 0;

  // The player's own titles.
  std::int32_t SeasonPasses = 0;
  std::int32_t GoldRushes = 0;
  std::int32_t ChestRushes = 0;

  // The titles of the player's guilds.
  std::int32_t GuildSeasons = 0;
  std::int32_t LocalTournaments = 0;
  std::int32_t GlobalTournaments = 0;
  std::int32_t OtherTournaments = 0;

  void Add(const PlayerHistoryStats& stats);
  std::int32_t PlayerTitles() const { return SeasonPasses + GoldRushes + ChestRushes; }
  std::int32_t GuildTitles() const { return GuildSeasons + LocalTournaments + GlobalTournaments + OtherTournaments; }
};

// Writes a total. Its switch is on if there is anything to count. Both are optional.
void ShowTotal(const Ref<TextSetter>& text, const Ref<MultiSwitch>& isAny, std::int32_t total);

}  // namespace Zemlo
