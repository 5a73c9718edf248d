#pragma once

#include <memory>
#include <vector>

#include "framework/realm/ZoneUI.h"

namespace Halvik {

class SceneCamera;

// An additively loaded scene and the views that show it. Its root objects are the children of the scene's root; for a
// template, that is the template's own root. Create it with std::make_shared.
class Zone : public std::enable_shared_from_this<Zone> {
 public:
  explicit Zone(SceneReference scene) : _scene(std::move(scene)) {}

  bool IsShownBy(const ZoneUI& zoneUI) const { return zoneUI.ZoneScene() == _scene; }
  void Add(ZoneUI& zoneUI);
  // Unloads the scene if no view remains.
  void Remove(ZoneUI& zoneUI);
  int ZoneUIsCount() const { return static_cast<int>(_zoneUIs.size()); }

  void Create(OnZoneLoaded onFinished);
  void UpdateVisibility();
  // Returns null unless the zone is loaded, is visible and has a camera.
  SceneCamera* ActiveCamera() const;

 private:
  static Sequence Load(std::shared_ptr<Zone> self);
  void LoadScene();
  void NotifyWaiting();

  const SceneReference _scene;
  std::vector<Ref<ZoneUI>> _zoneUIs;
  Ref<SceneObject> _instance;
  Ref<SceneCamera> _camera;
  bool _isLoading = false;
  bool _enabled = false;
  std::vector<Ref<SceneObject>> _disabledObjects;  // deactivated when the zone was hidden
  std::vector<OnZoneLoaded> _waiting;
};

}  // namespace Halvik
