#pragma once

#include "parts/view/scene/IBattleLocation.h"

namespace Halvik {
class ZoneUI;
}

namespace Parts {

// Holds a zone's hero positions and activates one for each fighter.
class ZoneLocation : public Component, public IBattleLocation {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex) override;
  Positions GetPositions() const override { return {nullptr, _team1, _team2}; }

 private:
  friend struct ZoneLocationType;

  std::vector<Ref<SceneObject>> _team1;
  std::vector<Ref<SceneObject>> _team2;
};

// Gets the location from a view's background zone.
class ZoneLocationBundleProvider : public Component, public IBattleLocationProvider {
 public:
  void Get(SceneObject* parent, std::int32_t lineIndex, OnLoaded onLoaded) override;

 private:
  friend struct ZoneLocationBundleProviderType;
  Ref<ZoneUI> _zoneUI;
};

}  // namespace Parts
