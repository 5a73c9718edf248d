/*
 * Turns a drag on the view into movement of a target. The view reports the finger through OnTap,
 * and the controller remembers where it went down. Each Tick first moves the target with the
 * direction and speed of the tick before, then redraws the joystick and works out the next ones.
 * After the release, the target glides on in its last direction until the speed is used up.
 */
#include "game/battle/crit/minigames/DribbleMovement.h"

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"

namespace Zemlo {

using DribbleMovementSettings = DribbleMovementController::Settings;

TYPE(DribbleMovementSettings, void) {
  Field("Speed", &DribbleMovementSettings::Speed);
  Field("Damping", &DribbleMovementSettings::Damping);
}
TYPE(DribbleMovementView, Component) {
  Field("_switch", &DribbleMovementView::_switch);
  Field("_background", &DribbleMovementView::_background);
  Field("_joystick", &DribbleMovementView::_joystick);
  Field("_range", &DribbleMovementView::_range);
}

void DribbleMovementView::Setup(std::optional<Vector2> startPosition, std::optional<Vector2> endPosition, bool active) {
  _switch->SetState(active);
  if (startPosition) _background->Rect().SetLocalPosition(*startPosition);
  const Vector2 way = endPosition.value_or(Vector2()) - startPosition.value_or(Vector2());
  // The knob keeps its direction but goes no further than `_range`: a way of 200 with a range of
  // 80 shows 80.
  _joystick->Rect().SetLocalPosition(way.Normalized() * std::min(way.Length(), _range));
}

Vector2 DribbleMovementView::PointerPosition() const {
  return Host().Rect().ToLocal(Input::Position()) - Host().Rect().LocalRect().Center();
}

DribbleMovementController::DribbleMovementController(SceneObject& target, DribbleMovementView& view,
                                                     const Settings& settings)
    : _target(&target), _view(&view), _settings(settings) {
  view.OnTap = WhileAlive(this, [this](bool isDown) { OnTap(isDown); });
  view.Setup({}, {}, true);
}

void DribbleMovementController::OnTap(bool isDown) {
  _wasTap = true;
  if (!isDown || !_enabled) {
    _startPosition.reset();
  } else if (!_startPosition) {
    // Another press during a drag leaves the start where it is.
    _startPosition = _view->PointerPosition();
  }
}

void DribbleMovementController::SetEnabled(bool isEnabled) {
  _enabled = isEnabled;
  if (isEnabled) return;
  _startPosition.reset();
  _direction = {};
}

void DribbleMovementController::Tick(float deltaTime) {
  // The first edge is tested with the new position and the second with the old one.
  const auto move = [&](float before, float direction, float size, float room) {
    const float after = before + direction * _currentSpeed * deltaTime;
    // Past the edge, the target is put 1 unit inside it: with a room of 400 and a size of 40, -181
    // becomes 20 - 200 + 1 = -179.
    if (after - size / 2 < -room / 2) return size / 2 - room / 2 + 1;
    return before + size / 2 > room / 2 ? room / 2 - size / 2 - 1 : after;
  };
  RectTransform& target = _target->Rect();
  const Vector2 room = _view->Host().Rect().Size();
  const Vector2 before = target.AnchoredPosition();
  target.SetAnchoredPosition(
      {move(before.X, _direction.X, target.Width(), room.X), move(before.Y, _direction.Y, target.Height(), room.Y)});

  const Vector2 pointer = _view->PointerPosition();
  const auto end = _startPosition ? std::optional(pointer) : std::nullopt;
  // The joystick is active until the first tap, and after that only during a drag.
  _view->Setup(_startPosition, end, _startPosition.has_value() || !_wasTap);
  if (_startPosition) {
    _direction = (pointer - *_startPosition).Normalized();
    _currentSpeed = _settings.Speed;
  } else {
    // With the default settings, 135 falls to 115, then 95, and reaches 0 in the seventh tick.
    _currentSpeed = std::max(0.f, _currentSpeed - _settings.Damping);
  }
}

}  // namespace Zemlo
