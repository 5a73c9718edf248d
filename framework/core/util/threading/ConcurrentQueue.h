#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "framework/core/util/threading/LockedObject.h"

namespace Halvik {

// A thread-safe FIFO queue. No operation waits for an item. Predicates and actions run under the lock.
template <class T>
class ConcurrentQueue {
 public:
  void Enqueue(T item) {
    _items.Invoke([&](Items& items) { items.push_back(std::move(item)); });
  }
  void EnqueueFirst(T item) {
    _items.Invoke([&](Items& items) { items.push_front(std::move(item)); });
  }
  // Inserts before the first match, or at the end. A "less urgent" predicate gives a stable priority order.
  template <class TPredicate>
  void EnqueueBefore(T item, TPredicate predicate) {
    _items.Invoke([&](Items& items) {
      items.insert(std::find_if(items.begin(), items.end(), std::ref(predicate)), std::move(item));
    });
  }

  // Returns a default value if the queue is empty.
  T Dequeue() { return TryDequeue().value_or(T()); }
  std::optional<T> TryDequeue() {
    return TryDequeueIf([](const T&) { return true; });
  }
  // Dequeues the first item if it matches. Later items are not tested.
  template <class TPredicate>
  std::optional<T> TryDequeueIf(TPredicate predicate) {
    return _items.Invoke([&](Items& items) -> std::optional<T> {
      if (items.empty() || !std::invoke(predicate, std::as_const(items.front()))) return std::nullopt;
      std::optional<T> first(std::move(items.front()));
      items.pop_front();
      return first;
    });
  }

  std::int32_t Count() const {
    return _items.Invoke([](const Items& items) { return static_cast<std::int32_t>(items.size()); });
  }
  // Throws when the queue is empty.
  T Peek() const {
    return _items.Invoke([](const Items& items) {
      if (items.empty()) throw std::out_of_range("the queue is empty");
      return items.front();
    });
  }
  // Returns the first match, or a default value.
  template <class TPredicate>
  T FirstOrDefault(TPredicate predicate) const {
    return _items.Invoke([&](const Items& items) {
      const auto found = std::find_if(items.begin(), items.end(), std::ref(predicate));
      return found == items.end() ? T() : *found;
    });
  }
  std::vector<T> CopyToArray() const {
    return _items.Invoke([](const Items& items) { return std::vector<T>(items.begin(), items.end()); });
  }
  template <class TAction>
  void ExecuteForEach(TAction action) {
    _items.Invoke([&](Items& items) { std::for_each(items.begin(), items.end(), std::ref(action)); });
  }

  void Clear() {
    _items.Invoke([](Items& items) { items.clear(); });
  }

 private:
  using Items = std::deque<T>;
  LockedObject<Items> _items;
};

}  // namespace Halvik
