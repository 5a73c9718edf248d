#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/core/EventsHub.h"
#include "framework/data/KeyTable.h"
#include "game/flow/rewards/Offer.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/DataProvider.h"

namespace Zemlo {

// The offers of one kind that are open now. They are picked out when somebody asks, and kept until the first of them
// ends or the data changes; then UpdateOffersEventData tells views to ask again. T is Logic::Offer or ShopProduct.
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
  virtual List GetHomeOffers() { return Get(); }  // those with an icon on the home screen, in its order
  virtual std::int32_t OffersCount();
  virtual bool ShowSpecialOffersInShop() const { return false; }
  std::int64_t GetOfferThatWillBeOverSoon() const;  // the next end among those that are held; 0: none ends

  // Whether there is an offer that the player has not seen.
  bool IsSomethingNew();
  void MarkAsSeenAll();

  // Whether the server has told its time, and has sent what the offers are made of.
  virtual bool IsDataValid() const = 0;
  // Runs before each read, and leaves a cache. A kind that overrides it decides itself when to pick anew.
  virtual void PreloadCache();
  virtual void ClearCache();
  void ScheduleClearCache(std::int64_t timestamp);  // server time; in place of the one before

 protected:
  const std::shared_ptr<DataProvider> Data;
  const std::shared_ptr<Zemlo::LocalDataManager> LocalDataManager;
  std::optional<Table> Cache;
  bool ShouldPreloadCache = false;  // although there is one

  bool IsServerTimeKnown() const;
  virtual void Fill(Table& offers, std::int64_t now) = 0;
  virtual Seen SeenOffers() const { return nullptr; }               // none: nobody keeps track
  virtual bool IsBasicOffer(std::int64_t /*id*/) { return false; }  // never new

 private:
  void UpdateSeenOffers();

  const std::shared_ptr<EventsHub> _eventsHub;
  bool _shouldUpdateSeen = false;
  SequenceHandle _clearing;
};

extern template class OffersCache<Logic::Offer>;
extern template class OffersCache<ShopProduct>;

}  // namespace Zemlo
