#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shop/wheel/model/WheelData.h"

namespace Engine {
class Graphic;
}

namespace Zemlo {

class ZemloItemSlot;

// A slot of the wheel. It turns its foot towards the centre.
class WheelRewardSlot : public Component {
 public:
  void Setup(const WheelReward& data, const Ref<SceneObject>& center, const Color& backgroundColor);
  // Shows what the slot gives from now on, before the data is refreshed.
  void ForceCollectReplacementReward();
  std::int32_t Index() const { return _data.Index; }

 private:
  friend struct WheelRewardSlotType;

  Sequence RotateWhenPlaced();
  void Rotate();

  Ref<ZemloItemSlot> _item;
  Ref<Graphic> _background;
  BoolMultiSwitchProperty _isJackpot;
  BoolMultiSwitchProperty _isCollected;
  BoolMultiSwitchProperty _isCollectedWithReplacement;
  Ref<ZemloItemSlot> _collectedItem;

  Ref<SceneObject> _center;
  WheelReward _data{.Index = -1};
};

}  // namespace Zemlo
