#pragma once

#include "engine/scene/Event.h"
#include "framework/core/WeakEvent.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {

// Works out a flag of its own, shows it through a switch, and tells when it changes. It is worked out when somebody
// asks or when the component is switched on; only Refresh tells of changes.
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
