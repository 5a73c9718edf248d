#include "engine/base/Format.h"
#include "framework/core/InputBlock.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Takes all input while a blocking request is in flight, an InputBlock exists, or a panel is being loaded: what a tap
// on the old screen opened would replace that panel.
class MessageBlocker : public Component, public IEventListener<MessageEventData> {
 public:
  void OnEvent(MessageEventData& event) override {
    _reason = event.Reason;
    _isRequestBlocking = event.Block;
    if (event.Block) LateUpdate();
    Services::Log()->Info(
        Format("[MESSAGE_BLOCKER] changed blocking state to: {0}\nreason: {1}", event.Block, _reason));
  }

 private:
  friend struct MessageBlockerType;

  void Awake() override { GameServices::Subscribe<MessageEventData>(this); }
  // After all that may open a panel in this frame, and before the next input.
  void LateUpdate() override {
    const PanelsManager* panels = PanelsManager::Instance();
    const bool isPanelComing = panels != nullptr && panels->IsLoadingPanel();
    const bool isWaiting = _isRequestBlocking || InputBlock::IsAnyActive() || isPanelComing;
    // The answer comes after the maintenance, whose screen has nothing to tap.
    SetStateSafe(_blocker, isWaiting && !PanelsManager::IsPanelShowed(PanelType::ServerMaintenance));
  }
  void OnTapped() { Services::Log()->Info("[MESSAGE_BLOCKER] user input blocked, reason: " + _reason); }

  Ref<MultiSwitch> _blocker;
  std::string _reason;
  bool _isRequestBlocking = false;
};

TYPE(MessageBlocker, Component) {
  Field("_blocker", &MessageBlocker::_blocker);
  Handler("OnTapped", &MessageBlocker::OnTapped);
}

}  // namespace Zemlo
