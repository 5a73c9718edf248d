#pragma once

#include <string>

#include "engine/base/Object.h"
#include "engine/scene/Sequence.h"

namespace Engine {

class SceneObject;

// What gives a scene object its behaviour. A class overrides the hooks that it needs; an exception that leaves one ends
// that call only and reaches the console.
//
//   created:   Awake (once, when its object is first active), OnEnable, Start (once, before its first frame)
//   per frame: Update, LateUpdate
//   switched:  OnDisable and OnEnable with the object, an ancestor or the component itself
//   destroyed: OnDisable, OnDestroy
//
// When several components wake together, all have woken before one is enabled. The constructor must not use Host().
class Component : public Object {
 public:
  Component(const Component&) = delete;
  Component& operator=(const Component&) = delete;

  SceneObject& Host() const { return *_host; }
  std::string ScenePath() const override;

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  // Enabled, and so is its object with all ancestors.
  bool IsRunning() const { return _isOn; }

  // Said by whoever wrote fields of its table.
  void NotifyFieldsChanged();

  // Ends with its owner, and when the owner's object is switched off. See Sequences.
  SequenceHandle StartSequence(Sequence sequence) { return Sequences::Start(*this, std::move(sequence)); }
  bool StopSequence(SequenceHandle& handle) { return Sequences::Stop(handle); }

 protected:
  Component() = default;

  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  // Only classes that override these two cost anything in a frame.
  virtual void Update();
  virtual void LateUpdate();
  virtual void OnDisable() {}
  virtual void OnDestroy() {}

  virtual void OnApplicationPause(bool /*isPaused*/) {}
  virtual void OnApplicationFocus(bool /*hasFocus*/) {}

  // The size of its object's rectangle is another one; told before layout, and after it for what layout resized.
  virtual void OnRectChanged() {}
  // Its object got or lost a child, or their order or active flags changed.
  virtual void OnChildrenChanged() {}
  // Somebody wrote fields of its table: a template, or a clip that animates them.
  virtual void OnFieldsChanged() {}

  // Lower ones are updated first; among equal ones, who was enabled first.
  virtual int ExecutionOrder() const { return 0; }

 private:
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
};

}  // namespace Engine
