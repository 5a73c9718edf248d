/*
 * Drives a step function from a coroutine, one call per frame, and settles a promise when the
 * steps end or one throws.
 */
#include "framework/staticdata/RunInSteps.h"

#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

namespace {

Sequence Run(std::function<bool()> step, Promise<> done) {
  try {
    while (step()) co_await NextFrame();
  } catch (...) {
    done.Reject(std::current_exception());
  }
  done.Resolve();
}

}  // namespace

Promise<> RunInSteps(std::function<bool()> step) {
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return Promise<>::Rejected("missing coroutine runner");
  // The coroutine settles its copy of this promise, which the caller sees through the returned
  // one.
  const Promise<> done;
  runner->Run(Run(std::move(step), done));
  return done;
}

}  // namespace Halvik
