#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class GraphicRaycaster;
}

namespace Halvik {

// Reports presses outside a popup so that it can close. The press that opened it is ignored. Scrolling and a resize of
// the screen are reported too, because they move what the popup points at.
class VolatilePopup : public Component {
 public:
  IWeakObservable<>& OnExternalRaycastDetectedEvent() { return _onExternalRaycastDetectedWeakEvent; }

  // Ignores presses on the object and its descendants.
  void IgnoreObject(SceneObject* object);
  void StopIgnoringObject(SceneObject* object);

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct VolatilePopupType;

  bool IsPressedInside() const;
  void Report();

  Ref<GraphicRaycaster> _graphicRaycaster;  // defaults to the nearest ancestor's or the current panel's
  std::vector<Ref<SceneObject>> _serializedObjectsToIgnore;
  Event<> _onExternalRaycastDetectedEvent;
  WeakEvent<> _onExternalRaycastDetectedWeakEvent;
  std::vector<Ref<SceneObject>> _objectsToIgnore;
  bool _activated = false;
};

}  // namespace Halvik
