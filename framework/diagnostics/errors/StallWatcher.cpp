/*
 * Lets the main thread set a flag with every tick and a pool thread clear it at every step;
 * outside a pause, a step that finds it clear counts towards a stall. Stop ends the loop after its
 * current wait.
 */
#include "framework/diagnostics/errors/StallWatcher.h"

#include "framework/core/IApplicationController.h"

namespace Halvik::ErrorLogger {

void StallWatcher::Watch(ServiceLocator& core, std::string_view name, std::int32_t stepMs) {
  constexpr std::int32_t MaxStepMilliseconds = 10'000;
  if (const auto& application = core.ApplicationController) {
    application->AddOnApplicationQuit({this, &StallWatcher::Stop});
    application->AddOnApplicationFocus({this, &StallWatcher::OnAppFocus});
    application->AddOnApplicationPause({this, &StallWatcher::OnAppPaused});
  }
  const auto loop = [self = shared_from_this(), stepMs](IDispatcher&, IThreadRun& run) {
    self->CheckLoop(run, stepMs);
  };
  core.BackgroundWorker->TryExecuteOnBackgroundThread(loop, name, MaxStepMilliseconds, false);
  core.AddTicker(shared_from_this());
}

void StallWatcher::CheckLoop(IThreadRun& run, std::int32_t stepMs) {
  std::int64_t counter = 0;  // includes the step in which the last frame came
  bool isHandled = false;
  while (run.Wait(stepMs) && _running) {
    // The exchange comes first, so the flag is cleared even during a pause. With steps of 1000 a
    // frame sets the counter to 1000, and the next step without one reports 2000.
    if (_isMainThreadAlive.exchange(false) || _isPaused) {
      counter = stepMs;
      isHandled = false;
      continue;
    }
    counter += stepMs;
    if (!isHandled) isHandled = OnStall(counter);
  }
}

void StallWatcher::Reset() {
  _isMainThreadAlive = true;
  OnAlive();
}

void StallWatcher::OnAppPaused(bool paused) {
  if (paused) _isPaused = true;
  // On resume the flag is set before _isPaused is cleared, so the loop cannot take the pause for a
  // stall.
  Reset();
  _isPaused = paused;
}

void StallWatcher::Stop() {
  _running = false;
  Reset();
}

}  // namespace Halvik::ErrorLogger
