#pragma once

#include "framework/diagnostics/perf/IPerformanceMonitor.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class AudioEmitter;
}

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

class AppTracking;
class LoadingStatus;

// The first screen. Each time it is enabled it runs the start-up steps, which end with the login or the social login
// screen. The panel manager then chooses the next screen from the game's states. Disabling it cancels the steps.
class LoadingGamePanel : public GamePanel {
 public:
  static std::shared_ptr<PerformanceMonitoring::IFlow> StartupFlow();  // null if the start-up is not measured

  // 0: production, 1: development, 2: time shift. A production build always uses the production server.
  void ServerChosen(int serverType);

 protected:
  void OnEnable() override;
  void Start() override;
  void OnDisable() override;

 private:
  friend struct LoadingGamePanelType;

  Sequence RunSteps();
  Sequence ChooseServer();
  Sequence GetStartupConfig();
  Sequence CheckPrivacyPolicy();
  Sequence InstallAssets();
  void StartGame();
  AppTracking* FindAppTracking();

  Ref<MultiSwitch> _serverChoice;  // 0: hidden, 1: shown
  Ref<AudioEmitter> _loadingSound;
  Ref<AppTracking> _appTracking;  // looked up in the scene if not set
  Ref<LoadingStatus> _status;

  SequenceHandle _steps;
  Promise<> _serverChosen;
  bool _isMeasurementFinished = true;
};

}  // namespace Zemlo
