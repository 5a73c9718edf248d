#pragma once

#include "engine/base/FunctionRef.h"
#include "game/flow/rewards/OffersCache.h"

namespace Zemlo {

class Offers;
class ShopPromotions;
class StaticShops;
struct DailyReloadTimestampChangedEventData;

// Base of the kinds that are picked from the server's offers.
class LiveOffers : public OffersCache<Logic::Offer>, public IEventListener<Offers> {
 public:
  LiveOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
             const std::shared_ptr<EventsHub>& eventsHub);

  bool IsDataValid() const override;
  std::shared_ptr<Model::Offer> GetOfferToReplace(std::int64_t id) const;

  void OnEvent(Offers&) override { ClearCache(); }

 protected:
  // Each one with its key that is active at that time.
  void ForEachActive(std::int64_t now,
                     FunctionRef<void(std::int64_t id, const std::shared_ptr<Model::Offer>&)> visit) const;
};

// Packs of gems, and the free offer of the day.
class GemOffers : public LiveOffers, public IEventListener<DailyReloadTimestampChangedEventData> {
 public:
  GemOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
            const std::shared_ptr<EventsHub>& eventsHub);

  List Get() override;  // those that can be bought
  List GetFreeOffers();
  bool IsSomethingNewInFreeOffers();
  bool IsPromoOfferAvailable();
  void ClearCache() override;

  static bool IsGemOffer(const Model::Offer& offer);
  static bool IsPromoGemOffer(const Model::Offer& offer);

  using LiveOffers::OnEvent;
  void OnEvent(DailyReloadTimestampChangedEventData& reload) override;

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenGemOffers; }
  bool IsBasicOffer(std::int64_t id) override;

 private:
  Table _offers;
  Table _freeOffers;
};

// Energy and the like, for gems.
class EnergyOffers : public OffersCache<ShopProduct>,
                     public IEventListener<Login>,
                     public IEventListener<StaticShops>,
                     public IEventListener<ShopPromotions> {
 public:
  EnergyOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
               const std::shared_ptr<EventsHub>& eventsHub);

  bool IsDataValid() const override;
  Offer GetProductToReplace(std::int64_t id) const;
  Offer GetPromoOffer();  // the promotion that runs; or none

  void OnEvent(Login&) override { ClearCache(); }  // promotions are remembered by player
  void OnEvent(StaticShops&) override { ClearCache(); }
  void OnEvent(ShopPromotions&) override { ClearCache(); }

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenEnergyOffers; }
  bool IsBasicOffer(std::int64_t id) override;
};

// For a short time only.
class FlashOffers : public LiveOffers {
 public:
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  static bool IsFlashOffer(const Model::Offer& offer);

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenFlashOffers; }
};

// Promotions that stand in nobody's place.
class PromoOffers : public LiveOffers {
 public:
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  static bool IsSpecialOffer(const Model::Offer& offer);

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenPromoOffers; }
};

// Offers that are bought one after another.
class ChainOffers : public LiveOffers {
 public:
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  List GetHomeOffers() override;  // the cheapest first
  Offer GetNewChainOffer();       // the first that the player has not seen; or none
  static bool IsChainOffer(const Model::Offer& offer);

 protected:
  void Fill(Table& offers, std::int64_t now) override;
  Seen SeenOffers() const override { return LocalDataManager->SeenChainOffers; }
};

}  // namespace Zemlo
