/*
 * Presses buttons for the player after a delay and moves from one group of buttons to the next.
 * The controller plays the first flow if the setting is on; the flow counts time in Update and
 * then presses one of its steps at random. A press by the player or by the timer ends in OnClick,
 * which stops the wait and hands the step's next flow back to the controller. A flow waits exactly
 * as long as its _nextFlow callback is set.
 */
#include "parts/view/autoaction/AutoActionFlow.h"

#include <utility>

#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/math/Random.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/PlayClock.h"
#include "framework/ui/progress/ProgressBar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "parts/view/autoaction/AutoActionSettings.h"

namespace Parts {

TYPE(AutoActionStep, Component) {
  Field("_button", &AutoActionStep::_button);
  Field("_nextFlow", &AutoActionStep::_nextFlow).Optional();
}
TYPE(AutoActionProgressView, Component) {
  Field("_state", &AutoActionProgressView::_state).Optional();
}
TYPE(AutoActionProgressBar, AutoActionProgressView) {
  Field("_progressBar", &AutoActionProgressBar::_progressBar);
}
TYPE(AutoActionFlow, Component) {
  Field("_buttons", &AutoActionFlow::_buttons);
  Field("_progressView", &AutoActionFlow::_progressView).Optional();
  Field("_autoActionDelay", &AutoActionFlow::_autoActionDelay);
}
TYPE(AutoActionController, Component) {
  Field("_init", &AutoActionController::_init);
}

void AutoActionStep::OnEnable() {
  _button->Clicked.Add(this, &AutoActionStep::OnClicked);
}
void AutoActionStep::OnDisable() {
  // The button may already be gone when the step is disabled.
  if (_button) _button->Clicked.Remove(this, &AutoActionStep::OnClicked);
}

void AutoActionStep::OnClicked() {
  // Ignores a click raised by the button during InvokeUserClick, which calls this method itself
  // after the press.
  if (_isPressing) return;
  if (const auto action = _onUserClick) action(*this);  // copied because the next flow may replace it
}

void AutoActionStep::InvokeUserClick() {
  // Notify the flow exactly once, whether or not the button accepts the press.
  _isPressing = true;
  _button->Press();
  _isPressing = false;
  OnClicked();
}

void AutoActionProgressView::ChangeState(bool isWaiting) {
  if (_state) _state->SetState(isWaiting);
}

void AutoActionProgressBar::Setup(float progress) {
  if (_progressBar) _progressBar->SetValue(progress);
}

void AutoActionFlow::Play(OnNextFlow nextFlow) {
  _nextFlow = std::move(nextFlow);
  for (const Ref<AutoActionStep>& step : _buttons) {
    if (step) step->OnUserClick(WhileAlive(this, [this](AutoActionStep& clicked) { OnClick(clicked); }));
  }
  // A flow that is played again waits for its full delay.
  _waited = 0;
  if (_progressView) _progressView->ChangeState(true);
}

void AutoActionFlow::Update() {
  if (!_nextFlow) return;
  _waited += PlayClock::DeltaTime(*this);
  // Waiting 1.5 of 3 seconds gives 0.5. A delay of 0 counts as complete, which avoids a division
  // by zero.
  if (_progressView) _progressView->Setup(_autoActionDelay > 0 ? _waited / _autoActionDelay : 1);
  // A flow without buttons has nothing to press and goes on waiting.
  if (_waited < _autoActionDelay || _buttons.empty()) return;
  const int chosen = Random::Shared().Integer(0, static_cast<int>(_buttons.size()));
  _buttons[static_cast<std::size_t>(chosen)]->InvokeUserClick();
}

void AutoActionFlow::OnClick(AutoActionStep& step) {
  // The callback is taken out before it is called, so further clicks do nothing until Play sets a
  // new one.
  if (const OnNextFlow nextFlow = StopWaiting()) nextFlow(step.NextFlow());
}

AutoActionFlow::OnNextFlow AutoActionFlow::StopWaiting() {
  // The view changes state only if the flow was waiting, so repeated calls have no effect.
  if (_nextFlow && _progressView) _progressView->ChangeState(false);
  return std::exchange(_nextFlow, nullptr);
}

bool AutoActionController::IsEnabled() {
  auto* settings = FindService<IAutoActionSettings>();
  // Without the settings service, automatic actions are off.
  return settings != nullptr && settings->AutoActionEnabled();
}

void AutoActionController::OnEnable() {
  // The setting is checked on enabling, not again before each following flow.
  if (IsEnabled()) NextFlow(_init.Get());
}

void AutoActionController::NextFlow(AutoActionFlow* flow) {
  if (_current == flow) return;
  _current = flow;
  // A step without a next flow passes null, which ends the chain here.
  if (flow != nullptr) flow->Play(WhileAlive(this, [this](AutoActionFlow* next) { NextFlow(next); }));
}

}  // namespace Parts
