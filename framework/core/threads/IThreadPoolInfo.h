/*
 * Lets code outside the pool look at its threads without owning them. A pool hands out two lists
 * of shared thread views, one for idle threads and one for busy ones. The views are live: each
 * getter reads the thread at the moment of the call, so two calls in a row may describe different
 * actions.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/time/Clocks.h"

namespace Halvik {

// Waiting covers an idle thread as well as an action that sleeps or waits for the network.
enum class ThreadStatus { Unknown = 0, Running = 1, Waiting = 2 };
enum class ThreadState { Unstarted, Running, Stopped };

struct ThreadStatusChange {
  double Timestamp = 0;  // milliseconds since start-up
  ThreadStatus Status = ThreadStatus::Unknown;
};

// A thread-safe view of one pool thread.
class IThreadPoolThreadInfo {
 public:
  virtual ~IThreadPoolThreadInfo() = default;

  virtual std::int32_t ThreadNumber() const = 0;
  virtual std::string CurrentActionName() const = 0;
  virtual bool IsShutdown() const = 0;
  virtual std::string ThreadName() const = 0;
  virtual ThreadState State() const = 0;
  virtual ThreadStatus Status() const = 0;
  virtual double RunningTimeMilliseconds() const = 0;  // since the last start or wait
  virtual std::string LastDebugInfo() const = 0;
  virtual bool IsWaitingForNetwork() const = 0;
  virtual std::vector<ThreadStatusChange> StatusChangeHistory() const = 0;
  // ThreadPoolMonitor replaces a value below 1 with its own default limit.
  virtual std::int32_t MaxDurationMs() const = 0;
  virtual bool CanBeClosedOnTimesUp() const = 0;
  virtual bool CheckDuration() const = 0;
  virtual void SetCheckDuration(bool check) = 0;
};

class IThreadPoolInfo {
 public:
  using Threads = std::vector<std::shared_ptr<IThreadPoolThreadInfo>>;

  virtual ~IThreadPoolInfo() = default;

  virtual void GetThreadsInfo(Threads& freeThreads, Threads& threadsInUse) const = 0;
  virtual const std::shared_ptr<ITimestampGenerator>& TimestampGenerator() const = 0;
  // Returns a debug report of each thread's activity in the last `lastSeconds`.
  virtual std::string GetThreadInfoDebugData(std::int32_t lastSeconds) const = 0;
  // ThreadPool returns null when neither list holds a thread with this number.
  virtual std::shared_ptr<IThreadPoolThreadInfo> GetThreadInfo(std::int32_t threadNumber) const = 0;
};

}  // namespace Halvik
