#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/core/EventsHub.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

class DataProvider;
class PlayerMessages;

// Queries the player's gifts, and removes gifts and inbox messages as they expire. Queries return empty results until
// the server has sent gifts.
class GiftsInventory : public Tracked, public IEventListener<Gifts>, public IEventListener<PlayerMessages> {
 public:
  using List = Gifts::List;
  using TimestampsProviders = std::vector<std::shared_ptr<ITimedGiftsTimestampsProvider>>;

  GiftsInventory(std::shared_ptr<DataProvider> data, const std::shared_ptr<EventsHub>& eventsHub,
                 const TimestampsProviders& timedGifts);
  virtual ~GiftsInventory();

  const std::shared_ptr<DataProvider> Data;

  virtual List GetVisibleGifts(std::int64_t currentTs) const;
  virtual List GetNewVisibleGifts(std::int64_t lastSeenTimestamp, std::int64_t currentTimestamp) const;
  virtual std::int32_t GetVisibleGiftsToClaimCount(std::int64_t currentTimestamp) const;
  virtual std::int32_t GetVisibleGiftsSoonToExpireCount(std::int64_t currentTimestamp) const;

  // Returns the visible gifts, newest first.
  List GetGifts(std::int64_t currentTs) const { return GetVisibleGifts(currentTs); }
  List GetAttackGifts(std::int64_t currentTs) const;

  List GetBattleGifts() const;
  List GetGifts(GiftGroup group) const;
  List GetJokerCardGifts(std::int64_t currentTs) const;
  std::shared_ptr<Gift> GetNewestGift() const;
  std::shared_ptr<Gift> GetFirstGiftOrDefault(GiftGroup group) const;
  std::shared_ptr<Gift> GetHitThreeEventMilestoneGift(std::uint64_t milestoneThreshold) const;
  std::shared_ptr<Gift> GetCollectibleEventMilestoneGift(std::uint64_t milestoneThreshold) const;

  void OnEvent(Gifts&) override { RemoveExpiredGifts(); }
  void OnEvent(PlayerMessages&) override { RemoveExpiredPlayerMessages(); }

 private:
  void RemoveExpiredGifts();
  void RemoveExpiredPlayerMessages();
  template <class TContainer>
  void RemoveExpired(const std::shared_ptr<TContainer>& awards, SequenceHandle& next,
                     void (GiftsInventory::*sweepAgain)());

  // Runs the query on the live gifts, or returns a default value if there are none.
  template <class F>
  auto Query(F query) const;

  SequenceHandle _nextGift;
  SequenceHandle _nextMessage;
};

}  // namespace Zemlo
