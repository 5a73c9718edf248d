#pragma once

#include "parts/view/scene/IBattleLocation.h"

namespace Parts {

// Stands at the top of a zone: a place for each hero, of which as many show as there are fighters.
class ZoneLocation : public Component, public IBattleLocation {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex) override;
  Positions GetPositions() const override { return {nullptr, _team1, _team2}; }

 private:
  friend struct ZoneLocationType;

  std::vector<Ref<SceneObject>> _team1;
  std::vector<Ref<SceneObject>> _team2;
};

// Takes the location from the zone behind a view.
class ZoneLocationBundleProvider : public Component, public IBattleLocationProvider {
 public:
  void Get(SceneObject* parent, std::int32_t lineIndex, OnLoaded onLoaded) override;

 private:
  friend struct ZoneLocationBundleProviderType;
  Ref<SceneObject> _zoneUI;  // with an IZoneUI
};

}  // namespace Parts
