#pragma once

#include <atomic>
#include <mutex>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Lets other threads look at what the main thread alone changes, and never lets them keep it waiting in a row: a
// std::shared_mutex would, as it takes in new readers while somebody waits to write.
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

  // For the others: one at a time, after the main thread.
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
