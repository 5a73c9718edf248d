#pragma once

#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/controller/ChangesEmitter.h"
#include "minigames/arithmetic_run/view/army/ArmyView.h"

namespace Zemlo::ArithmeticRun {

class PlayerScoreController;
class ThresholdEncountersController;

// The player's army, as the controllers of the obstacles find it.
class IPlayerArmyView : public ICustomService {
 public:
  virtual std::int32_t GetCollisionsCount(const Collider& obstacle, bool playOnUnitDeadAnimation) = 0;
  virtual std::int32_t ArmySpawnUnitThreshold() const = 0;  // points of score for each unit
};

// The player's army and its body in the scene. Units appear and fall one by one while the score counts.
class PlayerArmyView : public ArmyView, public IPlayerArmyView, public IPlayerView, public IChangesApplier {
 public:
  ArmyUnitState DefaultUnitsState() const override { return ArmyUnitState::Run; }
  SortedLinkedList::Comparer UnitsComparer() const override;
  void OnUnitDead(Vector3 position) override;
  std::int32_t GetCollisionsCount(const Collider& obstacle, bool playOnUnitDeadAnimation) override {
    return ArmyView::GetCollisionsCount(obstacle, playOnUnitDeadAnimation);
  }
  std::int32_t ArmySpawnUnitThreshold() const override;
  bool AllChangesApplied() const override { return true; }

  SpaceTransform* Transform() const override;
  SpaceBody* Rigidbody() const override { return _rigidbody.Get(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Step(float seconds) override;

 private:
  friend struct PlayerArmyViewType;

  void OnPlayerScoreChanged(PlayerScoreChanged& change);
  void OnEncounterStateChanged(EncounterActiveStateChangedData& data);
  void CountScore(float seconds);
  void MoveTowardsThreshold();
  void RunOut();

  Ref<SpaceBody> _rigidbody;
  bool _moveTowardsThreshold = true;  // lets the army meet what blocks its way
  Vector3 _restPosition;
  Ref<SpaceTransform> _moveTarget;
  Ref<ThresholdEncountersController> _thresholdEncountersController;
  Ref<PlayerScoreController> _playerScoreController;
  std::optional<PlayerScoreChanged> _shownChange;  // while it is being shown
  float _changeTime = 0;
};

}  // namespace Zemlo::ArithmeticRun
