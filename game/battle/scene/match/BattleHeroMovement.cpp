/*
 * Moves a target to random points around its zero position, one after another, while the component
 * is enabled. OnEnable starts the first move and each completed sequence starts the next one, so
 * the moves form a single chain, which OnDisable ends by killing the sequence.
 */
#include "game/battle/scene/match/BattleHeroMovement.h"

#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

using MovementAreaMargins = BattleHeroMovement::MovementAreaMargins;
using MoveTime = BattleHeroMovement::MoveTime;

TYPE(MovementAreaMargins, void) {
  Field("upMargin", &MovementAreaMargins::Up);
  Field("downMargin", &MovementAreaMargins::Down);
  Field("leftMargin", &MovementAreaMargins::Left);
  Field("rightMargin", &MovementAreaMargins::Right);
}
TYPE(MoveTime, void) {
  Field("minMultiplier", &MoveTime::MinMultiplier);
  Field("maxMultiplier", &MoveTime::MaxMultiplier);
  Field("timeStep", &MoveTime::TimeStep);
}
TYPE(BattleHeroMovement, Component) {
  Field("_targetToMove", &BattleHeroMovement::_targetToMove);
  Field("_movementAreaMargins", &BattleHeroMovement::_movementAreaMargins);
  Field("_moveTime", &BattleHeroMovement::_moveTime);
  Field("_maxMovementInterval", &BattleHeroMovement::_maxMovementInterval);
}

void BattleHeroMovement::OnEnable() {
  Move();
}
void BattleHeroMovement::OnDisable() {
  _moveSequence.Kill();
}

void BattleHeroMovement::Move() {
  Random& random = Random::Shared();
  const auto& [up, down, left, right] = _movementAreaMargins;
  // The upper multiplier is excluded: 2 and 5 with a step of 0.5 give 1, 1.5 or 2 seconds.
  const float seconds =
      _moveTime.TimeStep * static_cast<float>(random.Integer(_moveTime.MinMultiplier, _moveTime.MaxMultiplier));
  // Up and down are seen along the pitch, so they bound the way across the screen.
  const Vector2 destination{random.Float(-down, up), random.Float(-left, right)};
  const float pause = random.Float(0, _maxMovementInterval);
  // X waits for the pause, while Y is inserted at 0 and starts at once. With a pause of 1 and a
  // move of 2 seconds, Y runs from 0 to 2 and X from 1 to 3, which bends the path.
  _moveSequence = TweenSequence::Create(this)
                      .AppendInterval(pause)
                      .Append(Tween::PositionX(*_targetToMove, destination.X, seconds).SetEase(Ease::InOutQuad))
                      .Insert(0, Tween::PositionY(*_targetToMove, destination.Y, seconds).SetEase(Ease::InOutCubic));
  _moveSequence.OnComplete([this] {
    if (IsRunning()) Move();
  });
}

}  // namespace Zemlo
