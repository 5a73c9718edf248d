/*
 * Splits what the shop sells into caches for gems, energy, flash offers, promotions and chains.
 * All but energy build on LiveOffers, which hands them the server's active offers and clears the
 * cache when new ones arrive. Energy instead combines static products with promotion end times
 * stored on the device. Each kind selects its entries in Fill and names, in SeenOffers, the
 * setting that holds its seen ids.
 */
#pragma once

#include "engine/base/FunctionRef.h"
#include "game/flow/shop/OffersCache.h"

namespace Zemlo {

class Offers;
class ShopPromotions;
class StaticShops;
struct DailyReloadTimestampChangedEventData;

// Base class for caches that filter the server's offers.
class LiveOffers : public OffersCache<Logic::Offer>, public IEventListener<Offers> {
 public:
  LiveOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
             const std::shared_ptr<EventsHub>& eventsHub);

  bool IsDataValid() const override;
  // Finds the offer whether or not it is active; null if there is none with that id.
  std::shared_ptr<Model::Offer> GetOfferToReplace(std::int64_t id) const;

  // ClearCache is virtual, so GemOffers empties its extra tables here as well.
  void OnEvent(Offers&) override { ClearCache(); }

 protected:
  // Visits each offer that is active at `now`.
  void ForEachActive(std::int64_t now,
                     FunctionRef<void(std::int64_t id, const std::shared_ptr<Model::Offer>&)> visit) const;
};

// Gem packs and the daily free offer.
class GemOffers : public LiveOffers, public IEventListener<DailyReloadTimestampChangedEventData> {
 public:
  GemOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
            const std::shared_ptr<EventsHub>& eventsHub);

  List Get() override;  // purchasable offers only
  // May include offers that cannot be bought at the moment, unlike Get.
  List GetFreeOffers();
  bool IsSomethingNewInFreeOffers();
  bool IsPromoOfferAvailable();
  void ClearCache() override;

  // Also accepts the types of IsPromoGemOffer.
  static bool IsGemOffer(const Model::Offer& offer);
  // Shares two types with PromoOffers::IsSpecialOffer. ReplaceId decides which of the two lists
  // takes such an offer.
  static bool IsPromoGemOffer(const Model::Offer& offer);

  using LiveOffers::OnEvent;
  // Does nothing unless the player's reload time has moved forward.
  void OnEvent(DailyReloadTimestampChangedEventData& reload) override;

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenGemOffers; }
  // True only for the type "Gem"; promotions, free offers and unknown ids give false.
  bool IsBasicOffer(std::int64_t id) override;

 private:
  // The paid and free parts of the cache. Fill and ClearCache have to keep both in step with the
  // base table.
  Table _offers;
  Table _freeOffers;
};

// Energy and other products sold for gems.
class EnergyOffers : public OffersCache<ShopProduct>,
                     public IEventListener<Login>,
                     public IEventListener<StaticShops>,
                     public IEventListener<ShopPromotions> {
 public:
  EnergyOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
               const std::shared_ptr<EventsHub>& eventsHub);

  // Needs server time and at least one product, but no promotions.
  bool IsDataValid() const override;
  Offer GetProductToReplace(std::int64_t id) const;
  Offer GetPromoOffer();  // the active promotion, or null

  void OnEvent(Login&) override { ClearCache(); }  // promotions are stored per player
  void OnEvent(StaticShops&) override { ClearCache(); }
  void OnEvent(ShopPromotions&) override { ClearCache(); }

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenEnergyOffers; }
  // True for regular products, for promotions that replace nothing and for unknown ids.
  bool IsBasicOffer(std::int64_t id) override;
};

// Time-limited offers.
class FlashOffers : public LiveOffers {
 public:
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  static bool IsFlashOffer(const Model::Offer& offer);

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenFlashOffers; }
};

// Promotions that do not replace another offer.
class PromoOffers : public LiveOffers {
 public:
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  // Tests the type only; Fill also requires that ReplaceId was sent as 0.
  static bool IsSpecialOffer(const Model::Offer& offer);

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenPromoOffers; }
};

// Offers that are bought in sequence.
class ChainOffers : public LiveOffers {
 public:
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  List GetHomeOffers() override;  // cheapest first
  Offer GetNewChainOffer();       // the first unseen offer, or null
  static bool IsChainOffer(const Model::Offer& offer);

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenChainOffers; }
};

}  // namespace Zemlo
