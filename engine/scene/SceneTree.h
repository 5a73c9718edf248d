#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Owns all scene objects and runs their lifecycle hooks. Main thread only.
class SceneTree {
 public:
  static const std::vector<std::unique_ptr<SceneObject>>& Roots();

  // A permanently inactive object outside the scene. It is the parent of objects that exist only to be cloned.
  static SceneObject& Prototypes();

  // Returns the first component of a class or interface in the scene, or null.
  template <class T>
  static T* Find(bool withInactive = false) {
    for (const auto& root : Roots()) {
      if (T* found = root->GetComponentInChildren<T>(withInactive)) return found;
    }
    return nullptr;
  }

  // Changes whenever the hierarchy, an active flag or a transform changes. Used to skip redrawing.
  static std::uint64_t Version();
  // Like Version, but ignores transforms.
  static std::uint64_t TreeVersion();

  // --- Frame steps, called by the frame loop
  static void Update();
  static void LateUpdate();
  // Calls OnRectChanged on objects whose size changed since the last notification. May be called again during layout.
  static void NotifyResized();
  static void DestroyPending();
  // At shutdown: destroys all roots in creation order, including those kept alive.
  static void DestroyAll();

  static void NotifyPause(bool isPaused);
  static void NotifyFocus(bool hasFocus);

 private:
  friend class Component;
  friend class SceneObject;
  friend class RectTransform;
  struct State;
  static State& Get();

  // Calls Awake, OnEnable and OnDisable to match the current flags.
  static void Refresh(SceneObject& top);
  static void Refresh(Component& component);
  static void WakeUp(Component& component);

  static void Destroy(SceneObject& object);
  static void End(SceneObject& object);
  static void Remove(Component& component);
  static void Leave(Component& component);
  static void FreeEnded();

  static void RunStarts();
  static void NotifySize(SceneObject& object);
  static void MarkChanged();
  static void MarkResized(SceneObject& object);
};

}  // namespace Engine
