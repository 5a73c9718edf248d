/*
 * Runs actions later on the main thread. Both public methods check their arguments, wrap the
 * request in a Schedule function and pass it to StartOnMainThread, which calls it directly or
 * queues it with the dispatcher.
 */
#include "framework/core/engine/CallDelayer.h"

namespace Halvik {

namespace {

// Unlike the runner's Schedule methods, never calls the action synchronously, even for a zero delay.
Sequence CallLater(float realSeconds, std::function<void()> action) {
  co_await RealSeconds(realSeconds);
  action();
}

}  // namespace

void CallDelayer::Initialize(CoroutineRunner* coroutineRunner, std::shared_ptr<IMainThreadChecker> mainThreadChecker,
                             std::shared_ptr<IDispatcher> dispatcher, std::shared_ptr<ILogger> logger) {
  _coroutineRunner = coroutineRunner;
  _mainThreadChecker = std::move(mainThreadChecker);
  _dispatcher = std::move(dispatcher);
  _logger = std::move(logger);
}

bool CallDelayer::TryToDelayCall(std::int32_t delayInMilliseconds, std::function<void()> actionToCall) {
  if (!actionToCall) return Refuse("Action to call is null");
  // The cast comes before the division to keep the fraction: 250 ms gives 0.25 s, where integer
  // division would give 0.
  const float seconds = static_cast<float>(delayInMilliseconds) / 1000;
  return StartOnMainThread([seconds, action = std::move(actionToCall)](CoroutineRunner& runner) {
    return runner.Run(CallLater(seconds, action));
  });
}

bool CallDelayer::TryToDelayCallFrames(std::int32_t frames, std::function<void()> actionToCall) {
  if (!actionToCall) return Refuse("Action to call is null");
  if (frames <= 0) return Refuse("frames parameter need to be 1 or grater");
  return StartOnMainThread([frames, action = std::move(actionToCall)](CoroutineRunner& runner) {
    return runner.ScheduleWithFrames(frames, action);
  });
}

// Without a checker the caller counts as being on the main thread. Before Initialize this leads to
// the missing runner and so to false.
bool CallDelayer::StartOnMainThread(Schedule schedule) {
  if (!_mainThreadChecker || _mainThreadChecker->AmIOnTheMainThread()) {
    return _coroutineRunner && schedule(*_coroutineRunner);
  }
  // Here true means that the dispatcher accepted the job, not that the sequence started. The job
  // holds its own copies and does not use this object.
  return _dispatcher && _dispatcher->TryExecuteOnMainThreadAsync([runner = _coroutineRunner, schedule] {
    if (runner) schedule(*runner);
  });
}

bool CallDelayer::Refuse(std::string_view reason) {
  if (_logger) _logger->Error(reason);
  return false;
}

}  // namespace Halvik
