#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Shows the server's reason for a ban, and counts down to the end of a temporary one.
class BanPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    _banMessage->SetText(Live().BanMessage.Value());
    // A restart clears the time to 0.
    const auto end = static_cast<std::int64_t>(Live().BanExpirationTs.Value());
    SetStateSafe(_temporarySwitch, end != 0);
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end, WhileAlive(this, [this] { OnBanEnded(); }));
  }

  // The ban may have ended while the application was paused.
  void RequestRefreshedData() override {
    if (!Live().IsBanned()) OnBanEnded();
  }

 private:
  friend struct BanPanelType;

  // The screen has no other way out.
  void OnBanEnded() {
    if (IsRunning()) GameServices::Game()->GameActions->Restart();
  }

  Ref<Label> _banMessage;
  Ref<MultiSwitch> _temporarySwitch;  // 0: permanent, 1: temporary
  Ref<GenericTimerBehaviour> _timer;
};

TYPE(BanPanel, GamePanel) {
  Field("_banMessage", &BanPanel::_banMessage);
  Field("_temporarySwitch", &BanPanel::_temporarySwitch);
  Field("_timer", &BanPanel::_timer);
}

}  // namespace Zemlo
