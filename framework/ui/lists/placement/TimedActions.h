#pragma once

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// Acts once a press was held for a while.
class ExecuteWhenHolding : public Component, public IPointerDownHandler, public IPointerUpHandler {
 public:
  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;

 private:
  friend struct ExecuteWhenHoldingType;
  Sequence Hold();

  Event<> _onExecute;
  float _openDelaySec = 1;  // of real time
  SequenceHandle _hold;     // ends when the object is switched off
};

// Switches its object off some time after it was switched on.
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
