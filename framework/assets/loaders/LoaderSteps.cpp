/*
 * Supplies the coroutine start, thread hand-over and waiting steps of a load. Requests are started
 * through the dispatcher and a wrapper that turns exceptions into failures, while archives are
 * opened on a worker that reports back through a shared state.
 */
#include "framework/assets/loaders/LoaderSteps.h"

#include <algorithm>
#include <atomic>
#include <semaphore>
#include <thread>

#include "engine/bundle/Bundle.h"
#include "framework/assets/loading/AssetRequest.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {
namespace {

Sequence FailOnException(Sequence sequence, std::shared_ptr<ILogger> logger, std::shared_ptr<AssetRequest> request) {
  try {
    co_await std::move(sequence);
  } catch (const std::exception&) {
    logger->Exception(std::current_exception(), {request->AssetInfo().ToString()});
    // A request that already counts as loaded keeps its result; the exception is then only logged.
    if (!request->Loaded()) request->Fail();
  }
}

std::counting_semaphore<>& DecodingTurns() {
  // Eight cores give 4 turns. One core, or the 0 returned when the number is unknown, would give
  // none and block every acquire forever, hence the minimum of 1.
  static std::counting_semaphore<> turns(std::max(std::thread::hardware_concurrency() / 2, 1u));
  return turns;
}

struct BundleOpening {
  std::shared_ptr<Engine::Bundle> Bundle;
  std::string Error;
  std::atomic<bool> IsDone{false};
};

}  // namespace

DecodingTurn::DecodingTurn() {
  DecodingTurns().acquire();
}
DecodingTurn::~DecodingTurn() {
  DecodingTurns().release();
}

void RunRequestSequence(IDispatcher& dispatcher, std::shared_ptr<ILogger> logger, std::shared_ptr<AssetRequest> request,
                        std::function<Sequence()> makeSequence) {
  // The factory is called inside the queued task, so the coroutine is also created on the main
  // thread. If the task is refused, the request fails on the calling thread instead of staying
  // open.
  const bool isQueued = dispatcher.TryExecuteOnMainThreadAsync([logger, request, makeSequence] {
    ICoroutineRunner* runner = Services::Initialized() ? Services::Core()->CoroutineRunner() : nullptr;
    if (runner == nullptr) {
      request->Fail();
      return;
    }
    runner->Run(FailOnException(makeSequence(), logger, request));
  });
  if (!isQueued) request->Fail();
}

void FailOnMainThread(IDispatcher& dispatcher, const std::shared_ptr<AssetRequest>& request) {
  if (!dispatcher.TryExecuteOnMainThreadAsync([request] { request->Fail(); })) request->Fail();
}

Sequence WaitForDeveloperDelay(std::int32_t milliseconds) {
  if (milliseconds < 1 || DeviceInfo::IsProdBuild() || DeviceInfo::IsPTR()) co_return;
  // Dividing by 1000.0 keeps fractions: 250 becomes 0.25 seconds, not 0.
  co_await RealSeconds(milliseconds / 1000.0);
}

Sequence OpenBundleInBackground(IBackgroundWorker& worker, ILogger& logger, std::filesystem::path file,
                                std::shared_ptr<Bundle>& result) {
  // Shared ownership lets the worker finish writing even if the waiting sequence is destroyed
  // first.
  const auto opening = std::make_shared<BundleOpening>();
  const auto open = [opening, file](IDispatcher&, IThreadRun&) {
    const DecodingTurn turn;
    try {
      opening->Bundle = Bundle::OpenFile(file);
    } catch (const std::exception& error) {
      opening->Error = error.what();
    }
    // Set last and after a failure too: the atomic store makes the bundle and the error text
    // visible to the waiting thread, and without it the wait would not end.
    opening->IsDone = true;
  };
  // A refused task would never set IsDone, so the sequence ends here with a null result.
  if (!worker.TryExecuteOnBackgroundThread(open, "loading asset bundle - " + file.string())) co_return;
  co_await Until([&opening] { return opening->IsDone.load(); });
  result = std::move(opening->Bundle);
  if (!result) logger.Error("cannot open asset bundle: " + file.string(), {opening->Error});
}

}  // namespace Halvik
