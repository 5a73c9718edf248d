#pragma once

#include "engine/scene/Event.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitchBroadcast.h"
#include "parts/dormant/clicker/model/stage/StageEvents.h"
#include "parts/dormant/clicker/view/messages/FloatingMessages.h"

namespace Engine {
class Label;
}

// Components that choose the message for an event of the running stage. They write into the message template, which
// FloatingMessages then copies.
namespace Parts::ClickerMiniGames {

// The part of the listeners that does not depend on the event.
class FloatingMessagesListener : public Component {
 protected:
  bool HasReceiver() const { return _event.WiredCount() > 0; }
  void Send(const Ref<FloatingMessage>& message);

  Ref<FloatingMessage> _template;

 private:
  friend struct FloatingMessagesListenerType;
  Event<Ref<FloatingMessage>> _event;
};

template <class T>
class FloatingMessagesListenerBase : public FloatingMessagesListener, public IEventListener<T> {
 public:
  void OnEvent(T& event) override {
    if (HasReceiver()) Send(GetTemplate(event));
  }

 protected:
  virtual Ref<FloatingMessage> GetTemplate(T& event) = 0;

  void OnEnable() override {
    if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<T>(this);
  }
  void OnDisable() override {
    if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<T>(this);
  }
};

// Shows how much the bonus has changed, in thousandths of the maximum.
class BonusChangedListener : public FloatingMessagesListenerBase<BonusChangedEvent>,
                             public IEventListener<StageStartedEvent> {
 public:
  using FloatingMessagesListenerBase::OnEvent;
  void OnEvent(StageStartedEvent& event) override;

 protected:
  Ref<FloatingMessage> GetTemplate(BonusChangedEvent& event) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct BonusChangedListenerType;

  Ref<Label> _templateText;
  float _prevValue = 0;
};

// Shows the type of the zone that the cursor enters.
class CurrentProgressBarTypeListener : public FloatingMessagesListenerBase<CurrentProgressBarTypeEvent> {
 protected:
  Ref<FloatingMessage> GetTemplate(CurrentProgressBarTypeEvent& event) override;

 private:
  friend struct CurrentProgressBarTypeListenerType;
  Ref<MultiSwitchBroadcast> _templateCurrentBarTypeSwitch;
};

// Shows the type of the zone that was under the cursor when the stage acted on the button.
class OnButtonActionListener : public FloatingMessagesListenerBase<StageOnButtonActionEvent> {
 protected:
  Ref<FloatingMessage> GetTemplate(StageOnButtonActionEvent& event) override;

 private:
  friend struct OnButtonActionListenerType;
  Ref<MultiSwitchBroadcast> _templateCurrentBarTypeSwitch;
};

}  // namespace Parts::ClickerMiniGames
