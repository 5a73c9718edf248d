#include "engine/controls/DragRelay.h"

#include <utility>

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
  const Ref<SceneObject> taker = std::exchange(_taker, nullptr);
  if (taker) PointerSystem::Send(*taker, &IEndDragHandler::OnEndDrag, pointer);
  return std::exchange(_isOn, false);
}

}  // namespace Engine
