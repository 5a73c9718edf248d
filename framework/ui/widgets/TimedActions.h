#pragma once

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// Raises an event after a long press.
class ExecuteWhenHolding : public Component, public IPointerDownHandler, public IPointerUpHandler {
 public:
  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;

 private:
  friend struct ExecuteWhenHoldingType;
  Sequence Hold();

  Event<> _onExecute;
  float _openDelaySec = 1;  // real time
  SequenceHandle _hold;     // stops when the object is deactivated
};

// Deactivates its object after a delay.
class CloseWithDelay : public Component {
 protected:
  void OnEnable() override { _timer = 0; }
  void Update() override;

 private:
  friend struct CloseWithDelayType;

  float _delaySeconds = 0;
  bool _useUnscaledTime = false;
  float _timer = 0;
};

}  // namespace Halvik
