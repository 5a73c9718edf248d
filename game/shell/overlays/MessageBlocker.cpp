#include "framework/net/NetworkEvents.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Takes all input while a blocking request is in flight.
class MessageBlocker : public Component, public IEventListener<MessageEventData> {
 public:
  void OnEvent(MessageEventData& event) override {
    _reason = event.Reason;
    SetStateSafe(_blocker, event.Block);
    Services::Log()->Info(
        Format("[MESSAGE_BLOCKER] changed blocking state to: {0}\nreason: {1}", event.Block, _reason));
  }

 private:
  friend struct MessageBlockerType;

  void Awake() override { GameServices::Subscribe<MessageEventData>(this); }
  void OnTapped() { Services::Log()->Info("[MESSAGE_BLOCKER] user input blocked, reason: " + _reason); }

  Ref<MultiSwitch> _blocker;
  std::string _reason;
};

TYPE(MessageBlocker, Component) {
  Field("_blocker", &MessageBlocker::_blocker);
  Handler("OnTapped", &MessageBlocker::OnTapped);
}

}  // namespace Zemlo
