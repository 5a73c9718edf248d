#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <shared_mutex>
#include <string>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "engine/base/Promise.h"
#include "framework/data/KeyTable.h"
#include "framework/staticdata/IStaticDataEntry.h"
#include "framework/staticdata/IndexData.h"
#include "framework/staticdata/MainFirstLock.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik {

// The part of LazyMap that is independent of the entry class. Instantiated for int32, int64, uint32, uint64 and string
// keys.
//
// Only the main thread modifies a group, and it reads without locking. Other threads hold the lock only to find and
// copy a line.
template <class K>
class LazyTable : public IStaticDataEntryWithIndexes, private IIndexedGroup<K> {
 public:
  using Key = K;
  using Lookup = typename KeyTable<K, int>::Lookup;

  const std::string& Name() const override { return _name; }
  std::int32_t DataCount() const override;
  // In the order of the file.
  std::vector<K> Keys() const;

  std::int32_t LoadCount() const override { return _loading.Count; }
  double LoadDurationMs() const override { return _loading.Ms; }
  std::int32_t ParsingCounts() const override { return _parsing.Count; }
  double ParsingTimeMs() const override { return _parsing.Ms; }

  void Load() override;
  // For groups that are needed early. Falls back to the shipped copy if there is no stored file yet.
  Promise<> Preload();
  bool ProcessLine(std::string_view line) override;
  bool Remove(const Lookup& key);
  void Clear() override;

  std::int32_t LocalIndexCount() const { return static_cast<std::int32_t>(_indexes.size()); }
  std::optional<std::int32_t> RemoteIndexCount() const { return _remoteIndexCount; }
  void SetIndexesCount(std::int32_t count) override { _remoteIndexCount = count; }
  bool HasReadableKey(std::string_view line) override;

 protected:
  explicit LazyTable(std::string name) : _name(std::move(name)) {}

  // Declares the next column of the group's lines:
  //   IndexData<std::int32_t, std::string>& _nameIndex = AddIndex<std::string>("NameIndex");
  template <class TIndex>
  IndexData<K, TIndex>& AddIndex(std::string name) {
    IIndexedGroup<K>& group = *this;
    auto index = std::make_unique<IndexData<K, TIndex>>(group, std::move(name), _indexes.size());
    IndexData<K, TIndex>& declared = *index;
    _indexes.push_back(std::move(index));
    return declared;
  }

  // Called before any change, so that subclasses can drop derived data.
  virtual void ClearCachedData() {}
  virtual void OnRemoved(const Lookup& /*key*/) {}

  // Returns the entry's JSON. Background threads must use CopyJson.
  std::optional<std::string_view> FindJson(const Lookup& key) const;
  std::optional<std::string> CopyJson(const Lookup& key) const;
  // Logs an error and returns false if not on the main thread.
  bool CheckThread() const;

  // Called when an entry's line is replaced or removed, to update the parsed object.
  virtual void RefreshParsed(const K& key) = 0;
  virtual void ClearParsed(const K& key) = 0;

  // Calls `parse` with the JSON, timing it and logging exceptions.
  void Parse(std::string_view json, FunctionRef<void(std::string_view json)> parse) const;

 private:
  struct Entry {
    const char* Line = nullptr;
    std::uint32_t Length = 0;
    std::uint32_t StartIndex = 0;  // of the JSON
    std::uint32_t Load = 0;        // the last load that contained it; 0 if deleted

    std::string_view Text() const { return {Line, Length}; }
    std::string_view Json() const { return Text().substr(StartIndex); }
  };
  // Callbacks to run after the lock is released, since they may read or modify the table.
  struct PendingChanges {
    std::vector<K> Changed;
    std::vector<K> Gone;
  };
  enum class Outcome { Refused, Same, Stored, Deleted };

  // Takes the read lock, except on the main thread, which is the only writer.
  std::shared_lock<MainFirstLock> Reading() const;
  void Take(std::string text, bool isWhole);
  Outcome Store(std::string_view line, K& key, PendingChanges& changes);
  void Detach(const K& key, PendingChanges& changes);
  void Finish(const PendingChanges& changes);
  bool ReadKey(std::string_view line, std::size_t& index, K& key);
  std::size_t StartOfJson(std::string_view line, std::size_t index) const;
  void ReadDataInfo(std::string_view line, std::size_t textSize);
  void ReadIndexes() override;
  bool HasEntry(const K& key) const override { return _entries.Find(key) != nullptr; }
  void ReadColumns(const K& key, const Entry& entry);

  const std::string _name;
  std::string_view _typeName;  // for the log
  TimingStats _loading;
  mutable TimingStats _parsing;

  mutable MainFirstLock _lock;  // held by other threads while they read, and by the main one while it changes
  KeyTable<K, Entry> _entries;
  std::deque<std::string> _texts;                      // whole files, which the entries point into
  KeyTable<K, std::unique_ptr<std::string>> _patches;  // lines received after loading
  std::uint32_t _load = 1;

  std::vector<std::unique_ptr<IIndexData<K>>> _indexes;
  std::optional<std::int32_t> _remoteIndexCount;
  bool _areIndexesRead = false;
};

}  // namespace Halvik
