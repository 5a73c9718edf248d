/*
 * Projects a textured mesh into the view and draws it as flat triangles. Draw converts the
 * vertices to world space, projects them and passes each visible triangle to AddTriangle. That
 * drops triangles out of sight, divides those for which flat drawing would distort the sprite, and
 * appends the rest. The view and transform are looked up on enabling, and without them or a mesh
 * nothing is drawn.
 */
#include "engine/space/MeshGraphic.h"

#include <algorithm>
#include <cmath>
#include <numeric>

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
  // Starts from zero, so that repeated calls do not add to old normals.
  Normals.assign(Vertices.size(), {});
  for (std::size_t i = 0; i + 2 < Triangles.size(); i += 3) {
    const Vector3 first = Vertices[Triangles[i]];
    // The cross product is twice as long as the triangle's area, so large triangles weigh more in
    // the normal of a shared vertex.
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
  _transform = SpaceTransform::Of(Host());
}

Rect MeshGraphic::DrawnArea() const {
  constexpr float Unlimited = 1e6f;
  // Spans -1e6 to 1e6 on both axes, so the area does not depend on where the mesh is projected.
  return {-Unlimited, -Unlimited, 2 * Unlimited, 2 * Unlimited};
}

void MeshGraphic::Draw(DrawList& list, const Paint& paint) {
  if (_mesh == nullptr || !_view || !_transform) return;
  // Converting every vertex on its own would repeat the work of all objects above.
  const Vector3 origin = _transform->ToWorld({});
  const Vector3 right = _transform->ToWorld({1, 0, 0}) - origin;
  const Vector3 up = _transform->ToWorld({0, 1, 0}) - origin;
  const Vector3 forward = _transform->ToWorld({0, 0, 1}) - origin;
  std::vector<Corner> corners;
  corners.reserve(_mesh->Vertices.size());
  for (std::size_t i = 0; i < _mesh->Vertices.size(); ++i) {
    const Vector3 vertex = _mesh->Vertices[i];
    // Uvs is read with the index of the vertex, so it needs an entry for each one.
    corners.push_back(
        MakeCorner(origin + right * vertex.X + up * vertex.Y + forward * vertex.Z, _mesh->Uvs[i] * _tiling));
  }
  std::vector<Vertex> vertices;
  // This is only an estimate, as division can produce more vertices.
  vertices.reserve(2 * _mesh->Triangles.size());
  for (std::size_t i = 0; i + 2 < _mesh->Triangles.size(); i += 3) {
    const std::array<Corner, 3> triangle{corners[_mesh->Triangles[i]], corners[_mesh->Triangles[i + 1]],
                                         corners[_mesh->Triangles[i + 2]]};
    // A triangle is left out entirely if one of its corners cannot be projected. It is not cut.
    if (std::ranges::all_of(triangle, &Corner::IsVisible)) AddTriangle(vertices, triangle);
  }
  std::vector<std::uint32_t> indices(vertices.size());
  // AddTriangle appends three vertices of its own per triangle, so the indices just count up.
  std::iota(indices.begin(), indices.end(), 0u);
  list.DrawTriangles(_sprite == nullptr ? nullptr : _sprite->Page(), vertices, indices, paint);
}

MeshGraphic::Corner MeshGraphic::MakeCorner(Vector3 position, Vector2 uv) const {
  const std::optional<SpaceView::Projection> projection = _view->Project(position);
  if (!projection) return {.Position = position, .Uv = uv, .Point = {}};
  return {.Position = position, .Uv = uv, .Point = projection->Point, .Distance = projection->Distance};
}

// True if the whole triangle lies beyond one edge of the view.
bool MeshGraphic::IsOutOfSight(const std::array<Corner, 3>& triangle) const {
  const Rect seen = _view->Host().Rect().LocalRect();
  const auto [left, right] = std::minmax({triangle[0].Point.X, triangle[1].Point.X, triangle[2].Point.X});
  const auto [bottom, top] = std::minmax({triangle[0].Point.Y, triangle[1].Point.Y, triangle[2].Point.Y});
  // A triangle that only touches the edge still counts as seen.
  return right < seen.X || left > seen.Right() || top < seen.Y || bottom > seen.Top();
}

// Triangles are drawn without perspective, so one whose corners differ much in distance is divided, unless it shows
// only one row of the sprite.
void MeshGraphic::AddTriangle(std::vector<Vertex>& vertices, const std::array<Corner, 3>& triangle) const {
  constexpr float MaxRatio = 1.08f;
  if (IsOutOfSight(triangle)) return;
  const auto [nearest, farthest] = std::ranges::minmax(triangle, {}, &Corner::Distance);
  const bool isOneRow = triangle[0].Uv.Y == triangle[1].Uv.Y && triangle[1].Uv.Y == triangle[2].Uv.Y;
  // Distances of 10 and 10.5 are close enough, while 10 and 12 exceed the limit of 10.8 and cause
  // a division.
  if (!isOneRow && farthest.Distance > nearest.Distance * MaxRatio) {
    const auto between = [this](const Corner& a, const Corner& b) {
      // The middle is taken in world space and projected anew. Averaging the projected points
      // would repeat the distortion that the division is meant to reduce.
      return MakeCorner((a.Position + b.Position) / 2, (a.Uv + b.Uv) / 2);
    };
    const auto& [a, b, c] = triangle;
    const Corner ab = between(a, b);
    const Corner bc = between(b, c);
    const Corner ca = between(c, a);
    // The four parts keep the winding of the original, and each is checked again for sight and
    // distance.
    AddTriangle(vertices, {a, ab, ca});
    AddTriangle(vertices, {ab, b, bc});
    AddTriangle(vertices, {ca, bc, c});
    AddTriangle(vertices, {ab, bc, ca});
    return;
  }
  const Vector2 middle = (triangle[0].Uv + triangle[1].Uv + triangle[2].Uv) / 3;
  // The middle picks one tile for all three corners. With U from 2 to 3 the middle lies in tile 2,
  // so the corners become 0 and 1, whereas rounding each corner down on its own would turn the 3
  // into 0. The triangle should therefore not extend beyond one tile.
  const Vector2 tile{std::floor(middle.X), std::floor(middle.Y)};
  for (const Corner& corner : triangle) {
    const Vector2 uv = _sprite == nullptr ? Vector2{} : _sprite->Map(corner.Uv - tile);
    vertices.push_back({corner.Point, {255, 255, 255, 255}, uv});
  }
}

}  // namespace Engine
