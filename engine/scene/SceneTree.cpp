/*
 * Drives scene objects and their components through waking, enabling, starting, per-frame updates
 * and destruction. Refresh compares the wanted state of a component with _isOn, calls the enable
 * or disable hook on a change, and puts enabled components on the lists that the frame steps read.
 * Those lists hold raw pointers, while ownership stays with the tree or, after destruction, with
 * EndedObjects and EndedComponents. DestroyPending therefore ends the queued objects first, then
 * purges the lists, and only then frees memory.
 */
#include "engine/scene/SceneTree.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"

namespace Engine {

// Destroyed objects and components are freed only at the end of the frame, so hooks can safely run during iteration.
struct SceneTree::State {
  // The components that override one of the per-frame hooks.
  struct Ticking {
    void (Component::*Hook)();
    bool Component::* HasHook;
    bool Component::* IsListed;
    std::map<int, std::vector<Component*>> ByOrder{};

    void Add(Component& component) {
      // The listed flag keeps one entry per component: one that is switched off and on again
      // before DropIdle runs is still listed and is not added twice.
      if (!(component.*HasHook) || std::exchange(component.*IsListed, true)) return;
      ByOrder[component.ExecutionOrder()].push_back(&component);
    }
    void Run() {
      // Lower orders run first. A component that a hook adds under a higher order than the current
      // one still runs in this pass; under an order already passed, it waits for the next.
      for (auto& [order, list] : ByOrder) {
        for (std::size_t index = 0; index < list.size(); ++index) {  // hooks may append to the list
          Component& component = *list[index];
          // A component enabled during this pass must have its Start before its first update.
          // Start may switch it off, so _isOn is read again below.
          if (component._isOn && !component._isStarted) RunStarts();
          if (component._isOn) Call(component, Hook);
        }
        DropIdle(list);
      }
    }
    void DropIdle() {
      for (auto& [order, list] : ByOrder) DropIdle(list);
    }
    void DropIdle(std::vector<Component*>& list) {
      std::erase_if(list, [this](Component* component) {
        const bool isIdle = !component->_isOn || !(component->*HasHook);
        // Lets Refresh add the component again when it is next switched on. With the flag left
        // set, Add would keep ignoring it.
        if (isIdle) component->*IsListed = false;
        return isIdle;
      });
    }
  };

  std::vector<std::unique_ptr<SceneObject>> Roots;
  Ticking Updates{&Component::Update, &Component::_hasUpdate, &Component::_isListedForUpdate};
  Ticking LateUpdates{&Component::LateUpdate, &Component::_hasLateUpdate, &Component::_isListedForLateUpdate};
  std::vector<Component*> ToStart;
  std::vector<SceneObject*> Resized;
  std::vector<SceneObject*> ToDestroy;
  std::vector<std::unique_ptr<SceneObject>> EndedObjects;
  std::vector<std::unique_ptr<Component>> EndedComponents;
  std::uint64_t Version = 0;
  std::uint64_t TreeVersion = 0;

  template <class... TParameters, class... TArgs>
  static void Call(Component& component, void (Component::*hook)(TParameters...), TArgs... args) {
    try {
      (component.*hook)(args...);
    } catch (...) {
      Console::WriteException(ShortTypeName(typeid(component)), component.ScenePath());
    }
  }

  // Pre-order traversal.
  template <class F>
  static void ForEachObject(SceneObject& top, const F& action) {
    action(top);
    for (const auto& child : top._children) ForEachObject(*child, action);
  }
  static void Collect(SceneObject& top, std::vector<Component*>& components) {
    ForEachObject(top, [&](SceneObject& object) {
      for (const auto& component : object._components) components.push_back(component.get());
    });
  }

  // Propagates the flag to descendants and collects the affected components.
  static void SetActiveInHierarchy(SceneObject& object, bool isActive, std::vector<Component*>& switched) {
    // A subtree whose top already holds the right flag is skipped. When a parent is switched on, a
    // child with _isActive false is passed false, which it already holds, so its descendants are
    // not visited.
    if (object._isActiveInHierarchy == isActive) return;
    object._isActiveInHierarchy = isActive;
    for (const auto& component : object._components) switched.push_back(component.get());
    for (const auto& child : object._children) SetActiveInHierarchy(*child, isActive && child->_isActive, switched);
  }

  void NotifyAll(void (Component::*hook)(bool), bool argument) {
    std::vector<Component*> components;
    for (const auto& root : Roots) Collect(*root, components);
    for (Component* component : components) {
      if (component->_isOn) Call(*component, hook, argument);
    }
  }
};

SceneTree::State& SceneTree::Get() {
  static State& state = *new State;  // never destroyed, since static objects may still hold scene objects
  return state;
}

const std::vector<std::unique_ptr<SceneObject>>& SceneTree::Roots() {
  return Get().Roots;
}
SceneObject& SceneTree::Prototypes() {
  static SceneObject& shelf = []() -> SceneObject& {
    SceneObject& made = *new SceneObject("Prototypes");  // never destroyed, like the scene state
    made._isActive = false;
    return made;
  }();
  return shelf;
}
std::uint64_t SceneTree::Version() {
  return Get().Version;
}
std::uint64_t SceneTree::TreeVersion() {
  return Get().TreeVersion;
}
void SceneTree::MarkChanged() {
  ++Get().Version;
}

// --- Activation

void SceneTree::Refresh(SceneObject& top) {
  const bool isActive = top._isActive && (top._parent == nullptr || top._parent->_isActiveInHierarchy);
  std::vector<Component*> switched;
  State::SetActiveInHierarchy(top, isActive, switched);
  if (isActive) {
    // A separate pass, so that the switched components of the whole subtree are awake before the
    // first of them gets OnEnable.
    for (Component* component : switched) WakeUp(*component);
  }
  for (Component* component : switched) Refresh(*component);
}

void SceneTree::WakeUp(Component& component) {
  if (component._isAwake || component._isGone || !component._host->_isActiveInHierarchy) return;
  // Set before the call, so that a nested Refresh from inside Awake cannot run it again.
  // _isEnabled is not checked, so disabled components wake too.
  component._isAwake = true;
  State::Call(component, &Component::Awake);
}

void SceneTree::Refresh(Component& component) {
  WakeUp(component);  // Awake may deactivate the object
  const bool isHostActive = component._host->_isActiveInHierarchy && !component._isGone;
  // Sequences stop when the object becomes inactive or the component is gone, but continue when
  // the component is merely disabled.
  if (!isHostActive && component._ownsSequences) Sequences::StopAll(component);
  const bool isOn = isHostActive && component._isEnabled;
  if (isOn == component._isOn) return;
  // Stored before any hook runs, because a hook may lead back into Refresh, which must find the
  // new state.
  component._isOn = isOn;
  if (!isOn) {
    State::Call(component, &Component::OnDisable);
    return;
  }

  State& state = Get();
  // Toggling a component before the next RunStarts can list it twice; RunStarts skips the second
  // entry because _isStarted is set by then.
  if (!component._isStarted) state.ToStart.push_back(&component);
  state.Updates.Add(component);
  state.LateUpdates.Add(component);
  State::Call(component, &Component::OnEnable);
}

// --- Frames

void SceneTree::RunStarts() {
  std::vector<Component*>& list = Get().ToStart;
  for (std::size_t index = 0; index < list.size(); ++index) {
    Component& component = *list[index];
    // A component that is off is dropped without being marked as started, so Refresh lists it
    // again when it is switched on.
    if (!component._isOn || std::exchange(component._isStarted, true)) continue;
    State::Call(component, &Component::Start);
  }
  list.clear();
}

void SceneTree::Update() {
  RunStarts();
  Get().Updates.Run();
}

void SceneTree::LateUpdate() {
  RunStarts();
  Get().LateUpdates.Run();
}

void SceneTree::MarkResized(SceneObject& object) {
  if (std::exchange(object._rect._isListedAsResized, true)) return;
  Get().Resized.push_back(&object);
}

void SceneTree::NotifyResized() {
  std::vector<SceneObject*>& list = Get().Resized;
  for (std::size_t index = 0; index < list.size(); ++index) {
    SceneObject& object = *list[index];
    // Cleared before the hooks run, so that a hook that resizes this object again can list it for
    // a later turn of this loop.
    object._rect._isListedAsResized = false;
    NotifySize(object);
  }
  list.clear();
}

void SceneTree::NotifySize(SceneObject& object) {
  const Vector2 size = object._rect.Size();
  // The walk descends only where a size changed. A child resized under an unchanged parent is
  // reached through its own entry in the list.
  if (object._isGone || size == object._rect._notifiedSize) return;
  object._rect._notifiedSize = size;
  for (std::size_t index = 0; index < object._components.size(); ++index) {
    Component& component = *object._components[index];
    if (component._isOn) State::Call(component, &Component::OnRectChanged);
  }
  for (std::size_t index = 0; index < object._children.size(); ++index) NotifySize(*object._children[index]);
}

void SceneTree::NotifyPause(bool isPaused) {
  Get().NotifyAll(&Component::OnApplicationPause, isPaused);
}
void SceneTree::NotifyFocus(bool hasFocus) {
  Get().NotifyAll(&Component::OnApplicationFocus, hasFocus);
}

// --- Destruction

void SceneTree::Destroy(SceneObject& object) {
  if (std::exchange(object._isDestroyed, true) || object._isGone) return;
  Get().ToDestroy.push_back(&object);
}

void SceneTree::DestroyPending() {
  std::vector<SceneObject*>& list = Get().ToDestroy;
  for (std::size_t index = 0; index < list.size(); ++index) End(*list[index]);  // hooks may append to the list
  list.clear();
  // Must follow the loop: the list may still name children of an object that has already ended,
  // and End reads their _isGone.
  FreeEnded();
}

void SceneTree::End(SceneObject& object) {
  if (object._isGone) return;  // already destroyed with its parent
  object._isActive = false;
  Refresh(object);

  // Repeat until stable, since OnDestroy hooks may add objects and components to the subtree.
  std::vector<SceneObject*> objects;
  std::vector<Component*> components;
  for (bool hasFoundMore = true; hasFoundMore;) {
    // With three components, the first pass collects and leaves all three. If an OnDestroy hook
    // adds a fourth, the second pass starts at left = 3 and handles just that one; the third pass
    // finds nothing new and ends the loop.
    const std::size_t left = components.size();
    State::ForEachObject(object, [&](SceneObject& part) {
      if (!std::exchange(part._isGone, true)) objects.push_back(&part);
      for (const auto& component : part._components) {
        if (!component->_isGone) components.push_back(component.get());
      }
    });
    for (std::size_t index = left; index < components.size(); ++index) Leave(*components[index]);
    hasFoundMore = components.size() > left;
  }
  for (Component* component : components) component->EndLife();
  for (SceneObject* part : objects) part->EndLife();

  // Descendants stay attached to the object and move with it. EndedObjects now owns it, which
  // keeps the reference valid for the next call.
  Get().EndedObjects.push_back(object.TakeFromParent());
  object.NotifyChildrenChanged();
}

void SceneTree::Leave(Component& component) {
  if (std::exchange(component._isGone, true)) return;
  // With _isGone set, Refresh treats the host as inactive: it stops the sequences and calls
  // OnDisable if the component was on.
  Refresh(component);
  if (component._isAwake) State::Call(component, &Component::OnDestroy);
}

void SceneTree::Remove(Component& component) {
  if (component._isGone) return;
  Leave(component);
  component.EndLife();
  auto& siblings = component._host->_components;
  // Searched only after Leave, because the hooks may have changed the list of siblings.
  auto at = std::ranges::find(siblings, &component, &std::unique_ptr<Component>::get);
  Get().EndedComponents.push_back(std::move(*at));
  siblings.erase(at);
}

void SceneTree::FreeEnded() {
  State& state = Get();
  if (state.EndedObjects.empty() && state.EndedComponents.empty()) return;
  // The lists are purged while the components still exist, since the checks read their flags.
  // DropIdle catches ended components because Leave has switched them off.
  state.Updates.DropIdle();
  state.LateUpdates.DropIdle();
  std::erase_if(state.ToStart, [](Component* component) { return component->_isGone; });
  std::erase_if(state.Resized, [](SceneObject* object) { return object->_isGone; });
  // Anything that a destructor destroys is freed in the next frame.
  auto objects = std::exchange(state.EndedObjects, {});
  // Locals are destroyed in reverse order, so separately removed components are freed before the
  // objects.
  auto components = std::exchange(state.EndedComponents, {});
}

void SceneTree::DestroyAll() {
  // Destruction may create new objects, so repeat a bounded number of times.
  for (int round = 0; round < 8 && !Roots().empty(); ++round) {
    for (const auto& root : Roots()) root->Destroy();
    DestroyPending();
  }
}

// --- SceneObject members that need the tree state

SceneObject::ChildList& SceneObject::Siblings() const {
  return _parent == nullptr ? SceneTree::Get().Roots : _parent->_children;
}

void SceneObject::NotifyChildrenChanged() {
  SceneTree::MarkChanged();
  ++SceneTree::Get().TreeVersion;
  // The hook goes to the parent's components, not to this object's, and is skipped while the
  // parent itself is being destroyed.
  if (_parent == nullptr || _parent->_isGone) return;
  for (std::size_t index = 0; index < _parent->_components.size(); ++index) {
    Component& component = *_parent->_components[index];
    if (component._isOn) SceneTree::State::Call(component, &Component::OnChildrenChanged);
  }
}

}  // namespace Engine
