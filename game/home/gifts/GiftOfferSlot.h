#pragma once

#include <memory>

#include "engine/scene/Component.h"

namespace Halvik {
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class ShopProduct;

// Sells the energy that is on promotion.
class GiftOfferSlot : public Component {
 public:
  void Setup(std::shared_ptr<ShopProduct> product);  // null: nothing to sell
  void Buy();

 private:
  friend struct GiftOfferSlotType;

  Ref<TextSetter> _price;
  Ref<TextSetter> _energyValue;
  Ref<GenericTimerBehaviour> _genericTimerBehaviour;

  std::shared_ptr<ShopProduct> _energyPromoOffer;
};

}  // namespace Zemlo
