/*
 * Listens for payment events and sets a switch from each of them: on for Started, off for any
 * other state. It keeps no count, so after two Started events a single Finished turns the switch
 * off.
 */
#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Covers the screen while a store transaction runs.
class PaymentBlocker : public Component, public IEventListener<PaymentEventData> {
 public:
  void OnEvent(PaymentEventData& event) override {
    SetStateSafe(_paymentInProgressSwitch, event.State == PaymentEventData::StateType::Started);
  }

 private:
  friend struct PaymentBlockerType;

  void Awake() override { GameServices::Subscribe<PaymentEventData>(this); }

  Ref<MultiSwitch> _paymentInProgressSwitch;
};

TYPE(PaymentBlocker, Component) {
  Field("_paymentInProgressSwitch", &PaymentBlocker::_paymentInProgressSwitch);
}

}  // namespace Zemlo
