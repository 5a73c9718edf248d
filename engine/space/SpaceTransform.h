#pragma once

#include "engine/math/Quaternion.h"
#include "engine/scene/Component.h"

namespace Engine {

// The position of an object in a 3D space, relative to the nearest ancestor that has one. X points right, Y up and Z
// away from the viewer.
//
// The SpaceView above it moves and scales the object's rectangle accordingly, so that pictures, labels, clips and
// effects in it appear in perspective.
class SpaceTransform final : public Component {
 public:
  Vector3 Position() const { return _position; }
  void SetPosition(Vector3 position) { _position = position; }
  Quaternion Rotation() const { return _rotation; }
  void SetRotation(const Quaternion& rotation) { _rotation = rotation; }
  Vector3 Scale() const { return _scale; }
  void SetScale(Vector3 scale) { _scale = scale; }

  Vector3 WorldPosition() const;
  void SetWorldPosition(Vector3 position);
  Quaternion WorldRotation() const;
  Vector3 WorldScale() const;  // rotations between the scales are ignored
  // Converts a point from this object's space to the world's.
  Vector3 ToWorld(Vector3 point) const;
  Vector3 ToLocal(Vector3 worldPoint) const;

  // False if only the objects below it are shown in perspective. Its own rectangle must then stay centred in the view.
  bool IsProjected() const { return _isProjected; }

  // Returns the nearest one above this object, or null.
  SpaceTransform* Parent() const;
  // Returns that of the object or of its nearest ancestor that has one, or null.
  static SpaceTransform* Of(const SceneObject& object);

 protected:
  void OnFieldsChanged() override { _rotation = Quaternion::FromAngles(_angles); }
  void Awake() override { OnFieldsChanged(); }

 private:
  friend struct SpaceTransformType;

  Vector3 _position;
  Vector3 _angles;  // as the template has them
  Quaternion _rotation;
  Vector3 _scale{1, 1, 1};
  bool _isProjected = true;

  mutable SpaceTransform* _parent = nullptr;
  mutable std::uint64_t _treeVersion = 0;  // of the cached parent
};

}  // namespace Engine
