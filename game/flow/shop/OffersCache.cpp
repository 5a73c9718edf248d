/*
 * Fills a table of offers on demand and drops it again when the earliest one ends. Lookups go
 * through PreloadCache, which calls the subclass's Fill and schedules ClearCache. Clearing raises
 * an event and leaves the refill to the next read. The seen list is pruned later, when
 * IsSomethingNew runs, because only then is there a new table to compare it with.
 */
#include "game/flow/shop/OffersCache.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/EventData.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/flow/utils/ServerTime.h"

namespace Zemlo {

template <class T>
OffersCache<T>::OffersCache(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
                            std::shared_ptr<EventsHub> eventsHub)
    : Data(std::move(data)), LocalDataManager(std::move(localData)), _eventsHub(std::move(eventsHub)) {}

template <class T>
OffersCache<T>::~OffersCache() {
  // The scheduled callback captures `this`, so it must not outlive the object.
  Sequences::Stop(_clearing);
}

template <class T>
bool OffersCache<T>::IsServerTimeKnown() const {
  return ServerTime(*Data) > 1;
}

template <class T>
void OffersCache<T>::PreloadCache() {
  if (Cache && !ShouldPreloadCache) return;
  Cache.emplace();
  // With invalid data the table stays empty but set, so callers can still dereference `Cache`, and
  // the flag makes the next read try again.
  ShouldPreloadCache = !IsDataValid();
  if (ShouldPreloadCache) return;
  Fill(*Cache, ServerTime(*Data));
  ScheduleClearCache(GetOfferThatWillBeOverSoon());
}

template <class T>
typename OffersCache<T>::Offer OffersCache<T>::GetOffer(std::int64_t id) {
  PreloadCache();
  const Offer* offer = Cache->Find(id);
  return offer == nullptr ? nullptr : *offer;
}

template <class T>
typename OffersCache<T>::List OffersCache<T>::Get() {
  PreloadCache();
  List offers;
  for (const auto& [id, offer] : *Cache) offers.push_back(offer);
  return offers;
}

template <class T>
std::int32_t OffersCache<T>::OffersCount() {
  PreloadCache();
  return static_cast<std::int32_t>(Cache->size());
}

template <class T>
std::int64_t OffersCache<T>::GetOfferThatWillBeOverSoon() const {
  if (!Cache) return 0;
  std::int64_t next = 0;
  for (const auto& [id, offer] : *Cache) {
    const std::int64_t end = offer->EndTimestamp();
    // Offers without an end time are skipped: ends of 0, 500 and 300 give 300.
    if (end > 0 && (next == 0 || end < next)) next = end;
  }
  return next;
}

template <class T>
void OffersCache<T>::ScheduleClearCache(std::int64_t timestamp) {
  Sequences::Stop(_clearing);
  auto* runner = FindService<ICoroutineRunner>();
  // A timestamp of 0, from a cache where nothing ends, is already past, so nothing is scheduled.
  if (runner == nullptr || ServerTime(*Data) >= timestamp) return;
  _clearing =
      runner->ScheduleWithTimestamp([this] { ClearCache(); }, timestamp, [data = Data] { return ServerTime(*data); });
}

template <class T>
void OffersCache<T>::ClearCache() {
  Cache.reset();
  _shouldUpdateSeen = true;
  EventThrottler::OncePerFrame<UpdateOffersEventData>(
      [hub = _eventsHub] {
        if (hub) hub->Rise(std::make_shared<UpdateOffersEventData>());
      },
      this);
}

// Drops ended offers from the seen list, so that they count as new if they return.
template <class T>
void OffersCache<T>::UpdateSeenOffers() {
  // Checking against a table filled without valid data would erase every seen id. `Cache` must be
  // set here, which IsSomethingNew ensures by calling PreloadCache first.
  if (!_shouldUpdateSeen || !IsDataValid()) return;
  _shouldUpdateSeen = false;
  SeenOffers()->Modify(
      [&](Ids& seen) { std::erase_if(seen, [&](std::int64_t id) { return Cache->Find(id) == nullptr; }); });
}

template <class T>
bool OffersCache<T>::IsSomethingNew() {
  const Seen seen = SeenOffers();
  if (!seen) return false;
  PreloadCache();
  UpdateSeenOffers();
  // With 1 and 2 seen and 2 and 3 cached, 3 is new unless it is a basic offer.
  return std::ranges::any_of(*Cache, [&](const auto& entry) {
    return std::ranges::count(seen->Get(), entry.first) == 0 && !IsBasicOffer(entry.first);
  });
}

template <class T>
void OffersCache<T>::MarkAsSeenAll() {
  const Seen seen = SeenOffers();
  if (!seen) return;
  PreloadCache();
  Ids ids;
  for (const auto& [id, offer] : *Cache) ids.push_back(id);
  seen->Set(std::move(ids));
}

// The member definitions are visible only here, so another T needs its own line here and in the
// header.
template class OffersCache<Logic::Offer>;
template class OffersCache<ShopProduct>;

}  // namespace Zemlo
