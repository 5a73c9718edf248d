#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "framework/staticdata/LazyMap.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/config/rewards/Milestones.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// The definition of a card event. Asset ids refer to graphic files.
class StaticCollectibleEvent : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::shared_ptr<Array<std::uint64_t>> DeckIds;  // its sets, in order
  Primitive<std::string> NameTag;
  std::uint64_t CollectiblesHubPanelIconAssetId = 0;
  std::uint64_t InfoPopupAssetId = 0;
  std::uint64_t EventCoverAssetId = 0;
  std::uint64_t RewardsId = 0;

  void SetKey(std::uint64_t key) { Key = key; }
  std::vector<std::uint64_t> SetIds() const { return DeckIds ? DeckIds->Value() : std::vector<std::uint64_t>(); }
  bool HasSet(std::uint64_t setId) const { return DeckIds && std::ranges::count(DeckIds->Value(), setId) > 0; }
};

class StaticCollectibleEvents : public LazyMap<std::uint64_t, StaticCollectibleEvent> {
 public:
  using LazyMap::LazyMap;
  std::shared_ptr<StaticCollectibleEvent> GetOrDefault(std::uint64_t id) const { return Get(id); }
};

// The reward for completing a set.
class StaticCollectiblesSetReward : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::uint64_t Id = 0;
  std::uint64_t IconAssetId = 0;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::uint64_t key) { Key = key; }
};

class StaticCollectiblesSetRewards : public LazyMap<std::uint64_t, StaticCollectiblesSetReward> {
 public:
  using LazyMap::LazyMap;
};

// The milestones of a card event.
class StaticCollectibleEventReward : public StaticMilestoneReward {
 public:
  std::uint64_t Key = 0;
  void SetKey(std::uint64_t key) { Key = key; }
};

class StaticCollectibleEventRewards : public LazyMap<std::uint64_t, StaticCollectibleEventReward> {
 public:
  using LazyMap::LazyMap;
};

// The definition of a period in which golden or diamond cards can be traded.
class StaticExchangeEvent : public Bridge {
 public:
  std::uint64_t Key = 0;
  Primitive<std::uint64_t> Id;
  std::uint64_t HomeIconAssetId = 0;
  std::uint64_t CollectiblesEventId = 0;  // the card event whose sets it trades; 0: all that are running
  ExchangeEventType Type = ExchangeEventType::Golden;
  std::int32_t NameTag = 0;

  void SetKey(std::uint64_t key) { Key = key; }
};

class StaticExchangeEvents : public LazyMap<std::uint64_t, StaticExchangeEvent> {
 public:
  using LazyMap::LazyMap;
  std::shared_ptr<StaticExchangeEvent> GetOrDefault(std::uint64_t id) const { return Get(id); }
};

}  // namespace Zemlo
