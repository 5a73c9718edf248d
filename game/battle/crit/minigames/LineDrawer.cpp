/*
 * Turns a held pointer into a chain of evenly spaced points and hands them to a line graphic. Each
 * frame, Update looks for a press inside the object's rectangle, then feeds the pointer to
 * AddPoint until the release. An event marks both ends of the stroke. A new stroke goes on from
 * the points already there, since only Clear empties them.
 */
#include "game/battle/crit/minigames/LineDrawer.h"

#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/LineGraphic.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Zemlo {

TYPE(LineDrawer, Component) {
  Field("_line", &LineDrawer::_line);
  Field("_minDistanceBetweenPoints", &LineDrawer::_minDistanceBetweenPoints);
}

void LineDrawer::SetDrawingEnabled(bool isEnabled) {
  _isDrawingEnabled = isEnabled;
  // Drops a stroke in progress without raising OnStopDrawing.
  _isDrawing = false;
  _line->Host().SetActive(isEnabled);
}

void LineDrawer::Clear() {
  _points.clear();
  _line->SetPoints({});
}

void LineDrawer::Update() {
  if (!_isDrawingEnabled) return;
  if (!_isDrawing) {
    const auto* panel = Host().GetComponentInParent<GamePanelBase>();
    const bool starts = Input::WentDown() && Host().Rect().ContainsWorldPoint(Input::Position());
    if (!starts || (panel != nullptr && !panel->TakesInput())) return;
    _isDrawing = true;
    OnStartDrawing.Invoke();
  }
  if (Input::IsHeld()) {
    AddPoint(Host().Rect().ToLocal(Input::Position()) - Host().Rect().LocalRect().Center());
  } else {
    _isDrawing = false;
    OnStopDrawing.Invoke();
  }
}

void LineDrawer::AddPoint(Vector2 point) {
  const std::size_t before = _points.size();
  if (_points.empty()) _points.push_back(point);
  // With a spacing of 5, a pointer 12 units from the last point adds points at 5 and 10; the other
  // 2 units wait for a later frame.
  while (Distance(_points.back(), point) > _minDistanceBetweenPoints) {
    _points.push_back(_points.back() + (point - _points.back()).Normalized() * _minDistanceBetweenPoints);
  }
  if (_points.size() != before) _line->SetPoints(_points);
}

}  // namespace Zemlo
