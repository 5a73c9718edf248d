#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// All scene objects of the process and what a frame does with them. Main thread only.
class SceneTree {
 public:
  static const std::vector<std::unique_ptr<SceneObject>>& Roots();

  // Stands beside the scene and is never active: what is there only to be copied lies below it.
  static SceneObject& Shelf();

  // The first component of a class or interface anywhere in the scene.
  template <class T>
  static T* Find(bool withInactive = false) {
    for (const auto& root : Roots()) {
      if (T* found = root->GetComponentInChildren<T>(withInactive)) return found;
    }
    return nullptr;
  }

  // Another number after each change of the tree, of an active flag or of a place: an idle picture is still right.
  static std::uint64_t Version();
  // The same for the tree and the active flags alone: a list of what is in it is still right.
  static std::uint64_t TreeVersion();

  // --- Steps of a frame, called by the frame loop ---
  static void Update();
  static void LateUpdate();
  // Calls OnRectChanged where a size is another one than told before. Whoever resizes during layout may call it again.
  static void NotifyResized();
  static void DestroyPending();
  // At the end of the process: everything, kept ones too, in the order of creation.
  static void DestroyAll();

  static void NotifyPause(bool isPaused);
  static void NotifyFocus(bool hasFocus);

 private:
  friend class Component;
  friend class SceneObject;
  friend class RectTransform;
  struct State;
  static State& Get();

  // Calls Awake, OnEnable and OnDisable as the flags now ask.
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
