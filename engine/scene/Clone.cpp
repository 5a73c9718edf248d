#include <algorithm>
#include <utility>

#include "engine/base/Type.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// Maps the objects and components of the original to those of the clone.
class Parts {
 public:
  void AddAll(const SceneObject& original, const SceneObject& copy) {
    _objects.emplace_back(&original, const_cast<SceneObject*>(&copy));
    for (std::size_t index = 0; index < original.Components().size(); ++index) {
      Component* component = copy.Components()[index].get();
      _components.emplace_back(original.Components()[index].get(), component);
      _objects.emplace_back(_components.back());
    }
    for (std::size_t index = 0; index < original.Children().size(); ++index) {
      AddAll(*original.Children()[index], *copy.Children()[index]);
    }
  }
  void Sort() { std::ranges::sort(_objects); }
  // Keeps the memory.
  void Clear() {
    _objects.clear();
    _components.clear();
  }

  // Objects outside the cloned subtree map to themselves.
  Object* operator()(Object* original) const {
    auto at = std::ranges::lower_bound(_objects, original, std::less<const Object*>(),
                                       [](const auto& pair) { return pair.first; });
    return at != _objects.end() && at->first == original ? at->second : original;
  }

  void CopyAllFields() const {
    for (const auto& [original, copy] : _components) CopyFields(*original, *copy);
  }

 private:
  void CopyFields(Component& original, Component& copy) const {
    const Type& type = Type::Of(typeid(original));
    for (const MemberInfo& field : type.Fields) {
      if (field.Value->Copy == nullptr) continue;
      field.Value->Copy(field.In(&copy), field.In(&original));
      if (field.Value->MapReferences != nullptr) field.Value->MapReferences(field.In(&copy), *this);
    }
    for (const EventInfo& event : type.Events) event.In(&copy).CopyWiresFrom(event.In(&original), *this);
  }

  std::vector<std::pair<const Object*, Object*>> _objects;
  std::vector<std::pair<Component*, Component*>> _components;
};

}  // namespace

SceneObject& SceneObject::CopyShape(SceneObject* parent, bool isActive) const {
  SceneObject& copy = Create(_name, parent, isActive);
  copy._tag = _tag;
  copy._layer = _layer;
  copy._rect.CopyFrom(_rect);
  for (const auto& component : _components) copy.AddComponent(Type::Of(typeid(*component)));
  for (const auto& child : _children) child->CopyShape(&copy, child->_isActive);
  return copy;
}

SceneObject& SceneObject::Clone(SceneObject* parent) const {
  // Activate last, so that no component wakes before the clone is complete.
  SceneObject& copy = CloneInactive(parent);
  copy.SetActive(_isActive);
  return copy;
}

SceneObject& SceneObject::CloneInactive(SceneObject* parent) const {
  if (parent != nullptr && parent->IsBelow(*this)) {
    throw std::logic_error(ScenePath() + " cannot be cloned into its own subtree at " + parent->ScenePath());
  }
  SceneObject& copy = CopyShape(parent, false);
  static Parts spare;  // a list of slots is cloned row by row
  Parts parts = std::exchange(spare, {});
  parts.AddAll(*this, copy);
  parts.Sort();
  parts.CopyAllFields();
  parts.Clear();
  spare = std::move(parts);
  return copy;
}

}  // namespace Engine
