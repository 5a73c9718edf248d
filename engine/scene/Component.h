#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Object.h"
#include "engine/scene/Sequence.h"

namespace Engine {

class DrawOrder;
class Layout;
class SceneObject;

// A behaviour attached to a scene object. Subclasses override the hooks they need. An exception in a hook is logged and
// aborts only that call.
//
//   created:   Awake (once, when its object is first active), OnEnable, Start (once, before its first frame)
//   per frame: Update, LateUpdate
//   toggled:   OnDisable and OnEnable, when the component, its object or an ancestor is toggled
//   destroyed: OnDisable, OnDestroy
//
// Components activated together all receive Awake before any receives OnEnable. The constructor must not use Host().
class Component : public Object {
 public:
  Component(const Component&) = delete;
  Component& operator=(const Component&) = delete;

  SceneObject& Host() const { return *_host; }
  std::string ScenePath() const override;

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  // True if the component is enabled and its object is active in the hierarchy.
  bool IsRunning() const { return _isOn; }

  // Call after writing the component's fields through reflection.
  void NotifyFieldsChanged();

  // The sequence stops when the component is destroyed or its object is deactivated. See Sequences.
  SequenceHandle StartSequence(Sequence sequence) { return Sequences::Start(*this, std::move(sequence)); }
  bool StopSequence(SequenceHandle& handle) { return Sequences::Stop(handle); }

 protected:
  Component() = default;

  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  // Only components that override these have a per-frame cost.
  virtual void Update();
  virtual void LateUpdate();
  virtual void OnDisable() {}
  virtual void OnDestroy() {}

  virtual void OnApplicationPause(bool /*isPaused*/) {}
  virtual void OnApplicationFocus(bool /*hasFocus*/) {}

  // The object's size changed. Called before layout, and again after it if layout resized the object.
  virtual void OnRectChanged() {}
  // A child was added, removed, reordered, activated or deactivated.
  virtual void OnChildrenChanged() {}
  // A template or an animation wrote reflected fields.
  virtual void OnFieldsChanged() {}

  // Lower values update first; ties run in the order they were enabled.
  virtual int ExecutionOrder() const { return 0; }

 private:
  friend class DrawOrder;
  friend class Layout;
  friend class SceneObject;
  friend class SceneTree;
  friend class Sequences;
  friend struct ComponentType;

  SceneObject* _host = nullptr;
  bool _isEnabled = true;
  bool _isAwake = false;
  bool _isOn = false;
  bool _isStarted = false;
  bool _isGone = false;
  bool _ownsSequences = false;
  bool _hasUpdate = true;
  bool _hasLateUpdate = true;
  bool _isListedForUpdate = false;
  bool _isListedForLateUpdate = false;

  // Remembered by DrawOrder and Layout, which look at thousands of components a frame. Casts would be too slow.
  struct LayoutRoles {
    bool IsKnown = false;
    bool IsSelfController = false;
    std::int32_t Element = 0;     // the interface's distance from this component in bytes; 0 if it is missing
    std::int32_t Controller = 0;  // the same
  };
  mutable std::uint8_t _drawRole = 0;  // 0 is unknown
  mutable LayoutRoles _layoutRoles;
};

}  // namespace Engine
