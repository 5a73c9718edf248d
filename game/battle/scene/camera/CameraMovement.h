#pragma once

#include "engine/animation/Tween.h"
#include "game/battle/scene/camera/CameraMovementSettings.h"
#include "game/battle/scene/location/Location.h"
#include "game/home/battles/BattleLineCollectable.h"

namespace Zemlo {

// Pans a location with the match. The first pan of a line is a jump.
class CameraMovement : public BattleLineCollectable {
 protected:
  virtual void Refresh() = 0;
  virtual void ClearCache() { _isInstant = true; }

  void OnLocationLoaded(Ref<Location> location);
  Location* CurrentLocation() const { return _location.Get(); }
  void Move(SceneObject& target, float x, float seconds);

  void SetupLine(const BattlePtr& battle, std::int32_t lineIndex, bool init) override;
  void OnDelayedScoreChanged() override { Refresh(); }
  void OnDisable() override;

 private:
  friend struct CameraMovementType;

  Ref<Location> _location;
  Tween _tween;
  float _destination = 0;
  bool _isInstant = false;
};

}  // namespace Zemlo
