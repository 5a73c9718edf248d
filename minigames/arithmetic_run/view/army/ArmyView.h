/*
 * Describes an army as a view with two exchangeable helpers, one that limits the number of units
 * and one that places them. ArmyView implements IArmyView and passes itself to the ArmyController
 * that it owns, so the controller can reach the parent, the template and the events. Other
 * components read the score and the units through the view, which answers 0 or null while it has
 * no controller.
 */
#pragma once

#include "minigames/arithmetic_run/controller/ArmyController.h"
#include "minigames/arithmetic_run/view/army/ArmyUnit.h"

namespace Zemlo::ArithmeticRun {

// Limits how many units show a score.
class IUnitsAmountProvider {
 public:
  virtual ~IUnitsAmountProvider() = default;
  // Takes points of score and returns a number of units.
  virtual std::int64_t GetCurrentAmount(std::int64_t score) const = 0;
  virtual std::int32_t ArmyMaxSize() const = 0;
  virtual std::int32_t ArmySpawnUnitThreshold() const = 0;
};

// Shows a score as an army.
class ArmyView : public SteppedComponent, public IArmyView {
 public:
  std::int64_t Score() const { return _armyController == nullptr ? 0 : _armyController->Score(); }
  // The list belongs to the controller and ends with it when the view is disabled, so fetch it
  // anew instead of keeping it.
  const SortedLinkedList* Units() const { return _armyController == nullptr ? nullptr : &_armyController->Units(); }
  // Null while the view is disabled.
  IWeakObservable<const SortedLinkedList>* ChangedArmySizeEvent() const {
    // Each enabling creates a new controller, so a subscription does not carry over from one to
    // the next.
    return _armyController == nullptr ? nullptr : &_armyController->ChangedArmySizeEvent();
  }

  SpaceTransform* UnitsParent() const override { return _unitsParent.Get(); }
  ArmyUnit* UnitTemplate() const override { return _unitTemplate.Get(); }
  IUnitsPositionProvider& UnitsPositionProvider() const override;
  IWeakObservable<std::int64_t>& OnScoreChanged() override { return _onScoreChanged; }
  IWeakObservable<EncounterActiveStateChangedData>& EncounterActiveStateChanged() override {
    return _encounterActiveStateChanged;
  }
  std::int32_t GetCollisionsCount(const Collider& obstacle, bool playOnUnitDeadAnimation) override;

 protected:
  // An override calls this before its own work and OnDisable after it, so that the controller
  // exists while the subclass shows scores or ends its subscriptions.
  void OnEnable() override;
  void OnDisable() override;

  const IUnitsAmountProvider* UnitsAmountProvider() const;
  void ShowScore(std::int64_t score);
  void ShowEncounter(EncounterActiveStateChangedData& data) { _encounterActiveStateChanged.Raise(data); }
  void SetUnitsState(ArmyUnitState state);

 private:
  friend struct ArmyViewType;

  Ref<SpaceTransform> _unitsParent;
  Ref<ArmyUnit> _unitTemplate;
  WeakEvent<std::int64_t> _onScoreChanged;
  WeakEvent<EncounterActiveStateChangedData> _encounterActiveStateChanged;
  std::unique_ptr<ArmyController> _armyController;
};

// Fills a disc that grows with the army.
class CircleBasedPositionProvider : public Component, public IUnitsPositionProvider {
 public:
  Vector3 CreatePosition(std::int32_t activeUnits) override;

 private:
  friend struct CircleBasedPositionProviderType;

  float _radiusStep = 0.13f;
  // The degree of the root that turns the count into a radius. A higher value packs the army
  // closer: 64 units take 8 radius steps with 2, but only 4 with 3.
  float _positionsPerRadius = 2;
};

// Follows the settings of the current level.
class PlayerUnitsAmountProvider : public Component, public IUnitsAmountProvider {
 public:
  std::int64_t GetCurrentAmount(std::int64_t score) const override;
  std::int32_t ArmyMaxSize() const override;
  std::int32_t ArmySpawnUnitThreshold() const override;
};

}  // namespace Zemlo::ArithmeticRun
