/*
 * Passes a drag on to an ancestor: Begin picks the handler, and Drag and End keep to it.
 */
#include "engine/controls/DragRelay.h"

#include <utility>

#include "engine/controls/PointerSystem.h"

namespace Engine {

SceneObject* DragRelay::NextAbove(const SceneObject& object) {
  return PointerSystem::FindHandler<IDragHandler>(object.Parent());
}

bool DragRelay::Begin(const SceneObject& object, Pointer& pointer) {
  _handler = NextAbove(object);
  _isOn = static_cast<bool>(_handler);
  if (_isOn) PointerSystem::Send(*_handler, &IBeginDragHandler::OnBeginDrag, pointer);
  return _isOn;
}
bool DragRelay::Drag(Pointer& pointer) const {
  if (_handler) PointerSystem::Send(*_handler, &IDragHandler::OnDrag, pointer);
  // Stays true if the handler disappears during the drag, so the caller still regards the gesture
  // as forwarded.
  return _isOn;
}
bool DragRelay::End(Pointer& pointer) {
  // Cleared before sending, so the relay has already let go when the handler runs.
  const Ref<SceneObject> handler = std::exchange(_handler, nullptr);
  if (handler) PointerSystem::Send(*handler, &IEndDragHandler::OnEndDrag, pointer);
  return std::exchange(_isOn, false);
}

}  // namespace Engine
