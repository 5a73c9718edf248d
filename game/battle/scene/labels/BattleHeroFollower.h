#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Zemlo {

// Keeps its object over another one.
class BattleHeroFollower : public Component {
 public:
  void Setup(Ref<SceneObject> target);  // null stops following

 protected:
  void LateUpdate() override { Place(); }

 private:
  friend struct BattleHeroFollowerType;

  void Place();

  Vector2 _offset;  // in canvas units
  Ref<SceneObject> _target;
};

}  // namespace Zemlo
