/*
 * Decides at start-up whether this build measures, registers the monitor as a service and keeps an
 * upload loop going. Awake does the setup, and Start begins the loop once the network settings
 * exist. Each finished upload schedules the next attempt through OnSent, and quitting saves the
 * last data.
 */
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "framework/core/ICallDelayer.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"
#include "framework/diagnostics/perf/PerformanceMonitor.h"
#include "framework/net/ConnectionSettings.h"

namespace Halvik::PerformanceMonitoring {

// Creates the monitor in the builds that its settings name, and uploads the sessions of earlier runs.
class PerformanceMonitorInitializer : public Component {
  static constexpr std::int32_t LongestDelaySeconds = 600;  // between attempts while the server cannot be reached

  // Each early return leaves _monitor null, and Start then does nothing.
  void Awake() override {
    if (!Services::Initialized()) return;
    ServiceLocator& core = *Services::Core();
    _settings = PerformanceMonitorSettings::Get();
    if (!_settings) {
      core.Logger->Warning("missing performance monitor settings");
      return;
    }
    if (DeviceInfo::IsEngineEditor() && !_settings->LogInEditor) return;
    if (!(DeviceInfo::IsProdBuild() ? _settings->LogInProd : _settings->LogInDev)) return;

    // Subscribed before the monitor's own handler, which drops the running measurements.
    core.ApplicationController->AddOnApplicationQuit({this, &PerformanceMonitorInitializer::OnQuit});
    _monitor = std::make_shared<PerformanceMonitor>(core, _settings,
                                                    std::make_shared<Session>(core, _settings->MaxSessionsToKeep));
    core.AddService<IPerformanceMonitor>(_monitor);
    core.AddService<INetworkMonitor>(_monitor);
    core.AddTicker(_monitor);
    _monitor->Initialize();
    // Needs the recorders that Initialize has just created.
    _monitor->CollectSessionData();
    CreateStartupFlow(_monitor.get());
  }

  void Start() override {
    if (!_monitor) return;
    if (!(DeviceInfo::IsEngineEditor() ? _settings->AutomaticSendSessionDataInEditor
                                       : _settings->AutomaticSendSessionData))
      return;
    // The upload's address may depend on the game server's.
    Services::Core()->OnServiceCreated<INetworkSettingsProvider>().Then(this, [this] { OnSent(true); });
  }

  void ScheduleSend() {
    // The component may be destroyed during the wait, so the callback checks its reference first.
    Services::Core()->CallDelayer->TryToDelayCall(_delaySeconds * 1000, [self = Ref(this)] {
      if (self) self->TrySendData();
    });
  }

  void TrySendData() {
    // If no upload is started there is no callback, and the loop ends for this run.
    _monitor->SendData([self = Ref(this)](bool success) {
      if (self) self->OnSent(success);
    });
  }

  void OnSent(bool success) {
    // A success restores the configured delay and a failure doubles it: 200 becomes 400, then 600,
    // where it stays. Start passes true because doubling the initial 0 would never give a pause.
    _delaySeconds = success ? _settings->SendDataDelaySeconds : std::min(2 * _delaySeconds, LongestDelaySeconds);
    ScheduleSend();
  }

  void OnQuit() {
    // Must precede Dispose, which empties the recorder list and flushes the session.
    _monitor->CollectSessionData();
    _monitor->Dispose();
  }

  std::shared_ptr<const PerformanceMonitorSettings> _settings;
  std::shared_ptr<PerformanceMonitor> _monitor;
  std::int32_t _delaySeconds = 0;
};

TYPE(PerformanceMonitorInitializer, Component) {}

}  // namespace Halvik::PerformanceMonitoring
