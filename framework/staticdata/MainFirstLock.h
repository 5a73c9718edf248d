#pragma once

#include <atomic>
#include <mutex>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A lock that gives the main thread, the only writer, priority over readers. std::shared_mutex admits new readers while
// a writer waits, which could starve it.
class MainFirstLock {
 public:
  void lock() {
    _isWanted = true;
    _mutex.lock();
  }
  void unlock() {
    _mutex.unlock();
    _isWanted = false;
    _isWanted.notify_all();
  }

  // Readers enter one at a time and yield to the main thread.
  void lock_shared() {
    _isWanted.wait(true);
    _mutex.lock();
  }
  void unlock_shared() { _mutex.unlock(); }

 private:
  std::mutex _mutex;
  std::atomic<bool> _isWanted{false};
};

}  // namespace Halvik
