/*
 * Shows a sign when the network status has been Error for a set delay, and hides it on any other
 * status. OnEvent starts or stops the delayed call that leads to ShowInfo.
 */
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameSettings.h"

namespace Zemlo {

// The no-connection sign. It appears only if a network error lasts.
class NetworkNotifier : public Component, public IEventListener<NetworkStatusEvent> {
 public:
  void OnEvent(NetworkStatusEvent& event) override {
    const bool isError = event.Status == NetworkStatusEvent::StatusType::Error;
    // A repeated error leaves the running delay alone. With a delay of 1 second and errors at 0
    // and 0.5 seconds, the sign appears at 1 second, not at 1.5.
    if (std::exchange(_isErrorState, isError) && isError) return;
    auto* runner = FindService<ICoroutineRunner>();
    // Stops a sign that is still pending, so that it cannot appear after the network has
    // recovered.
    if (runner != nullptr) runner->Stop(_showing);
    if (!isError) {
      SetStateSafe(_switch, false);
    } else if (runner != nullptr) {
      _showing = runner->ScheduleWithSeconds(WhileAlive(this, [this] { ShowInfo(); }), DelaySeconds());
    }
  }

 private:
  friend struct NetworkNotifierType;

  static float DelaySeconds() {
    const auto* settings = FindService<GameSettings>();
    // One second applies while there are no settings.
    return settings == nullptr ? 1 : static_cast<float>(settings->ShowNetworkErrorDelaySec);
  }

  void Awake() override { GameServices::Subscribe<NetworkStatusEvent>(this); }
  void ShowInfo() { SetStateSafe(_switch, true); }

  Ref<MultiSwitch> _switch;

  bool _isErrorState = false;
  SequenceHandle _showing;
};

TYPE(NetworkNotifier, Component) {
  Field("_switch", &NetworkNotifier::_switch);
}

}  // namespace Zemlo
