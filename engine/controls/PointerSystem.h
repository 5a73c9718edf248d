#pragma once

#include "engine/base/FunctionRef.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Engine {

// Dispatches input to handler components (see PointerHandlers.h) at the start of each frame. An exception in a handler
// aborts only that call. Main thread only.
class PointerSystem {
 public:
  static SceneObject* Selected();
  // Pass null to clear the selection. Ignored if called from a select or deselect handler.
  static void Select(SceneObject* object);
  static bool IsSelecting();

  // Sends an event, e.g. PointerSystem::Send(parent, &IDragHandler::OnDrag, pointer). Returns false if no running
  // component of the object handles it.
  template <class I, class R, class... A>
  static bool Send(SceneObject& object, R (I::*event)(A...), std::type_identity_t<A>... arguments) {
    return ForEachRunning(object, [&](Component& component) {
      auto* handler = dynamic_cast<I*>(&component);
      if (handler == nullptr) return false;
      if constexpr (std::is_same_v<R, bool>) return (handler->*event)(arguments...);
      (handler->*event)(arguments...);
      return true;
    });
  }
  // Returns the object or its nearest ancestor with a running component that implements I, or null.
  template <class I>
  static SceneObject* FindHandler(SceneObject* object) {
    return FindUpwards(object, [](Component& component) { return dynamic_cast<I*>(&component) != nullptr; });
  }

  // False if a press there, which touches this object, would do nothing: a component refuses it (see IClickFilter), or
  // the player cannot have seen yet what is there (see SightGuard). It can still start a drag.
  static bool TakesPress(SceneObject& touched, Vector2 position);

  // Ends all presses and drags without clicking, e.g. when the application loses focus.
  static void CancelAll();

 private:
  static bool ForEachRunning(SceneObject& object, FunctionRef<bool(Component&)> call);
  static SceneObject* FindUpwards(SceneObject* object, FunctionRef<bool(Component&)> takes);
};

}  // namespace Engine
