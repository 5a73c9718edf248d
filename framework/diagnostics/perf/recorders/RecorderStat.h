#pragma once

#include <memory>

#include "framework/core/IApplicationController.h"
#include "framework/core/WeakEvent.h"
#include "framework/diagnostics/perf/recorders/IRecorder.h"

namespace Halvik::PerformanceMonitoring {

// Relays the application's notices to measurements. Unlike the application controller it lets them unsubscribe, so the
// many short ones do not pile up.
class ApplicationLifetime : public Tracked {
 public:
  explicit ApplicationLifetime(IApplicationController* application);

  WeakEvent<bool> ActiveChanged;  // false on a pause or a loss of focus
  WeakEvent<> Quitting;

 private:
  void OnPause(bool paused) { ActiveChanged.Raise(!paused); }
  void OnFocus(bool focused) { ActiveChanged.Raise(focused); }
  void OnQuit() { Quitting.Raise(); }
};

// While it exists, pauses and resumes a recorder with the application and drops its measurement on quit.
class RecorderApplicationLifetimeWrapper : public Tracked {
 public:
  RecorderApplicationLifetimeWrapper(std::shared_ptr<ICustomRecorder> stat,
                                     std::shared_ptr<ApplicationLifetime> lifetime);
  ~RecorderApplicationLifetimeWrapper();

  const std::shared_ptr<ICustomRecorder> Stat;

 private:
  void OnActiveChanged(bool isActive);
  void OnQuit() { Stat->InvalidateCurrent(); }

  const std::shared_ptr<ApplicationLifetime> _lifetime;
};

class RecorderStat : public IRecorderStat {
 public:
  RecorderStat(std::shared_ptr<ICustomRecorder> recorder, std::shared_ptr<ApplicationLifetime> lifetime)
      : _wrapper(std::move(recorder), std::move(lifetime)) {}

  ICustomRecorder& Recorder() const { return *_wrapper.Stat; }

  void End() override;
  void Invalidate() override;
  void Pause() override { Recorder().Pause(); }
  void Resume() override { Recorder().Resume(); }
  RecorderData GetData() const override { return Recorder().GetData(); }
  void Dispose() override;

 private:
  RecorderApplicationLifetimeWrapper _wrapper;
  bool _isValid = true;
};

}  // namespace Halvik::PerformanceMonitoring
