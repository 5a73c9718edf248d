/*
 * Runs a step function as a ticker until it returns false or throws, then removes the ticker and
 * settles the promise.
 */
#include "framework/staticdata/FrameSteps.h"

#include "framework/core/ServiceLocator.h"

namespace Halvik {

namespace {

class FrameSteps : public IMainThreadTicker {
 public:
  explicit FrameSteps(std::function<bool()> step) : _step(std::move(step)) {}

  void Tick() override {
    try {
      if (_step()) return;
      End();
      Done.Resolve();
    } catch (...) {
      End();
      Done.Reject(std::current_exception());
    }
  }

  const Promise<> Done;

 private:
  void End() {
    if (Services::Initialized()) Services::Core()->RemoveTicker(this);
  }

  std::function<bool()> _step;
};

}  // namespace

Promise<> RunInSteps(std::function<bool()> step) {
  if (!Services::Initialized()) return Promise<>::Rejected("the services are not running");
  auto steps = std::make_shared<FrameSteps>(std::move(step));
  Services::Core()->AddTicker(steps);
  // The local pointer keeps the object alive if this first call already ends the work and removes
  // the ticker.
  steps->Tick();
  return steps->Done;
}

}  // namespace Halvik
