/*
 * Moves the ball across the pitch to the last target it was sent, and follows that target from
 * then on. OnEvent takes the target, Update moves the host over the canvas at _moveSpeed, and Hop
 * tweens the height of _ball separately for about the time the way should take. OnDisable forgets
 * the target, so by default the next event makes the ball jump to its place.
 */
#include "engine/animation/Tween.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Trail.h"
#include "framework/ui/layout/CanvasSpace.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "game/battle/scene/match/BattleHeroBall.h"
#include "game/flow/RefreshedOn.h"

namespace Zemlo {

// The ball on the pitch. It hops to its next owner and stays at their feet.
class BattleLocationBallMovement : public ListeningTo<Component, BattleHeroBall::SetBattleLocationBallMoveTarget> {
 public:
  void OnEvent(BattleHeroBall::SetBattleLocationBallMoveTarget& event) override {
    if (!event.BallMoveTarget || PanelOf(*event.BallMoveTarget) != PanelOf(Host())) return;
    // This comes before the test for a repeated target, so a repeat can still change the mode,
    // though it starts no hop.
    _isInstant = event.Instant.value_or(!_currentTarget);
    if (event.BallMoveTarget == _currentTarget) return;
    _currentTarget = event.BallMoveTarget;
    if (!_isInstant) Hop();
  }

 protected:
  void OnDisable() override {
    _currentTarget = nullptr;
    _ballSequence.Kill();
    ListeningWhileEnabled::OnDisable();
  }

  void Update() override {
    if (!_currentTarget) return;
    const Vector2 target = CanvasSpace::PositionOf(*_currentTarget);
    const Vector2 position = CanvasSpace::PositionOf(Host());
    const float distance = Distance(position, target);
    const float step = _moveSpeed * Time::DeltaTime();
    // At a speed of 600 and a frame of 0.02 seconds the step is 12, so from 30 away the ball
    // covers 12/30 of the way. A distance of 0 counts as arriving, which keeps it out of the
    // division below.
    const bool arrives = _isInstant || distance <= step;
    if (_trail) _trail->SetEmitting(!arrives);
    CanvasSpace::SetPosition(Host(), arrives ? target : position + (target - position) * (step / distance));
  }

 private:
  friend struct BattleLocationBallMovementType;

  // Panels on top of each other may each have a ball.
  static const GamePanelBase* PanelOf(const SceneObject& object) {
    return object.GetComponentInParent<GamePanelBase>();
  }

  void Hop() {
    constexpr float ShortHop = 0.5f;
    const float seconds =
        Distance(CanvasSpace::PositionOf(Host()), CanvasSpace::PositionOf(*_currentTarget)) / _moveSpeed;
    const bool isLong = seconds > ShortHop;
    const float height = isLong ? _ballPassHeight : _ballPassHeight / 3;
    // A pass of 1 second rises for 0.3 and falls for 0.7; one of 0.4 seconds rises to a third of
    // the height, with 0.2 each way.
    const float rise = isLong ? 0.3f * seconds : 0.5f * seconds;
    // An unfinished hop has to end first, or two sequences would set the height of _ball at once.
    _ballSequence.Kill();
    _ballSequence = TweenSequence::Create(this)
                        .Append(Tween::PositionY(*_ball, height, rise).SetEase(Ease::OutQuad))
                        .Append(Tween::PositionY(*_ball, 0, seconds - rise).SetEase(Ease::OutBounce));
  }

  Ref<SceneObject> _ball;
  Ref<Trail> _trail;
  float _moveSpeed = 0;       // canvas units a second
  float _ballPassHeight = 0;  // canvas units

  Ref<SceneObject> _currentTarget;
  bool _isInstant = false;
  TweenSequence _ballSequence;
};

TYPE(BattleLocationBallMovement, Component) {
  Field("_ball", &BattleLocationBallMovement::_ball);
  Field("_trail", &BattleLocationBallMovement::_trail).Optional();
  Field("_moveSpeed", &BattleLocationBallMovement::_moveSpeed);
  Field("_ballPassHeight", &BattleLocationBallMovement::_ballPassHeight);
}

}  // namespace Zemlo
