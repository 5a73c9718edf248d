#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/crit/minigames/BallViews.h"
#include "game/battle/crit/minigames/CritViewSettings.h"
#include "game/battle/crit/minigames/DribbleMovement.h"
#include "game/battle/crit/minigames/FixedSteps.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// The player steers a runner past the opponents to the goal.
class DribbleCritAttack : public CritAttackPanelBase {
 public:
  enum class StateEnum { Playing, Won, Lost };

 protected:
  // Whether an opponent who stops the runner takes the ball.
  virtual bool EnableTakingBall() const { return true; }
  virtual void SetupDefaultBallPosition() { GiveBallTo(*_moveTarget, true); }

  void Awake() override { _start = _moveTarget->Rect().AnchoredPosition(); }
  void OnEnable() override {
    CritAttackPanelBase::OnEnable();
    SetupDefaultBallPosition();
  }

  void OnSetup(const CritAttackConfig& config) override {
    if (_start) _moveTarget->Rect().SetAnchoredPosition(*_start);
    _movementController = std::make_unique<DribbleMovementController>(*_moveTarget, *_movementView, _movementSettings);
    SetState(StateEnum::Playing);
    _viewSettings->Init(config.BattleId.value_or(0), Type());
    _player->Setup(
        UserAvatarConfig(MyPlayerId(), /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
    const Root& root = Live();
    _playerName->SetText(PlayerText(root.Player ? root.Player->Name.Value() : ""));
  }

  void Update() override {
    _viewSettings->SetPaused(!PlayClock::IsRunning(*this));
    if (_movementController) _steps.Run(*this, [this] { Step(); });
  }

 private:
  friend struct DribbleCritAttackType;

  void SetState(StateEnum state) {
    _state = state;
    _resultSwitch->SetState(state);
    _movementController->SetEnabled(state == StateEnum::Playing);
  }

  static void GiveBallTo(const SceneObject& taker, bool instant) {
    if (const auto* taking = taker.GetComponent<BallTaking>()) taking->Take(instant);
  }
  bool Reaches(const SceneObject* place) const {
    return place != nullptr && RectTransformExtensions::Overlaps(*place, *_moveTarget);
  }

  void Step() {
    _movementController->Tick(FixedSteps::StepSeconds);
    _ballRolling->SetupVelocity(_movementController->Direction(),
                                _movementController->Speed() * FixedSteps::StepSeconds);
    if (_state != StateEnum::Playing) return;
    const auto obstacles = _viewSettings->GetObstacles();
    const auto hit = std::ranges::find_if(obstacles, [this](const auto& obstacle) { return Reaches(obstacle.Get()); });
    if (hit != obstacles.end()) {
      if (EnableTakingBall()) GiveBallTo(**hit, false);
      SetState(StateEnum::Lost);
    } else if (Reaches(_viewSettings->GetWinArea())) {
      SetState(StateEnum::Won);
      GiveBallTo(*_moveTarget, false);
    } else {
      return;
    }
    _viewSettings->StopAnimations();
  }

  Ref<MultiSwitch> _resultSwitch;  // a StateEnum
  Ref<SceneObject> _moveTarget;    // the runner
  Ref<TextSetter> _playerName;
  Ref<UserAvatar> _player;
  Ref<CritViewSettings> _viewSettings;
  Ref<DribbleMovementView> _movementView;
  DribbleMovementController::Settings _movementSettings;
  Ref<BallRollingView> _ballRolling;

  std::unique_ptr<DribbleMovementController> _movementController;
  StateEnum _state = StateEnum::Playing;
  FixedSteps _steps;
  std::optional<Vector2> _start;
};

// The ball lies in the goal area, and the runner has to get there.
class TakeOverCritAttack : public DribbleCritAttack {
 protected:
  void SetupDefaultBallPosition() override {}
};

TYPE(DribbleCritAttack, CritAttackPanelBase) {
  Field("_resultSwitch", &DribbleCritAttack::_resultSwitch);
  Field("_moveTarget", &DribbleCritAttack::_moveTarget);
  Field("_playerName", &DribbleCritAttack::_playerName);
  Field("_player", &DribbleCritAttack::_player);
  Field("_viewSettings", &DribbleCritAttack::_viewSettings);
  Field("_movementView", &DribbleCritAttack::_movementView);
  Field("_movementSettings", &DribbleCritAttack::_movementSettings);
  Field("_ballRolling", &DribbleCritAttack::_ballRolling);
}
TYPE(TakeOverCritAttack, DribbleCritAttack) {}

}  // namespace Zemlo
