#pragma once

#include <optional>

#include "framework/assets/views/ResourceLoader.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/flow/shop/PlayerOffers.h"

namespace Engine {
class Label;
}
namespace Halvik {
class GenericTimerBehaviour;
class Slots;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

class Qmark;

// A large card for a promotion. The number of offers beside it selects the size of its picture.
class SpecialOfferBaseSlot : public Component {
 public:
  virtual void Setup(const std::shared_ptr<Logic::Offer>& offer, std::int32_t offersCount) = 0;
};

// Artwork with the offer's rewards, which the server can replace. It is the root of a bundle's template.
class SpecialOffer : public Component {
 public:
  void Setup(const Logic::Offer& offer);

 private:
  friend struct SpecialOfferType;

  Ref<Slots> _rewards;
};

class SpecialOfferLoader : public BundleLoader<Logic::Offer, SpecialOffer> {
 public:
  std::int32_t OffersCount = 1;

 protected:
  std::uint64_t GetFileId(const Logic::Offer& offer) const override;
  void SetupBundle(const std::shared_ptr<Logic::Offer>& offer, SpecialOffer& view) override { view.Setup(*offer); }
};

class SpecialOfferSlot : public SpecialOfferBaseSlot {
 public:
  void Setup(const std::shared_ptr<Logic::Offer>& offer, std::int32_t offersCount) override;
  void Refresh();
  void Buy();

 private:
  friend struct SpecialOfferSlotType;

  void ShowRewards();
  void LoadShopImage(std::int32_t offersCount);

  // Each reward has an amount and a switch that hides its line.
  Ref<MultiSwitch> _energySwitch;
  Ref<MultiSwitch> _gemSwitch;
  Ref<MultiSwitch> _xpSwitch;
  Ref<TextSetter> _energyAmount;
  Ref<TextSetter> _gemAmount;
  Ref<TextSetter> _xpAmount;
  Ref<Label> _price;
  Ref<MultiSwitch> _priceLoading;
  Ref<AssetImageLoaderHalvik> _image;
  Ref<SpecialOfferLoader> _specialOffer;
  Ref<AssetImageLoader> _foreground;
  Ref<GenericTimerBehaviour> _timer;
  Ref<Qmark> _qmark;
  Ref<MultiSwitch> _loadingSwitch;
  Ref<Slots> _rewardsItemSlots;

  std::shared_ptr<Logic::Offer> _offer;
  std::optional<ResourceLoader<Logic::Offer, SpecialOffer>> _resourceLoader;
};

// Loads a whole card that the server provides for an offer.
class SpecialOfferBundleLoader : public BundleLoader<Logic::Offer, SpecialOfferSlot> {
 public:
  std::int32_t OffersCount = 1;

 protected:
  std::uint64_t GetFileId(const Logic::Offer& offer) const override;
  void SetupBundle(const std::shared_ptr<Logic::Offer>& offer, SpecialOfferSlot& slot) override {
    slot.Setup(offer, OffersCount);
  }
};

class SpecialOfferLoaderSlot : public SpecialOfferBaseSlot {
 public:
  void Setup(const std::shared_ptr<Logic::Offer>& offer, std::int32_t offersCount) override;

 private:
  friend struct SpecialOfferLoaderSlotType;

  Ref<SpecialOfferBundleLoader> _loader;
};

// A section of special offers.
class SpecialOfferSlots : public SlotsWithDifferentTemplates {
 public:
  // `picturesCount` selects the size of the pictures, see SpecialOfferBaseSlot.
  void Setup(const PlayerOffers::List& offers, std::int32_t picturesCount);

 private:
  friend struct SpecialOfferSlotsType;

  Ref<SpecialOfferSlot> _slot;
  Ref<SpecialOfferLoaderSlot> _loaderSlot;
};

}  // namespace Zemlo
