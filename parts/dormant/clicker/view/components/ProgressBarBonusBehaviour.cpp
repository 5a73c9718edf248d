#include "parts/dormant/clicker/view/components/ProgressBarBonusBehaviour.h"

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
  _progressAmountEvent = std::move(progressAmountEvent);
  if (_progressAmountEvent) _progressAmountEvent->Subscribe(this, &ProgressBarBonusBehaviour::Show);
  ChangeActive(&Host(), !!_progressAmountEvent);
}

void ProgressBarBonusBehaviour::Unsubscribe() {
  if (_progressAmountEvent) _progressAmountEvent->Unsubscribe(this, &ProgressBarBonusBehaviour::Show);
  _progressAmountEvent = nullptr;
}

void ProgressBarBonusBehaviour::Show(float amount) {
  _progressBar->SetValue(amount);
}

}  // namespace Parts::ClickerMiniGames
