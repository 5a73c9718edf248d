/*
 * Runs coroutines that belong to components and suspends them across frames. Start moves a
 * coroutine into a slot of Runs and steps it to its first wait; a timed, condition or end-of-frame
 * wait then files the handle in a queue of the Runner, and RunDue or RunEndOfFrame resumes it. A
 * handle pairs a slot with a turn, and End advances the turn, so handles left in queues after a
 * sequence has ended are recognized as stale and ignored.
 */
#include "engine/scene/Sequence.h"

#include <algorithm>
#include <deque>
#include <vector>

#include "engine/base/Console.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

struct Run {
  // Starts at 1 because turn 0 marks an empty handle.
  std::uint32_t Turn = 1;  // incremented when the slot is reused
  Component* Owner = nullptr;
  Sequence::Handle Outer;    // destroying it also destroys the nested sequences
  Sequence::Handle Current;  // the innermost one
  bool IsStepping = false;
  bool MustResume = false;  // Current changed and must be resumed immediately
  bool IsStopped = false;
};

struct ScheduledWait {
  SequenceHandle Handle;
  double Due;
  std::uint64_t Order;  // sequences resume in the order they began waiting
};

// The standard heap functions put the greatest element in front, so this reversed order brings the
// earliest wait there. With equal due times, order 1 comes before order 2.
bool IsLater(const ScheduledWait& a, const ScheduledWait& b) {
  return a.Due != b.Due ? a.Due > b.Due : a.Order > b.Order;
}

// A min-heap of sequences waiting for a frame number or a time.
class Queue {
 public:
  void Add(const ScheduledWait& waiting) {
    // Stopped sequences stay in the heap until due, so purge them to keep restarted long waits from piling up.
    if (_heap.size() > 64 + 2 * Sequences::Count()) {
      std::erase_if(_heap, [](const ScheduledWait& other) { return !other.Handle.IsRunning(); });
      std::ranges::make_heap(_heap, IsLater);
    }
    _heap.push_back(waiting);
    std::ranges::push_heap(_heap, IsLater);
  }
  void TakeDue(double now, std::vector<ScheduledWait>& due) {
    // Absorbs rounding, so that 60 steps of 1/60 add up to one second.
    constexpr double rounding = 1e-9;
    while (!_heap.empty() && _heap.front().Due <= now + rounding) {
      std::ranges::pop_heap(_heap, IsLater);
      due.push_back(_heap.back());
      _heap.pop_back();
    }
  }
  void Clear() { _heap.clear(); }

 private:
  std::vector<ScheduledWait> _heap;
};

struct ConditionWait {
  SequenceHandle Handle;
  Detail::Wait* Wait;  // owned by the waiting coroutine
};

struct Runner {
  // A deque keeps references to its elements valid when it grows at the end. Resume relies on
  // this, since the coroutine it steps may start other sequences.
  std::deque<Run> Runs{1};  // slot 0 is reserved for empty handles
  std::vector<std::uint32_t> Free;
  std::size_t Count = 0;
  std::uint64_t LastOrder = 0;

  Queue Frames;
  Queue GameTime;
  Queue RealTime;
  std::vector<ConditionWait> Conditions;
  std::vector<SequenceHandle> AtEndOfFrame;
};

Runner& TheRunner() {
  static Runner& runner = *new Runner;
  return runner;
}

// Frees the slot first, because destructors of the coroutine's locals may start or stop other sequences.
void End(std::uint32_t slot) {
  Runner& runner = TheRunner();
  Run& run = runner.Runs[slot];
  const Sequence::Handle outer = run.Outer;
  run = {.Turn = run.Turn + 1};
  // After 4294967295 the turn wraps to 0, which would make new handles for this slot look empty.
  if (run.Turn == 0) run.Turn = 1;
  runner.Free.push_back(slot);
  --runner.Count;
  outer.destroy();
}

}  // namespace

bool SequenceHandle::IsRunning() const {
  return Sequences::IsRunning(*this);
}

bool Sequences::IsRunning(SequenceHandle handle) {
  const Run& run = TheRunner().Runs[handle._slot];
  return handle && run.Turn == handle._turn && !run.IsStopped;
}

std::size_t Sequences::Count() {
  return TheRunner().Count;
}

SequenceHandle Sequences::Start(Component& owner, Sequence sequence) {
  // When this returns early, the unstarted coroutine is destroyed along with the sequence
  // parameter.
  if (!sequence._handle || owner._isGone || !owner.Host().IsActiveInHierarchy()) return {};
  Runner& runner = TheRunner();
  std::uint32_t slot = static_cast<std::uint32_t>(runner.Runs.size());
  if (runner.Free.empty()) {
    runner.Runs.emplace_back();
  } else {
    slot = runner.Free.back();
    runner.Free.pop_back();
  }
  ++runner.Count;
  owner._ownsSequences = true;
  Run& run = runner.Runs[slot];
  run.Owner = &owner;
  run.Outer = run.Current = std::exchange(sequence._handle, nullptr);
  // Copied before Resume, which may finish the sequence and release the slot. The returned handle
  // can therefore already be stale.
  const SequenceHandle handle(slot, run.Turn);
  run.Outer.promise().Run = handle;
  Resume(handle);
  return handle;
}

void Sequences::Resume(SequenceHandle handle) {
  if (!IsRunning(handle)) return;
  Run& run = TheRunner().Runs[handle._slot];
  run.IsStepping = true;
  // Nested sequences are stepped by this loop rather than from inside each other. If A awaits B
  // and B never waits, it resumes A up to the await, B to its end, then A again, because Enter and
  // Leave each switch Current and set MustResume.
  do {
    run.MustResume = false;
    run.Current.resume();
  } while (run.MustResume && !run.IsStopped);
  run.IsStepping = false;

  const bool isOver = run.Current.done();
  if (!isOver && !run.IsStopped) return;
  // Only the outermost error is reported here; NestedWait rethrows a nested one into its parent.
  // This must precede End, which destroys the promise.
  if (isOver && run.Current.promise().Error) {
    Console::WriteException("sequence", run.Owner->ScenePath(), run.Current.promise().Error);
  }
  End(handle._slot);
}

bool Sequences::Stop(SequenceHandle& handle) {
  const SequenceHandle stopped = std::exchange(handle, {});
  if (IsRunning(stopped)) {
    Run& run = TheRunner().Runs[stopped._slot];
    run.IsStopped = true;
    // A coroutine must not be destroyed while it executes. If it is being stepped, the flag alone
    // is set, and Resume or RunDue calls End afterwards.
    if (!run.IsStepping) End(stopped._slot);
  }
  return static_cast<bool>(stopped);
}

void Sequences::StopAll(Component& owner) {
  owner._ownsSequences = false;
  auto& runs = TheRunner().Runs;
  for (std::uint32_t slot = 1; slot < runs.size(); ++slot) {
    if (runs[slot].Owner != &owner) continue;
    SequenceHandle handle(slot, runs[slot].Turn);
    Stop(handle);
  }
}

SequenceHandle Sequences::Current(Sequence::Handle handle) {
  return handle.promise().Run;
}

void Sequences::Enter(Sequence::Handle parent, Sequence::Handle child) {
  // The child shares the parent's handle, so a wait inside it resumes the whole run.
  child.promise().Run = parent.promise().Run;
  child.promise().Parent = parent;
  Run& run = TheRunner().Runs[parent.promise().Run._slot];
  run.Current = child;
  run.MustResume = true;
}

void Sequences::Leave(Sequence::Handle ended) {
  const Sequence::Handle parent = ended.promise().Parent;
  if (!parent) return;
  Run& run = TheRunner().Runs[ended.promise().Run._slot];
  run.Current = parent;
  run.MustResume = true;
}

void Sequences::Await(SequenceHandle handle, Detail::Wait& wait) {
  Runner& runner = TheRunner();
  const std::uint64_t order = ++runner.LastOrder;
  switch (wait._kind) {
    case Detail::WaitKind::Frames: {
      runner.Frames.Add({handle, Time::FrameCount() + wait._amount, order});
      return;
    }
    case Detail::WaitKind::GameSeconds:
      // A zero or negative time goes to the frame queue: begun in frame 100, it is due in frame
      // 101, not later in frame 100.
      if (wait._amount <= 0) {
        runner.Frames.Add({handle, Time::FrameCount() + 1.0, order});
        return;
      }
      runner.GameTime.Add({handle, Time::Now() + wait._amount, order});
      return;
    case Detail::WaitKind::RealSeconds:
      if (wait._amount <= 0) {
        runner.Frames.Add({handle, Time::FrameCount() + 1.0, order});
        return;
      }
      runner.RealTime.Add({handle, Time::RealtimeSinceStartup() + wait._amount, order});
      return;
    case Detail::WaitKind::Condition: {
      runner.Conditions.push_back({handle, &wait});
      return;
    }
    case Detail::WaitKind::EndOfFrame: {
      runner.AtEndOfFrame.push_back(handle);
      return;
    }
  }
}

void Sequences::RunDue() {
  Runner& runner = TheRunner();
  std::vector<ScheduledWait> due;
  // Everything due is collected before anything resumes, so a sequence that waits again joins a
  // queue for a later call. Sorting by Order then merges the three queues: order 5 from Frames
  // runs before order 7 from GameTime.
  runner.Frames.TakeDue(Time::FrameCount(), due);
  runner.GameTime.TakeDue(Time::Now(), due);
  runner.RealTime.TakeDue(Time::UnscaledNow(), due);
  std::vector<ConditionWait> conditions = std::exchange(runner.Conditions, {});
  std::ranges::sort(due, {}, &ScheduledWait::Order);
  for (const ScheduledWait& waiting : due) Resume(waiting.Handle);

  for (const ConditionWait& wait : conditions) {
    // Checked before Wait is touched, because the Wait is destroyed together with its coroutine.
    if (!IsRunning(wait.Handle)) continue;
    Run& run = runner.Runs[wait.Handle._slot];
    run.IsStepping = true;  // keeps the coroutine alive if the condition stops its own sequence
    const bool isFulfilled = wait.Wait->IsFulfilled();
    run.IsStepping = false;
    if (run.IsStopped) {
      End(wait.Handle._slot);
    } else if (isFulfilled) {
      Resume(wait.Handle);
    } else {
      runner.Conditions.push_back(wait);
    }
  }
}

void Sequences::RunEndOfFrame() {
  // Taking the list first means that a sequence that waits for the end of the frame again is
  // resumed in the next call, not in this one.
  const std::vector<SequenceHandle> waiting = std::exchange(TheRunner().AtEndOfFrame, {});
  for (const SequenceHandle handle : waiting) Resume(handle);
}

void Sequences::Clear() {
  auto& runs = TheRunner().Runs;
  for (std::uint32_t slot = 1; slot < runs.size(); ++slot) {
    SequenceHandle handle(slot, runs[slot].Turn);
    if (runs[slot].Owner != nullptr) Stop(handle);
  }
}

namespace Detail {

bool Wait::await_ready() const {
  if (_kind == WaitKind::Frames) return _amount <= 0;
  return _kind == WaitKind::Condition && _condition();
}

void Wait::await_suspend(Sequence::Handle handle) {
  Sequences::Await(Sequences::Current(handle), *this);
}

bool Wait::IsFulfilled() {
  try {
    return _condition();
  } catch (...) {
    // Counts as fulfilled so that the sequence resumes; await_resume then rethrows the error
    // inside it, where the sequence can catch it.
    _error = std::current_exception();
    return true;
  }
}

}  // namespace Detail

}  // namespace Engine
