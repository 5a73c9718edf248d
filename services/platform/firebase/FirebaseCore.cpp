/*
 * Holds back actions until Firebase's dependencies are reported as available. Initialize starts
 * the check, OnDependenciesChecked records its outcome, and RunQueue hands the waiting actions to
 * the main-thread dispatcher.
 */
#include "services/platform/firebase/FirebaseCore.h"

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

ENUM(DependencyStatus, Available, UnavailableDisabled, UnavailableUpdateRequired, UnavailableOther);

void FirebaseCore::Create(ServiceLocator& services) {
  services.AddService(std::make_shared<FirebaseCore>(services));
}

FirebaseCore::FirebaseCore(ServiceLocator& services)
    : _services(services), _logger(services.Logger->GetWrapper("FIREBASE")) {}

void FirebaseCore::Initialize() {
  auto* sdk = _services.TryGetService<IFirebaseSdk>();
  // The exchange tests and sets the flag in one step, so a call during a running check does
  // nothing.
  if (sdk == nullptr || std::exchange(_isInitializing, true)) return;
  _logger->Info("initializing Firebase");
  sdk->CheckAndFixDependencies().Then(this, [this](DependencyStatus status) { OnDependenciesChecked(status); });
}

void FirebaseCore::OnDependenciesChecked(DependencyStatus status) {
  _logger->Info(
      Format("checking dependencies, background thread: {0}", !_services.MainThreadChecker->AmIOnTheMainThread()));
  _isInitializing = false;
  // Set before RunQueue, so later actions run directly instead of joining a queue that has already
  // been emptied.
  _isInitialized = status == DependencyStatus::Available;
  if (!_isInitialized) {
    _logger->Warning(Format("Firebase initialization fails: {0}", status));
    // The queue is kept, so a later successful Initialize still delivers it.
    return;
  }
  _logger->Info("initialization success");
  RunQueue();
}

void FirebaseCore::RunQueue() {
  for (auto& action : std::exchange(_queue, {})) _services.Dispatcher->TryExecuteOnMainThreadAsync(std::move(action));
}

void FirebaseCore::ExecuteWhenInitialized(std::function<void()> action) {
  if (!action) return;
  if (_isInitialized) {
    // Runs on the caller's thread, unlike queued actions.
    action();
  } else {
    _queue.push_back(std::move(action));
  }
}

}  // namespace Halvik
