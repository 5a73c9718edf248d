#pragma once

#include <optional>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/WeakEvent.h"

namespace Zemlo {

// Reports when an object has moved, also through its parents.
class PositionChangedNotifier : public Component {
 public:
  Vector2 Position() const { return Target().Rect().WorldPosition(); }

  WeakEvent<> PositionChangedEvent;

 protected:
  void LateUpdate() override;

 private:
  friend struct PositionChangedNotifierType;

  const SceneObject& Target() const { return _transform ? *_transform : Host(); }

  Ref<SceneObject> _transform;  // defaults to its own object

  std::optional<Vector2> _lastPosition;
};

}  // namespace Zemlo
