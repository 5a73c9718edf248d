/*
 * Draws the flight as a quadratic Bezier curve from the ball past a bend to the end point, and
 * keeps that end as the aim until Clear.
 */
#include "game/battle/crit/kick/BattleKickVisualization.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/graphic/LineGraphic.h"
#include "framework/ui/layout/CanvasSpace.h"

namespace Zemlo {

TYPE(BattleKickVisualization, Component) {
  Field("_line", &BattleKickVisualization::_line);
  Field("_ball", &BattleKickVisualization::_ball);
  Field("_target", &BattleKickVisualization::_target);
  Field("_vertexCount", &BattleKickVisualization::_vertexCount);
}

void BattleKickVisualization::Setup(float force, Vector2 touchPosition) {
  constexpr float Bend = 0.8f;  // the share of the way at which the flight bends
  constexpr float Rise = 0.85f;
  constexpr float Swerve = 0.1f / 20;

  const Vector2 ball = CanvasSpace::PositionOf(*_ball);
  const bool pointsAtGoal = touchPosition.Y > ball.Y;
  if (pointsAtGoal) force *= 0.8f;
  const float goalY = CanvasSpace::PositionOf(*_target).Y;
  // A finger that is not above the ball has its X mirrored around 0. When pointing at the goal, a
  // force of 100 shrinks to 80, and the end lies 80 * 0.85 = 68 above the target.
  const Vector2 end{pointsAtGoal ? touchPosition.X : -touchPosition.X, goalY + force * Rise};
  Vector2 middle = Lerp(ball, end, Bend);
  // The bend moves towards the ball's X by 0.005 for each unit of force: by 40% at 80, and all the
  // way from 200 on.
  middle.X += std::min(force * Swerve, 1.f) * (ball.X - middle.X);

  const Canvas* canvas = Canvas::RootOf(Host());
  const auto toLine = [&](Vector2 point) {
    return _line->Host().Rect().ToLocal(canvas == nullptr ? point : canvas->ToScreen(point));
  };
  std::vector<Vector2> points;
  for (float share = 0; share <= 1; share += 1 / _vertexCount) {
    points.push_back(toLine(Lerp(Lerp(ball, middle, share), Lerp(middle, end, share), share)));
  }
  _line->SetPoints(std::move(points));
  _targetPosition = end;
}

void BattleKickVisualization::Clear() {
  _line->SetPoints({});
  _targetPosition = {};
}

}  // namespace Zemlo
