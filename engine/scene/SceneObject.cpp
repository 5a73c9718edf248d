/*
 * Manages the nodes of the scene tree: their creation, order, parents, path lookup and components.
 * Sibling lists own the objects, so a move takes the owning pointer out of one list and inserts it
 * into another. Insertions and new components end in SceneTree::Refresh, after the links it may
 * look at are in place. Destroying objects and removing components are passed on to SceneTree.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"

namespace Engine {

TYPE(Object, void) {}

TYPE(SceneObject, Object) {
  Handler("SetActive", &SceneObject::SetActive);
  Handler("Destroy", &SceneObject::Destroy);
}

namespace {

std::int32_t lastInstanceId = 0;

std::size_t Place(int index, std::size_t size) {
  // A negative or too large index means the end: for size 3, both -1 and 7 give 3.
  return index < 0 ? size : std::min(static_cast<std::size_t>(index), size);
}

}  // namespace

SceneObject::SceneObject(std::string name) : _name(std::move(name)), _instanceId(++lastInstanceId) {}
SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string name, SceneObject* parent, bool isActive) {
  // The constructor is private, so std::make_unique cannot call it.
  std::unique_ptr<SceneObject> made(new SceneObject(std::move(name)));
  SceneObject& object = *made;
  object._isActive = isActive;
  // Insert finds its list through Siblings() and refreshes the object, so the parent and the
  // active flag must be set before it.
  object._parent = parent;
  object.Insert(std::move(made), Last);
  return object;
}

std::string SceneObject::ScenePath() const {
  // Names are joined by dots, whereas Find splits at slashes, so this is no path for Find.
  return _parent == nullptr ? _name : _parent->ScenePath() + "." + _name;
}

void SceneObject::SetActive(bool isActive) {
  if (_isActive == isActive) return;
  _isActive = isActive;
  SceneTree::Refresh(*this);
  NotifyChildrenChanged();
}

void SceneObject::Destroy() {
  SceneTree::Destroy(*this);
}

bool SceneObject::IsDestroyed() const {
  // A mark on an ancestor counts too, so the walk may go up to the root.
  return _isDestroyed || (_parent != nullptr && _parent->IsDestroyed());
}

void SceneObject::DestroyChildren() {
  // Destroy is deferred, so the list does not change during the loop.
  for (const auto& child : _children) child->Destroy();
}

void SceneObject::KeepAlive() {
  // The move must come first because SetParent clears _isKeptAlive.
  if (_parent != nullptr) SetParentInPlace(nullptr);
  _isKeptAlive = true;
}

void SceneObject::SetParent(SceneObject* parent, int index) {
  if (parent == _parent) {
    SetSiblingIndex(index);
    return;
  }
  if (_isGone) throw std::logic_error(ScenePath() + " is being destroyed and cannot be reparented");
  // Moving into its own subtree would make the object own itself and cut it off from the tree.
  // Both checks run before anything changes, so an exception leaves the tree as it was.
  if (parent != nullptr && parent->IsWithin(*this)) {
    throw std::logic_error(ScenePath() + " cannot be moved into its own subtree at " + parent->ScenePath());
  }
  std::unique_ptr<SceneObject> self = TakeFromParent();
  // Sent while _parent is still the old parent; Insert sends the notice for the new one. Until
  // then self is the only owner of the object.
  NotifyChildrenChanged();
  _parent = parent;
  _isKeptAlive = false;
  Insert(std::move(self), index);
}

void SceneObject::SetParentInPlace(SceneObject* parent, int index) {
  // Both values are copied before the move, which invalidates the cached ones. The size is
  // restored as well, since it depends on the parent's size if the anchors are apart. Setting it
  // last does not move the pivot.
  const Matrix transform = _rect.ToWorld();
  const Vector2 size = _rect.Size();
  SetParent(parent, index);
  _rect.SetWorldTransform(transform);
  _rect.SetSize(size);
}

void SceneObject::Insert(std::unique_ptr<SceneObject> child, int index) {
  ChildList& siblings = Siblings();
  siblings.insert(siblings.begin() + static_cast<std::ptrdiff_t>(Place(index, siblings.size())), std::move(child));
  // The cached values may stem from another parent.
  _rect.MarkResized();
  SceneTree::Refresh(*this);
  NotifyChildrenChanged();
}

std::unique_ptr<SceneObject> SceneObject::TakeFromParent() {
  ChildList& siblings = Siblings();
  // The index must be found before the pointer is moved out, as the search compares pointers. The
  // erased slot is then empty and deletes nothing.
  auto at = siblings.begin() + SiblingIndex();
  std::unique_ptr<SceneObject> self = std::move(*at);
  siblings.erase(at);
  return self;
}

int SceneObject::SiblingIndex() const {
  const ChildList& siblings = Siblings();
  return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  ChildList& siblings = Siblings();
  const int from = SiblingIndex();
  // The object already fills one of the places, so the last index is the size minus 1: among 4
  // siblings, Last gives 3.
  const int to = static_cast<int>(Place(index, siblings.size() - 1));
  if (from == to) return;
  auto first = siblings.begin();
  if (from < to) {
    // Moving A in A B C D from 0 to 2 gives B C A D. In the other branch, moving D from 3 to 1
    // gives A D B C. Siblings in between keep their order.
    std::rotate(first + from, first + from + 1, first + to + 1);
  } else {
    std::rotate(first + to, first + from, first + from + 1);
  }
  NotifyChildrenChanged();
}

bool SceneObject::IsWithin(const SceneObject& ancestor) const {
  for (const SceneObject* at = this; at != nullptr; at = at->_parent) {
    if (at == &ancestor) return true;
  }
  return false;
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const std::size_t end = std::min(path.find('/'), path.size());
  for (const auto& child : _children) {
    if (child->_name != path.substr(0, end)) continue;
    if (end == path.size()) return child.get();
    // Siblings may share a name, so a failed search below one goes on with the next. For
    // "Panel/Icon", a second Panel is tried if the first has no Icon.
    if (SceneObject* found = child->Find(path.substr(end + 1))) return found;
  }
  return nullptr;
}

void SceneObject::SetLayerAll(int layer) {
  _layer = layer;
  for (const auto& child : _children) child->SetLayerAll(layer);
}

Component& SceneObject::AddComponent(const Type& type) {
  // The static_cast below is unchecked, so the type must be proven a component first.
  if (!type.Is(Type::Of<Component>()) || type.New == nullptr) {
    throw std::logic_error(std::string(type.Name) + " is not an instantiable component");
  }
  std::unique_ptr<Component> made(static_cast<Component*>(type.New()));
  Component& component = *made;
  Add(std::move(made));
  return component;
}

void SceneObject::RemoveComponent(Component& component) {
  // A component of another object is ignored.
  if (component._host == this) SceneTree::Remove(component);
}

void SceneObject::Add(std::unique_ptr<Component> made) {
  Component& component = *made;
  // The host and the list entry must be set before the refresh, which may wake the component,
  // whose hooks can then use Host() and GetComponent.
  component._host = this;
  _components.push_back(std::move(made));
  SceneTree::Refresh(component);
}

}  // namespace Engine
