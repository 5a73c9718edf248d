#pragma once

#include "engine/scene/Event.h"
#include "framework/core/WeakEvent.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {

// A computed flag shown through a switch. It is evaluated on first access or on enable; only Refresh raises the change
// event.
class ReactiveProperty : public Component {
 public:
  bool State();
  IWeakObservable<bool>& StateChangedEvent() { return _stateChangeWeakEvent; }

 protected:
  virtual bool GetState() = 0;
  virtual void RefreshInternal() {}
  void Refresh();

  void OnEnable() override { State(); }
  void OnDisable() override { _initialized = false; }

 private:
  friend struct ReactivePropertyType;

  BoolMultiSwitchProperty _state;
  Event<> _stateChangedEvent;
  WeakEvent<bool> _stateChangeWeakEvent;
  bool _initialized = false;
};

}  // namespace Halvik
