#pragma once

#include <memory>

#include "engine/space/MeshGraphic.h"
#include "minigames/arithmetic_run/controller/LevelController.h"

namespace Zemlo::ArithmeticRun {

// The flat ground of a segment of the lane.
class LevelProceduralGrid : public Component, public ILevelCoordinatesRealizer {
 public:
  // Builds a mesh with cells of one unit, unless the present one has this size.
  void GenerateOrReuse(std::int32_t width, std::int32_t length);
  void ReuseMeshOf(const LevelProceduralGrid& other);

  // `segmentPosition` is relative to the start of the segment. The result is relative to the level, and always on this
  // segment.
  Vector3 GetWorldPosition(Vector2 segmentPosition) const override;

  const std::shared_ptr<const Mesh>& CurrentMesh() const { return _mesh; }
  std::int32_t Width() const { return _generatedWidth; }
  std::int32_t Length() const { return _generatedLength; }

 private:
  friend struct LevelProceduralGridType;

  void Show();

  std::shared_ptr<const Mesh> _mesh;
  std::int32_t _generatedWidth = 0;
  std::int32_t _generatedLength = 0;
  Vector3 _firstCorner;
  Vector3 _lastCorner;
};

}  // namespace Zemlo::ArithmeticRun
