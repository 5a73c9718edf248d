#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A lazily filtered range that can be iterated repeatedly. An lvalue source must outlive it; an rvalue source is moved
// in.
template <class TSource, class TFilter>
class FilteredSequence {
 public:
  FilteredSequence(TSource&& source, TFilter filter)
      : _source(std::forward<TSource>(source)), _filter(std::move(filter)) {}

  class Iterator {
   public:
    explicit Iterator(const FilteredSequence& sequence)
        : _at(std::begin(sequence._source)), _end(std::end(sequence._source)), _filter(sequence._filter) {
      SkipRefused();
    }

    decltype(auto) operator*() const { return *_at; }

    Iterator& operator++() {
      _hasEnded = _filter.IsLast(*_at);
      if (_hasEnded) return *this;
      ++_at;
      SkipRefused();
      return *this;
    }

    bool operator==(std::default_sentinel_t) const { return _hasEnded || _at == _end; }

   private:
    void SkipRefused() {
      while (_at != _end && !_filter.Takes(*_at)) ++_at;
    }

    decltype(std::begin(std::declval<const TSource&>())) _at;
    decltype(std::end(std::declval<const TSource&>())) _end;
    TFilter _filter;
    bool _hasEnded = false;
  };

  Iterator begin() const { return Iterator(*this); }
  std::default_sentinel_t end() const { return {}; }

 private:
  TSource _source;
  TFilter _filter;
};

namespace Detail {

template <class TPredicate>
struct UntilInclusive {
  TPredicate Predicate;

  bool Takes(const auto&) const { return true; }
  bool IsLast(const auto& element) const { return std::invoke(Predicate, element); }
};

struct KeyHash {
  template <class TKey>
  std::size_t operator()(const TKey& key) const {
    return std::hash<TKey>()(key);
  }
};

template <class TKeySelector, class TSeen>
struct FirstOfEachKey {
  TKeySelector KeySelector;
  TSeen Seen;

  bool Takes(const auto& element) { return Seen.insert(std::invoke(KeySelector, element)).second; }
  bool IsLast(const auto&) const { return false; }
};

}  // namespace Detail

// Yields elements up to and including the first match. The predicate runs only when the iterator advances.
template <class TSource, class TPredicate>
auto TakeUntilInclusive(TSource&& source, TPredicate predicate) {
  using Filter = Detail::UntilInclusive<TPredicate>;
  return FilteredSequence<TSource, Filter>(std::forward<TSource>(source), Filter{std::move(predicate)});
}

// The first element of each key, in order.
template <class TSource, class TKeySelector, class THash = Detail::KeyHash, class TEqual = std::equal_to<>>
auto DistinctBy(TSource&& source, TKeySelector keySelector, THash hash = {}, TEqual equal = {}) {
  using Key = std::decay_t<std::invoke_result_t<TKeySelector&, decltype(*std::begin(source))>>;
  using Seen = std::unordered_set<Key, THash, TEqual>;
  using Filter = Detail::FirstOfEachKey<TKeySelector, Seen>;
  return FilteredSequence<TSource, Filter>(std::forward<TSource>(source),
                                           Filter{std::move(keySelector), Seen(0, std::move(hash), std::move(equal))});
}

// Removes the entries for which match(key, value) is true.
template <class TTable, class TMatch>
void RemoveAll(TTable& table, TMatch match) {
  using std::erase_if;
  erase_if(table, [&](auto& entry) { return std::invoke(match, entry.first, entry.second); });
}

// Returns the element, or a default value if the index is out of range.
template <class TList>
typename TList::value_type GetOrDefault(const TList& list, std::int32_t index) {
  if (index < 0 || std::cmp_greater_equal(index, list.size())) return {};
  return list[index];
}

// Returns the index of the first match, or -1.
template <class TList, class TPredicate>
std::int32_t IndexOf(const TList& list, TPredicate selector) {
  for (std::int32_t index = 0; std::cmp_less(index, list.size()); ++index) {
    if (std::invoke(selector, list[index])) return index;
  }
  return -1;
}

}  // namespace Halvik
