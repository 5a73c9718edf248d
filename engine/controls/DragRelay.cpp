#include "engine/controls/DragRelay.h"

#include "engine/controls/PointerSystem.h"

namespace Engine {

SceneObject* DragRelay::NextAbove(const SceneObject& object) {
  return PointerSystem::FindTaker<IDragHandler>(object.Parent());
}

bool DragRelay::Begin(const SceneObject& object, Pointer& pointer) {
  _taker = NextAbove(object);
  _isOn = static_cast<bool>(_taker);
  if (_isOn) PointerSystem::Send(*_taker, &IBeginDragHandler::OnBeginDrag, pointer);
  return _isOn;
}
bool DragRelay::Drag(Pointer& pointer) const {
  if (_taker) PointerSystem::Send(*_taker, &IDragHandler::OnDrag, pointer);
  return _isOn;
}
bool DragRelay::End(Pointer& pointer) {
  if (_taker) PointerSystem::Send(*_taker, &IEndDragHandler::OnEndDrag, pointer);
  return std::exchange(_isOn, false);
}

}  // namespace Engine
