#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Object.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"

namespace Engine {

class Type;

// A node of the scene tree, with a rectangle and components. The tree owns it; other code holds a Ref.
class SceneObject final : public Object {
 public:
  // A null parent creates a root. Create the object inactive to configure its components before they wake.
  static SceneObject& Create(std::string name, SceneObject* parent = nullptr, bool isActive = true);
  ~SceneObject() override;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  std::string ScenePath() const override;
  std::int32_t InstanceId() const { return _instanceId; }  // never 0, never reused

  // IsActive is the object's own flag; IsActiveInHierarchy also requires all ancestors to be active.
  bool IsActive() const { return _isActive; }
  bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
  void SetActive(bool isActive);

  // Deferred to the end of the frame. The object stays usable until then; afterwards every Ref to it is null.
  void Destroy();
  void DestroyChildren();
  bool IsDestroyed() const;  // also true while destruction is pending

  // Keeps this root when another scene is opened.
  void KeepAlive();
  bool IsKeptAlive() const { return _isKeptAlive; }

  // --- Tree
  using ChildList = std::vector<std::unique_ptr<SceneObject>>;
  static constexpr int Last = -1;

  SceneObject* Parent() const { return _parent; }
  const ChildList& Children() const { return _children; }  // later ones are drawn on top
  // Keeps the local transform.
  void SetParent(SceneObject* parent, int index = Last);
  // Keeps the world transform.
  void SetParentInPlace(SceneObject* parent, int index = Last);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling() { SetSiblingIndex(Last); }
  bool IsWithin(const SceneObject& ancestor) const;  // also true for the object itself

  // Finds a descendant by path, e.g. "Panel/Icon", including inactive ones.
  SceneObject* Find(std::string_view path) const;

  RectTransform& Rect() { return _rect; }
  const RectTransform& Rect() const { return _rect; }

  int Layer() const { return _layer; }
  void SetLayer(int layer) { _layer = layer; }
  void SetLayerAll(int layer);  // including descendants
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string tag) { _tag = std::move(tag); }

  // Copies this subtree under `parent`, with all reflected fields and wired events. References within the subtree are
  // remapped to the copy; all others are shared.
  SceneObject& Clone(SceneObject* parent = nullptr) const;
  // Like Clone, but the copy is inactive and can be configured before its components wake.
  SceneObject& CloneInactive(SceneObject* parent = nullptr) const;

  // --- Components

  // On an active object, Awake and OnEnable run before this returns.
  template <class T>
  T& AddComponent() {
    auto made = std::make_unique<T>();
    T& component = *made;
    Add(std::move(made));
    return component;
  }
  Component& AddComponent(const Type& type);
  // Takes effect immediately, unlike Destroy.
  void RemoveComponent(Component& component);

  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  // Returns the first component of a class or interface, enabled or not, or null.
  template <class T>
  T* GetComponent() const {
    for (const auto& component : _components) {
      if (T* found = As<T>(*component)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetComponents() const {
    std::vector<T*> found;
    Collect(found);
    return found;
  }
  // Searches this object and its descendants in pre-order.
  template <class T>
  T* GetComponentInChildren(bool withInactive = false) const {
    if (!withInactive && !_isActiveInHierarchy) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (const auto& child : _children) {
      if (!withInactive && !child->_isActive) continue;
      if (T* found = child->GetComponentInChildren<T>(withInactive)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetComponentsInChildren(bool withInactive = false) const {
    std::vector<T*> found;
    if (withInactive || _isActiveInHierarchy) CollectBelow(found, withInactive);
    return found;
  }
  // Searches this object, then its ancestors.
  template <class T>
  T* GetComponentInParent() const {
    for (const SceneObject* object = this; object != nullptr; object = object->_parent) {
      if (T* found = object->GetComponent<T>()) return found;
    }
    return nullptr;
  }

 private:
  friend class SceneTree;
  friend class RectTransform;

  explicit SceneObject(std::string name);

  template <class T>
  static T* As(Component& component) {
    if (typeid(component) == typeid(T)) return static_cast<T*>(dynamic_cast<void*>(&component));
    return dynamic_cast<T*>(&component);
  }
  template <class T>
  void Collect(std::vector<T*>& found) const {
    for (const auto& component : _components) {
      if (T* match = As<T>(*component)) found.push_back(match);
    }
  }
  template <class T>
  void CollectBelow(std::vector<T*>& found, bool withInactive) const {
    Collect(found);
    for (const auto& child : _children) {
      if (withInactive || child->_isActive) child->CollectBelow(found, withInactive);
    }
  }

  void Add(std::unique_ptr<Component> component);
  SceneObject& CopyShape(SceneObject* parent, bool isActive) const;
  void Insert(std::unique_ptr<SceneObject> child, int index);
  std::unique_ptr<SceneObject> TakeFromParent();
  ChildList& Siblings() const;
  void NotifyChildrenChanged();

  std::string _name;
  std::string _tag;
  SceneObject* _parent = nullptr;
  ChildList _children;
  std::vector<std::unique_ptr<Component>> _components;
  RectTransform _rect{*this};
  std::int32_t _instanceId;
  int _layer = 0;
  bool _isActive = true;
  bool _isActiveInHierarchy = false;
  bool _isDestroyed = false;
  bool _isGone = false;
  bool _isKeptAlive = false;
};

}  // namespace Engine
