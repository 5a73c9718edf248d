#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/ObstaclesPositionController.h"

namespace Zemlo::ArithmeticRun {

TYPE(ObstacleView, SteppedComponent) {
  Requires<SpaceTransform>();
}

void ObstacleView::SetupPlace(std::int32_t instanceId) {
  _instanceId = instanceId;
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr || game->ObstaclesPosition() == nullptr) return;
  _positions = game->ObstaclesPosition();
  _level = game->Level();
  if (auto* updated = _positions->GetPositionUpdatedEvent(instanceId)) updated->Subscribe(this, &ObstacleView::Place);
  Place();
}

void ObstacleView::Place() {
  if (!_positions || !_level) return;
  const Vector2 position = _positions->GetPosition(_instanceId);
  if (!_level->HasSegmentAt(position.Y)) return;  // it has left the lane that is shown, and keeps its last place
  SpaceTransform::Of(Host())->SetPosition(_level->GetWorldPosition(position));
}

}  // namespace Zemlo::ArithmeticRun
