/*
 * Watches for presses and wheel movement outside a set of objects while enabled, and reports them
 * through a serialized and a weak event. It only reports; reacting is left to the listeners. A
 * change of screen size is reported too, wherever the pointer is.
 */
#include "framework/ui/panels/VolatilePopup.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Graphic.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"

namespace Halvik {

TYPE(VolatilePopup, Component) {
  Field("_graphicRaycaster", &VolatilePopup::_graphicRaycaster).Optional();
  Field("_serializedObjectsToIgnore", &VolatilePopup::_serializedObjectsToIgnore);
  Event("_onExternalRaycastDetectedEvent", &VolatilePopup::_onExternalRaycastDetectedEvent);
}

void VolatilePopup::IgnoreObject(SceneObject* object) {
  const bool isKnown = std::ranges::find(_objectsToIgnore, Ref(object)) != _objectsToIgnore.end();
  if (object != nullptr && !isKnown) _objectsToIgnore.emplace_back(object);
}
void VolatilePopup::StopIgnoringObject(SceneObject* object) {
  std::erase(_objectsToIgnore, Ref(object));
}

void VolatilePopup::Awake() {
  // Going through IgnoreObject leaves out empty references and duplicates.
  for (const Ref<SceneObject>& object : _serializedObjectsToIgnore) IgnoreObject(object.Get());
}

void VolatilePopup::OnEnable() {
  // Each showing has to see a quiet frame first, or the press that enabled the popup could be
  // reported at once.
  _activated = false;
  Screen::Resized().Add(this, &VolatilePopup::Report);
  // A raycaster that is set or was found earlier is kept; the search runs again only while there
  // is none.
  if (_graphicRaycaster) return;
  const SceneObject* parent = Host().Parent();
  // The search starts at the parent, so a raycaster on the popup's own object is not picked up
  // here.
  _graphicRaycaster = parent == nullptr ? nullptr : parent->GetComponentInParent<GraphicRaycaster>();
  if (_graphicRaycaster) return;
  auto* panels = FindService<IPanelsManager>();
  GamePanelBase* current = panels == nullptr ? nullptr : panels->GetCurrentPanel();
  if (current != nullptr) _graphicRaycaster = &current->GraphicRaycaster();
}

void VolatilePopup::OnDisable() {
  Screen::Resized().Remove(this, &VolatilePopup::Report);
}

void VolatilePopup::Update() {
  if (!_graphicRaycaster) return;
  const bool isScrolled = Input::Wheel() != Vector2();
  // A frame without a new press or scroll arms the popup, and it stays armed until it is next
  // enabled.
  if (!Input::WentDown() && !isScrolled) {
    _activated = true;
  } else if (_activated && !CanvasGroup::IsInLockedGroup(Host()) && !IsPressedInside()) {
    Report();
  }
}

void VolatilePopup::Report() {
  _onExternalRaycastDetectedEvent.Invoke();
  _onExternalRaycastDetectedWeakEvent.Raise();
}

bool VolatilePopup::IsPressedInside() const {
  const std::vector<Graphic*> hits = _graphicRaycaster->Raycast(Input::Position());
  // Only the first hit counts: an ignored object behind another graphic does not make the press an
  // inside one. With nothing to ignore, every press is outside, even one on the popup itself.
  return !hits.empty() && std::ranges::any_of(_objectsToIgnore, [&](const Ref<SceneObject>& ignored) {
    return ignored && hits.front()->Host().IsWithin(*ignored);
  });
}

}  // namespace Halvik
