#pragma once

#include <array>
#include <optional>

#include "engine/scene/Component.h"

namespace Halvik {

// Stays on a target and within an area; it can be held at an edge of it.
class FollowTransformWithinRect : public Component {
 public:
  enum class SnapTopOrBottom { Top, Bottom };
  enum class SnapLeftOrRight { Left, Right };

  // Lets go of the edges too.
  void SetTarget(SceneObject* target);
  void SetAllowedArea(SceneObject* area) { _allowedArea = area; }
  void ForceSnap(std::optional<SnapTopOrBottom> vertical, std::optional<SnapLeftOrRight> horizontal);

 protected:
  void LateUpdate() override;

 private:
  friend struct FollowTransformWithinRectType;

  Ref<SceneObject> _target;
  Ref<SceneObject> _allowedArea;
  std::optional<SnapTopOrBottom> _vertical;
  std::optional<SnapLeftOrRight> _horizontal;
};

}  // namespace Halvik
