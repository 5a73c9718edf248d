#include "parts/dormant/clicker/view/components/ProgressBarBonusBehaviour.h"

#include <cmath>

#include "engine/base/Type.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/progress/InertProgressBar.h"

namespace Parts::ClickerMiniGames {

TYPE(ProgressBarBonusBehaviour, Component) {
  Field("_progressBar", &ProgressBarBonusBehaviour::_progressBar);
}

void ProgressBarBonusBehaviour::Setup(PositionEvent progressAmountEvent) {
  Unsubscribe();
  _progressBar->ForceSetValue(0);
  _progressBar->CompletedEvent.Add(this, &ProgressBarBonusBehaviour::MoveBar);
  _isMoving = false;
  _progressAmountEvent = std::move(progressAmountEvent);
  if (_progressAmountEvent) _progressAmountEvent->Subscribe(this, &ProgressBarBonusBehaviour::Show);
  ChangeActive(&Host(), !!_progressAmountEvent);
}

void ProgressBarBonusBehaviour::Unsubscribe() {
  if (_progressAmountEvent) _progressAmountEvent->Unsubscribe(this, &ProgressBarBonusBehaviour::Show);
  _progressAmountEvent = nullptr;
}

void ProgressBarBonusBehaviour::Show(float amount) {
  _amount = amount;
  if (!_isMoving) MoveBar();
}

// Each new value restarts the bar's animation. The amount may change in every frame, so the bar finishes one movement
// before it begins the next.
void ProgressBarBonusBehaviour::MoveBar() {
  constexpr float smallestStep = 0.001f;
  _isMoving = std::abs(_amount - _progressBar->DisplayedValue().value_or(0)) > smallestStep;
  if (_isMoving) _progressBar->SetValue(_amount);
}

}  // namespace Parts::ClickerMiniGames
