#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/heroes/KickTarget.h"
#include "parts/view/scene/IBattleLocation.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class CameraMovementSettings;

// The surroundings of a battle line, with the places of its heroes. A season's location is a bundle of its own.
class Location : public Component, public Parts::IBattleLocation {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex) override;
  Positions GetPositions() const override { return {_myHero, _team1, _team2}; }
  const CameraMovementSettings* CameraSettings() const;  // null if the location has none
  const Ref<KickTarget>& LeftGoal() const { return _leftGoal; }
  const Ref<KickTarget>& RightGoal() const { return _rightGoal; }

 private:
  friend struct LocationType;

  std::vector<Ref<SceneObject>> _team1;
  std::vector<Ref<SceneObject>> _team2;
  Ref<SceneObject> _myHero;
  Ref<KickTarget> _leftGoal;
  Ref<KickTarget> _rightGoal;
  Ref<Label> _lineNumber;
  Ref<Label> _linePoints;
  Ref<MultiSwitch> _lineIndexSwitch;
  Ref<MultiSwitch> _sideSwitch;  // 1 if the player's team is on the right
};

}  // namespace Zemlo
