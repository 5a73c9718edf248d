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
  std::int64_t WonLines = 0;
  std::int64_t WonBattles = 0;
  std::int64_t Bosses = 0;
  std::int64_t Tanks = 0;

  // The player's own titles.
  std::int64_t SeasonPasses = 0;
  std::int64_t GoldRushes = 0;
  std::int64_t ChestRushes = 0;

  // The titles of the player's guilds.
  std::int64_t GuildSeasons = 0;
  std::int64_t LocalTournaments = 0;
  std::int64_t GlobalTournaments = 0;
  std::int64_t OtherTournaments = 0;

  void Add(const PlayerHistoryStats& stats);
  std::int64_t PlayerTitles() const { return SeasonPasses + GoldRushes + ChestRushes; }
  std::int64_t GuildTitles() const { return GuildSeasons + LocalTournaments + GlobalTournaments + OtherTournaments; }
};

// Writes a total. Its switch is on if there is anything to count. Both are optional.
void ShowTotal(const Ref<TextSetter>& text, const Ref<MultiSwitch>& isAny, std::int64_t total);

}  // namespace Zemlo
