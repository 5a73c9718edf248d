/*
 * Keeps the units of the army in step with the score. A score event adds or removes as many units
 * as the score has changed, while RemoveTouchingUnits takes away those that an obstacle hits and
 * corrects the stored score itself. Units move between an active and an inactive list, so a fallen
 * unit is reused with its old position. Level and encounter events set the behaviour that the
 * active units share.
 */
#include "minigames/arithmetic_run/controller/ArmyController.h"

#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/view/army/ArmyUnit.h"

namespace Zemlo::ArithmeticRun {

namespace {

// Reverses an order, so that positions that come late among the active units come early among the
// inactive ones. Without a comparer the result always says false.
SortedLinkedList::Comparer OppositeOf(SortedLinkedList::Comparer comparer) {
  if (!comparer) return [](Vector3, Vector3) { return false; };
  return [comparer = std::move(comparer)](Vector3 added, Vector3 existing) { return !comparer(added, existing); };
}

}  // namespace

ArmyController::ArmyController(IArmyView& view)
    : _units(view.UnitsComparer()), _inactiveUnits(OppositeOf(view.UnitsComparer())), _view(view) {
  _view.OnScoreChanged().Subscribe(this, &ArmyController::OnScoreChanged);
  _view.EncounterActiveStateChanged().Subscribe(this, &ArmyController::OnEncounterStateChanged);
  if (auto* state = FindInGame(&Controller::Game::LevelState)) {
    state->GameStateChangedEvent().Subscribe(this, &ArmyController::OnLevelStateChanged);
  }
}

ArmyController::~ArmyController() {
  _view.OnScoreChanged().Unsubscribe(this, &ArmyController::OnScoreChanged);
  _view.EncounterActiveStateChanged().Unsubscribe(this, &ArmyController::OnEncounterStateChanged);
}

void ArmyController::SetCurrentUnitsState(ArmyUnitState state) {
  // Remembered for AddUnit, which gives it to units that join later.
  _unitsState = state;
  _units.ForEach([state](ArmyUnit& unit, Vector3) { unit.ChangeBehaviour(state); });
}

void ArmyController::OnLevelStateChanged(ILevelStateData& state) {
  if (state.IsStarted() && !state.IsFinished()) SetCurrentUnitsState(_view.DefaultUnitsState());
}

void ArmyController::OnEncounterStateChanged(EncounterActiveStateChangedData& data) {
  SetCurrentUnitsState(data.State ? ArmyUnitState::Shoot : _view.DefaultUnitsState());
}

void ArmyController::OnScoreChanged(std::int64_t& count) {
  const std::int64_t difference = count - _score;
  _score = count;
  if (difference == 0) return;
  // At most one of the two loops does anything. From 5 to 8 the difference is 3 and three units
  // are added; from 8 to 6 it is -2 and two are removed, or fewer if the list runs empty.
  for (std::int64_t i = 0; i < difference; ++i) AddUnit();
  for (std::int64_t i = 0; i < -difference; ++i) {
    const std::optional<SortedLinkedList::Node> first = _units.PopFirst();
    if (!first) break;
    Deactivate(*first, true);
  }
  _changedArmySizeEvent.Raise(_units);
}

void ArmyController::AddUnit() {
  SortedLinkedList::Node node;
  if (const std::optional<SortedLinkedList::Node> fallen = _inactiveUnits.PopFirst()) node = *fallen;
  // True if there was no fallen unit to reuse, or if its object no longer exists. A new unit gets
  // the position for the current count of active units, which is 0 for the first.
  if (!node.Unit) {
    node.Unit = ResourceManager::InstantiateInactive(_view.UnitTemplate()->Host(), &_view.UnitsParent()->Host())
                    .GetComponent<ArmyUnit>();
    node.Position = _view.UnitsPositionProvider().CreatePosition(_units.Count());
  }
  // The unit is placed before it is activated, so that it does not appear at another spot first.
  node.Unit->SetLocalPosition(node.Position);
  node.Unit->Host().SetActive(true);
  node.Unit->ChangeBehaviour(_unitsState);
  _units.Add(node.Unit, node.Position);
}

void ArmyController::Deactivate(const SortedLinkedList::Node& node, bool playsEffects) {
  if (!node.Unit) return;
  if (playsEffects) _view.OnUnitDead(node.Unit->WorldPosition());
  node.Unit->Host().SetActive(false);
  _inactiveUnits.Add(node.Unit, node.Position);
}

std::int32_t ArmyController::RemoveTouchingUnits(const Collider& obstacle, bool playOnUnitDeadAnimation) {
  constexpr float Reach = 1.5f;  // in radii of a unit
  const std::vector<SortedLinkedList::Node> touching = _units.Remove([&obstacle](ArmyUnit& unit) {
    const Vector3 position = unit.WorldPosition();
    const float radius = unit.Collider() == nullptr ? 0 : unit.Collider()->WorldRadius();
    // A unit with a radius of 0.4 is hit within 1.5 * 0.4 = 0.6 of the obstacle's bounds. Without
    // a collider the radius is 0, so only a distance of 0 counts.
    return Distance(position, obstacle.ClosestPointOnBounds(position)) <= Reach * radius;
  });
  if (touching.empty()) return 0;
  for (const SortedLinkedList::Node& node : touching) Deactivate(node, playOnUnitDeadAnimation);
  // Keeps the units from being removed twice. If 3 of 10 are hit, the stored score becomes 7, and
  // a later score event with 7 finds no difference.
  _score -= static_cast<std::int64_t>(touching.size());
  _changedArmySizeEvent.Raise(_units);
  return static_cast<std::int32_t>(touching.size());
}

void ArmyController::Clear() {
  // The inactive units are still objects in the scene, so they have to be destroyed as well.
  for (SortedLinkedList* list : {&_units, &_inactiveUnits}) {
    list->ForEach([](ArmyUnit& unit, Vector3) { ResourceManager::Destroy(unit.Host()); });
    list->Clear();
  }
}

}  // namespace Zemlo::ArithmeticRun
