/*
 * Puts the host at the target's canvas position plus an offset, at once on setup and again in
 * LateUpdate; without a target the host stays where it is.
 */
#include "game/battle/scene/labels/BattleHeroFollower.h"

#include "engine/base/Type.h"
#include "framework/ui/layout/CanvasSpace.h"

namespace Zemlo {

TYPE(BattleHeroFollower, Component) {
  Field("_offset", &BattleHeroFollower::_offset);
}

void BattleHeroFollower::Setup(Ref<SceneObject> target) {
  _target = std::move(target);
  Place();
}

void BattleHeroFollower::Place() {
  if (_target) CanvasSpace::SetPosition(Host(), CanvasSpace::PositionOf(*_target) + _offset);
}

}  // namespace Zemlo
