/*
 * Scatters the characters of a crowd by rejection sampling. The base class draws candidates from
 * the area of the subclass and keeps those far enough from the ones already accepted. Both areas
 * draw from LevelRandom(), so the number and order of draws affect everything random that follows
 * in the level.
 */
#include "minigames/arithmetic_run/model/SpawnPositions.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/Services.h"
#include "minigames/arithmetic_run/model/Numbers.h"

namespace Zemlo::ArithmeticRun {

TYPE(SpawnPositionsRectangle, void) {
  Member("_rectangleCrowdAreaSize", &SpawnPositionsRectangle::_rectangleCrowdAreaSize);
}
TYPE(SpawnPositionsCircle, void) {
  Member("_radiusCrowdAreaSize", &SpawnPositionsCircle::_radiusCrowdAreaSize);
}

std::vector<Vector3> SpawnPositionBase::GetPositions(std::int32_t amount, float minDistance,
                                                     std::int32_t maxTriesPerPosition) const {
  std::vector<Vector3> positions;
  // The product is taken in 64 bits: 100000 characters with 50000 tries each make 5000000000, too
  // many for 32 bits. The tries are one shared budget, so a crowded spot may use more than its
  // share.
  std::int64_t tries = std::int64_t{amount} * maxTriesPerPosition;
  std::int32_t missing = std::max(amount, 0);
  for (; missing > 0 && tries > 0; --tries) {
    const Vector3 position = GetPosition();
    if (!IsPositionEmpty(position, positions, minDistance)) continue;
    positions.push_back(position);
    --missing;
  }
  if (missing > 0) {
    Services::Log()->Warning(
        Format("Can't spawn objects:{0} with parameters: amountToSpawn:{1} minDistance:{2} maxTreiesPerPosition:{3}",
               missing, amount, minDistance, maxTriesPerPosition));
  }
  return positions;
}

bool SpawnPositionBase::IsPositionEmpty(Vector3 position, const std::vector<Vector3>& others, float minDistance) {
  return std::ranges::all_of(others, [&](Vector3 other) { return Distance(position, other) >= minDistance; });
}

Vector3 SpawnPositionsRectangle::GetPosition() const {
  Random& random = LevelRandom();
  const float x = random.Float(-_rectangleCrowdAreaSize.X / 2, _rectangleCrowdAreaSize.X / 2);
  return {x, 0, random.Float(0, _rectangleCrowdAreaSize.Y)};
}

Vector3 SpawnPositionsCircle::GetPosition() const {
  const Vector2 point = LevelRandom().InUnitDisc() * _radiusCrowdAreaSize;
  // The centre lies half a radius ahead: with a radius of 4, Z runs from -2 to 6, so part of the
  // disc is behind the crowd's own position.
  return {point.X, 0, point.Y + _radiusCrowdAreaSize / 2};
}

}  // namespace Zemlo::ArithmeticRun
