/*
 * Passes a state on to a list of switches. The platform variant is constructed with its state
 * already set, so its Awake calls ChangeState directly: SetStateSafe would see no change and
 * forward nothing.
 */
#include "framework/ui/switches/MultiSwitchBroadcast.h"

#include "engine/base/Type.h"
#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

TYPE(MultiSwitchBroadcast, BasicMultiSwitch) {
  Field("_switches", &MultiSwitchBroadcast::_switches);
}
TYPE(MultiSwitchPlatformBroadcast, MultiSwitchBroadcast) {}

void MultiSwitchBroadcast::SetStateInternal(int, int newValue, MultiSwitchAnimationMode animationMode) {
  for (const Ref<MultiSwitch>& target : _switches) {
    // Each target applies its own repeat check and per-frame limit.
    if (target) target->SetStateSafe(newValue, animationMode);
  }
}

int MultiSwitchPlatformBroadcast::PlatformState() {
  return static_cast<int>(DeviceInfo::Platform()) - 1;
}

}  // namespace Halvik
