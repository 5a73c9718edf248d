#pragma once

#include <vector>

#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Forwards its state to other switches.
class MultiSwitchBroadcast : public BasicMultiSwitch {
 public:
  explicit MultiSwitchBroadcast(int state = -1) : BasicMultiSwitch(state) {}

 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;

 private:
  friend struct MultiSwitchBroadcastType;
  std::vector<Ref<MultiSwitch>> _switches;
};

// Broadcasts the platform on Awake: 0 for iOS, 1 for Android, otherwise 2.
class MultiSwitchPlatformBroadcast : public MultiSwitchBroadcast {
 public:
  MultiSwitchPlatformBroadcast() : MultiSwitchBroadcast(PlatformState()) {}
  static int PlatformState();

 protected:
  void Awake() override { ChangeState(PlatformState(), MultiSwitchAnimationMode::Default); }
};

}  // namespace Halvik
