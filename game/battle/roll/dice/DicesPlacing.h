#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Zemlo {

// Takes the place of another object whenever it is enabled.
class DicesFollower : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct DicesFollowerType;

  Ref<SceneObject> _targetTransform;
};

// Turns the light and shifts the shadows of the dice when the battle camera moves.
class DicesLightBehaviour : public Component {
 public:
  void OnCameraMove(float value);

 private:
  friend struct DicesLightBehaviourType;

  float _multiplier = 2;
  std::vector<Ref<SceneObject>> _dicesShadows;
  float _currentValue = 0;
};

}  // namespace Zemlo
