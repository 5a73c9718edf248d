#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>

#include "parts/core/awards/AwardsContainer.h"
#include "parts/core/gifts/Gift.h"

namespace Parts {

// Supplies the time at which a group's gifts become visible, e.g. the end of their event.
class ITimedGiftsTimestampsProvider {
 public:
  virtual ~ITimedGiftsTimestampsProvider() = default;
  virtual GiftGroup Type() const = 0;
  virtual std::int64_t GetTimedGiftTimestamp(const Gift& gift) = 0;
};

// The player's gifts. Battle gifts have their own list. Others can be queried by group and are visible unless hidden by
// their group or reveal time. Lists are sorted newest first.
class Gifts : public AwardsContainer<Gift> {
 public:
  const List& GetBattleGifts();
  List GetVisibleGifts(std::int64_t currentTs) { return GetGifts({}, true, currentTs); }
  List GetNewVisibleGifts(std::int64_t lastSeenTimestamp, std::int64_t currentTimestamp);
  List GetGifts(GiftGroup group) { return GetGifts(group, false, {}); }
  List GetGifts(std::optional<GiftGroup> group, bool visibleOnly, std::optional<std::int64_t> currentTs);
  List GetJokerCardGifts(std::int64_t currentTs);

  std::shared_ptr<Gift> GetNewestGift();
  std::shared_ptr<Gift> GetFirstGiftOrDefault(GiftGroup group);
  std::shared_ptr<Gift> GetMilestoneGift(std::uint64_t milestoneThreshold, GiftGroup group);
  std::shared_ptr<Gift> GetHitThreeEventMilestoneGift(std::uint64_t milestoneThreshold) {
    return GetMilestoneGift(milestoneThreshold, GiftGroup::HitThreeEventMilestone);
  }
  std::shared_ptr<Gift> GetCollectibleEventMilestoneGift(std::uint64_t milestoneThreshold) {
    return GetMilestoneGift(milestoneThreshold, GiftGroup::CardEvent);
  }

  std::int32_t GetVisibleGiftsToClaimCount(std::int64_t currentTimestamp);
  std::int32_t GetVisibleGiftsSoonToExpireCount(std::int64_t currentTimestamp);
  bool IsTimedGiftVisible(std::int64_t giftId, std::int64_t currentTs);

  void PreloadCache() override;
  void ForceClearCache() { ClearCache(); }

  // One provider per group; a later one replaces an earlier one.
  static std::map<GiftGroup, std::shared_ptr<ITimedGiftsTimestampsProvider>> TimedGiftsTimestampProviders;

 private:
  List _battleGifts;
  std::set<std::int64_t> _hiddenGifts;
  std::unordered_map<std::int64_t, std::int64_t> _timedGifts;  // reveal time by gift id
};

}  // namespace Parts
