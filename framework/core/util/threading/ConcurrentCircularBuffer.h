#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <mutex>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A thread-safe ring buffer of the newest `size` items. Reading a missing item returns a default value.
template <class T>
class ConcurrentCircularBuffer {
 public:
  explicit ConcurrentCircularBuffer(std::int32_t size) : _slots(static_cast<std::size_t>(std::max(size, 0)) + 1) {}

  // Drops the oldest item when full.
  void Push(T item) {
    std::scoped_lock guard(_lock);
    _slots[_head] = std::move(item);
    _head = Slot(_head + 1);
    if (_head == _tail) _tail = Slot(_tail + 1);
  }
  // Takes the oldest item.
  T Pop() {
    std::scoped_lock guard(_lock);
    if (_tail == _head) return T();
    return _slots[std::exchange(_tail, Slot(_tail + 1))];
  }

  // 0 is the oldest item.
  T Get(std::int32_t index) const {
    std::scoped_lock guard(_lock);
    return index >= 0 && index < Count() ? _slots[Slot(_tail + static_cast<std::size_t>(index))] : T();
  }
  T GetLast() const {
    std::scoped_lock guard(_lock);
    return Get(Count() - 1);
  }
  // Returns the item that the next `Push` will overwrite, including a dropped or popped one, so it can be reused.
  T GetNext() const {
    std::scoped_lock guard(_lock);
    return _slots[_head];
  }

  std::int32_t Count() const {
    std::scoped_lock guard(_lock);
    return static_cast<std::int32_t>(Slot(_head + _slots.size() - _tail));
  }
  std::int32_t Size() const { return static_cast<std::int32_t>(_slots.size()) - 1; }
  bool IsFull() const { return Count() == Size(); }
  bool ContainsData() const { return Count() > 0; }

  // Iterates from oldest to newest, or in reverse, under the lock. Stops if the action returns false.
  template <class TAction>
  void ForEach(TAction action) const {
    std::scoped_lock guard(_lock);
    for (std::int32_t index = 0; index < Count() && Visit(action, index); ++index) {
    }
  }
  template <class TAction>
  void ForEachReversed(TAction action) const {
    std::scoped_lock guard(_lock);
    for (std::int32_t index = Count() - 1; index >= 0 && Visit(action, index); --index) {
    }
  }

  // Empties the buffer and releases the items.
  void Clear() {
    std::scoped_lock guard(_lock);
    std::fill(_slots.begin(), _slots.end(), T());
    Reset();
  }
  // Empties the buffer but keeps the old items for `GetNext`.
  void Reset() {
    std::scoped_lock guard(_lock);
    _tail = _head = 0;
  }

 private:
  std::size_t Slot(std::size_t index) const { return index % _slots.size(); }

  template <class TAction>
  bool Visit(TAction& action, std::int32_t index) const {
    const T& item = _slots[Slot(_tail + static_cast<std::size_t>(index))];
    if constexpr (std::is_same_v<std::invoke_result_t<TAction&, const T&>, bool>) {
      return std::invoke(action, item);
    } else {
      std::invoke(action, item);
      return true;
    }
  }

  mutable std::recursive_mutex _lock;
  std::vector<T> _slots;  // one more than the items, so that a full buffer differs from an empty one
  std::size_t _tail = 0;  // the oldest item
  std::size_t _head = 0;  // the next slot to write
};

}  // namespace Halvik
