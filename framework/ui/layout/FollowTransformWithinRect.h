#pragma once

#include <array>
#include <optional>

#include "engine/scene/Component.h"

namespace Halvik {

// Follows a target while staying inside an area. It can be pinned to an edge of the area.
class FollowTransformWithinRect : public Component {
 public:
  enum class SnapTopOrBottom { Top, Bottom };
  enum class SnapLeftOrRight { Left, Right };

  // Also clears any edge pinning.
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
