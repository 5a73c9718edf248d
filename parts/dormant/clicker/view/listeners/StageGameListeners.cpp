/*
 * Holds two kinds of components that can be chained. Listeners receive a stage event from the hub,
 * check the stage type and fire their own events, first the plain one and then the one with the
 * stage. Filters take that stage in InvokeEvent, ask CanFireEvent and fire the same pair of events
 * if it agrees.
 */
#include "parts/dormant/clicker/view/listeners/StageGameListeners.h"

#include "engine/frame/Time.h"

namespace Parts::ClickerMiniGames {

TYPE(StageGameListener, Component) {
  Field("_subscribeOnAwake", &StageGameListener::_subscribeOnAwake);
  Field("_unsubscribeOnDisable", &StageGameListener::_unsubscribeOnDisable);
  Field("_stageTypeSwitch", &StageGameListener::_stageTypeSwitch);
  Field("_filterStageType", &StageGameListener::_filterStageType);
  Event("_onEvent", &StageGameListener::_onEvent);
  Event("_onEventWithData", &StageGameListener::_onEventWithData);
}
TYPE(StageGameStartedListener, StageGameListener) {}
TYPE(StageGameEndedListener, StageGameListener) {}
TYPE(StageGameOnButtonActionListener, StageGameListener) {}

TYPE(FilterStageGameEventBase, Component) {
  Event("_onEvent", &FilterStageGameEventBase::_onEvent);
  Event("_onEventWithData", &FilterStageGameEventBase::_onEventWithData);
  Handler("InvokeEvent", &FilterStageGameEventBase::InvokeEvent);
}
TYPE(FilterStageGameByVisualization, FilterStageGameEventBase) {
  Field("_visualizationType", &FilterStageGameByVisualization::_visualizationType);
}
TYPE(FilterStageGameProgressBarType, FilterStageGameEventBase) {
  Field("_progressBarActionElementType", &FilterStageGameProgressBarType::_progressBarActionElementType);
}
TYPE(ThrottleEventStageGame, FilterStageGameEventBase) {
  Field("_throttleTime", &ThrottleEventStageGame::_throttleTime);
}

void StageGameListener::Awake() {
  if (_subscribeOnAwake) Subscribe();
}

void StageGameListener::OnDisable() {
  if (_unsubscribeOnDisable) Unsubscribe();
}

bool StageGameListener::HandlesType(StageType type) const {
  const auto isNull = [](StageType each) { return each == StageType::Null; };
  // An empty list also counts as all Null and lets every type pass. Once the list names another
  // type, a stage's type must be in it.
  return std::ranges::all_of(_filterStageType, isNull) || std::ranges::count(_filterStageType, type) > 0;
}

void StageGameListener::InvokeEvents(IStageGameBase& stageGame) {
  _onEvent.Invoke();
  _onEventWithData.Invoke(&stageGame);
}

void FilterStageGameEventBase::InvokeEvent(Ref<IStageGameBase> stageGame) {
  // CanFireEvent may change state, as the throttle does, so it must be asked just once per event.
  if (!stageGame || !CanFireEvent(*stageGame)) return;
  _onEvent.Invoke();
  _onEventWithData.Invoke(stageGame);
}

bool FilterStageGameByVisualization::CanFireEvent(IStageGameBase& stageGame) {
  return stageGame.Config().VisualizationType() == _visualizationType;
}

bool FilterStageGameProgressBarType::CanFireEvent(IStageGameBase& stageGame) {
  // The zone type is read when the event arrives, not when the stage starts.
  return stageGame.CurrentProgressBarActionElementType() == _progressBarActionElementType;
}

bool ThrottleEventStageGame::CanFireEvent(IStageGameBase& /*stageGame*/) {
  // With a throttle time of 0.2, an event 0.1 seconds after the last one passed is dropped, and
  // one after 0.3 seconds passes. A dropped event does not restart the wait.
  if (_lastTimeFired > 0) return false;
  _lastTimeFired = _throttleTime;
  return true;
}

void ThrottleEventStageGame::Update() {
  // The value may run far below zero, since CanFireEvent just tests whether it is positive.
  _lastTimeFired -= Time::DeltaTime();
}

}  // namespace Parts::ClickerMiniGames
