#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class GraphicRaycaster;
}

namespace Halvik {

// Tells of presses outside of a popup, which then closes itself. The press that opened it does not count.
class VolatilePopup : public Component {
 public:
  IWeakObservable<>& OnExternalRaycastDetectedEvent() { return _onExternalRaycastDetectedWeakEvent; }

  // Presses on it and on what lies below it are no reason to close.
  void IgnoreObject(SceneObject* object);
  void StopIgnoringObject(SceneObject* object);

 protected:
  void Awake() override;
  void OnEnable() override;
  void Update() override;

 private:
  friend struct VolatilePopupType;

  bool IsPressedInside() const;

  Ref<GraphicRaycaster> _graphicRaycaster;  // none: the nearest one above it, or that of the current panel
  std::vector<Ref<SceneObject>> _serializedObjectsToIgnore;
  Event<> _onExternalRaycastDetectedEvent;
  WeakEvent<> _onExternalRaycastDetectedWeakEvent;
  std::vector<Ref<SceneObject>> _objectsToIgnore;
  bool _activated = false;
};

}  // namespace Halvik
