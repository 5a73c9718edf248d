#pragma once

#include <vector>

#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Passes its state on to other switches.
class MultiSwitchBroadcast : public BasicMultiSwitch {
 public:
  explicit MultiSwitchBroadcast(int state = -1) : BasicMultiSwitch(state) {}

 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;

 private:
  friend struct MultiSwitchBroadcastType;
  std::vector<Ref<MultiSwitch>> _switches;
};

// Tells them as it wakes what it runs on: iOS 0, Android 1, anything else 2.
class MultiSwitchPlatformBroadcast : public MultiSwitchBroadcast {
 public:
  MultiSwitchPlatformBroadcast() : MultiSwitchBroadcast(PlatformState()) {}
  static int PlatformState();

 protected:
  void Awake() override { ChangeState(PlatformState(), MultiSwitchAnimationMode::Default); }
};

}  // namespace Halvik
