/*
 * Runs the dribbling game in fixed steps: the controller moves the runner by the joystick, the
 * ball rolls along, and the first overlap with an obstacle or the win area ends the game. SetState
 * keeps the result switch and the controller in line with the state. In the take-over variant the
 * runner starts without the ball.
 */
#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "game/battle/crit/minigames/CritMiniGame.h"
#include "game/battle/crit/minigames/DribbleMovement.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// The player steers a runner past the opponents to the goal.
class DribbleCritAttack : public CritMiniGame {
 public:
  enum class StateEnum { Playing, Won, Lost };

 protected:
  // Whether an opponent who stops the runner takes the ball.
  virtual bool EnableTakingBall() const { return true; }
  virtual void SetupDefaultBallPosition() { GiveBallTo(*MoveTarget, true); }

  void Awake() override { _start = MoveTarget->Rect().AnchoredPosition(); }
  void OnEnable() override {
    CritMiniGame::OnEnable();
    SetupDefaultBallPosition();
  }

  void OnSetup(const CritAttackConfig& config) override {
    if (_start) MoveTarget->Rect().SetAnchoredPosition(*_start);
    // Has to exist before SetState, which uses it at once. Until it does, Update runs no steps.
    _movementController = std::make_unique<DribbleMovementController>(*MoveTarget, *_movementView, _movementSettings);
    SetState(StateEnum::Playing);
    CritMiniGame::OnSetup(config);
  }

  void Update() override {
    ViewSettings->SetPaused(!PlayClock::IsRunning(*this));
    if (_movementController) Steps.Run(*this, [this] { Step(); });
  }

 private:
  friend struct DribbleCritAttackType;

  void SetState(StateEnum state) {
    _state = state;
    ResultSwitch->SetState(state);
    _movementController->SetEnabled(state == StateEnum::Playing);
  }

  void Step() {
    _movementController->Tick(FixedSteps::StepSeconds);
    // This is the way of one step: at a speed of 135 it is 135 / 60 = 2.25 units.
    BallRolling->SetupVelocity(_movementController->Direction(),
                               _movementController->Speed() * FixedSteps::StepSeconds);
    // Steps go on after the end, but the disabled controller has no direction left, so the ball
    // stops rolling too.
    if (_state != StateEnum::Playing) return;
    const auto obstacles = ViewSettings->GetObstacles();
    // Obstacles come first: a runner who touches one in the same step as the win area loses.
    const auto hit = std::ranges::find_if(obstacles, [this](const auto& obstacle) { return Reaches(obstacle.Get()); });
    if (hit != obstacles.end()) {
      if (EnableTakingBall()) GiveBallTo(**hit);
      SetState(StateEnum::Lost);
    } else if (Reaches(ViewSettings->GetWinArea())) {
      SetState(StateEnum::Won);
      // This matters to the take-over game, where the runner has not been given the ball before.
      GiveBallTo(*MoveTarget);
    } else {
      return;
    }
    ViewSettings->StopAnimations();
  }

  Ref<DribbleMovementView> _movementView;
  DribbleMovementController::Settings _movementSettings;

  std::unique_ptr<DribbleMovementController> _movementController;
  StateEnum _state = StateEnum::Playing;
  std::optional<Vector2> _start;
};

// The ball lies in the goal area, and the runner has to get there.
class TakeOverCritAttack : public DribbleCritAttack {
 protected:
  void SetupDefaultBallPosition() override {}
};

TYPE(DribbleCritAttack, CritMiniGame) {
  Field("_movementView", &DribbleCritAttack::_movementView);
  Field("_movementSettings", &DribbleCritAttack::_movementSettings);
}
TYPE(TakeOverCritAttack, DribbleCritAttack) {}

}  // namespace Zemlo
