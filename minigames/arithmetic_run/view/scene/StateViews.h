#pragma once

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

namespace Zemlo::ArithmeticRun {

class PlayerPositionController;
class ThresholdEncountersController;
class WeaponSlotBehaviour;

// Shows how the level stands.
class GameStateBehaviour : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct GameStateBehaviourType;

  void Apply();

  MultiSwitchProperty<bool> _isStarted;
  MultiSwitchProperty<bool> _isFinished;
  MultiSwitchProperty<LevelResult> _result;
};

// Shows whether the player moves.
class IsMovingBehaviour : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct IsMovingBehaviourType;

  void Apply();

  MultiSwitchProperty<bool> _isMoving;
  Ref<PlayerPositionController> _playerPositionController;
};

// Shows whether something has stopped the player.
class IsStopMovementActiveBehaviour : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct IsStopMovementActiveBehaviourType;

  void Apply();

  MultiSwitchProperty<bool> _isStopped;
  Ref<PlayerPositionController> _playerPositionController;
};

// Shows whether an encounter holds the player, and what the player fights it with.
class ThresholdEncounterStateBehaviour : public Component {
 public:
  enum class WeaponState { Disabled, Default, WeaponSlot };

 protected:
  void OnEnable() override;

 private:
  friend struct ThresholdEncounterStateBehaviourType;

  void Apply();

  MultiSwitchProperty<bool> _isEncounterActive;
  MultiSwitchProperty<WeaponState> _weaponState;
  Ref<WeaponSlotBehaviour> _weaponSlot;
  Ref<ThresholdEncountersController> _thresholdEncountersController;
};

// Knows how much of the level the player has run.
class LevelCompletionTracker : public Component, public IEventListener<LevelInitializedEventData> {
 public:
  float LevelLength() const { return _levelLength; }  // up to the finish line
  float LevelDistance() const { return _levelDistance; }
  IWeakObservable<>& OnDataChangedEvent() { return _dataChangedEvent; }

  void OnEvent(LevelInitializedEventData& /*data*/) override { Bind(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Bind();
  void Apply();

  float _levelLength = 0;
  float _levelDistance = 0;
  WeakEvent<> _dataChangedEvent;
  Ref<PlayerPositionController> _playerPositionController;
};

// Shows on a bar, as a text or both how much of the level the player has run.
class LevelProgress : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct LevelProgressType;

  void Apply();

  Ref<LevelCompletionTracker> _completionTracker;
  Ref<ProgressBarBase> _progressBar;
  Ref<TextSetter> _percent;
};

// Divides the level into stages and shows the current one: 0 at the start, 1, 2...
class LevelStagesTracker : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct LevelStagesTrackerType;

  void Apply();

  Ref<LevelCompletionTracker> _completionTracker;
  std::int32_t _stages = 1;
  MultiSwitchProperty<int> _currentStage;
};

// Shows the place of the level in its list, so that each can have a look of its own.
class LevelLook : public Component, public IEventListener<LevelInitializedEventData> {
 public:
  void OnEvent(LevelInitializedEventData& /*data*/) override { Apply(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct LevelLookType;

  void Apply();

  std::int32_t _looks = 1;  // further levels begin again with the first one
  MultiSwitchProperty<int> _look;
};

}  // namespace Zemlo::ArithmeticRun
