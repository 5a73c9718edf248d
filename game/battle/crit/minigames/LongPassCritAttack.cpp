/*
 * Runs a round in which a drawn line becomes the path of a ball. OnSetup clears the last round and
 * enables drawing; the end of the stroke sets the ball's speed from the line's length and starts
 * the play. From then on, Step moves the ball, slows it down and checks what it touches, and
 * ChangeDirection bends its way by the drawn points. The state decides which half is active, so
 * SetState is the one place that switches the drawer on and off.
 */
#include "engine/scene/SceneObject.h"
#include "game/battle/crit/minigames/CritMiniGame.h"
#include "game/battle/crit/minigames/LineDrawer.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// A pass that bends like the line that the player draws. It must reach a team-mate and pass the opponents.
class LongPassCritAttack : public CritMiniGame {
 public:
  enum class StateEnum { Drawing, Playing, Won, Lost };

  struct BallConfig {
    float DampingMultiplier = 0.1f;
    float MinSpeed = 5;  // units a step
    float VelocityStartBoostMultiplier = 0.1f;
    float MaxBoostForce = 5;
    float LineLengthMultiplier = 0.5f;
  };

 protected:
  void Awake() override {
    _start = MoveTarget->Rect().LocalPosition();
    _drawer->OnStartDrawing.Add(this, [this] { _tutorial->SetState(0); });
    _drawer->OnStopDrawing.Add(this, &LongPassCritAttack::OnStopDrawing);
  }
  void OnEnable() override {
    CritMiniGame::OnEnable();
    if (const auto* taking = Avatar->Host().GetComponentInParent<BallTaking>()) taking->Take(true);
  }

  void OnSetup(const CritAttackConfig& config) override {
    _index = 0;
    _traveled = _wayToTurn = _speed = 0;
    _direction = {};
    _drawer->Clear();
    SetState(StateEnum::Drawing);
    CritMiniGame::OnSetup(config);
    _tutorial->SetState(1);
  }

  void Update() override {
    ViewSettings->SetPaused(!PlayClock::IsRunning(*this));
    // Steps go on after the end of the play, so that a won ball can roll out.
    if (_state != StateEnum::Drawing) Steps.Run(*this, [this] { Step(); });
  }

 private:
  friend struct LongPassCritAttackType;

  void SetState(StateEnum state) {
    _state = state;
    ResultSwitch->SetState(state);
    _drawer->SetDrawingEnabled(state == StateEnum::Drawing);
  }

  void OnStopDrawing() {
    // A press that ends before it has added a point leaves the state at Drawing, so the player can
    // try again.
    if (_drawer->Points().empty()) {
      _drawer->Clear();
      return;
    }
    if (_start) MoveTarget->Rect().SetLocalPosition(*_start);
    GiveBallTo(*MoveTarget, true);
    // With the default values, a line of 40 units gives 40 * 0.5 * 0.1 = 2 and a speed of 5 * 2 =
    // 10. From 100 units on, the boost stays at 5 and the speed at 25. Below 20 units the ball
    // starts slower than MinSpeed, and the first step lifts it to that.
    const float boost = _drawer->Length() * _ballConfig.LineLengthMultiplier * _ballConfig.VelocityStartBoostMultiplier;
    _speed = _ballConfig.MinSpeed * std::min(_ballConfig.MaxBoostForce, boost);
    // Ends the drawing but keeps the points, which ChangeDirection reads during the whole play.
    SetState(StateEnum::Playing);
    ChangeDirection();
  }

  // The line's start has the greatest influence.
  void ChangeDirection() {
    constexpr float Inertia = 0.2f;
    const std::vector<Vector2>& points = _drawer->Points();
    // Stays 0 when no segment is left; Step then makes no more turns and the ball keeps its
    // direction.
    _wayToTurn = 0;
    if (_index + 1 < points.size()) {
      const Vector2 segment = points[_index + 1] - points[_index];
      // The ball always leaves straight up. Later segments are weighted by 1 / (0.2 * index)
      // against the present direction: 2.5 at index 2, 1.25 at index 4, 0.5 at index 10.
      _direction = _index == 0
                       ? Vector2{0, 1}
                       : (_direction + segment.Normalized() / (Inertia * static_cast<float>(_index))).Normalized();
      _wayToTurn = segment.Length();
      _traveled = 0;
    }
    // A line of a single point has no segment and would leave the ball without a direction.
    if (Dot(_direction, _direction) < 1e-10f) _direction = {0, 1};
  }

  void Step() {
    RectTransform& ball = MoveTarget->Rect();
    ball.SetLocalPosition(ball.LocalPosition() + _direction * _speed);
    BallRolling->SetupVelocity(_direction, _speed);
    // While the play is open the ball never stops short of a result. After a win it may slow down
    // towards 0, for example 25, 22.5, 20.25.
    const float slowest = _state == StateEnum::Won ? 0 : _ballConfig.MinSpeed;
    _speed = std::max(slowest, _speed - _speed * _ballConfig.DampingMultiplier);
    if (_state != StateEnum::Playing) return;
    CheckResult();
    _traveled += _speed;
    if (_state != StateEnum::Playing || _wayToTurn <= 0 || _traveled < _wayToTurn) return;
    // Every second segment steers the ball, and a step makes at most one turn, however fast the
    // ball is.
    _index += 2;
    ChangeDirection();
  }
  void CheckResult() {
    // Opponents come before walls and the win area, so a ball that touches an opponent and the win
    // area in the same step is lost.
    for (const Ref<SceneObject>& obstacle : ViewSettings->GetObstacles()) {
      if (!Reaches(obstacle.Get())) continue;
      GiveBallTo(*obstacle);
      Lose();
      return;
    }
    if (std::ranges::any_of(_walls, [this](const auto& wall) { return Reaches(wall.Get()); })) {
      Lose();
    } else if (const SceneObject* winArea = ViewSettings->GetWinArea(); Reaches(winArea)) {
      GiveBallTo(*winArea);
      SetState(StateEnum::Won);
      ViewSettings->StopAnimations();
    }
  }
  void Lose() {
    SetState(StateEnum::Lost);
    _traveled = 0;
    // Steps still run after a loss; without a direction they leave the ball where it is.
    _direction = {};
    ViewSettings->StopAnimations();
  }

  std::vector<Ref<SceneObject>> _walls;
  Ref<MultiSwitch> _tutorial;  // the hint
  Ref<LineDrawer> _drawer;
  BallConfig _ballConfig;

  StateEnum _state = StateEnum::Drawing;
  std::optional<Vector2> _start;
  Vector2 _direction;
  float _traveled = 0;
  float _wayToTurn = 0;  // 0 after the last turn
  std::size_t _index = 0;
  float _speed = 0;  // units a step
};

using LongPassBallConfig = LongPassCritAttack::BallConfig;

TYPE(LongPassBallConfig, void) {
  Field("DampingMultiplier", &LongPassBallConfig::DampingMultiplier);
  Field("MinSpeed", &LongPassBallConfig::MinSpeed);
  Field("VelocityStartBoostMultiplier", &LongPassBallConfig::VelocityStartBoostMultiplier);
  Field("MaxBoostForce", &LongPassBallConfig::MaxBoostForce);
  Field("LineLengthMultiplier", &LongPassBallConfig::LineLengthMultiplier);
}
TYPE(LongPassCritAttack, CritMiniGame) {
  Field("_walls", &LongPassCritAttack::_walls);
  Field("_tutorial", &LongPassCritAttack::_tutorial);
  Field("_drawer", &LongPassCritAttack::_drawer);
  Field("_ballConfig", &LongPassCritAttack::_ballConfig);
}

}  // namespace Zemlo
