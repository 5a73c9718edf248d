/*
 * Caches a computed flag and, on Refresh, raises both change events if the new value differs from
 * the stored one.
 */
#include "framework/ui/switches/ReactiveProperty.h"

namespace Halvik {

TYPE(ReactiveProperty, Component) {
  Field("_state", &ReactiveProperty::_state);
  Event("_stateChangedEvent", &ReactiveProperty::_stateChangedEvent);
}

bool ReactiveProperty::State() {
  // The flag is set before GetState runs, so a nested State call returns the stored value instead
  // of recursing.
  if (!std::exchange(_initialized, true)) {
    _state = GetState();
    RefreshInternal();
  }
  return _state;
}

void ReactiveProperty::Refresh() {
  const bool before = _state;
  _state = GetState();
  RefreshInternal();
  if (_state == before) return;
  _stateChangedEvent.Invoke();
  _stateChangeWeakEvent.Raise(bool(_state));
}

}  // namespace Halvik
