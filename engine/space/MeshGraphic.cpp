#include "engine/space/MeshGraphic.h"

#include <array>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/space/SpaceTransform.h"
#include "engine/space/SpaceView.h"

namespace Engine {

TYPE(MeshGraphic, Graphic) {
  Field("sprite", &MeshGraphic::_sprite);
  Field("tiling", &MeshGraphic::_tiling);
}

void Mesh::RecalculateNormals() {
  Normals.assign(Vertices.size(), {});
  for (std::size_t i = 0; i + 2 < Triangles.size(); i += 3) {
    const Vector3 first = Vertices[Triangles[i]];
    const Vector3 normal = Cross(Vertices[Triangles[i + 1]] - first, Vertices[Triangles[i + 2]] - first);
    for (std::size_t corner = i; corner < i + 3; ++corner) Normals[Triangles[corner]] += normal;
  }
  for (Vector3& normal : Normals) normal = normal.Normalized();
}

void MeshGraphic::SetMesh(std::shared_ptr<const Mesh> mesh) {
  _mesh = std::move(mesh);
  MarkChanged();
}

void MeshGraphic::SetTiling(Vector2 tiling) {
  _tiling = tiling;
  MarkChanged();
}

void MeshGraphic::OnEnable() {
  Graphic::OnEnable();
  _view = Host().GetComponentInParent<SpaceView>();
  _place = SpaceTransform::Of(Host());
}

Rect MeshGraphic::DrawnArea() const {
  constexpr float Unlimited = 1e6f;
  return {-Unlimited, -Unlimited, 2 * Unlimited, 2 * Unlimited};
}

void MeshGraphic::Draw(DrawList& list, const Paint& paint) {
  if (_mesh == nullptr || !_view || !_place) return;
  std::vector<std::optional<Vector2>> points;
  points.reserve(_mesh->Vertices.size());
  for (const Vector3 vertex : _mesh->Vertices) {
    const std::optional<SpaceView::Projection> projection = _view->Project(_place->ToWorld(vertex));
    points.push_back(projection ? std::optional(projection->Point) : std::nullopt);
  }

  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  vertices.reserve(_mesh->Triangles.size());
  indices.reserve(_mesh->Triangles.size());
  for (std::size_t i = 0; i + 2 < _mesh->Triangles.size(); i += 3) {
    const std::array<std::uint32_t, 3> corners{_mesh->Triangles[i], _mesh->Triangles[i + 1], _mesh->Triangles[i + 2]};
    if (std::ranges::any_of(corners, [&](std::uint32_t corner) { return !points[corner]; })) continue;
    const auto uvOf = [&](std::uint32_t corner) { return _mesh->Uvs[corner] * _tiling; };
    const Vector2 middle = (uvOf(corners[0]) + uvOf(corners[1]) + uvOf(corners[2])) / 3;
    const Vector2 tile{std::floor(middle.X), std::floor(middle.Y)};
    for (const std::uint32_t corner : corners) {
      const Vector2 uv = _sprite == nullptr ? Vector2{} : _sprite->Map(uvOf(corner) - tile);
      indices.push_back(static_cast<std::uint32_t>(vertices.size()));
      vertices.push_back({*points[corner], {255, 255, 255, 255}, uv});
    }
  }
  list.DrawTriangles(_sprite == nullptr ? nullptr : _sprite->Page(), vertices, indices, paint);
}

}  // namespace Engine
