#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/core/EventsHub.h"
#include "framework/data/KeyTable.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/Offer.h"
#include "game/model/DataProvider.h"

namespace Zemlo {

// Caches the active offers of one kind. The cache is filled on demand and cleared when an offer ends or the data
// changes, which raises UpdateOffersEventData. T is Logic::Offer or ShopProduct.
template <class T>
class OffersCache : public Tracked {
 public:
  using Offer = std::shared_ptr<T>;
  using List = std::vector<Offer>;
  using Table = KeyTable<std::int64_t, Offer>;
  using Ids = Zemlo::LocalDataManager::Ids;
  using Seen = Zemlo::LocalDataManager::Setting<Ids>;

  OffersCache(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
              std::shared_ptr<EventsHub> eventsHub);
  virtual ~OffersCache();

  Offer GetOffer(std::int64_t id);
  virtual List Get();
  virtual List GetHomeOffers() { return Get(); }  // in home screen order
  virtual std::int32_t OffersCount();
  virtual bool ShowSpecialOffersInShop() const { return false; }
  std::int64_t GetOfferThatWillBeOverSoon() const;  // earliest end time of a cached offer, or 0

  // Returns true if there is an unseen offer.
  bool IsSomethingNew();
  void MarkAsSeenAll();

  // Returns true once the server time and the source data are available.
  virtual bool IsDataValid() const = 0;
  // Called before each read; must leave `Cache` set. Overrides decide when to refill it.
  virtual void PreloadCache();
  virtual void ClearCache();
  void ScheduleClearCache(std::int64_t timestamp);  // server time; replaces the previous schedule

 protected:
  const std::shared_ptr<DataProvider> Data;
  const std::shared_ptr<Zemlo::LocalDataManager> LocalDataManager;
  std::optional<Table> Cache;
  bool ShouldPreloadCache = false;  // refill even if `Cache` is set

  bool IsServerTimeKnown() const;
  virtual void Fill(Table& offers, std::int64_t now) = 0;
  virtual Seen SeenOffers() const { return nullptr; }               // null disables tracking
  virtual bool IsBasicOffer(std::int64_t /*id*/) { return false; }  // basic offers never count as new

 private:
  void UpdateSeenOffers();

  const std::shared_ptr<EventsHub> _eventsHub;
  bool _shouldUpdateSeen = false;
  SequenceHandle _clearing;
};

extern template class OffersCache<Logic::Offer>;
extern template class OffersCache<ShopProduct>;

}  // namespace Zemlo
