#pragma once

#include "engine/space/Collider.h"

namespace Zemlo::ArithmeticRun {

// Calls handlers when something touches a collider on the same object.
class TriggerDetector : public Component {
 public:
  static constexpr std::uint32_t PlayerLayer = 24;

  Event<> Entered;
  Event<Ref<Collider>> ColliderEntered;
  Event<> Exited;
  Event<Ref<Collider>> ColliderExited;

 protected:
  void OnEnable() override;

 private:
  friend struct TriggerDetectorType;

  void OnEnter(const Ref<Collider>& other);
  void OnExit(const Ref<Collider>& other);

  std::uint32_t _mask = 1u << PlayerLayer;  // the layers that it reacts to
};

}  // namespace Zemlo::ArithmeticRun
