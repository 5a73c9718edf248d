#pragma once

#include <optional>
#include <vector>

#include "engine/math/Quaternion.h"
#include "engine/scene/Component.h"

namespace Engine {

class SpaceTransform;

// Shows the space below it in perspective on its rectangle. Everything is drawn in the order of its distance, the
// farthest first; what is equally far away keeps the order of the scene tree.
class SpaceView final : public Component {
 public:
  struct Projection {
    Vector2 Point;       // in the view's local space
    float Zoom = 0;      // canvas units per unit of the space
    float Distance = 0;  // from the camera, along its direction
  };
  // Returns nullopt for a point that is behind the camera or too near to it.
  std::optional<Projection> Project(Vector3 worldPoint) const;
  // Returns the point on the screen, or nullopt as above.
  std::optional<Vector2> ToScreen(Vector3 worldPoint) const;

  const Ref<SpaceTransform>& Camera() const { return _camera; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;
  int ExecutionOrder() const override;  // after all that move objects

 private:
  friend struct SpaceViewType;
  // An object whose rectangle follows its place in the space.
  struct Figure {
    SpaceTransform* Place;
    int Parent;  // index of the nearest figure above it, or -1
    Vector2 Point;
    Vector2 Scale{1, 1};
    float Distance = 0;
  };

  void AimCamera();
  void CollectFigures(const SceneObject& object, int parent);
  void Show(Figure& figure);
  bool IsOrderChanged();

  Ref<SpaceTransform> _camera;
  float _focalLength = 1600;   // in canvas units
  float _pixelsPerUnit = 100;  // size of a unit in the templates of the shown objects
  float _nearest = 0.5f;

  Vector3 _eye;
  Quaternion _turnToView;
  std::vector<Figure> _figures;  // in tree order
  std::uint64_t _treeVersion = 0;
  std::vector<int> _order;  // indices of the figures, the farthest first
};

}  // namespace Engine
