/*
 * Turns the scroll view's position into a steering position and back. The two run in opposite
 * directions, so both ways subtract from 1: steering to 0.3 sets the scroll view to 0.7.
 */
#include "minigames/arithmetic_run/controller/InputController.h"

#include <cmath>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"

namespace Zemlo::ArithmeticRun {

TYPE(InputController, Component) {
  Field("_scroll", &InputController::_scroll);
}

void InputController::OnEnable() {
  _scroll->ValueChanged.Add(this, &InputController::OnScroll);
  Services::Core()->AddSceneService<InputController>(this);
}

void InputController::OnDisable() {
  if (_scroll) _scroll->ValueChanged.Remove(this, &InputController::OnScroll);
  if (FindService<InputController>() == this) Services::Core()->RemoveService<InputController>(this);
}

void InputController::OnScroll(Vector2 position) {
  constexpr float Rounding = 1e-4f;  // of a position that SetInputPosition has set
  // Smaller differences are ignored, so the scroll view's rounding does not replace the exact
  // value stored by SetInputPosition.
  if (std::abs(1 - position.X - _currentInputPosition) > Rounding) _currentInputPosition = 1 - position.X;
}

void InputController::SetInputPosition(float position) {
  _scroll->SetNormalizedPositionFast({1 - position, 0});
  _currentInputPosition = position;
}

}  // namespace Zemlo::ArithmeticRun
