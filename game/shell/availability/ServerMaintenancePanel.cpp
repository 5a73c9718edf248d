#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Counts down to the end of the maintenance and polls the server until a check restarts the game.
class ServerMaintenancePanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    const auto& maintenance = Live().MaintenanceOn;
    if (maintenance.Value() < 1) {
      _timer->StopAndHideTimer();
      return;
    }
    // The end is a time of the device's clock, which may differ from the server's.
    _timer->SetTimer(Connection::Model::ServerTimestamp::GetLocalTimestamp, maintenance.EndTimestamp());
  }

 protected:
  void Update() override {
    const bool isServerDown = Live().MaintenanceOn.IsServerDown;
    _secondsSinceCheck += Time::UnscaledDeltaTime();
    if (_secondsSinceCheck < (isServerDown ? _serverDownCheckSeconds : _maintenanceCheckSeconds)) return;
    _secondsSinceCheck = 0;
    ServerActions& server = *GameServices::Game()->ServerActions;
    if (isServerDown) {
      server.CheckForIsServerDown();
    } else {
      server.CheckForMaintenance();
    }
  }

 private:
  friend struct ServerMaintenancePanelType;

  Ref<GenericTimerBehaviour> _timer;
  int _maintenanceCheckSeconds = 30;
  int _serverDownCheckSeconds = 30;

  double _secondsSinceCheck = 0;
};

TYPE(ServerMaintenancePanel, GamePanel) {
  Field("_timer", &ServerMaintenancePanel::_timer);
  Field("_maintenanceCheckSeconds", &ServerMaintenancePanel::_maintenanceCheckSeconds);
  Field("_serverDownCheckSeconds", &ServerMaintenancePanel::_serverDownCheckSeconds);
}

}  // namespace Zemlo
