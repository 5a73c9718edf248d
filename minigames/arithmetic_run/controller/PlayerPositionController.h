#pragma once

#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/PlayerMovement.h"

namespace Zemlo::ArithmeticRun {

class IPlayerPositionController : public ICustomService {
 public:
  virtual Vector2 PlayerSpeed() const = 0;
  virtual Vector2 PlayerPosition() const = 0;
  virtual IWeakObservable<>& PlayerPositionChangedEvent() = 0;
};

class IPlayerMovementController : public ICustomService {
 public:
  virtual const IPlayerMovement* CurrentMovement() const = 0;
  virtual void SetPlayerMovement(std::shared_ptr<const IPlayerMovement> movement) = 0;
  virtual void SetDefaultMovement() = 0;
  virtual IWeakObservable<>& CurrentMovementChangedEvent() = 0;
};

// Moves the player along the lane.
class PlayerPositionController : public ArithmeticRunController,
                                 public IPlayerMovementController,
                                 public IPlayerPositionController {
 public:
  Vector2 PlayerSpeed() const override;
  Vector2 PlayerPosition() const override;
  IWeakObservable<>& PlayerPositionChangedEvent() override { return _playerPositionChangedEvent; }

  const IPlayerMovement* CurrentMovement() const override { return _currentMovement.get(); }
  void SetPlayerMovement(std::shared_ptr<const IPlayerMovement> movement) override;
  void SetDefaultMovement() override;
  IWeakObservable<>& CurrentMovementChangedEvent() override { return _currentMovementChangedEvent; }
  bool IsStopped() const;  // true while the current movement is a StopMovement

  // Lets views place the player again, after the lane has changed.
  void AnnouncePosition() { _playerPositionChangedEvent.Raise(); }

  // A share of the player's highest speed.
  void SetMaxSpeedModifier(float modifier);

 protected:
  void Init(Controller::Game& game) override;
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::Movement); }
  void OnDestroy() override;

 private:
  friend struct PlayerPositionControllerType;

  void SetPosition(Vector2 position);
  // The component outlives the level, so nobody owns it through the pointer.
  std::shared_ptr<const IPlayerMovement> BaseMovement() const;

  Ref<BaseForwardMovement> _baseMovement;
  WeakEvent<> _playerPositionChangedEvent;
  WeakEvent<> _currentMovementChangedEvent;
  std::shared_ptr<const IPlayerMovement> _currentMovement;
  Ref<InputController> _inputController;
};

}  // namespace Zemlo::ArithmeticRun
