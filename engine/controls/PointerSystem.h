#pragma once

#include "engine/base/FunctionRef.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Engine {

// Brings what the player does to the components that care (PointerHandlers.h), once a frame before all else. An
// exception in a handler ends that call only. Main thread only.
class PointerSystem {
 public:
  static SceneObject* Selected();
  // None selects nothing. Ignored while another selection is being told.
  static void Select(SceneObject* object);
  static bool IsSelecting();

  // Hands an event on: PointerSystem::Send(parent, &IDragHandler::OnDrag, pointer). False when none of the object's
  // running components takes it.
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
  // This object or the nearest one above it with a running component of this kind.
  template <class I>
  static SceneObject* FindTaker(SceneObject* object) {
    return FindUpwards(object, [](Component& component) { return dynamic_cast<I*>(&component) != nullptr; });
  }

  // Ends all presses and drags without clicks, as when the application loses its player.
  static void CancelAll();

 private:
  static bool ForEachRunning(SceneObject& object, FunctionRef<bool(Component&)> call);
  static SceneObject* FindUpwards(SceneObject* object, FunctionRef<bool(Component&)> takes);
};

}  // namespace Engine
