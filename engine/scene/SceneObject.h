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

// A thing in the scene: a place in the tree, a rectangle, and components. The tree owns it; everybody else keeps a Ref.
class SceneObject final : public Object {
 public:
  // Without a parent it is a root. Made inactive, its components wake when it is switched on: set them up before.
  static SceneObject& Create(std::string name, SceneObject* parent = nullptr, bool isActive = true);
  ~SceneObject() override;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  std::string ScenePath() const override;
  std::int32_t InstanceId() const { return _instanceId; }  // never 0, never used twice

  // Its own flag, and whether all ancestors are active too.
  bool IsActive() const { return _isActive; }
  bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
  void SetActive(bool isActive);

  // Takes effect at the end of the frame. Until then the object can be used, from then on every Ref reads none.
  void Destroy();
  void DestroyChildren();
  bool IsDestroyed() const;  // or will be, at the end of this frame

  // A root that stays when another scene replaces this one.
  void KeepAlive();
  bool IsKeptAlive() const { return _isKeptAlive; }

  // --- Tree ---
  using ChildList = std::vector<std::unique_ptr<SceneObject>>;
  static constexpr int Last = -1;

  SceneObject* Parent() const { return _parent; }
  const ChildList& Children() const { return _children; }  // later ones are drawn on top
  // Keeps its numbers, so it moves along with its new parent's place.
  void SetParent(SceneObject* parent, int index = Last);
  // Keeps its place in the world.
  void SetParentInPlace(SceneObject* parent, int index = Last);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling() { SetSiblingIndex(Last); }
  bool IsBelow(const SceneObject& ancestor) const;  // or the same

  // A descendant by names: "Panel/Icon". Also an inactive one.
  SceneObject* Find(std::string_view path) const;

  RectTransform& Rect() { return _rect; }
  const RectTransform& Rect() const { return _rect; }

  int Layer() const { return _layer; }
  void SetLayer(int layer) { _layer = layer; }
  void SetLayerAll(int layer);  // descendants too
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string tag) { _tag = std::move(tag); }

  // A copy of the whole tree below `parent`, as it is now: every field and wired event that a class's table names. What
  // refers to a part of the original refers to the same part of the copy; all else is shared.
  SceneObject& Clone(SceneObject* parent = nullptr) const;
  // The same, but switched off, so that it can be set up before its components wake.
  SceneObject& CloneInactive(SceneObject* parent = nullptr) const;

  // --- Components ---

  // On an active object it has woken and is enabled when this returns.
  template <class T>
  T& AddComponent() {
    auto made = std::make_unique<T>();
    T& component = *made;
    Add(std::move(made));
    return component;
  }
  Component& AddComponent(const Type& type);
  // Goes at once, unlike an object.
  void RemoveComponent(Component& component);

  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  // By class or by interface, in order; disabled ones too. None when there is none.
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
  // This object first, then what is below, root first and depth first.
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
  // This object first, then upwards.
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
