/*
 * Prepares message templates from stage events. Each GetTemplate writes the event's data into the
 * template's optional label or switch and returns the template, and Send passes a message on
 * through _event unless it is null. BonusChangedListener also remembers the last bonus, so that it
 * can show the change instead of the total.
 */
#include "parts/dormant/clicker/view/messages/FloatingMessagesListeners.h"

#include <cmath>

#include "engine/ui/graphic/Label.h"

namespace Parts::ClickerMiniGames {

TYPE(FloatingMessagesListener, Component) {
  Field("_template", &FloatingMessagesListener::_template);
  Event("_event", &FloatingMessagesListener::_event);
}
TYPE(BonusChangedListener, FloatingMessagesListener) {
  Field("_templateText", &BonusChangedListener::_templateText).Optional();
}
TYPE(CurrentProgressBarTypeListener, FloatingMessagesListener) {
  Field("_templateCurrentBarTypeSwitch", &CurrentProgressBarTypeListener::_templateCurrentBarTypeSwitch).Optional();
}
TYPE(OnButtonActionListener, FloatingMessagesListener) {
  Field("_templateCurrentBarTypeSwitch", &OnButtonActionListener::_templateCurrentBarTypeSwitch).Optional();
}

void FloatingMessagesListener::Send(const Ref<FloatingMessage>& message) {
  if (message) _event.Invoke(message);
}

void BonusChangedListener::OnEnable() {
  FloatingMessagesListenerBase::OnEnable();
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<StageStartedEvent>(this);
}

void BonusChangedListener::OnDisable() {
  FloatingMessagesListenerBase::OnDisable();
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<StageStartedEvent>(this);
}

void BonusChangedListener::OnEvent(StageStartedEvent& /*event*/) {
  // Without this, the first gain of a new stage would be measured against the bonus of the
  // previous one.
  _prevValue = 0;
}

Ref<FloatingMessage> BonusChangedListener::GetTemplate(BonusChangedEvent& event) {
  const float current = event.BonusNormalized01 * event.MaxBonusValue;
  // The gain is in thousandths, rounded up: from 0.125 to 0.25 it is 125, shown as "+125". A fall
  // brings its own minus sign, and no change gives "+0".
  const auto gain = static_cast<std::int32_t>(std::ceil((current - _prevValue) * 1000));
  if (_templateText) _templateText->SetText((gain < 0 ? "" : "+") + std::to_string(gain));
  // This is stored even without a label, so that the next gain counts from this event.
  _prevValue = current;
  return _template;
}

Ref<FloatingMessage> CurrentProgressBarTypeListener::GetTemplate(CurrentProgressBarTypeEvent& event) {
  if (_templateCurrentBarTypeSwitch) _templateCurrentBarTypeSwitch->SetState(event.ProgressBarActionElementType);
  return _template;
}

Ref<FloatingMessage> OnButtonActionListener::GetTemplate(StageOnButtonActionEvent& event) {
  // Without a stage the switch keeps its last state, and the template is still returned.
  if (_templateCurrentBarTypeSwitch && event.StageGame) {
    _templateCurrentBarTypeSwitch->SetState(event.StageGame->CurrentProgressBarActionElementType());
  }
  return _template;
}

}  // namespace Parts::ClickerMiniGames
