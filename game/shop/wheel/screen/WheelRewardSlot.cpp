/*
 * Shows one reward of the wheel, its collected state and its background, and turns the slot by its
 * position relative to the centre. Setup can run before the layout has placed the slot, so the
 * rotation is repeated one frame later.
 */
#include "game/shop/wheel/screen/WheelRewardSlot.h"

#include <cmath>
#include <numbers>

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Graphic.h"
#include "game/shell/items/ZemloItemSlot.h"

namespace Zemlo {

TYPE(WheelRewardSlot, Component) {
  Field("_item", &WheelRewardSlot::_item);
  Field("_background", &WheelRewardSlot::_background);
  Field("_isJackpot", &WheelRewardSlot::_isJackpot);
  Field("_isCollected", &WheelRewardSlot::_isCollected);
  Field("_isCollectedWithReplacement", &WheelRewardSlot::_isCollectedWithReplacement);
  Field("_collectedItem", &WheelRewardSlot::_collectedItem);
}

void WheelRewardSlot::Setup(const WheelReward& data, const Ref<SceneObject>& center, const Color& backgroundColor) {
  _data = data;
  _center = center;
  _item->Setup(data.Reward);
  _background->SetTint(backgroundColor);
  const bool isCollected = data.Reward->Extensions.GetState<IsCollectedItemConfigExtension>();
  _isJackpot = data.IsJackpot;
  _isCollected = isCollected && !data.ReplacementReward;
  _isCollectedWithReplacement = isCollected && data.ReplacementReward;
  // Filled even if the slot is not collected yet, so ForceCollectReplacementReward just has to
  // swap the item and flip the switch.
  if (data.ReplacementReward) _collectedItem->Setup(data.OriginalReward);
  Rotate();
  StartSequence(RotateWhenPlaced());
}

void WheelRewardSlot::ForceCollectReplacementReward() {
  if (!_data.ReplacementReward) return;
  _item->Setup(_data.ReplacementReward);
  _isCollectedWithReplacement = true;
}

// The layout places new slots later in the frame.
Sequence WheelRewardSlot::RotateWhenPlaced() {
  co_await NextFrame();
  Rotate();
}

void WheelRewardSlot::Rotate() {
  if (!_center) return;
  const Vector2 towards = _center->Rect().WorldPosition() - Host().Rect().WorldPosition();
  // The angle is measured from the Y axis. A direction of (0, -1) gives 180 and a final rotation
  // of -360, a full turn; (-1, 0) gives -90 and a final rotation of -90.
  const float degrees = std::atan2(towards.X, towards.Y) * 180 / std::numbers::pi_v<float>;
  Host().Rect().SetWorldRotation(-degrees - 180);
}

}  // namespace Zemlo
