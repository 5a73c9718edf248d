/*
 * Carries the application's pause, focus and quit notices to performance recorders. A controller
 * callback lands in ApplicationLifetime, which raises an event, and each wrapper subscribed to it
 * passes the change on to its recorder. RecorderStat holds such a wrapper and lets its owner
 * finish or drop the measurement.
 */
#include "framework/diagnostics/perf/recorders/RecorderStat.h"

namespace Halvik::PerformanceMonitoring {

ApplicationLifetime::ApplicationLifetime(IApplicationController* application) {
  // With no controller, nothing is registered and the subscribers simply get no notices from here.
  if (application == nullptr) return;
  application->AddOnApplicationPause({this, &ApplicationLifetime::OnPause});
  application->AddOnApplicationFocus({this, &ApplicationLifetime::OnFocus});
  application->AddOnApplicationQuit({this, &ApplicationLifetime::OnQuit});
}

RecorderApplicationLifetimeWrapper::RecorderApplicationLifetimeWrapper(std::shared_ptr<ICustomRecorder> stat,
                                                                       std::shared_ptr<ApplicationLifetime> lifetime)
    : Stat(std::move(stat)), _lifetime(std::move(lifetime)) {
  _lifetime->ActiveChanged.Subscribe(this, &RecorderApplicationLifetimeWrapper::OnActiveChanged);
  _lifetime->Quitting.Subscribe(this, &RecorderApplicationLifetimeWrapper::OnQuit);
}

RecorderApplicationLifetimeWrapper::~RecorderApplicationLifetimeWrapper() {
  _lifetime->ActiveChanged.Unsubscribe(this, &RecorderApplicationLifetimeWrapper::OnActiveChanged);
  _lifetime->Quitting.Unsubscribe(this, &RecorderApplicationLifetimeWrapper::OnQuit);
}

void RecorderApplicationLifetimeWrapper::OnActiveChanged(bool isActive) {
  if (isActive) {
    Stat->Resume();
  } else {
    Stat->Pause();
  }
}

void RecorderStat::End() {
  if (_isValid) Recorder().Finish();
}

// Clears the flag so that a later End, including the one inside Dispose, does not finish a
// measurement that was dropped.
void RecorderStat::Invalidate() {
  _isValid = false;
  Recorder().InvalidateCurrent();
}

void RecorderStat::Dispose() {
  End();
  Recorder().Dispose();
}

}  // namespace Halvik::PerformanceMonitoring
