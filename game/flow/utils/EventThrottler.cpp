#include "game/flow/utils/EventThrottler.h"

#include <map>
#include <typeindex>

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Zemlo {

namespace {

struct PendingRun {
  SequenceHandle Run;
  std::int32_t Frame = 0;
};
// Entries are erased when they run, because a new owner may reuse a destroyed owner's address.
using PendingRuns = std::map<std::pair<const void*, std::type_index>, PendingRun>;

PendingRuns& Pending() {
  static PendingRuns runs;
  return runs;
}

}  // namespace

void EventThrottler::OncePerFrame(const std::type_info& event, std::function<void()> action, const void* owner,
                                  Life life) {
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return;
  const std::int32_t frame = Services::Core()->FrameCountProvider->GetFrameCount();
  const std::pair key(owner, std::type_index(event));
  PendingRun& pending = Pending()[key];
  if (pending.Frame == frame && pending.Run.IsRunning()) {
    Services::Log()->Info(Format("Throttling event {0}", FullTypeName(event)));
    runner->Stop(pending.Run);
  }
  pending.Frame = frame;
  pending.Run = runner->ScheduleWithFrames(1, [key, frame, life = std::move(life), action = std::move(action)] {
    const auto entry = Pending().find(key);
    if (entry != Pending().end() && entry->second.Frame == frame) Pending().erase(entry);
    if (!life.IsOver() && action) action();
  });
}

}  // namespace Zemlo
