/*
 * Declares the list views of the global rankings and their entries, one pair for players and one
 * for guilds. The base list owns the scrolling, the pinned copies and the own index, while a
 * derived list holds the ranking and knows how to draw one index. Callers start with SetupSlots,
 * and later scrolling calls back into SetupSlot, which is why the derived lists keep the ranking
 * and sorting as members.
 */
#pragma once

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/seasons/rankings/model/GlobalRankings.h"

namespace Engine {
class Image;
}

namespace Halvik {
class AssetImageLoaderHalvik;
}

namespace Zemlo {

namespace Abstracts {
class GuildBanner;
}
class GuildCountryFlag;
class IsJoiningToGuildAvailable;
class UserAvatar;

// An entry of a global ranking.
class GlobalRankingSlot : public Component {
 protected:
  GlobalRankingSlot() = default;
};

// The entries of a global ranking. The player's own entry comes last if its place is below the ladder. While it is out
// of view, it is repeated at the nearest edge of the list.
class GlobalRankingSlots : public Component {
 public:
  int Count() const { return _slots->ElementsCount(); }
  void ScrollToTop();

 protected:
  // Own index when the viewer has no entry in the list. Real indexes start at 0.
  static constexpr int None = -1;

  // Draws the pinned slots at once through SetupSlot, so a derived class must update its members
  // before calling this. The own index has to be None or less than the count.
  void Rebuild(int count, int ownIndex);
  // Called for grid elements and also for the two pinned slots, so the index does not identify one
  // slot object. Each call has to overwrite whatever the slot showed before.
  virtual void SetupSlot(GlobalRankingSlot& slot, int index) = 0;

 private:
  friend struct GlobalRankingSlotsType;

  void OnSetupSlot(const InfinityGridElement& element);
  void OnShowingRange(const ShowingRangeEventArg& range);
  void ShowPinnedSlots();

  Ref<LoopGridController> _slots;
  Ref<GlobalRankingSlot> _pinnedSlotTop;
  Ref<GlobalRankingSlot> _pinnedSlotBottom;

  int _ownIndex = None;
  // Last range reported by the grid, both ends inclusive. Rebuild does not reset it.
  ShowingRangeEventArg _range;
};

class PlayersRankingSlot : public GlobalRankingSlot {
 public:
  void Setup(std::int64_t id, std::int64_t score, std::int64_t position, PlayersRankingSortingType sortType);

 private:
  friend struct PlayersRankingSlotType;

  Ref<TextSetter> _place;
  Ref<Label> _name;
  Ref<Image> _countryFlag;
  Ref<TextSetter> _score;
  Ref<UserAvatar> _avatar;
  Ref<MultiSwitch> _isMyPlayer;
  Ref<MultiSwitch> _placeSwitch;  // 0 to 3: the first three places
  Ref<MultiSwitch> _sortTypeSwitch;
};

class PlayersRankingSlots : public GlobalRankingSlots {
 public:
  void SetupSlots(std::shared_ptr<PlayersRankingData> ranking, PlayersRankingSortingType sorting);

 private:
  void SetupSlot(GlobalRankingSlot& slot, int index) override;

  // Shared ownership keeps the ranking alive for slots that are drawn later, when the list is
  // scrolled.
  std::shared_ptr<PlayersRankingData> _ranking;
  PlayersRankingSortingType _sorting = PlayersRankingSortingType::Level;
};

class GuildsRankingSlot : public GlobalRankingSlot {
 public:
  // Numbers for one row, all 0 by default. The ladder or the own guild's statistics supply them.
  struct Values {
    std::int64_t Score = 0;
    std::int64_t WonLines = 0;
    std::int64_t LevelGrowthPercent = 0;
  };
  void Setup(std::int64_t guildId, std::int32_t guildPlace, const Values& values, GuildsRankingSortingType sortType);
  void ShowGuild();

 private:
  friend struct GuildsRankingSlotType;

  Ref<TextSetter> _place;
  Ref<TextSetter> _rankingPoints;
  Ref<TextSetter> _linesWonCount;
  Ref<TextSetter> _levelGrowth;
  Ref<TextSetter> _guildPower;
  Ref<Label> _guildName;
  Ref<AssetImageLoaderHalvik> _divisionIcon;
  Ref<MultiSwitch> _isMyGuild;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<GuildCountryFlag> _countryFlag;
  Ref<IsJoiningToGuildAvailable> _joiningAvailable;
  Ref<MultiSwitch> _placeSwitch;  // 0 to 3: the first three places
  Ref<MultiSwitch> _sortTypeSwitch;

  // Set by Setup and used by ShowGuild, which ignores 0.
  std::int64_t _guildId = 0;
};

class GuildsRankingSlots : public GlobalRankingSlots {
 public:
  void SetupSlots(std::shared_ptr<GuildsRanking> ranking, std::int32_t myPlace, GuildsRankingSortingType sorting);

 private:
  void SetupSlot(GlobalRankingSlot& slot, int index) override;

  std::shared_ptr<GuildsRanking> _ranking;
  // Shown for the own guild when it has no ladder entry. 0 means unknown and adds no extra slot.
  std::int32_t _myPlace = 0;
  GuildsRankingSortingType _sorting = GuildsRankingSortingType::Score;
};

}  // namespace Zemlo
