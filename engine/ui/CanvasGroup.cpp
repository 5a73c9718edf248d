/*
 * Answers, by walking from an object up through its parents, whether the groups around it permit
 * interaction or lock it. Setters store a value and then tell those who depend on it: DrawOrder
 * for what is drawn, the listeners in the subtree for interactability. DrawOrder later reads alpha
 * and the flags from the group when it updates its surroundings.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/DrawOrder.h"

namespace Engine {

TYPE(CanvasGroup, Component) {
  Field("alpha", &CanvasGroup::_alpha);
  Field("interactable", &CanvasGroup::_isInteractable);
  Field("blocksRaycasts", &CanvasGroup::_blocksRaycasts);
  Field("ignoreParentGroups", &CanvasGroup::_ignoresParentGroups);
}

void CanvasGroup::SetAlpha(float alpha) {
  _alpha = std::clamp(alpha, 0.f, 1.f);
  DrawOrder::Shared().MarkChanged();
}

void CanvasGroup::SetInteractable(bool isInteractable) {
  _isInteractable = isInteractable;
  NotifyListeners();
}

void CanvasGroup::SetIgnoresParentGroups(bool ignoresParentGroups) {
  _ignoresParentGroups = ignoresParentGroups;
  NotifyListeners();
  DrawOrder::Shared().MarkChanged();
}

bool CanvasGroup::AllowsInteraction(const SceneObject& object) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    const auto* group = at->GetComponent<CanvasGroup>();
    // The walk starts at the object, so an inner group that ignores its parents ends it before a
    // non-interactable outer group is reached.
    if (group == nullptr || !group->IsEnabled()) continue;
    if (!group->_isInteractable) return false;
    if (group->_ignoresParentGroups) return true;
  }
  return true;
}

bool CanvasGroup::IsInLockedGroup(const SceneObject& object) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    const auto* group = at->GetComponent<CanvasGroup>();
    if (group != nullptr && group->_isLocked) return true;
  }
  return false;
}

void CanvasGroup::NotifyListeners() {
  // Effective values are compared: a group that isn't running counts as interactable and not
  // ignoring, so changing its flags notifies nobody.
  const bool isInteractable = _isInteractable || !IsRunning();
  const bool isIgnoring = _ignoresParentGroups && IsRunning();
  if (isInteractable == _notifiedInteractable && isIgnoring == _notifiedIgnoring) return;
  // Stored before the calls, so a listener that gets back here finds nothing new and the calls
  // don't recurse.
  _notifiedInteractable = isInteractable;
  _notifiedIgnoring = isIgnoring;
  for (auto* listener : Host().GetComponentsInChildren<ICanvasGroupListener>()) listener->OnCanvasGroupChanged();
}

void CanvasGroup::OnEnable() {
  DrawOrder::Shared().MarkStale();
  NotifyListeners();
}
void CanvasGroup::OnDisable() {
  DrawOrder::Shared().MarkStale();
  NotifyListeners();
}
void CanvasGroup::OnFieldsChanged() {
  DrawOrder::Shared().MarkChanged();
  NotifyListeners();
}

}  // namespace Engine
