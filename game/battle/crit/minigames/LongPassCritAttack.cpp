#include "engine/scene/SceneObject.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/crit/minigames/BallViews.h"
#include "game/battle/crit/minigames/CritViewSettings.h"
#include "game/battle/crit/minigames/FixedSteps.h"
#include "game/battle/crit/minigames/LineDrawer.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// A pass that bends like the line that the player draws. It must reach a team-mate and pass the opponents.
class LongPassCritAttack : public CritAttackPanelBase {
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
    _start = _moveTarget->Rect().LocalPosition();
    _drawer->OnStartDrawing.Add(this, [this] { _tutorial->SetState(0); });
    _drawer->OnStopDrawing.Add(this, &LongPassCritAttack::OnStopDrawing);
  }
  void OnEnable() override {
    CritAttackPanelBase::OnEnable();
    if (const auto* taking = _player->Host().GetComponentInParent<BallTaking>()) taking->Take(true);
  }

  void OnSetup(const CritAttackConfig& config) override {
    _index = 0;
    _traveled = _wayToTurn = _speed = 0;
    _direction = {};
    _drawer->Clear();
    SetState(StateEnum::Drawing);
    _viewSettings->Init(config.BattleId.value_or(0), Type());
    _player->Setup(
        UserAvatarConfig(MyPlayerId(), /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
    const Root& root = Live();
    _playerName->SetText(PlayerText(root.Player ? root.Player->Name.Value() : ""));
    _tutorial->SetState(1);
  }

  void Update() override {
    _viewSettings->SetPaused(!PlayClock::IsRunning(*this));
    if (_state != StateEnum::Drawing) _steps.Run(*this, [this] { Step(); });
  }

 private:
  friend struct LongPassCritAttackType;

  void SetState(StateEnum state) {
    _state = state;
    _resultSwitch->SetState(state);
    _drawer->SetDrawingEnabled(state == StateEnum::Drawing);
  }

  void OnStopDrawing() {
    if (_drawer->Points().empty()) {
      _drawer->Clear();
      return;
    }
    if (_start) _moveTarget->Rect().SetLocalPosition(*_start);
    if (const auto* taking = _moveTarget->GetComponent<BallTaking>()) taking->Take(true);
    const float boost = _drawer->Length() * _ballConfig.LineLengthMultiplier * _ballConfig.VelocityStartBoostMultiplier;
    _speed = _ballConfig.MinSpeed * std::min(_ballConfig.MaxBoostForce, boost);
    SetState(StateEnum::Playing);
    ChangeDirection();
  }

  // The line's start has the greatest influence.
  void ChangeDirection() {
    constexpr float Inertia = 0.2f;
    const std::vector<Vector2>& points = _drawer->Points();
    _wayToTurn = 0;
    if (_index + 1 < points.size()) {
      const Vector2 segment = points[_index + 1] - points[_index];
      _direction = _index == 0
                       ? Vector2{0, 1}
                       : (_direction + segment.Normalized() / (Inertia * static_cast<float>(_index))).Normalized();
      _wayToTurn = segment.Length();
      _traveled = 0;
    }
    if (Dot(_direction, _direction) < 1e-10f) _direction = {0, 1};
  }

  void Step() {
    RectTransform& ball = _moveTarget->Rect();
    ball.SetLocalPosition(ball.LocalPosition() + _direction * _speed);
    _ballRolling->SetupVelocity(_direction, _speed);
    const float slowest = _state == StateEnum::Won ? 0 : _ballConfig.MinSpeed;
    _speed = std::max(slowest, _speed - _speed * _ballConfig.DampingMultiplier);
    if (_state != StateEnum::Playing) return;
    CheckResult();
    _traveled += _speed;
    if (_state != StateEnum::Playing || _wayToTurn <= 0 || _traveled < _wayToTurn) return;
    _index += 2;
    ChangeDirection();
  }

  bool Reaches(const SceneObject* place) const {
    return place != nullptr && RectTransformExtensions::Overlaps(*place, *_moveTarget);
  }
  static void GiveBallTo(const SceneObject& taker) {
    if (const auto* taking = taker.GetComponent<BallTaking>()) taking->Take(false);
  }

  void CheckResult() {
    for (const Ref<SceneObject>& obstacle : _viewSettings->GetObstacles()) {
      if (!Reaches(obstacle.Get())) continue;
      GiveBallTo(*obstacle);
      Lose();
      return;
    }
    if (std::ranges::any_of(_walls, [this](const auto& wall) { return Reaches(wall.Get()); })) {
      Lose();
    } else if (const SceneObject* winArea = _viewSettings->GetWinArea(); Reaches(winArea)) {
      GiveBallTo(*winArea);
      SetState(StateEnum::Won);
      _viewSettings->StopAnimations();
    }
  }
  void Lose() {
    SetState(StateEnum::Lost);
    _traveled = 0;
    _direction = {};
    _viewSettings->StopAnimations();
  }

  Ref<MultiSwitch> _resultSwitch;  // a StateEnum
  Ref<SceneObject> _moveTarget;    // the ball's place
  Ref<TextSetter> _playerName;
  Ref<UserAvatar> _player;
  Ref<CritViewSettings> _viewSettings;
  std::vector<Ref<SceneObject>> _walls;
  Ref<MultiSwitch> _tutorial;  // the hint
  Ref<LineDrawer> _drawer;
  Ref<BallRollingView> _ballRolling;
  BallConfig _ballConfig;

  StateEnum _state = StateEnum::Drawing;
  FixedSteps _steps;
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
TYPE(LongPassCritAttack, CritAttackPanelBase) {
  Field("_resultSwitch", &LongPassCritAttack::_resultSwitch);
  Field("_moveTarget", &LongPassCritAttack::_moveTarget);
  Field("_playerName", &LongPassCritAttack::_playerName);
  Field("_player", &LongPassCritAttack::_player);
  Field("_viewSettings", &LongPassCritAttack::_viewSettings);
  Field("_walls", &LongPassCritAttack::_walls);
  Field("_tutorial", &LongPassCritAttack::_tutorial);
  Field("_drawer", &LongPassCritAttack::_drawer);
  Field("_ballRolling", &LongPassCritAttack::_ballRolling);
  Field("_ballConfig", &LongPassCritAttack::_ballConfig);
}

}  // namespace Zemlo
