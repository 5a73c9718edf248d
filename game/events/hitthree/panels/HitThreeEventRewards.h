/*
 * Splits the milestone track between a list, which knows the event's id and rebuilds after a roll
 * result, and slots, which hold one milestone each. The list hands a slot its data and index. From
 * then on the slot handles its own claim and refreshes itself without going through the list.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/hitthree/model/StaticHitThreeEvents.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "parts/core/gifts/Gift.h"

namespace Engine {
class Graphic;
class ScrollView;
}  // namespace Engine

namespace Halvik {
class ProgressBarBase;
class ScrolledSlots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class HitThreeEventColor;
class HitThreeEventCurrencyIcon;
class ItemSpawner;

// A milestone on the track. The player collects its reward here while the event runs.
class HitThreeEventRewardSlot : public Component {
 public:
  // Claimed also covers a milestone whose points are reached but for which no gift is found.
  enum class ClaimStatus { CannotBeClaimed, ReadyToClaim, Claimed };

  // The index counts from 0. Both pointers must be set, because the slot reads through them at
  // once.
  void Setup(std::shared_ptr<StaticHitThreeEvent> event, std::shared_ptr<StaticHitThreeEventReward> milestones,
             std::int32_t milestoneIndex, bool rewardsVisible);

 private:
  friend struct HitThreeEventRewardSlotType;

  void Refresh();
  void SetupRewards(std::uint64_t points);
  void SetupRewardSlots();
  void SetupProgress(std::uint64_t points);
  void ClaimReward();

  std::vector<Ref<ItemSpawner>> _rewards;
  Ref<SceneObject> _rewardsClaimedAnimationInitialPosition;
  Ref<MultiSwitch> _claimRewardButtonShowSwitch;
  Ref<MultiSwitch> _unlockedSwitch;
  Ref<ProgressBarBase> _progressBarTierSlider;
  Ref<Graphic> _progressBarTierColor;
  Ref<MultiSwitch> _unlockedIconTypeSwitch;  // takes a RollSlotType
  Ref<MultiSwitch> _rewardsVisibleSwitch;
  Ref<HitThreeEventColor> _colors;
  Ref<HitThreeEventCurrencyIcon> _currencyIcon;
  Ref<TextSetter> _threshold;
  Ref<TextSetter> _rewardName;  // of an only reward

  std::shared_ptr<StaticHitThreeEvent> _event;
  std::shared_ptr<StaticHitThreeEventReward> _milestones;
  std::int32_t _milestoneIndex = 0;
  bool _rewardsVisible = false;
  // Null when there is nothing to collect. ClaimReward empties it before sending the request.
  std::shared_ptr<Gift> _gift;
  ClaimStatus _giftClaimStatus = ClaimStatus::CannotBeClaimed;
};

// The milestones of an event. The last one stands apart as the big prize.
class HitThreeEventRewards : public RefreshedAfter<Component, RollResultEventData> {
 public:
  void Setup(std::uint64_t eventId);

  void Refresh() override;

 protected:
  void OnDisable() override;

 private:
  friend struct HitThreeEventRewardsType;

  void ScrollToCurrent();

  Ref<ScrolledSlots> _rewards;
  Ref<HitThreeEventRewardSlot> _bigPrize;
  Ref<ScrollView> _scroll;

  // The slot to scroll to, set again by each rebuild; null while the big prize is the current
  // milestone.
  Ref<SceneObject> _currentMilestoneTransform;
  std::uint64_t _eventId = 0;
};

}  // namespace Zemlo
