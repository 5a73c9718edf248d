#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Zemlo {

// Turns the scores of a line into the camera's place.
class CameraMovementPositionProvider : public Component {
 public:
  virtual float GetPosition(std::int64_t score1, std::int64_t score2, bool isSkirmish) const = 0;
  // The share of team 1, from 0 to 1.
  virtual float GetRatio(std::int64_t score1, std::int64_t score2, bool isSkirmish) const = 0;
};

// Follows the match towards the goal of the team that is behind.
class CameraMovementVuderi : public CameraMovementPositionProvider {
 public:
  float GetPosition(std::int64_t score1, std::int64_t score2, bool isSkirmish) const override;
  float GetRatio(std::int64_t score1, std::int64_t score2, bool isSkirmish) const override;

 private:
  friend struct CameraMovementVuderiType;

  float _range = 0;  // the longest way in each direction
  float _clamp = 0;  // how close the ratio may come to 0 and 1
};

// Part of each location: what the camera moves, and how.
class CameraMovementSettings : public Component {
 public:
  SceneObject* MoveTarget() const { return _moveTarget.Get(); }
  float Duration() const { return _duration; }
  // Return 0 without a provider.
  float GetPosition(std::int64_t score1, std::int64_t score2, bool isSkirmish) const;
  float GetRatio(std::int64_t score1, std::int64_t score2, bool isSkirmish) const;

 private:
  friend struct CameraMovementSettingsType;

  Ref<SceneObject> _moveTarget;
  float _duration = 2;
  Ref<CameraMovementPositionProvider> _provider;
};

}  // namespace Zemlo
