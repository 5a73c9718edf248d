#pragma once

#include <vector>

#include "engine/scene/Event.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/clicker/model/stage/StageEvents.h"

// Components that turn the events of the running stage into calls that a template defines.
namespace Parts::ClickerMiniGames {

// The part of the listeners that does not depend on the event.
class StageGameListener : public Component {
 protected:
  void Awake() override;
  void OnEnable() override { Subscribe(); }
  void OnDisable() override;
  void OnDestroy() override { Unsubscribe(); }

  virtual void Subscribe() = 0;
  virtual void Unsubscribe() = 0;

  bool HandlesType(StageType type) const;
  void ShowType(StageType type) { _stageTypeSwitch = type; }
  void InvokeEvents(IStageGameBase& stageGame);

 private:
  friend struct StageGameListenerType;

  bool _subscribeOnAwake = false;  // also hears events while disabled
  bool _unsubscribeOnDisable = true;
  EnumMultiSwitchProperty<StageType> _stageTypeSwitch;
  std::vector<StageType> _filterStageType;  // all types if it has none but Null
  Event<> _onEvent;
  Event<Ref<IStageGameBase>> _onEventWithData;
};

template <class T>
class StageGameListenerBase : public StageGameListener, public IEventListener<T> {
 public:
  void OnEvent(T& event) override {
    if (!event.StageGame || !HandlesType(event.StageGame->StageType()) || !HandleThisEvent(event)) return;
    ShowType(event.StageGame->StageType());
    BeforeInvokeEngineEvents(event);
    InvokeEvents(*event.StageGame);
  }

 protected:
  virtual void BeforeInvokeEngineEvents(T& /*event*/) {}
  virtual bool HandleThisEvent(T& /*event*/) { return true; }

  void Subscribe() override {
    if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<T>(this);
  }
  void Unsubscribe() override {
    if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<T>(this);
  }
};

class StageGameStartedListener : public StageGameListenerBase<StageStartedEvent> {};
class StageGameEndedListener : public StageGameListenerBase<StageEndedEvent> {};
class StageGameOnButtonActionListener : public StageGameListenerBase<StageOnButtonActionEvent> {};

// Passes an event on if the stage meets a condition. Put it between a listener and what that calls.
class FilterStageGameEventBase : public Component {
 public:
  void InvokeEvent(Ref<IStageGameBase> stageGame);

 protected:
  virtual bool CanFireEvent(IStageGameBase& stageGame) = 0;

 private:
  friend struct FilterStageGameEventBaseType;

  Event<> _onEvent;
  Event<Ref<IStageGameBase>> _onEventWithData;
};

class FilterStageGameByVisualization : public FilterStageGameEventBase {
 protected:
  bool CanFireEvent(IStageGameBase& stageGame) override;

 private:
  friend struct FilterStageGameByVisualizationType;
  VisualizationType _visualizationType = {};
};

// Passes on what happens while the cursor is on a zone of one type.
class FilterStageGameProgressBarType : public FilterStageGameEventBase {
 protected:
  bool CanFireEvent(IStageGameBase& stageGame) override;

 private:
  friend struct FilterStageGameProgressBarTypeType;
  ProgressBarActionElementType _progressBarActionElementType = {};
};

// Drops events that follow the last one too soon.
class ThrottleEventStageGame : public FilterStageGameEventBase {
 protected:
  bool CanFireEvent(IStageGameBase& stageGame) override;
  void Update() override;

 private:
  friend struct ThrottleEventStageGameType;

  float _throttleTime = 0.2f;
  float _lastTimeFired = 0;  // the time left until the next event may pass
};

}  // namespace Parts::ClickerMiniGames
