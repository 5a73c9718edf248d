#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/lists/ListState.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/LeagueRanking.h"

namespace Engine {
class Label;
class ScrollView;
}  // namespace Engine
namespace Halvik {
class ScrolledSlots;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class UserAvatar;

namespace Abstracts {
class GuildBanner;
}

// A player in the ranking of the season. A tap shows the reward for the place.
class PlayerSeasonRankingSlot : public Component {
 public:
  void Setup(std::int32_t place, std::int64_t playerId, bool isMyPlayer, bool showRewards,
             std::function<void(std::int32_t place)> onRewardsShowed);
  void DisableRewardsTooltip(std::int32_t slotNo);  // unless it is this place

 private:
  friend struct PlayerSeasonRankingSlotType;

  void ShowRewards();

  Ref<TextSetter> _place;
  Ref<TextSetter> _points;
  Ref<UserAvatar> _avatar;
  Ref<Label> _userName;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<MultiSwitch> _placeSwitch;  // takes the place
  Ref<MultiSwitch> _myPlayer;
  Ref<MultiSwitch> _rewardsSwitch;
  Ref<Slots> _rewards;

  std::int32_t _no = 0;
  std::function<void(std::int32_t place)> _onRewardsShowed;
};

// The players of the season, by their season points.
class SeasonPlayersRankingTab : public ListeningTo<Component, PlayersSeasonRanking> {
 public:
  static constexpr std::int32_t MIN_POINTS_RANKING_ENABLED = 10;

  void OnEvent(PlayersSeasonRanking& ranking) override;

 protected:
  void OnEnable() override;

 private:
  friend struct SeasonPlayersRankingTabType;

  void Load();
  void Show(const PlayersSeasonRanking* ranking);
  void ShowListState(ListState ifEmpty);
  Sequence ScrollToMyPlayer(Ref<PlayerSeasonRankingSlot> slot);
  void DisableRewardsTooltip(std::int32_t slotNo);

  Ref<ScrolledSlots> _playersRanking;
  Ref<ScrollView> _rankingScroll;
  Ref<MultiSwitch> _rankingBlocked;
  Ref<MultiSwitch> _noRankingPointsSwitch;
  Ref<MultiSwitch> _listState;  // takes a ListState

  bool _showsFirstReward = false;  // until the player opens another one
};

}  // namespace Zemlo
