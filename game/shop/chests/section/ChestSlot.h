#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Component.h"

namespace Halvik {
class AssetImage;
class GenericTimerBehaviour;
class MultiSwitch;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

class SeasonChest;
class StaticChest;

// A chest in the shop. A tap opens its preview.
class ChestSlot : public Component {
 public:
  virtual void Setup(const std::shared_ptr<SeasonChest>& chest, std::function<void()> onChestTimeEnd);
  virtual void OnClick();
  // Shows the price, and marks a chest that is new or that the player has a key for.
  void Refresh();

 protected:
  const std::shared_ptr<StaticChest>& Definition() const { return _staticChest; }

 private:
  friend struct ChestSlotType;

  void ShowPrice();

  Ref<AssetImage> _icon;
  Ref<MultiSwitch> _badge;
  Ref<GenericTimerBehaviour> _timer;
  Ref<TextSetter> _title;
  Ref<TextSetter> _price;
  Ref<AssetImageLoader> _currency;

  std::shared_ptr<SeasonChest> _chest;
  std::shared_ptr<StaticChest> _staticChest;
};

}  // namespace Zemlo
