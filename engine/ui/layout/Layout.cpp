/*
 * Finds objects whose layout is out of date and recomputes them. MarkDirty climbs to the outermost
 * object affected and queues it. RebuildBelow empties the queue in rounds and runs a Pass on each
 * object, which measures from the children up and sets sizes from the parents down, widths before
 * heights. Roles finds the layout interfaces of a component for these steps. Setting sizes can
 * mark further objects, so rounds repeat until no marks are left or the limit is reached.
 */
#include "engine/ui/layout/Layout.h"

#include <map>
#include <typeinfo>
#include <unordered_map>

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {
namespace {

constexpr int MaxLayoutRounds = 10;  // bounds the work if components keep resizing each other

// Allocated and not freed, so the queue still exists while statics are destroyed at program exit.
std::vector<Ref<SceneObject>>& Marked() {
  static auto& marked = *new std::vector<Ref<SceneObject>>;
  return marked;
}

int DepthOf(const SceneObject& object) {
  int depth = 0;
  for (const SceneObject* at = object.Parent(); at != nullptr; at = at->Parent()) ++depth;
  return depth;
}

// Removes and returns the dirty objects under `top` (all if null), without duplicates and outermost first.
std::vector<Ref<SceneObject>> TakeMarked(const SceneObject* top) {
  std::map<std::pair<int, std::int32_t>, Ref<SceneObject>> taken;  // sorted by depth and id, for determinism
  // Objects that are gone or inactive are dropped; live ones outside top stay queued.
  std::erase_if(Marked(), [&](const Ref<SceneObject>& marked) {
    if (marked && top != nullptr && !marked->IsWithin(*top)) return false;
    if (marked && marked->IsActiveInHierarchy()) taken[{DepthOf(*marked), marked->InstanceId()}] = marked;
    return true;
  });
  std::vector<Ref<SceneObject>> objects;
  for (const auto& [place, object] : taken) objects.push_back(object);
  return objects;
}

}  // namespace

// The layout interfaces of a component. Null if it is not running or lacks them.
class Layout::Roles {
 public:
  explicit Roles(Component& component) : _component(component), _roles(component._layoutRoles) {
    if (_roles.IsKnown) return;
    // The casts run once per class, since an interface lies at the same distance in every object
    // of one concrete class. Each component then keeps its own copy of the result.
    static std::unordered_map<const std::type_info*, Component::LayoutRoles> known;  // by class
    Component::LayoutRoles& ofClass = known[&typeid(component)];
    if (!ofClass.IsKnown) ofClass = Find();
    _roles = ofClass;
  }

  ILayoutElement* Element() const { return At<ILayoutElement>(_roles.Element); }
  ILayoutController* Controller() const { return At<ILayoutController>(_roles.Controller); }
  bool IsSelfController() const { return _roles.IsSelfController; }

  // True if the object has a controller that arranges its children.
  static bool Arranges(const SceneObject& object) {
    return std::ranges::any_of(object.Components(), [](const auto& component) {
      const Roles roles(*component);
      return roles.Controller() != nullptr && !roles.IsSelfController();
    });
  }
  static bool IsLaidOut(const SceneObject& object) {
    return std::ranges::any_of(object.Components(),
                               [](const auto& component) { return Roles(*component).Controller() != nullptr; });
  }

 private:
  Component::LayoutRoles Find() const {
    return {.IsKnown = true,
            .IsSelfController = dynamic_cast<ILayoutSelfController*>(&_component) != nullptr,
            .Element = DistanceTo(dynamic_cast<ILayoutElement*>(&_component)),
            .Controller = DistanceTo(dynamic_cast<ILayoutController*>(&_component))};
  }
  std::int32_t DistanceTo(const void* role) const {
    // Zero stands for a missing interface, so none may lie at the Component's own address.
    return role == nullptr
               ? 0
               : static_cast<std::int32_t>(static_cast<const char*>(role) - reinterpret_cast<const char*>(&_component));
  }
  template <class T>
  T* At(std::int32_t distance) const {
    // Whether the component is running is checked on each call, as it can change after the
    // distances are stored.
    if (distance == 0 || !_component.IsRunning()) return nullptr;
    return reinterpret_cast<T*>(reinterpret_cast<char*>(&_component) + distance);
  }

  Component& _component;
  Component::LayoutRoles& _roles;
};

// One layout pass over a connected subtree of layout components.
class Layout::Pass {
 public:
  explicit Pass(const SceneObject& root) { Add(root); }

  void Run() {
    // Children come after their parents in both lists.
    for (auto at = _elements.rbegin(); at != _elements.rend(); ++at) {
      Call(*at, &ILayoutElement::CalculateLayoutInputHorizontal);
    }
    for (auto& controller : _controllers) Call(controller, &ILayoutController::SetLayoutHorizontal);
    // Heights are measured once the widths are set, as wrapped text gets taller when it gets
    // narrower.
    for (auto at = _elements.rbegin(); at != _elements.rend(); ++at) {
      Call(*at, &ILayoutElement::CalculateLayoutInputVertical);
    }
    for (auto& controller : _controllers) Call(controller, &ILayoutController::SetLayoutVertical);
    // Record the sizes so that the later OnRectChanged does not mark the same objects dirty again.
    for (auto& controller : _controllers) {
      const SceneObject& object = controller.Owner->Host();
      if (auto* group = dynamic_cast<LayoutGroup*>(controller.Owner)) {
        group->_arrangedSize = object.Rect().Size();
      } else if (auto* fitter = dynamic_cast<ContentSizeFitter*>(controller.Owner)) {
        // A parent has arranged the object by its previous size.
        const bool isArranged = object.Parent() != nullptr && Roles::Arranges(*object.Parent());
        // An empty value lets OnRectChanged mark the object, so another round can arrange it by
        // its new size.
        fitter->_fittedSize = isArranged ? std::nullopt : std::optional(object.Rect().Size());
      }
    }
  }

 private:
  template <class T>
  struct Part {
    Component* Owner;
    T* Role;
  };

  void Add(const SceneObject& object) {
    const std::size_t before = _elements.size() + _controllers.size();
    const std::size_t firstController = _controllers.size();
    for (const auto& component : object.Components()) {
      const Roles roles(*component);
      if (auto* element = roles.Element()) _elements.push_back({component.get(), element});
      if (auto* controller = roles.Controller()) {
        const auto place = _controllers.begin() + static_cast<std::ptrdiff_t>(firstController);
        // Self controllers go ahead of the object's other controllers, so children are arranged
        // within the size it has just been given.
        _controllers.insert(roles.IsSelfController() ? place : _controllers.end(), {component.get(), controller});
      }
    }
    // No layout components here, so the subtree is independent.
    if (_elements.size() + _controllers.size() == before) return;
    for (const auto& child : object.Children()) {
      if (child->IsActive()) Add(*child);
    }
  }

  template <class T>
  static void Call(const Part<T>& part, void (T::*step)()) {
    if (!part.Owner->IsRunning()) return;  // disabled during the pass
    // An exception is logged and the remaining components still run.
    try {
      (part.Role->*step)();
    } catch (...) {
      Console::WriteException(ShortTypeName(typeid(*part.Owner)), part.Owner->ScenePath());
    }
  }

  std::vector<Part<ILayoutElement>> _elements;
  std::vector<Part<ILayoutController>> _controllers;
};

void Layout::MarkDirty(SceneObject& object) {
  // A child's size affects the group that arranges it, and so on upwards. A text in a row inside a
  // column marks the column, if nothing arranges that in turn.
  SceneObject* root = &object;
  while (root->Parent() != nullptr && Roles::Arranges(*root->Parent())) root = root->Parent();
  // Nothing arranges the object and it has no running controller of its own, so there is nothing
  // to recompute.
  if (root == &object && !Roles::IsLaidOut(object)) return;
  std::vector<Ref<SceneObject>>& marked = Marked();
  // Catches repeats in a row cheaply; TakeMarked removes the other duplicates.
  if (marked.empty() || !(marked.back() == root)) marked.emplace_back(root);
}

void Layout::ForceRebuild(SceneObject& object) {
  // Queued as it is, without climbing to the parents. Marks outside the object wait for a later
  // rebuild.
  Marked().emplace_back(&object);
  RebuildBelow(&object);
}
void Layout::RebuildMarked() {
  RebuildBelow(nullptr);
}

void Layout::RebuildBelow(const SceneObject* top) {
  for (int round = 0; round < MaxLayoutRounds; ++round) {
    // Resizes are reported first, since OnRectChanged can mark more objects for this round.
    SceneTree::NotifyResized();
    const std::vector<Ref<SceneObject>> objects = TakeMarked(top);
    if (objects.empty()) return;
    for (const Ref<SceneObject>& object : objects) {
      // An earlier pass in this round may have destroyed the object.
      if (object) Pass(*object).Run();
    }
  }
}

// Reads what the elements report without asking them to calculate, so within a pass it has to come
// after the Calculate step for that axis.
LayoutNeeds Layout::NeedsOf(const SceneObject& object, int axis) {
  struct Value {
    float Size = 0;
    int Priority = std::numeric_limits<int>::min();

    void Take(float size, int priority) {
      // Sizes of 80 at priority 0 and 50 at priority 1 give 50; at equal priority they give 80. A
      // negative size is skipped without claiming the priority, so another component can still
      // supply the value.
      if (size < 0 || priority < Priority) return;
      Size = priority > Priority ? size : std::max(Size, size);
      Priority = priority;
    }
  };
  Value min;
  Value preferred;
  Value flexible;
  for (const auto& component : object.Components()) {
    const ILayoutElement* element = Roles(*component).Element();
    if (element == nullptr) continue;
    const int priority = element->LayoutPriority();
    min.Take(axis == 0 ? element->MinWidth() : element->MinHeight(), priority);
    preferred.Take(axis == 0 ? element->PreferredWidth() : element->PreferredHeight(), priority);
    flexible.Take(axis == 0 ? element->FlexibleWidth() : element->FlexibleHeight(), priority);
  }
  // Preferred is raised to min if it is smaller, so callers need not compare the two.
  return {min.Size, std::max(min.Size, preferred.Size), flexible.Size};
}

Vector2 Layout::MinSize(const SceneObject& object) {
  return {NeedsOf(object, 0).Min, NeedsOf(object, 1).Min};
}
Vector2 Layout::PreferredSize(const SceneObject& object) {
  return {NeedsOf(object, 0).Preferred, NeedsOf(object, 1).Preferred};
}

// One running component is enough here, whatever its priority.
bool Layout::IsIgnored(const SceneObject& object) {
  return std::ranges::any_of(object.Components(), [](const auto& component) {
    const ILayoutElement* element = Roles(*component).Element();
    return element != nullptr && element->IgnoresLayout();
  });
}

}  // namespace Engine
