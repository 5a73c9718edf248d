#pragma once

#include "engine/scene/Component.h"
#include "game/flow/shop/Offer.h"

namespace Engine {
class Label;
}
namespace Halvik {
class AssetImage;
class GenericTimerBehaviour;
class MultiSwitch;
class PurchaseGuard;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// The gift of the day. Once taken, it counts down to the next one.
class FreeGemsOffersSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Logic::Offer>& offer);
  void Refresh();
  void Buy();

 private:
  friend struct FreeGemsOffersSlotType;

  Ref<TextSetter> _gemsAmount;
  Ref<Label> _price;
  Ref<MultiSwitch> _priceLoading;
  Ref<AssetImage> _image;
  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _timerSwitch;
  Ref<MultiSwitch> _buttonSwitch;
  Ref<PurchaseGuard> _guard;

  std::shared_ptr<Logic::Offer> _offer;
  bool _couldBeBought = false;
};

}  // namespace Zemlo
