#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {
class LineGraphic;
}

namespace Zemlo {

// Draws the expected flight of the ball. Positions are in canvas units.
class BattleKickVisualization : public Component {
 public:
  // A finger above the ball points at the goal. One below it pulls the ball back, as in a slingshot.
  void Setup(float force, Vector2 touchPosition);
  void Clear();

  Vector2 TargetPosition() const { return _targetPosition; }  // the end of the flight

 private:
  friend struct BattleKickVisualizationType;

  Ref<LineGraphic> _line;
  Ref<SceneObject> _ball;
  Ref<SceneObject> _target;  // at the height where a kick without force ends
  float _vertexCount = 12;

  Vector2 _targetPosition;
};

}  // namespace Zemlo
