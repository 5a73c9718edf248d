#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/math/Vector3.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

class SpaceTransform;
class SpaceView;

// The triangles of a surface in a 3D space.
struct Mesh {
  struct Tangent {
    Vector3 Direction;
    float Side = 1;  // 1 or -1: the orientation of the third axis
  };

  std::string Name;
  std::vector<Vector3> Vertices;
  std::vector<Vector2> Uvs;  // 0 to 1 from the lower left corner of the texture, before tiling
  std::vector<Tangent> Tangents;
  std::vector<Vector3> Normals;
  std::vector<std::uint32_t> Triangles;

  // Computes a smooth normal for each vertex.
  void RecalculateNormals();
};

// Draws a mesh in the space of the SpaceView above it. Its object needs a SpaceTransform that is not projected, and a
// `depth` that puts it behind or before the figures. Triangles that reach behind the camera are left out, and each must
// lie within one tile of the sprite.
class MeshGraphic : public Graphic {
 public:
  const std::shared_ptr<const Mesh>& CurrentMesh() const { return _mesh; }
  void SetMesh(std::shared_ptr<const Mesh> mesh);
  // How often the sprite repeats across the mesh.
  Vector2 Tiling() const { return _tiling; }
  void SetTiling(Vector2 tiling);

  bool Touches(Vector2 /*point*/) const override { return false; }

 protected:
  void OnEnable() override;
  void LateUpdate() override { MarkChanged(); }  // the camera may have moved
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override;

 private:
  friend struct MeshGraphicType;
  struct Corner {
    Vector3 Position;  // in the world
    Vector2 Uv;
    Vector2 Point;       // in the view
    float Distance = 0;  // 0 if it is behind the camera

    bool IsVisible() const { return Distance > 0; }
  };

  Corner MakeCorner(Vector3 position, Vector2 uv) const;
  bool IsOutOfSight(const std::array<Corner, 3>& triangle) const;
  void AddTriangle(std::vector<Vertex>& vertices, const std::array<Corner, 3>& triangle) const;

  std::shared_ptr<Sprite> _sprite;
  std::shared_ptr<const Mesh> _mesh;
  Vector2 _tiling{1, 1};
  Ref<SpaceView> _view;
  Ref<SpaceTransform> _transform;
};

}  // namespace Engine
