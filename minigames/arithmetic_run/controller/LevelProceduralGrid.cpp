/*
 * Builds the flat mesh of a lane segment and converts positions on the segment into positions in
 * the level. The mesh, its size and its two outer corners are set together, and the conversion
 * clamps to those corners, so a mesh has to be generated or taken from another grid first. Grids
 * may share one mesh, which is const and gets replaced, not edited.
 */
#include "minigames/arithmetic_run/controller/LevelProceduralGrid.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"

namespace Zemlo::ArithmeticRun {

TYPE(LevelProceduralGrid, Component) {
  Requires<MeshGraphic>();
  Requires<SpaceTransform>();
}

namespace {

std::shared_ptr<const Mesh> MakeGrid(std::int32_t width, std::int32_t length) {
  auto mesh = std::make_shared<Mesh>();
  mesh->Name = "Procedural Grid";
  for (std::int32_t row = 0; row <= length; ++row) {
    for (std::int32_t column = 0; column <= width; ++column) {
      const auto x = static_cast<float>(column);
      const auto z = static_cast<float>(row);
      mesh->Vertices.emplace_back(x, 0.f, z);
      mesh->Uvs.push_back({x / static_cast<float>(width), z / static_cast<float>(length)});
      mesh->Tangents.push_back({{1, 0, 0}, -1});
    }
  }
  for (std::int32_t row = 0; row < length; ++row) {
    for (std::int32_t column = 0; column < width; ++column) {
      // Vertices lie row by row with width + 1 in each row. For width 2, the cell at row 1, column
      // 1 has a = 4, b = 5, c = 7 and d = 8.
      const auto a = static_cast<std::uint32_t>(row * (width + 1) + column);
      const std::uint32_t b = a + 1;
      const std::uint32_t c = a + static_cast<std::uint32_t>(width) + 1;
      const std::uint32_t d = c + 1;
      // Both triangles wind the same way, so their normals agree.
      mesh->Triangles.insert(mesh->Triangles.end(), {a, c, b, b, c, d});
    }
  }
  mesh->RecalculateNormals();
  return mesh;
}

}  // namespace

void LevelProceduralGrid::GenerateOrReuse(std::int32_t width, std::int32_t length) {
  if (_mesh == nullptr || width != _generatedWidth || length != _generatedLength) {
    _mesh = MakeGrid(width, length);
    _firstCorner = _mesh->Vertices.front();
    _lastCorner = _mesh->Vertices.back();
    _generatedWidth = width;
    _generatedLength = length;
  }
  Show();
}

// Copying the size along with the mesh lets a later GenerateOrReuse of that size keep the shared
// mesh.
void LevelProceduralGrid::ReuseMeshOf(const LevelProceduralGrid& other) {
  _mesh = other._mesh;
  _generatedWidth = other._generatedWidth;
  _generatedLength = other._generatedLength;
  _firstCorner = other._firstCorner;
  _lastCorner = other._lastCorner;
}

void LevelProceduralGrid::Show() {
  auto* graphic = Host().GetComponent<MeshGraphic>();
  if (graphic == nullptr) return;
  graphic->SetMesh(_mesh);
  // Keeps the aspect of the picture on segments of any length.
  graphic->SetTiling({1, static_cast<float>(_generatedLength) / static_cast<float>(_generatedWidth)});
}

Vector3 LevelProceduralGrid::GetWorldPosition(Vector2 segmentPosition) const {
  const SpaceTransform* place = SpaceTransform::Of(Host());
  const Vector3 origin = place == nullptr ? Vector3() : place->Position();
  // X is a share of the width, while Y is in units: X = 0.5 on a grid of width 5 gives 2.5.
  const float across = std::clamp(segmentPosition.X, 0.f, 1.f) * (_lastCorner.X - _firstCorner.X);
  return {origin.X + _firstCorner.X + across, 0,
          origin.Z + std::clamp(segmentPosition.Y + _firstCorner.Z, _firstCorner.Z, _lastCorner.Z)};
}

}  // namespace Zemlo::ArithmeticRun
