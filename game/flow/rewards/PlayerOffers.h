#pragma once

#include "game/flow/rewards/OfferKinds.h"

namespace Zemlo {

// What the shop and the home screen offer the player. Features bring kinds of their own.
class PlayerOffers final : public Tracked, public IEventListener<ShopPromotions> {
 public:
  using Offer = std::shared_ptr<Logic::Offer>;
  using List = std::vector<Offer>;
  using AdditionalOffers = std::vector<std::shared_ptr<OffersCache<Logic::Offer>>>;  // each of a class of its own

  PlayerOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
               std::shared_ptr<EventsHub> eventsHub, AdditionalOffers additionalOffers = {});

  Zemlo::GemOffers GemOffers;
  Zemlo::EnergyOffers EnergyOffers;
  Zemlo::FlashOffers FlashOffers;
  Zemlo::PromoOffers PromoOffers;
  Zemlo::ChainOffers ChainOffers;
  // None when no feature brought that kind.
  template <class T>
  T* GetAdditionalOffers() const {
    for (const auto& offers : _additionalOffers) {
      if (typeid(*offers.get()) == typeid(T)) return static_cast<T*>(offers.get());
    }
    return nullptr;
  }

  Offer GetOffer(std::int64_t id);
  Offer GetSeasonPassOffer() const;
  List GetSpecialOffers(bool includeFeatured);  // the cheapest first, chains behind
  std::int32_t GetSpecialOffersCount(bool includeFeatured, bool additional);
  List GetFeaturedOffers();
  List GetHomeOffers();  // with an icon for the home screen, what ends first ahead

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
