/*
 * Turns the begin and end calls of game loading, battle loading and screens into telemetry, and
 * times the first game loading for analytics even without a tuner. One group is open at a time,
 * with its handle in _groupResult, while recordings run side by side under their names. A
 * recording takes its panel from the group open at its start, so the group has to start first.
 * Screens go to the performance monitor instead of the tuner.
 */
#include "game/shell/performance/GamePerformanceManager.h"

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/IDevTools.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"
#include "framework/net/AnalyticsParameters.h"
#include "game/flow/settings/LocalDataManager.h"

namespace Zemlo {

ENUM_AS(TunerPanelNames, TunerAnnotation::Panel, Invalid, None, Loading, Battle);

namespace {

// Shares ownership of the stat while the caller holds the record. Destroying the record calls
// neither End nor Invalidate, so the caller has to choose one.
class ScreenLoadRecord : public IScreenLoadRecord {
 public:
  explicit ScreenLoadRecord(std::shared_ptr<PerformanceMonitoring::IRecorderStat> stat) : _stat(std::move(stat)) {}
  void End() override { _stat->End(); }
  void Invalidate() override { _stat->Invalidate(); }

 private:
  const std::shared_ptr<PerformanceMonitoring::IRecorderStat> _stat;
};

}  // namespace

void GamePerformanceManager::Create() {
  ServiceLocator& core = *Services::Core();
  const auto manager = std::make_shared<GamePerformanceManager>();
  if (ICoroutineRunner* runner = core.CoroutineRunner()) runner->Run(manager->Initialize());
  // One object under two types: its own for groups and recordings, and IScreenLoadMonitor for
  // callers that only report battles and screens.
  core.AddService(manager);
  core.AddService<IScreenLoadMonitor>(manager);
}

std::unique_ptr<IScreenLoadRecord> GamePerformanceManager::OpenScreen(const Halvik::PanelType& type, bool coldStart) {
  using namespace PerformanceMonitoring;
  auto stat = StartOpeningPanel(FindService<IPerformanceMonitor>(), type, coldStart);
  // Null if no stat was opened, so callers have to check the record.
  return stat ? std::make_unique<ScreenLoadRecord>(std::move(stat)) : nullptr;
}

Sequence GamePerformanceManager::Initialize() {
  if (!UseAndroidPerformanceTuner) co_return;
  // Lets the rest of the frame pass first, so that a tuner registered later in it is still found.
  co_await EndOfFrame();
  IPerformanceTuner* tuner = Tuner();
  if (tuner == nullptr) co_return;
  LogVerbose("started with code: " + tuner->Start());
  tuner->Uploaded.Add(this,
                      [this](const std::string& name) { LogVerbose("telemetry uploaded with request name: " + name); });
  tuner->FidelityParamsReceived.Add(this, [this](const std::string& text) { LogVerbose("fidelity params: " + text); });
  Services::Core()->ApplicationController->AddOnApplicationPause({this, &GamePerformanceManager::AppPaused});
}

// Also null if telemetry is on but no tuner is registered, so the methods that report to it return
// early on null.
IPerformanceTuner* GamePerformanceManager::Tuner() const {
  return UseAndroidPerformanceTuner ? FindService<IPerformanceTuner>() : nullptr;
}

void GamePerformanceManager::LogVerbose(const std::string& text) const {
  const auto& tools = Services::Core()->DevTools;
  if (VerboseLogging && tools && tools->Enabled()) _logger->Info(text);
}

// Kinds other than Local and Carrier become Unknown. That includes the default None, so battle
// groups report no connectivity.
LoadingTimeMetadata::Connectivity GamePerformanceManager::Convert(NetworkKind reachability) {
  using enum LoadingTimeMetadata::Connectivity;
  if (reachability == NetworkKind::Local) return Wifi;
  return reachability == NetworkKind::Carrier ? CellularNetwork : Unknown;
}

void GamePerformanceManager::StartGroup(Panel panel, LoadingState state, NetworkKind reachability) {
  IPerformanceTuner* tuner = Tuner();
  if (tuner == nullptr) return;
  LogVerbose(Format("starting group: {0}", Engine::NameOf(panel)));
  if (panel == Panel::Invalid || panel == Panel::None) {
    _logger->Warning("cannot start invalid group");
    return;
  }
  // The new handle overwrites the old one, so an open group has to be stopped first. If Battle
  // starts while Loading is open, Loading is stopped here, and a later FinishGroup(Panel::Loading)
  // is refused because Battle is current.
  if (_currentPanel != Panel::None) {
    _logger->Warning(Format("not finished {0} group, restarting...", Engine::NameOf(_currentPanel)));
    tuner->StopLoadingGroup(_groupResult);
  }
  _groupResult = tuner->StartLoadingGroup({state, Convert(reachability)}, {.InPanel = panel});
  _currentPanel = panel;
}

void GamePerformanceManager::FinishGroup(Panel panel) {
  IPerformanceTuner* tuner = Tuner();
  if (tuner == nullptr) return;
  LogVerbose(Format("finishing group: {0}", Engine::NameOf(panel)));
  // Keeps a late call from stopping a newer group. None needs its own test, because it equals
  // _currentPanel when no group is open.
  if (panel != _currentPanel || panel == Panel::None) {
    _logger->Warning(
        Format("cannot stop {0} group, current {1}", Engine::NameOf(panel), Engine::NameOf(_currentPanel)));
    return;
  }
  tuner->StopLoadingGroup(_groupResult);
  _currentPanel = Panel::None;
}

void GamePerformanceManager::StartRecording(const std::string& name, Stage stage) {
  IPerformanceTuner* tuner = Tuner();
  if (tuner == nullptr) return;
  LogVerbose("start record: " + name);
  if (name.empty()) {
    _logger->Warning("cannot record invalid asset");
    return;
  }
  // extract removes the entry as it finds it, so a handle is not stopped twice.
  if (const auto running = _loadingResults.extract(name)) {
    _logger->Warning("asset " + name + " already recorded, restarting");
    tuner->StopRecordingLoadingTime(running.mapped());
  }
  // The panel is fixed here: a recording started outside a group carries None, even if a group
  // opens before it ends.
  _loadingResults[name] = tuner->StartRecordingLoadingTime({}, {.InStage = stage, .InPanel = _currentPanel});
}

void GamePerformanceManager::FinishRecording(const std::string& name) {
  IPerformanceTuner* tuner = Tuner();
  if (tuner == nullptr) return;
  LogVerbose("finish record: " + name);
  if (const auto running = _loadingResults.extract(name)) {
    tuner->StopRecordingLoadingTime(running.mapped());
  } else {
    _logger->Warning(name.empty() ? "cannot finish record invalid asset" : "cannot find result to stop " + name);
  }
}

void GamePerformanceManager::BeginGameLoading() {
  auto* localData = FindService<LocalDataManager>();
  if (localData == nullptr) return;
  LoadingState state = localData->FirstGameLoadingPanel ? LoadingState::ColdStart : LoadingState::HotStart;
  // Overrides the choice above, so the first start ever counts as FirstRun and not as ColdStart.
  if (localData->FirstGameStartEver->Get()) state = LoadingState::FirstRun;
  StartGroup(Panel::Loading, state, DeviceFacts::Network());
  if (localData->FirstGameLoadingPanel)
    _gameLoadingStart = Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble();
}

void GamePerformanceManager::EndGameLoading() {
  // Emptied on reading, so a second call cannot send the duration again. From 1200.0 to 4700.6 ms
  // it sends 3500, without the fraction.
  const std::optional<double> start = std::exchange(_gameLoadingStart, {});
  if (auto* analytics = FindService<AnalyticsParameters>(); start && analytics != nullptr) {
    const double now = Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble();
    analytics->StartDuration.Set(static_cast<std::int64_t>(now - *start));
  }
  FinishGroup(Panel::Loading);
}

// The group comes first, so that the recording is tagged with Panel::Battle.
void GamePerformanceManager::BeginBattleLoading(bool panelInCache) {
  StartGroup(Panel::Battle, panelInCache ? LoadingState::HotStart : LoadingState::ColdStart);
  StartRecording("Battle", Stage::Instantiate);
}

void GamePerformanceManager::EndBattleLoading() {
  FinishRecording("Battle");
  FinishGroup(Panel::Battle);
}

}  // namespace Zemlo
