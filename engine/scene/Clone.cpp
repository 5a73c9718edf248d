/*
 * Clones a subtree of scene objects in stages. CopyShape first builds objects and components of
 * the same structure. SceneClone then points each original at its counterpart through `_copy`,
 * copies the component fields and event wires, and redirects references within the subtree to the
 * clone. Its destructor clears the links again, and only then does Clone activate the result.
 */
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Fills the clone of a subtree, whose objects and components exist already.
class SceneClone {
 public:
  // Both trees are walked in step by index, so the copy must have the same components and children
  // in the same order. The links live in the originals themselves, so two clones of overlapping
  // subtrees must not be in progress at once.
  SceneClone(const SceneObject& original, const SceneObject& copy) : _original(original) { Link(original, copy); }
  // A second instance would clear the links while the first still needs them.
  SceneClone(const SceneClone&) = delete;
  SceneClone& operator=(const SceneClone&) = delete;
  // Also runs if copying a field throws, so no original keeps a pointer to a copy.
  ~SceneClone() { Unlink(_original); }

  // Needs every link in place first, because a field may refer to an object that comes later in
  // the subtree.
  void CopyAllFields() const { CopyFieldsBelow(_original); }

  // Objects outside the cloned subtree map to themselves.
  Object* operator()(Object* original) const { return original->_copy == nullptr ? original : original->_copy; }

 private:
  static void Link(const SceneObject& original, const SceneObject& copy) {
    original._copy = const_cast<SceneObject*>(&copy);
    for (std::size_t index = 0; index < original.Components().size(); ++index) {
      original.Components()[index]->_copy = copy.Components()[index].get();
    }
    for (std::size_t index = 0; index < original.Children().size(); ++index) {
      Link(*original.Children()[index], *copy.Children()[index]);
    }
  }
  static void Unlink(const SceneObject& original) {
    original._copy = nullptr;
    for (const auto& component : original.Components()) component->_copy = nullptr;
    for (const auto& child : original.Children()) Unlink(*child);
  }

  void CopyFieldsBelow(const SceneObject& original) const {
    for (const auto& component : original.Components()) {
      CopyFields(*component, static_cast<Component&>(*component->_copy));
    }
    for (const auto& child : original.Children()) CopyFieldsBelow(*child);
  }
  void CopyFields(Component& original, Component& copy) const {
    // Looks up the component's runtime type, so the fields listed for the derived class are
    // copied.
    const Type& type = Type::Of(typeid(original));
    for (const CopiedField& field : type.CopiedFields) {
      void* const value = reinterpret_cast<char*>(&copy) + field.Offset;
      field.Copy(value, reinterpret_cast<const char*>(&original) + field.Offset);
      // The value just copied still refers to the originals. A reference to a child inside the
      // subtree now becomes the child's copy, and one to an object outside stays as it is.
      if (field.MapReferences != nullptr) field.MapReferences(value, *this);
    }
    for (const EventInfo& event : type.Events) event.In(&copy).CopyWiresFrom(event.In(&original), *this);
  }

  const SceneObject& _original;
};

SceneObject& SceneObject::CopyShape(SceneObject* parent, bool isActive) const {
  // The parts are inactive and unknown to others, so they are put together without any notifications.
  struct Parts {
    static void Copy(const SceneObject& original, SceneObject& copy) {
      copy._tag = original._tag;
      copy._layer = original._layer;
      copy._rect.CopyFrom(original._rect);
      copy._components.reserve(original._components.size());
      copy._children.reserve(original._children.size());
      for (const auto& component : original._components) {
        const Type& type = Type::Of(typeid(*component));
        // The host is set directly, since the component is not added through its object.
        copy._components.emplace_back(static_cast<Component*>(type.New()))->_host = &copy;
      }
      for (const auto& child : original._children) {
        SceneObject& part = *copy._children.emplace_back(new SceneObject(child->_name));
        part._parent = &copy;
        // Parts keep their own active flag; for the top object the caller decides.
        part._isActive = child->_isActive;
        Copy(*child, part);
      }
    }
  };
  // Only the top object goes through Create with the parent; everything below is attached by hand.
  SceneObject& copy = Create(_name, parent, isActive);
  Parts::Copy(*this, copy);
  return copy;
}

SceneObject& SceneObject::Clone(SceneObject* parent) const {
  // Activate last, so that no component wakes before the clone is complete.
  SceneObject& copy = CloneInactive(parent);
  copy.SetActive(_isActive);
  return copy;
}

SceneObject& SceneObject::CloneInactive(SceneObject* parent) const {
  // The clone would otherwise be added to the very subtree that is being copied.
  if (parent != nullptr && parent->IsWithin(*this)) {
    throw std::logic_error(ScenePath() + " cannot be cloned into its own subtree at " + parent->ScenePath());
  }
  SceneObject& copy = CopyShape(parent, false);
  // The temporary is destroyed at the end of this statement, so the links are gone before the
  // caller sees the copy.
  SceneClone(*this, copy).CopyAllFields();
  return copy;
}

}  // namespace Engine
