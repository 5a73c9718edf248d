/*
 * Guards a std::vector with the lock of LockedObject, so that each call is atomic by itself. Calls
 * that take an index pass through At, which checks the range under the same lock that covers the
 * access. Indexes and counts may be out of date once a call returns, since another thread can
 * change the list; take a Clone to work on a stable copy.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <utility>
#include <vector>

#include "framework/core/util/threading/LockedObject.h"

namespace Halvik {

// A thread-safe list. An invalid index throws std::out_of_range.
template <class T>
class ConcurrentList {
 public:
  ConcurrentList() = default;
  explicit ConcurrentList(std::vector<T> items) : _items(std::move(items)) {}

  void Add(T item) {
    _items.Invoke([&](Items& items) { items.push_back(std::move(item)); });
  }
  void Insert(std::int32_t index, T item) {
    // Length 0 lets the index equal the count: in a list of 3, Insert at 3 appends and Insert at 4
    // throws.
    _items.Invoke([&](Items& items) { items.insert(At(items, index, 0), std::move(item)); });
  }
  void Set(std::int32_t index, T item) {
    _items.Invoke([&](Items& items) { *At(items, index, 1) = std::move(item); });
  }

  T operator[](std::int32_t index) const {
    return _items.Invoke([&](const Items& items) { return *At(items, index, 1); });
  }
  std::int32_t Count() const {
    return _items.Invoke([](const Items& items) { return static_cast<std::int32_t>(items.size()); });
  }
  // Returns -1 if the item is not found.
  std::int32_t IndexOf(const T& item) const {
    return _items.Invoke([&](const Items& items) {
      const auto found = std::find(items.begin(), items.end(), item);
      return found == items.end() ? -1 : static_cast<std::int32_t>(found - items.begin());
    });
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  // Returns a snapshot that is safe to iterate.
  std::vector<T> Clone() const {
    return _items.Invoke([](const Items& items) { return items; });
  }

  // Removes the first equal item. Returns false if it is not found.
  bool Remove(const T& item) {
    return _items.Invoke([&](Items& items) {
      const auto found = std::find(items.begin(), items.end(), item);
      if (found == items.end()) return false;
      items.erase(found);
      return true;
    });
  }
  void RemoveAt(std::int32_t index) { RemoveRange(index, 1); }
  void RemoveRange(std::int32_t startIndex, std::int32_t length) {
    _items.Invoke([&](Items& items) {
      const auto start = At(items, startIndex, length);
      // RemoveRange(1, 2) turns a, b, c, d into a, d. A failed check throws before this line, so
      // the list stays unchanged.
      items.erase(start, start + length);
    });
  }
  void Clear() {
    _items.Invoke([](Items& items) { items.clear(); });
  }

 private:
  using Items = std::vector<T>;

  // Checks the range and returns an iterator to its start.
  static auto At(auto& items, std::int32_t index, std::int32_t length) {
    const auto count = static_cast<std::int64_t>(items.size());
    // The sum is taken in 64 bits, because index 2147483647 plus length 1 would overflow 32 bits.
    if (index < 0 || length < 0 || std::int64_t{index} + length > count) {
      throw std::out_of_range(std::to_string(index) + " in a list of " + std::to_string(count));
    }
    return items.begin() + index;
  }

  LockedObject<Items> _items;
};

}  // namespace Halvik
