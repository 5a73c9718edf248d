#pragma once

#include <functional>
#include <mutex>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Halvik {

// An object that is only reached while its lock is held. A callable may use the same object again.
template <class TObj>
class LockedObject {
 public:
  LockedObject() = default;
  explicit LockedObject(TObj object) : _object(std::move(object)) {}

  // Gives a copy of what the callable returns: no reference leaves the lock.
  template <class TCallable>
  auto Invoke(TCallable&& callable) {
    std::scoped_lock guard(_lock);
    return std::invoke(callable, _object);
  }
  template <class TCallable>
  auto Invoke(TCallable&& callable) const {
    std::scoped_lock guard(_lock);
    return std::invoke(callable, _object);
  }

 private:
  mutable std::recursive_mutex _lock;
  TObj _object{};
};

}  // namespace Halvik
