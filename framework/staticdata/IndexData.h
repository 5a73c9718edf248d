#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "framework/data/KeyTable.h"
#include "framework/staticdata/Columns.h"

namespace Halvik {

// The group, as its indexes see it.
template <class TKey>
class IIndexedGroup {
 public:
  // Reads the index columns of all entries, unless that was done: loading leaves them until somebody asks.
  virtual void ReadIndexes() = 0;
  virtual bool HasEntry(const TKey& key) const = 0;

 protected:
  ~IIndexedGroup() = default;
};

// One column between key and JSON, as a group sees it.
template <class TKey>
class IIndexData {
 public:
  virtual ~IIndexData() = default;
  // Takes the column that starts at `startIndex` as the key's value, and moves behind it.
  virtual void ReadColumn(const TKey& key, std::string_view line, std::size_t& startIndex) = 0;
  virtual void Clear() = 0;
};

// Finds entries by a value other than their key, without reading their JSON. A deleted entry stays listed until its
// group is cleared: ask the group for it. Main thread only.
template <class TKey, class TData>
class IndexData : public IIndexData<TKey> {
 public:
  using KeyLookup = typename KeyTable<TKey, int>::Lookup;
  using DataLookup = typename KeyTable<TData, int>::Lookup;

  IndexData(IIndexedGroup<TKey>& group, std::string name, std::size_t position)
      : Name(std::move(name)), _group(group), _debugData("index=" + std::to_string(position)) {}

  const std::string Name;

  // The key's value; none when it has no value.
  std::optional<TData> KeyToIndex(const KeyLookup& key) const {
    _group.ReadIndexes();
    const TData* value = _keyToIndex.Find(key);
    return value == nullptr ? std::nullopt : std::optional(*value);
  }

  // For columns whose values are unique: the key that was last given the value. A deleted entry hides no other one.
  std::optional<TKey> IndexToKey(const DataLookup& data) const {
    const std::vector<TKey>& keys = TryGetIndexToKeys(data);
    for (std::size_t at = keys.size(); at-- > 1;) {
      if (_group.HasEntry(keys[at])) return keys[at];
    }
    return keys.empty() ? std::nullopt : std::optional(keys.front());
  }

  // Every key with the value, in the order in which they got it; empty when there is none.
  const std::vector<TKey>& TryGetIndexToKeys(const DataLookup& data) const {
    static const std::vector<TKey> none;
    _group.ReadIndexes();
    const std::vector<TKey>* keys = _indexToKeys.Find(data);
    return keys == nullptr ? none : *keys;
  }

  void SetData(const TKey& key, std::optional<TData> value) {
    if (const TData* old = _keyToIndex.Find(key)) {
      std::erase(*_indexToKeys.Find(*old), key);
      _keyToIndex.Remove(key);
    }
    if (!value) return;
    if (std::vector<TKey>* keys = _indexToKeys.Find(*value)) {
      keys->push_back(key);
    } else {
      _indexToKeys.Set(*value, {key});
    }
    _keyToIndex.Set(key, *std::move(value));
  }

  void ReadColumn(const TKey& key, std::string_view line, std::size_t& startIndex) override {
    std::optional<TData> value;
    TryConvertNext(line, startIndex, value, _debugData);
    SetData(key, std::move(value));
  }
  void Clear() override {
    _keyToIndex.Clear();
    _indexToKeys.Clear();
  }

 private:
  IIndexedGroup<TKey>& _group;
  const std::string _debugData;
  KeyTable<TKey, TData> _keyToIndex;
  KeyTable<TData, std::vector<TKey>> _indexToKeys;
};

}  // namespace Halvik
