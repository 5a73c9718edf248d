#pragma once

#include <functional>
#include <mutex>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Halvik {

// An object that is accessible only under its lock. The lock is recursive.
template <class TObj>
class LockedObject {
 public:
  LockedObject() = default;
  explicit LockedObject(TObj object) : _object(std::move(object)) {}

  // Returns the callable's result by value, so that no reference escapes the lock.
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
