#pragma once

#include <memory>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/realm/ZoneUI.h"

namespace Halvik {

class SceneCamera;
class Zone;

// The service that owns the loaded zones. Views that name the same scene share one zone.
class RealmManager : public Component, public ICustomService {
 public:
  void RegisterZone(ZoneUI* zoneUI, OnZoneLoaded onFinished);
  // Returns the camera of the first visible zone that has one, or null.
  SceneCamera* GetCameraForCurrentZone() const;

 protected:
  void Awake() override;

 private:
  std::shared_ptr<Zone> FindZone(const ZoneUI& zoneUI) const;
  void OnViewEnabled(ZoneUI& zoneUI);
  void OnViewDisabled(ZoneUI& zoneUI);
  void OnViewDestroyed(ZoneUI& zoneUI);

  std::vector<std::shared_ptr<Zone>> _zones;  // in the order of registration
  const std::shared_ptr<ILogger> _logger = LoggerFor("REALM");
};

}  // namespace Halvik
