/*
 * Declares a service that runs an action after a time or a number of frames. Callers get a bool
 * rather than a handle, so they cannot cancel an accepted call through this class.
 */
#pragma once

#include <memory>

#include "framework/core/ICallDelayer.h"
#include "framework/core/ILogger.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// Rejects calls until Initialize. It is constructed before the coroutine runner exists.
class CallDelayer : public ICallDelayer {
 public:
  void Initialize(CoroutineRunner* coroutineRunner, std::shared_ptr<IMainThreadChecker> mainThreadChecker,
                  std::shared_ptr<IDispatcher> dispatcher, std::shared_ptr<ILogger> logger);

  bool TryToDelayCall(std::int32_t delayInMilliseconds, std::function<void()> actionToCall) override;
  bool TryToDelayCallFrames(std::int32_t frames, std::function<void()> actionToCall) override;

 private:
  using Schedule = std::function<SequenceHandle(CoroutineRunner&)>;
  // The schedule may be copied into a queued job, so whatever it captures must be copyable.
  bool StartOnMainThread(Schedule schedule);
  bool Refuse(std::string_view reason);

  Ref<CoroutineRunner> _coroutineRunner;
  std::shared_ptr<IMainThreadChecker> _mainThreadChecker;
  std::shared_ptr<IDispatcher> _dispatcher;
  // May be null, in which case refusals are silent.
  std::shared_ptr<ILogger> _logger;
};

}  // namespace Halvik
