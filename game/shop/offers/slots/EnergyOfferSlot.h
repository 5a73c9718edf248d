#pragma once

#include "engine/scene/Component.h"
#include "game/flow/shop/Offer.h"

namespace Halvik {
class GenericTimerBehaviour;
class MultiSwitch;
class PlayAudio;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

// The energy of the product that a promotion replaces, or 0.
std::int64_t ReplacedEnergyOf(const ShopProduct& product);

// Energy for gems.
class EnergyOfferSlot : public Component {
 public:
  void Setup(const std::shared_ptr<ShopProduct>& product);
  void Buy();

 private:
  friend struct EnergyOfferSlotType;

  void BuyInternal(const ShopProduct& product);

  Ref<TextSetter> _energyAmount;
  Ref<TextSetter> _oldAmount;
  Ref<TextSetter> _price;
  Ref<AssetImageLoader> _image;
  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _ribbon;
  Ref<PlayAudio> _boughtAudio;

  std::shared_ptr<ShopProduct> _product;
};

}  // namespace Zemlo
