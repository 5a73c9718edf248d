#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/hitthree/model/HitThreeEvents.h"
#include "game/events/hitthree/model/StaticHitThreeEvents.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Label;
}

namespace Halvik {
class ScrolledSlots;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GenericPullScrollBehaviour;
class HitThreeEventCurrencyIcon;
class UserAvatar;
namespace Abstracts {
class GuildBanner;
}

// A player in the ranking of an event. A tap unfolds the rewards for the place.
class HitThreeEventRankingSlot : public Component {
 public:
  struct Row {
    std::int64_t PlayerId = 0;
    std::int64_t Score = 0;
    std::int32_t Place = 0;  // from 1
  };

  void Setup(const Row& row, const StaticHitThreeEvent* event, bool isGlobalRanking);  // `event` may be null

 private:
  friend struct HitThreeEventRankingSlotType;

  void SetupPlaceRewards(std::int32_t place, const StaticHitThreeEvent* event, bool isGlobalRanking);
  void GenerateRewards();
  void ToggleRewards();

  Ref<MultiSwitch> _isMyPlayerSwitch;
  Ref<TextSetter> _place;
  Ref<UserAvatar> _userAvatar;
  Ref<Label> _userName;
  Ref<Abstracts::GuildBanner> _guildBannerImage;
  Ref<HitThreeEventCurrencyIcon> _hitPointsIcon;
  Ref<Label> _hitPointsAmount;
  Ref<MultiSwitch> _rankingRewardsIconSwitch;  // 1 to 3: the first places; 0: other places with rewards
  Ref<Slots> _rewards;
  BoolMultiSwitchProperty _rewardsShown;

  Configs _rewardsToShow;
  bool _rewardsCreated = false;
};

// A copy of the player's own row, which shows at the edge of the list while that row is out of view.
class HitThreeEventRankingPinnedSlot : public Component {
 public:
  enum class PinnedPositionType { Top, Bottom };

  void Setup(const HitThreeEventRankingSlot& original, const HitThreeEventRankingSlot::Row& row,
             const StaticHitThreeEvent* event, PinnedPositionType position, bool isGlobalRanking);
  void Clear();

 protected:
  void LateUpdate() override { UpdateVisibility(); }

 private:
  friend struct HitThreeEventRankingPinnedSlotType;

  void UpdateVisibility();
  void SetVisible(bool visible);

  Ref<HitThreeEventRankingSlot> _slot;
  Ref<MultiSwitch> _visibleSwitch;

  bool _visible = false;
  Ref<SceneObject> _originalSlot;
  PinnedPositionType _pinnedPositionType = PinnedPositionType::Top;
};

// The player's ranking group of an event, or its global ranking.
class HitThreeEventRankingBehaviour : public RefreshedAfter<Component, HitThreeEvents, Rankings> {
 public:
  void Setup(std::uint64_t eventId, bool scheduleRankingUpdate, bool showGroupRanking);
  void UpdateBothRankings(std::uint64_t eventId);

  void Refresh() override;

 protected:
  void OnEnable() override;

 private:
  friend struct HitThreeEventRankingBehaviourType;
  using Rows = std::vector<HitThreeEventRankingSlot::Row>;

  Promise<> UpdateRanking();
  Rows GroupRows() const;
  static Rows GlobalRows();
  void SetupRanking(const Rows& rows);
  Sequence ScrollToFirst();

  Ref<ScrolledSlots> _rankingSlots;
  Ref<HitThreeEventRankingPinnedSlot> _pinnedSlotTop;
  Ref<HitThreeEventRankingPinnedSlot> _pinnedSlotBottom;
  Ref<MultiSwitch> _isEmptySwitch;
  Ref<GenericPullScrollBehaviour> _pullScroll;

  std::uint64_t _eventId = 0;
  int _pendingUpdates = 0;  // until they are done, an empty list means nothing
  bool _showGroupRanking = true;
  bool _scrollToFirstPosition = true;
};

// The player's place in the ranking group.
class HitThreeEventRankingPlace : public RefreshedAfter<Component, HitThreeEvents> {
 public:
  void Setup(std::uint64_t eventId);

  void Refresh() override;

 private:
  friend struct HitThreeEventRankingPlaceType;

  Ref<TextSetter> _place;

  std::uint64_t _eventId = 0;
};

}  // namespace Zemlo
