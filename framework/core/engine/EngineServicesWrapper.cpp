/*
 * Starts a sequence, at most once, that waits for the next frame and then resolves the promise
 * handed out by OnEngineServicesInitialized.
 */
#include "framework/core/engine/EngineServicesWrapper.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

namespace {

Sequence Start(Promise<> initialized) {
  Services::Log()->Info("ENGINE_SERVICES: start init");
  co_await NextFrame();
  Services::Log()->Info("ENGINE_SERVICES: init finished");
  initialized.Resolve();
}

}  // namespace

void EngineServicesWrapper::Initialize() {
  // The flag is set before the runner is looked up, so the runner must be registered by the first
  // call.
  if (std::exchange(_isStarted, true)) return;
  ServiceLocator* services = Services::Internal();
  ICoroutineRunner* runner = services == nullptr ? nullptr : services->CoroutineRunner();
  if (runner != nullptr) runner->Run(Start(_initialized));
}

}  // namespace Halvik
