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

void CanvasGroup::SetIgnoresParentGroups(bool ignoresParentGroups) {
  _ignoresParentGroups = ignoresParentGroups;
  DrawOrder::Shared().MarkChanged();
}

bool CanvasGroup::AllowsInteraction(const SceneObject& object) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    const auto* group = at->GetComponent<CanvasGroup>();
    if (group == nullptr || !group->IsEnabled()) continue;
    if (!group->_isInteractable) return false;
    if (group->_ignoresParentGroups) return true;
  }
  return true;
}

void CanvasGroup::OnEnable() {
  DrawOrder::Shared().MarkStale();
}
void CanvasGroup::OnDisable() {
  DrawOrder::Shared().MarkStale();
}
void CanvasGroup::OnFieldsChanged() {
  DrawOrder::Shared().MarkChanged();
}

}  // namespace Engine
