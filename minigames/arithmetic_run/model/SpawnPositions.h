#pragma once

#include "minigames/arithmetic_run/model/StaticContracts.h"

namespace Zemlo::ArithmeticRun {

// Draws random positions in an area until there are enough of them or all tries are used up.
class SpawnPositionBase : public ISpawnPositionsStrategy {
 public:
  std::vector<Vector3> GetPositions(std::int32_t amount, float minDistance,
                                    std::int32_t maxTriesPerPosition) const override;

 protected:
  virtual Vector3 GetPosition() const = 0;
  static bool IsPositionEmpty(Vector3 position, const std::vector<Vector3>& others, float minDistance);
};

// Begins at the crowd's own position and extends away from the player.
class SpawnPositionsRectangle : public SpawnPositionBase {
 protected:
  Vector3 GetPosition() const override;

 private:
  friend struct SpawnPositionsRectangleType;
  Vector2 _rectangleCrowdAreaSize;
};

class SpawnPositionsCircle : public SpawnPositionBase {
 protected:
  Vector3 GetPosition() const override;

 private:
  friend struct SpawnPositionsCircleType;
  float _radiusCrowdAreaSize = 0;
};

}  // namespace Zemlo::ArithmeticRun
