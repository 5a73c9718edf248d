#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "framework/realm/SceneReference.h"

namespace Halvik {

// Receives the root of a zone's scene, or null if it cannot be loaded.
using OnZoneLoaded = std::function<void(SceneObject* scene)>;

// A view with a zone behind it: a scene of its own that is loaded for its first view, hidden while none of its views is
// active, and unloaded with its last view.
class ZoneUI : public Component {
 public:
  // Calls `onFinished` immediately if the zone is already loaded, and never if this view is destroyed first.
  void Create(OnZoneLoaded onFinished = {});
  bool IsCreated() const { return _isCreated; }
  const SceneReference& ZoneScene() const { return _zoneScene; }

  WeakEvent<ZoneUI> Created;
  WeakEvent<ZoneUI> CreationFailed;
  WeakEvent<ZoneUI> Destroyed;
  WeakEvent<ZoneUI> Enabled;
  WeakEvent<ZoneUI> Disabled;

 protected:
  void Awake() override;
  void OnEnable() override { Enabled.Raise(*this); }
  void OnDisable() override { Disabled.Raise(*this); }
  void OnDestroy() override { Destroyed.Raise(*this); }

 private:
  friend struct ZoneUIType;

  bool _createOnEnable = true;
  SceneReference _zoneScene;

  bool _isCreated = false;
};

}  // namespace Halvik
