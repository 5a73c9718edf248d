#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Halvik {
class UIFollowWorldTarget;
}

namespace Zemlo {

// Moves a hero to its place in the location.
class BattleHeroPositioner : public Component {
 public:
  // `place` must have the same parent as the hero, or one at the same position.
  void Setup(SceneObject& place, bool animate);

 protected:
  void OnDestroy() override { _move.Finish(); }

 private:
  friend struct BattleHeroPositionerType;

  float _moveDuration = 0.25f;
  Ref<UIFollowWorldTarget> _follow;

  Tween _move;
  Vector2 _destination;
};

}  // namespace Zemlo
