#pragma once

#include "game/flow/shop/OfferKinds.h"

namespace Zemlo {

// The offers shown in the shop and on the home screen. Features can add their own kinds.
class PlayerOffers final : public Tracked, public IEventListener<ShopPromotions> {
 public:
  using Offer = std::shared_ptr<Logic::Offer>;
  using List = std::vector<Offer>;
  using AdditionalOffers = std::vector<std::shared_ptr<OffersCache<Logic::Offer>>>;  // at most one per class

  PlayerOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
               std::shared_ptr<EventsHub> eventsHub, AdditionalOffers additionalOffers = {});

  Zemlo::GemOffers GemOffers;
  Zemlo::EnergyOffers EnergyOffers;
  Zemlo::FlashOffers FlashOffers;
  Zemlo::PromoOffers PromoOffers;
  Zemlo::ChainOffers ChainOffers;
  // Returns null if no feature added a cache of type T.
  template <class T>
  T* GetAdditionalOffers() const {
    for (const auto& offers : _additionalOffers) {
      if (typeid(*offers.get()) == typeid(T)) return static_cast<T*>(offers.get());
    }
    return nullptr;
  }

  Offer GetOffer(std::int64_t id);
  Offer GetSeasonPassOffer() const;
  List GetSpecialOffers(bool includeFeatured);  // cheapest first, then chain offers
  std::int32_t GetSpecialOffersCount(bool includeFeatured, bool additional);
  List GetFeaturedOffers();
  List GetHomeOffers();  // offers with a home icon, sorted by end time

  bool IsSomethingNew();
  void MarkAsSeenAll();

  void OnEvent(ShopPromotions& promotions) override;

 private:
  const std::shared_ptr<DataProvider> _data;
  const std::shared_ptr<LocalDataManager> _localDataManager;
  const std::shared_ptr<EventsHub> _eventsHub;
  const AdditionalOffers _additionalOffers;
};

}  // namespace Zemlo
