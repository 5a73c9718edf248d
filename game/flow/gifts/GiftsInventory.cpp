/*
 * Answers questions about the player's gifts from the live data and clears away gifts and inbox
 * messages whose time is up. Queries pass through Query, which supplies an empty answer while
 * there are no gifts. Expiry runs as a loop: a sweep removes what is due, finds the nearest
 * remaining expiry and sets a timer that starts the same sweep again. The constructor starts the
 * loop for both containers, and events about new data restart it.
 */
#include "game/flow/gifts/GiftsInventory.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/utils/ServerTime.h"
#include "game/model/player/PlayerMessages.h"

namespace Zemlo {

GiftsInventory::GiftsInventory(std::shared_ptr<DataProvider> data, const std::shared_ptr<EventsHub>& eventsHub,
                               const TimestampsProviders& timedGifts)
    : Data(std::move(data)) {
  // The map belongs to the Gifts class, not to this object, so it is shared, and a later provider
  // of the same type replaces the earlier one.
  for (const auto& provider : timedGifts) Gifts::TimedGiftsTimestampProviders[provider->Type()] = provider;
  // Without a hub, sweeps come from the constructor and the timers alone.
  if (eventsHub) {
    eventsHub->Subscribe<Gifts>(this);
    eventsHub->Subscribe<PlayerMessages>(this);
  }
  RemoveExpiredGifts();
  RemoveExpiredPlayerMessages();
}

GiftsInventory::~GiftsInventory() {
  // The timer callbacks hold a plain pointer to this object and must not outlive it.
  Sequences::Stop(_nextGift);
  Sequences::Stop(_nextMessage);
}

template <class F>
auto GiftsInventory::Query(F query) const {
  // The local pointer keeps the container alive during the query, even if Root gets a new one. The
  // default has the query's own result type: an empty list, 0 or a null gift.
  const std::shared_ptr<Gifts> gifts = Data->Root->Gifts;
  return gifts ? query(*gifts) : decltype(query(*gifts))();
}

GiftsInventory::List GiftsInventory::GetVisibleGifts(std::int64_t currentTs) const {
  return Query([&](Gifts& gifts) { return gifts.GetVisibleGifts(currentTs); });
}
GiftsInventory::List GiftsInventory::GetNewVisibleGifts(std::int64_t lastSeenTimestamp,
                                                        std::int64_t currentTimestamp) const {
  return Query([&](Gifts& gifts) { return gifts.GetNewVisibleGifts(lastSeenTimestamp, currentTimestamp); });
}
std::int32_t GiftsInventory::GetVisibleGiftsToClaimCount(std::int64_t currentTimestamp) const {
  return Query([&](Gifts& gifts) { return gifts.GetVisibleGiftsToClaimCount(currentTimestamp); });
}
std::int32_t GiftsInventory::GetVisibleGiftsSoonToExpireCount(std::int64_t currentTimestamp) const {
  return Query([&](Gifts& gifts) { return gifts.GetVisibleGiftsSoonToExpireCount(currentTimestamp); });
}

GiftsInventory::List GiftsInventory::GetAttackGifts(std::int64_t currentTs) const {
  List gifts = GetVisibleGifts(currentTs);
  // Filters the list returned by value, so the live gifts are not affected.
  std::erase_if(gifts, [](const auto& gift) { return !gift->HasAttackPoints(); });
  return gifts;
}

GiftsInventory::List GiftsInventory::GetBattleGifts() const {
  return Query([](Gifts& gifts) { return List(gifts.GetBattleGifts()); });
}
GiftsInventory::List GiftsInventory::GetGifts(GiftGroup group) const {
  return Query([&](Gifts& gifts) { return gifts.GetGifts(group); });
}
GiftsInventory::List GiftsInventory::GetJokerCardGifts(std::int64_t currentTs) const {
  return Query([&](Gifts& gifts) { return gifts.GetJokerCardGifts(currentTs); });
}
std::shared_ptr<Gift> GiftsInventory::GetNewestGift() const {
  return Query([](Gifts& gifts) { return gifts.GetNewestGift(); });
}
std::shared_ptr<Gift> GiftsInventory::GetFirstGiftOrDefault(GiftGroup group) const {
  return Query([&](Gifts& gifts) { return gifts.GetFirstGiftOrDefault(group); });
}
std::shared_ptr<Gift> GiftsInventory::GetHitThreeEventMilestoneGift(std::uint64_t milestoneThreshold) const {
  return Query([&](Gifts& gifts) { return gifts.GetHitThreeEventMilestoneGift(milestoneThreshold); });
}
std::shared_ptr<Gift> GiftsInventory::GetCollectibleEventMilestoneGift(std::uint64_t milestoneThreshold) const {
  return Query([&](Gifts& gifts) { return gifts.GetCollectibleEventMilestoneGift(milestoneThreshold); });
}

void GiftsInventory::RemoveExpiredGifts() {
  // The method passes itself on as the sweep to repeat. Gifts and messages have separate handles,
  // so that arming one timer does not cancel the other.
  RemoveExpired(Data->Root->Gifts, _nextGift, &GiftsInventory::RemoveExpiredGifts);
}
void GiftsInventory::RemoveExpiredPlayerMessages() {
  RemoveExpired(Data->Root->PlayerMessages, _nextMessage, &GiftsInventory::RemoveExpiredPlayerMessages);
}

// Removes nothing until the server time is known, because the device clock is unreliable.
template <class TContainer>
void GiftsInventory::RemoveExpired(const std::shared_ptr<TContainer>& awards, SequenceHandle& next,
                                   void (GiftsInventory::*sweepAgain)()) {
  const Root& root = *Data->Root;
  const std::int64_t now = ServerTime(*Data);
  // Nothing is armed either in this case, so the next event about the container has to start the
  // sweep.
  if (!awards || now == 0 || !Services::Initialized()) return;
  if (awards->RemoveExpired(now)) {
    EventsHub& hub = *Services::Core()->EventsHub;
    // This can lead back here through OnEvent. The repetition ends because a sweep that removes
    // nothing raises nothing.
    hub.Rise(awards);
    // Badges count both gifts and messages but subscribe only to gifts.
    if (root.Gifts && !std::is_same_v<TContainer, Gifts>) hub.Rise(root.Gifts);
  }

  // Serves as the starting value of the minimum and, if it survives the loop, as the sign that
  // nothing will expire.
  std::int64_t seconds = Award::NoEnd;
  for (const auto& [id, award] : awards->Value()) {
    // With awards expiring in 300 and 45 seconds, the result is 45. Entries with an id of 0 or
    // less do not influence the timer.
    if (award && id > 0) seconds = std::min(seconds, award->SecondsToExpire(now));
  }
  ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
  if (seconds == Award::NoEnd || runner == nullptr) return;
  runner->Stop(next);
  // One timer for the nearest expiry is enough, since the sweep it starts sets the next one.
  next =
      runner->ScheduleWithSecondsRealtime([this, sweepAgain] { (this->*sweepAgain)(); }, static_cast<float>(seconds));
}

}  // namespace Zemlo
