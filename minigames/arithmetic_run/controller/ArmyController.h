#pragma once

#include <memory>

#include "minigames/arithmetic_run/controller/SortedLinkedList.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Engine {
class Collider;
class SpaceTransform;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

class IUnitsPositionProvider {
 public:
  virtual ~IUnitsPositionProvider() = default;
  // Returns the place of the next unit in an army of this size.
  virtual Vector3 CreatePosition(std::int32_t activeUnits) = 0;
};

// What the controller needs of the view that owns it.
class IArmyView {
 public:
  virtual SpaceTransform* UnitsParent() const = 0;
  virtual ArmyUnit* UnitTemplate() const = 0;
  virtual SortedLinkedList::Comparer UnitsComparer() const = 0;
  virtual IUnitsPositionProvider& UnitsPositionProvider() const = 0;
  virtual IWeakObservable<std::int64_t>& OnScoreChanged() = 0;  // raised with the number of units
  virtual IWeakObservable<EncounterActiveStateChangedData>& EncounterActiveStateChanged() = 0;
  virtual ArmyUnitState DefaultUnitsState() const = 0;
  // Removes the units that touch the obstacle and returns their number.
  virtual std::int32_t GetCollisionsCount(const Collider& obstacle, bool playOnUnitDeadAnimation) = 0;
  virtual void OnUnitDead(Vector3 position) = 0;

 protected:
  ~IArmyView() = default;
};

// Turns the size of an army into units that appear and fall. Fallen units are kept and used again.
class ArmyController : public Tracked {
 public:
  explicit ArmyController(IArmyView& view);
  ~ArmyController();

  const SortedLinkedList& Units() const { return _units; }
  IWeakObservable<const SortedLinkedList>& ChangedArmySizeEvent() { return _changedArmySizeEvent; }
  ArmyUnitState CurrentUnitsState() const { return _unitsState; }
  void SetCurrentUnitsState(ArmyUnitState state);
  std::int64_t Score() const { return _score; }

  std::int32_t RemoveTouchingUnits(const Collider& obstacle, bool playOnUnitDeadAnimation);
  void Clear();

 private:
  void OnScoreChanged(std::int64_t& count);
  void OnLevelStateChanged(ILevelStateData& state);
  void OnEncounterStateChanged(EncounterActiveStateChangedData& data);
  void AddUnit();
  void Deactivate(const SortedLinkedList::Node& node, bool playsEffects);

  SortedLinkedList _units;
  SortedLinkedList _inactiveUnits;
  WeakEvent<const SortedLinkedList> _changedArmySizeEvent;
  ArmyUnitState _unitsState = ArmyUnitState::Idle;
  std::int64_t _score = 0;
  IArmyView& _view;
};

}  // namespace Zemlo::ArithmeticRun
