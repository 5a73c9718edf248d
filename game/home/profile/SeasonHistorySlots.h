/*
 * Declares the views for one season of a player's history: a list of slots, one for each record,
 * and the tooltips that break down a slot's title counts. A SeasonHistorySlot keeps the totals of
 * its last Setup, because its handlers pass parts of them to a tooltip only when asked. Both kinds
 * of tooltip share a base that matches counts, texts and switches by position.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "game/home/profile/CareerTotals.h"
#include "game/model/player/PlayersHistory.h"

namespace Engine {
class Label;
}

namespace Halvik {
class AssetImage;
class Slots;
}  // namespace Halvik

namespace Zemlo {

class SeasonHeroTrophiesView;

namespace Abstracts {
class GuildBanner;
}

// Shows what a number of titles consists of. The template closes it.
class TitlesTooltip : public Component {
 public:
  void Hide();

 protected:
  // Counts without both a text and a switch at the same position are left out.
  void ShowCounts(const std::vector<std::int64_t>& counts);
  // Closes the tooltip each time it is enabled, even if it was open when it was disabled.
  void OnEnable() override { Hide(); }

 private:
  friend struct TitlesTooltipType;

  // One for each count.
  std::vector<Ref<TextSetter>> _texts;
  std::vector<Ref<MultiSwitch>> _switches;
  Ref<MultiSwitch> _isShown;
};

class GuildDetailsTooltip : public TitlesTooltip {
 public:
  void Show(std::int64_t seasons, std::int64_t localTournaments, std::int64_t globalTournaments) {
    // The position decides which text gets which number, so the order here has to match the order
    // of the texts in the template.
    ShowCounts({seasons, localTournaments, globalTournaments});
  }
};

class IndividualDetailsTooltip : public TitlesTooltip {
 public:
  void Show(std::int64_t seasonPasses, std::int64_t goldRushes, std::int64_t chestRushes) {
    ShowCounts({seasonPasses, goldRushes, chestRushes});
  }
};

// What a player won in a season with one guild.
class SeasonHistorySlot : public Component {
 public:
  // Null leaves the totals at zero.
  void Setup(const PlayerHistoryStats* stats);  // may be null

 private:
  friend struct SeasonHistorySlotType;

  void ShowGuildTooltip();
  void ShowIndividualTooltip();

  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
  Ref<TextSetter> _wonLines, _wonBattles, _seasons, _bosses, _tanks;
  Ref<TextSetter> _playerTrophy, _goldRush, _chestRush, _individual;
  Ref<MultiSwitch> _wonLinesSwitch, _wonBattlesSwitch, _seasonsSwitch, _bossesSwitch, _tanksSwitch;
  Ref<MultiSwitch> _playerTrophySwitch, _goldRushSwitch, _chestRushSwitch, _individualSwitch;
  Ref<GuildDetailsTooltip> _guildTooltip;
  Ref<IndividualDetailsTooltip> _individualTooltip;

  CareerTotals _totals;
};

// A season of a player's history.
class SeasonHistorySlots : public Component {
 public:
  void Setup(std::int64_t playerId, const PlayerHistory::Season& history);

 private:
  friend struct SeasonHistorySlotsType;

  Ref<TextSetter> _seasonNo;
  Ref<AssetImage> _divisionIcon;
  Ref<Slots> _slots;
  Ref<SeasonHeroTrophiesView> _trophies;
};

}  // namespace Zemlo
