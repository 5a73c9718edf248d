/*
 * Sends the ball to a new place by raising an event, and turns the ball object by the way it has
 * rolled.
 */
#include "game/battle/crit/minigames/BallViews.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/battle/scene/match/BattleHeroBall.h"

namespace Zemlo {

TYPE(BallTaking, Component) {
  Field("_target", &BallTaking::_target);
}
TYPE(BallRollingView, Component) {
  Field("_ball", &BallRollingView::_ball);
  Field("_rotationMultiplier", &BallRollingView::_rotationMultiplier);
}

void BallTaking::Take(bool instant) const {
  RaiseEvent<BattleHeroBall::SetBattleLocationBallMoveTarget>(_target, instant);
}

void BallRollingView::SetupVelocity(Vector2 direction, float speed) const {
  if (speed <= 0 || Dot(direction, direction) < 1e-10f) return;
  // Rolling right lowers the angle: a way of 3 with a multiplier of 2 turns the ball by -6.
  const float turn = direction.X < 0 ? speed : -speed;
  _ball->Rect().SetRotation(_ball->Rect().Rotation() + turn * _rotationMultiplier);
}

}  // namespace Zemlo
