/*
 * Passes a single turn between the main thread and the background tasks while stepping is on, so
 * that one of them runs at a time. Work waits in three lists: network arrivals, ready items, and
 * sleepers that wake by time or by condition. The main thread empties the ready list, running jobs
 * itself and handing the turn to tasks, and continues once a task ends or starts to wait.
 */
#include "engine/stepping/BackgroundWork.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <utility>

#include "engine/base/Console.h"
#include "engine/stepping/DeviceClock.h"

namespace Engine {
namespace {

using SteadyTime = std::chrono::steady_clock::time_point;
using TaskId = std::uint64_t;
// As the running task, this means that the main thread has the turn. Real ids start at 1.
constexpr TaskId NoTask = 0;

// Either a turn for a thread's task, or a job for the main thread.
struct WorkItem {
  TaskId Task = NoTask;
  std::function<void()> Job;
  SteadyTime WakeAt = SteadyTime::max();
  const BackgroundCondition* Condition = nullptr;
};

// Lock guards everything here except IsStepped, which is atomic and can be read without it.
struct WorkQueue {
  std::atomic<bool> IsStepped{false};
  std::mutex Lock;
  std::condition_variable TurnChanged;
  TaskId LastTask = NoTask;
  TaskId Running = NoTask;
  std::list<WorkItem> Arrivals;
  std::list<WorkItem> Ready;
  std::list<WorkItem> Sleeping;

  template <class F>
  void WakeIf(const F& shouldWake) {
    for (auto item = Sleeping.begin(); item != Sleeping.end();) {
      // Advance before the splice: afterwards the node belongs to Ready, and so would its
      // successor. Items that wake together keep the order in which they went to sleep, whatever
      // their wake times.
      const auto current = item++;
      if (shouldWake(*current)) Ready.splice(Ready.end(), Sleeping, current);
    }
  }
  void WakeDue() {
    WakeIf([now = DeviceClock::Steady()](const WorkItem& item) { return item.WakeAt <= now; });
  }
  void WaitForTurn(std::unique_lock<std::mutex>& guard, TaskId task) {
    // The second condition frees the waiting threads when stepping stops, since no turn would
    // reach them any more.
    TurnChanged.wait(guard, [&] { return Running == task || !IsStepped; });
  }
  void GiveTurnTo(TaskId task) {
    Running = task;
    // Threads with different ids wait on this one variable, so waking just one could pick the
    // wrong one.
    TurnChanged.notify_all();
  }
};

WorkQueue& SharedWorkQueue() {
  static WorkQueue& queue = *new WorkQueue;  // detached threads may outlive static objects
  return queue;
}

thread_local TaskId currentTask = NoTask;

class TurnScope {
 public:
  explicit TurnScope(TaskId task) {
    std::unique_lock guard(_queue.Lock);
    _queue.WaitForTurn(guard, task);
    currentTask = task;
  }
  ~TurnScope() {
    std::scoped_lock guard(_queue.Lock);
    // If stepping has stopped meanwhile, Running is already NoTask and there is no turn to give
    // back.
    if (std::exchange(currentTask, NoTask) == _queue.Running) _queue.GiveTurnTo(NoTask);
  }

 private:
  WorkQueue& _queue = SharedWorkQueue();
};

void RunPostedJob(std::function<void()> job) {
  Console::CallGuarded("background job", job);
}

}  // namespace

bool BackgroundWork::IsStepped() {
  return SharedWorkQueue().IsStepped;
}

void BackgroundWork::StartStepping() {
  SharedWorkQueue().IsStepped = true;
}

void BackgroundWork::StopStepping() {
  WorkQueue& queue = SharedWorkQueue();
  // Destroying a job may run code that takes the queue's lock again, which a std::mutex does not
  // allow.
  std::list<WorkItem> dropped;  // destroyed outside the lock
  std::scoped_lock guard(queue.Lock);
  queue.IsStepped = false;
  for (auto* items : {&queue.Arrivals, &queue.Ready, &queue.Sleeping}) dropped.splice(dropped.end(), *items);
  queue.GiveTurnTo(NoTask);
}

std::function<void()> BackgroundWork::InTurn(std::function<void()> action) {
  if (!IsStepped()) return action;
  WorkQueue& queue = SharedWorkQueue();
  std::scoped_lock guard(queue.Lock);
  const TaskId task = ++queue.LastTask;
  // The place in the queue is taken here, not when the thread starts, so the order does not depend
  // on how the system schedules threads. RunReadyWork will wait for this task once its turn comes.
  queue.Ready.push_back({.Task = task});
  return [task, action = std::move(action)]() mutable {
    const TurnScope turn(task);
    std::exchange(action, nullptr)();  // its captures are released within the turn
  };
}

void BackgroundWork::Post(std::function<void()> job, std::chrono::milliseconds delay) {
  WorkQueue& queue = SharedWorkQueue();
  std::scoped_lock guard(queue.Lock);
  auto& items = delay.count() > 0 ? queue.Sleeping : queue.Ready;
  // Outside stepping, the job is dropped without being run.
  if (queue.IsStepped) items.push_back({.Job = std::move(job), .WakeAt = DeviceClock::Steady() + delay});
}

void BackgroundWork::PostArrival(std::function<void()> job) {
  WorkQueue& queue = SharedWorkQueue();
  std::scoped_lock guard(queue.Lock);
  if (queue.IsStepped) queue.Arrivals.push_back({.Job = std::move(job)});
}

bool BackgroundWork::HasReadyWork() {
  WorkQueue& queue = SharedWorkQueue();
  std::scoped_lock guard(queue.Lock);
  queue.WakeDue();
  return !queue.Arrivals.empty() || !queue.Ready.empty();
}

void BackgroundWork::RunReadyWork() {
  WorkQueue& queue = SharedWorkQueue();
  std::unique_lock guard(queue.Lock);
  queue.WakeDue();
  // Arrivals go in front of the ready items in their own order. Work that becomes ready during the
  // loop still runs in this call, but sleepers whose time comes meanwhile wait for the next
  // WakeDue.
  queue.Ready.splice(queue.Ready.begin(), queue.Arrivals);
  while (!queue.Ready.empty()) {
    WorkItem item = std::move(queue.Ready.front());
    queue.Ready.pop_front();
    if (item.Task == NoTask) {
      guard.unlock();
      // The job runs and is destroyed without the lock, because it may post more work.
      RunPostedJob(std::exchange(item.Job, nullptr));
      guard.lock();
    } else {
      queue.GiveTurnTo(item.Task);
      queue.WaitForTurn(guard, NoTask);
    }
  }
}

bool BackgroundCondition::Wait(std::unique_lock<std::mutex>& guard, const std::function<bool()>& isOver,
                               std::optional<std::chrono::milliseconds> timeout) {
  WorkQueue& queue = SharedWorkQueue();
  const SteadyTime wakeAt = timeout && currentTask != NoTask ? DeviceClock::Steady() + *timeout : SteadyTime::max();
  while (currentTask != NoTask) {
    // Checked before the timeout, so a condition that is met right at the deadline still counts.
    if (isOver()) return true;
    if (DeviceClock::Steady() >= wakeAt) return false;
    // The queue is locked before the caller's lock is released, so a NotifyAll that follows a
    // change under that lock finds this task among the sleepers.
    std::unique_lock queueGuard(queue.Lock);
    if (!queue.IsStepped) break;
    queue.Sleeping.push_back({.Task = currentTask, .WakeAt = wakeAt, .Condition = this});
    guard.unlock();
    queue.GiveTurnTo(NoTask);
    queue.WaitForTurn(queueGuard, currentTask);
    // Release the queue before taking the caller's lock again: above they are taken in the
    // opposite order, and mixing the two could deadlock.
    queueGuard.unlock();
    guard.lock();
  }
  if (timeout) return _changed.wait_for(guard, *timeout, std::cref(isOver));
  _changed.wait(guard, std::cref(isOver));
  return true;
}

void BackgroundCondition::NotifyAll() {
  _changed.notify_all();
  if (!BackgroundWork::IsStepped()) return;
  WorkQueue& queue = SharedWorkQueue();
  std::scoped_lock guard(queue.Lock);
  // Waking only makes the tasks ready; each tests its condition again in its turn and may go back
  // to sleep.
  queue.WakeIf([this](const WorkItem& item) { return item.Condition == this; });
}

}  // namespace Engine
