/*
 * Stores entries in a vector of slots and finds them by linear search or, once an index has been
 * built, through open addressing over slot numbers. Remove only marks a slot as free, so other
 * slots keep their numbers, and Obtain reuses the last freed one. Append skips the index while
 * keys arrive in ascending order, and a later search builds it if there are more than FewKeys.
 * Growth of the slot vector invalidates pointers, references and iterators into the table.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <iterator>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Halvik {

// A hash table that iterates in insertion order, except that a new key reuses the most recently freed slot.
template <class K, class E>
class KeyTable {
  struct Slot {
    std::pair<K, E> Entry;
    bool IsUsed = true;
  };
  using Slots = std::vector<Slot>;

 public:
  using key_type = K;
  using mapped_type = E;
  using Lookup = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

  class const_iterator {
   public:
    using value_type = std::pair<K, E>;
    using reference = const value_type&;
    using pointer = const value_type*;
    using difference_type = std::ptrdiff_t;
    using iterator_category = std::forward_iterator_tag;

    const_iterator() = default;
    const_iterator(const Slot* at, const Slot* end) : _at(at), _end(end) { Skip(); }
    reference operator*() const { return _at->Entry; }
    pointer operator->() const { return &_at->Entry; }
    const_iterator& operator++() {
      ++_at;
      Skip();
      return *this;
    }
    const_iterator operator++(int) {
      const_iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const const_iterator& other) const { return _at == other._at; }

   private:
    void Skip() {
      while (_at != _end && !_at->IsUsed) ++_at;
    }
    const Slot* _at = nullptr;
    const Slot* _end = nullptr;
  };
  using iterator = const_iterator;

  const_iterator begin() const { return {_slots.data(), _slots.data() + _slots.size()}; }
  const_iterator end() const { return {_slots.data() + _slots.size(), _slots.data() + _slots.size()}; }
  std::size_t size() const { return _slots.size() - _free.size(); }
  bool empty() const { return size() == 0; }

  E* Find(const Lookup& key) {
    std::int32_t at = IndexOf(key);
    return at < 0 ? nullptr : &_slots[static_cast<std::size_t>(at)].Entry.second;
  }
  const E* Find(const Lookup& key) const { return const_cast<KeyTable*>(this)->Find(key); }

  // Find with a hint, for looking up many keys in their likely storage order. `next` is the slot to try first.
  E* Find(const Lookup& key, std::size_t& next) {
    // When keys come in storage order the hint hits and no search is made. After a find, the hint
    // is the slot behind the key; if the key is missing, it stays unchanged.
    if (next >= _slots.size() || !_slots[next].IsUsed || _slots[next].Entry.first != key) {
      std::int32_t at = IndexOf(key);
      if (at < 0) return nullptr;
      next = static_cast<std::size_t>(at);
    }
    E* found = &_slots[next++].Entry.second;
    if constexpr (requires(const E& element) { element.get(); }) {
      // The objects are too scattered for the hardware prefetcher.
      if (next + 1 < _slots.size()) {
        // With the key found in slot 4, next is now 5 and the object of slot 6 is fetched, which
        // gives it time to arrive. A null pointer does no harm, since a prefetch does not fault.
        const auto object = reinterpret_cast<std::uintptr_t>(_slots[next + 1].Entry.second.get());
        for (int line = 0; line < 3; ++line) __builtin_prefetch(reinterpret_cast<const void*>(object + line * 64));
      }
    }
    return found;
  }

  void Set(K key, E element) { Obtain(std::move(key)) = std::move(element); }

  // Like Set, but for parsing: ascending keys are appended without a lookup. The index is built on the first search.
  void Append(K key, E element) {
    // A repeated key is not greater than the last one, so it goes through Set and overwrites the
    // element.
    if (!CanAppend(key)) return Set(std::move(key), std::move(element));
    if (_slots.empty()) _slots.reserve(FewKeys);
    _slots.push_back({{std::move(key), std::move(element)}});
  }
  // An existing index rules out appending, because the new slot would be missing from it.
  bool CanAppend(const K& key) const {
    return _isInOrder && _buckets.empty() && (_slots.empty() || _slots.back().Entry.first < key);
  }

  // Returns the key's element, inserting an empty one if needed.
  E& Obtain(K key) {
    if (E* held = Find(key)) return *held;
    // Must be worked out before the key is stored, as it compares with the last slot. A reused
    // slot can break the order, so it ends appending until Clear.
    _isInOrder = _isInOrder && _free.empty() && (_slots.empty() || _slots.back().Entry.first < key);
    std::int32_t at = static_cast<std::int32_t>(_slots.size());
    if (_free.empty()) {
      _slots.push_back({{std::move(key), E{}}});
    } else {
      at = _free.back();
      _free.pop_back();
      _slots[static_cast<std::size_t>(at)] = {{std::move(key), E{}}};
    }
    // Keeps the index at most half full, so that probing meets an empty bucket. A ninth key
    // without an index gives Rehash(18) and 64 buckets. The new slot is already stored, so Rehash
    // enters it too.
    if (size() * 2 > _buckets.size() && size() > FewKeys) {
      Rehash(size() * 2);
    } else if (!_buckets.empty()) {
      Enter(at);
    }
    return _slots[static_cast<std::size_t>(at)].Entry.second;
  }

  void Reserve(std::size_t count) {
    _slots.reserve(count);
    if (count > FewKeys && count * 2 > _buckets.size()) Rehash(count);
  }

  bool Remove(const Lookup& key) {
    std::int32_t at = IndexOf(key);
    if (at < 0) return false;
    if (!_buckets.empty()) Leave(at);
    Slot& slot = _slots[static_cast<std::size_t>(at)];
    slot.IsUsed = false;
    // Releases the element now; the key stays until the slot is reused.
    slot.Entry.second = E{};
    _free.push_back(at);
    return true;
  }

  void Clear() {
    _slots.clear();
    _free.clear();
    _buckets.clear();
    _isInOrder = true;
  }

 private:
  // Most maps are this small, and a linear search beats hashing.
  static constexpr std::size_t FewKeys = 8;

  std::size_t BucketOf(const Lookup& key) const {
    std::size_t hash = std::hash<Lookup>()(key);
    if constexpr (!std::is_same_v<K, std::string>) hash *= 0x9E3779B97F4A7C15ull;
    // The mask works as a modulo because the bucket count is a power of two. The shift brings high
    // bits into the low ones that the mask keeps.
    return (hash >> 20 ^ hash) & (_buckets.size() - 1);
  }
  std::size_t After(std::size_t bucket) const { return (bucket + 1) & (_buckets.size() - 1); }

  std::int32_t IndexOf(const Lookup& key) const {
    // Appended keys are not indexed yet, so the first search past FewKeys builds the index, even
    // on a const table.
    if (_buckets.empty() && size() > FewKeys) const_cast<KeyTable*>(this)->Rehash(size() * 2);
    if (_buckets.empty()) {
      for (std::size_t at = 0; at < _slots.size(); ++at) {
        if (_slots[at].IsUsed && _slots[at].Entry.first == key) return static_cast<std::int32_t>(at);
      }
      return -1;
    }
    for (std::size_t bucket = BucketOf(key); _buckets[bucket] >= 0; bucket = After(bucket)) {
      if (KeyAt(_buckets[bucket]) == key) return _buckets[bucket];
    }
    return -1;
  }
  const K& KeyAt(std::int32_t at) const { return _slots[static_cast<std::size_t>(at)].Entry.first; }

  void Enter(std::int32_t at) {
    std::size_t bucket = BucketOf(KeyAt(at));
    while (_buckets[bucket] >= 0) bucket = After(bucket);
    _buckets[bucket] = at;
  }

  // Shifts later keys of the probe sequence back so that lookups do not stop at the gap.
  void Leave(std::int32_t at) {
    std::size_t gap = BucketOf(KeyAt(at));
    while (_buckets[gap] != at) gap = After(gap);
    for (std::size_t next = After(gap); _buckets[next] >= 0; next = After(next)) {
      std::size_t home = BucketOf(KeyAt(_buckets[next]));
      // A key must stay if its home lies after the gap, or a search from there would miss it. With
      // the gap at 5 and a key in bucket 6, home 5 moves it and home 6 leaves it. The second form
      // covers probes that wrap past the last bucket.
      bool isBetween = gap <= next ? gap < home && home <= next : gap < home || home <= next;
      if (isBetween) continue;
      _buckets[gap] = _buckets[next];
      gap = next;
    }
    _buckets[gap] = -1;
  }

  void Rehash(std::size_t keys) {
    std::size_t count = 32;
    while (count < keys * 2) count *= 2;
    _buckets.assign(count, -1);
    for (std::size_t at = 0; at < _slots.size(); ++at) {
      if (_slots[at].IsUsed) Enter(static_cast<std::int32_t>(at));
    }
  }

  Slots _slots;
  std::vector<std::int32_t> _free;
  bool _isInOrder = true;              // each key greater than the one before
  std::vector<std::int32_t> _buckets;  // open addressing; empty while there are few keys
};

}  // namespace Halvik
