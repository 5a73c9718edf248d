#pragma once

#include <map>
#include <optional>

#include "engine/app/DeviceFacts.h"
#include "engine/scene/Sequence.h"
#include "framework/core/ILogger.h"
#include "game/shell/contracts/services/IScreenLoadMonitor.h"
#include "game/shell/performance/IPerformanceTuner.h"

namespace Zemlo {

// Measures the first loading of the game for analytics. With UseAndroidPerformanceTuner it also reports loading times
// to the phone's telemetry service.
class GamePerformanceManager : public IScreenLoadMonitor, public Tracked {
 public:
  using Panel = TunerAnnotation::Panel;
  using Stage = TunerAnnotation::Stage;
  using LoadingState = LoadingTimeMetadata::State;

  bool UseAndroidPerformanceTuner = false;
  bool VerboseLogging = false;

  // Registers a new manager and starts its initialization.
  static void Create();
  Sequence Initialize();

  // One group is open at a time.
  void StartGroup(Panel panel, LoadingState state, NetworkKind reachability = NetworkKind::None);
  void FinishGroup(Panel panel);
  void StartRecording(const std::string& name, Stage stage);
  void FinishRecording(const std::string& name);

  void BeginGameLoading();
  void EndGameLoading();
  void BeginBattleLoading(bool panelInCache) override;
  void EndBattleLoading() override;
  std::unique_ptr<IScreenLoadRecord> OpenScreen(const Halvik::PanelType& type, bool coldStart) override;

 private:
  static LoadingTimeMetadata::Connectivity Convert(NetworkKind reachability);
  IPerformanceTuner* Tuner() const;  // null while telemetry is off
  void LogVerbose(const std::string& text) const;
  void AppPaused() { _gameLoadingStart.reset(); }

  const std::shared_ptr<ILogger> _logger = LoggerFor("ANDROID_PERF_TUNER");
  Panel _currentPanel = Panel::None;
  IPerformanceTuner::Handle _groupResult = 0;
  std::map<std::string, IPerformanceTuner::Handle> _loadingResults;
  std::optional<double> _gameLoadingStart;  // in milliseconds
};

}  // namespace Zemlo
