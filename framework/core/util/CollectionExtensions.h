#pragma once

#include <cstddef>
#include <functional>
#include <iterator>
#include <type_traits>
#include <unordered_set>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Halvik {

// ---- Any sequence ----

template <class TSequence>
bool IsEmpty(const TSequence& sequence) {
  return std::begin(sequence) == std::end(sequence);
}

template <class TSequence, class TAction>
void ForEach(TSequence&& sequence, TAction&& action) {
  for (auto&& element : sequence) action(element);
}

// The elements of a source that a filter lets through, found while they are walked. Each walk starts anew. A source
// given by name must outlive the result; a temporary one is kept.
template <class TSource, class TFilter>
class FilteredSequence {
 public:
  FilteredSequence(TSource&& source, TFilter filter) : _source(std::forward<TSource>(source)), _filter(filter) {}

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

template <class TPredicate>
struct UntilFilter {
  TPredicate Predicate;
  template <class T>
  bool Takes(const T&) const { return true; }
  template <class T>
  bool IsLast(const T& element) const { return Predicate(element); }
};

// The elements up to and including the first that passes the test, which is asked only when a further one is wanted.
template <class TSource, class TPredicate>
auto TakeUntilInclusive(TSource&& source, TPredicate predicate) {
  return FilteredSequence<TSource, UntilFilter<TPredicate>>(std::forward<TSource>(source), {predicate});
}
