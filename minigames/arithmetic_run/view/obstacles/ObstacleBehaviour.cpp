/*
 * Places an obstacle's view in the world and keeps it there by listening to the position updates
 * of its instance id. SetupPlace looks up the controllers once, and Place reuses them for each
 * update.
 */
#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/ObstaclesPositionController.h"

namespace Zemlo::ArithmeticRun {

TYPE(ObstacleView, SteppedComponent) {
  Requires<SpaceTransform>();
}

void ObstacleView::FillLevelWidth(SpaceTransform& transform) {
  const auto* level = FindInGame(&Controller::Game::Level);
  // Replaces the whole scale: a width of 6 gives {6, 1, 1}, which fits a shape one unit wide.
  if (level != nullptr) transform.SetScale({static_cast<float>(level->LevelWidth()), 1, 1});
}

void ObstacleView::SetupPlace(std::int32_t instanceId) {
  _instanceId = instanceId;
  _positions = FindInGame(&Controller::Game::ObstaclesPosition);
  _level = FindInGame(&Controller::Game::Level);
  if (!_positions) return;
  if (auto* updated = _positions->GetPositionUpdatedEvent(instanceId)) updated->Subscribe(this, &ObstacleView::Place);
  // The event tells only of later changes, so the first position is set by hand.
  Place();
}

void ObstacleView::Place() {
  if (!_positions || !_level) return;
  const Vector2 position = _positions->GetPosition(_instanceId);
  if (!_level->HasSegmentAt(position.Y)) return;  // it has left the lane that is shown, and keeps its last place
  SpaceTransform::Of(Host())->SetPosition(_level->GetWorldPosition(position));
}

}  // namespace Zemlo::ArithmeticRun
