/*
 * Holds the data and the components that show how far a player is with a card event. One
 * CollectibleEventProgress carries the counts, and each component is filled through a Setup that
 * takes it. The components nest: the event view refers to a group of milestones, and the group
 * refers to the single milestones it shows. A click on the event goes out through OnClicked, which
 * passes the event's id to the listeners of _onClicked.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Event.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/model/league/Season.h"

namespace Halvik {
class AssetImage;
class GenericTimerBehaviour;
class ProgressBarBase;
class SlotsWithDifferentTemplates;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class Gift;
}

namespace Zemlo {

class ItemSpawner;
class StaticCollectibleEventReward;

// How many different cards of a card event a player has.
struct CollectibleEventProgress {
  CollectibleEventProgress(std::uint64_t collectibleEventId, std::int64_t playerId);

  // The share of cards collected, so 3 of 12 gives 0.25. With ToCollect at 0 it returns 0 and
  // avoids a division by zero. The value is not capped at 1 here.
  float ProgressValue() const {
    return ToCollect == 0 ? 0 : static_cast<float>(UniqueCollected) / static_cast<float>(ToCollect);
  }

  std::uint64_t CollectibleEventId;
  std::int64_t PlayerId;
  std::uint32_t UniqueCollected = 0;
  std::uint32_t ToCollect = 0;
  bool IsCompleted = false;
};

// The reward for a number of cards, which the player collects here.
class CollectibleEventMilestone : public Component {
 public:
  enum class MilestoneState : std::int32_t { Inactive = 0, NotReached = 1, ToClaim = 2, Claimed = 3 };

  void Setup(std::uint64_t rewardsId, std::int32_t milestoneIndex, const CollectibleEventProgress& progress);
  // Changes the state alone; _items and _gift keep what they held before.
  void SetupDefault() { _state = MilestoneState::Inactive; }

 private:
  friend struct CollectibleEventMilestoneType;

  MilestoneState GetState(std::uint64_t collected, std::uint64_t threshold) const;
  void SetupRewards(const Configs& items);
  void Claim();
  void ShowRewards();

  EnumMultiSwitchProperty<MilestoneState> _state;
  NumberMultiSwitchProperty _rewardsCount;  // more than 2 are shown as 2
  Ref<ItemSpawner> _singleReward;
  Ref<TextSetter> _pointsNeeded;

  std::shared_ptr<Parts::Gift> _gift;
  Configs _items;
};

class CollectibleEventMilestones : public Component {
 public:
  // Chooses what the progress is measured against. NextThreshold applies unless the field is set
  // otherwise.
  enum class ProgressScope : std::int32_t { NextThreshold = 0, Global = 1 };

  void Setup(const CollectibleEventProgress& progress);

 private:
  friend struct CollectibleEventMilestonesType;

  static bool AllRewardsClaimed(const CollectibleEventProgress& progress);
  void SetupProgress(const StaticCollectibleEventReward* rewards, const CollectibleEventProgress& progress) const;
  void SetupHighlightedPrize(StaticCollectibleEventReward* rewards, const CollectibleEventProgress& progress) const;
  void SetupMilestones(StaticCollectibleEventReward* rewards, const CollectibleEventProgress& progress) const;

  BoolMultiSwitchProperty _isCompleted;
  BoolMultiSwitchProperty _allRewardsClaimed;
  NumberMultiSwitchProperty _milestonesCount;  // more than 2 are shown as 2
  Ref<CollectibleEventMilestone> _highlightedPrize;
  Ref<SlotsWithDifferentTemplates> _milestones;
  std::vector<Ref<CollectibleEventMilestone>> _templates;  // take turns
  Ref<ProgressBarBase> _progressBar;
  Ref<TextSetter> _progressValue;  // {0}: collected, {1}: needed
  ProgressScope _progressScope = ProgressScope::NextThreshold;
};

// A card event: its picture, how long it lasts and its milestones.
class CollectibleEventBehaviour : public Component {
 public:
  // The album list passes the address of a local variable, so the pointer must not be kept after
  // Setup returns.
  void Setup(const CollectibleEventProgress* progress);  // null hides it

 private:
  friend struct CollectibleEventBehaviourType;
  void OnClicked() { _onClicked.Invoke(_eventId); }

  BoolMultiSwitchProperty _enabled;
  EnumMultiSwitchProperty<SeasonEventState> _state;
  Ref<TextSetter> _title;
  Ref<AssetImage> _mainAsset;
  Ref<GenericTimerBehaviour> _timer;
  Ref<CollectibleEventMilestones> _milestones;
  Event<std::uint64_t> _onClicked;

  // The id that OnClicked sends; it is 0 until an event has been set.
  std::uint64_t _eventId = 0;
};

}  // namespace Zemlo
