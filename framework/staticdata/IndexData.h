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

// The interface through which indexes access their group.
template <class TKey>
class IIndexedGroup {
 public:
  // Parses the index columns of all entries on first use.
  virtual void ReadIndexes() = 0;
  virtual bool HasEntry(const TKey& key) const = 0;

 protected:
  ~IIndexedGroup() = default;
};

// The interface through which a group fills one index column.
template <class TKey>
class IIndexData {
 public:
  virtual ~IIndexData() = default;
  // Stores the column at `startIndex` as the key's value and advances past it.
  virtual void ReadColumn(const TKey& key, std::string_view line, std::size_t& startIndex) = 0;
  virtual void Clear() = 0;
};

// Looks up entries by a column value without parsing their JSON. Deleted entries stay listed until the group is
// cleared, so check the group. Main thread only.
template <class TKey, class TData>
class IndexData : public IIndexData<TKey> {
 public:
  using KeyLookup = typename KeyTable<TKey, int>::Lookup;
  using DataLookup = typename KeyTable<TData, int>::Lookup;

  IndexData(IIndexedGroup<TKey>& group, std::string name, std::size_t position)
      : Name(std::move(name)), _group(group), _debugData("index=" + std::to_string(position)) {}

  const std::string Name;

  // Returns the key's value, or nullopt if it has no value.
  std::optional<TData> KeyToIndex(const KeyLookup& key) const {
    _group.ReadIndexes();
    const TData* value = _keyToIndex.Find(key);
    return value == nullptr ? std::nullopt : std::optional(*value);
  }

  // For unique columns: returns the key most recently given the value, preferring entries that still exist.
  std::optional<TKey> IndexToKey(const DataLookup& data) const {
    const std::vector<TKey>& keys = TryGetIndexToKeys(data);
    for (std::size_t at = keys.size(); at-- > 1;) {
      if (_group.HasEntry(keys[at])) return keys[at];
    }
    return keys.empty() ? std::nullopt : std::optional(keys.front());
  }

  // Returns all keys with the value, in the order they were assigned it.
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
