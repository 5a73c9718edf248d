/*
 * Stores a group's lines as pointers into kept text and leaves parsing of their JSON to the
 * subclass. Whole files enter through Take and single lines through ProcessLine; both use Store to
 * update the entry table under the write lock. They gather the affected keys in PendingChanges,
 * and Finish passes these to the subclass once the lock is released. Text must outlive the entries
 * that point into it, which dictates the order of several steps below. Index columns are read on
 * first need and kept up to date from then on.
 */
#include "framework/staticdata/LazyTable.h"

#include "engine/base/Console.h"
#include "engine/base/MainThread.h"
#include "engine/base/TypeName.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/staticdata/GroupFile.h"
#include "framework/staticdata/StaticDataInstaller.h"

namespace Halvik {

template <class K>
std::shared_lock<MainFirstLock> LazyTable<K>::Reading() const {
  // On the main thread the guard is returned without owning the lock. That thread is the only
  // writer, so nothing can change while it reads.
  std::shared_lock guard(_lock, std::defer_lock);
  if (!MainThread::IsCurrent()) guard.lock();
  return guard;
}

template <class K>
std::int32_t LazyTable<K>::DataCount() const {
  const auto guard = Reading();
  return static_cast<std::int32_t>(_entries.size());
}

template <class K>
std::vector<K> LazyTable<K>::Keys() const {
  const auto guard = Reading();
  std::vector<K> keys;
  keys.reserve(_entries.size());
  for (const auto& [key, entry] : _entries) keys.push_back(key);
  return keys;
}

template <class K>
void LazyTable<K>::Load() {
  ClearCachedData();
  const Stopwatch stopwatch;
  ++_loading.Count;
  std::optional<std::string> text = ReadStoredFile();
  if (!text) return;

  Take(*std::move(text), true);
  _loading.Ms += stopwatch.Ms();
  LoggerFor("STATIC_DATA")->Info("loaded " + _name + ", duration: " + Round(stopwatch.Ms()) + " [ms]");
  Publish();
}

template <class K>
Promise<> LazyTable<K>::Preload() {
  if (HasStoredFile()) {
    Load();
    return Promise<>::Resolved();
  }
  try {
    std::optional<std::string> text = Data::LoadFromStreamingAssets(_name);
    if (text && !text->empty()) {
      ClearCachedData();
      // The shipped copy is not treated as whole: entries that it lacks stay, and the load
      // statistics do not change.
      Take(*std::move(text), false);
    } else {
      Services::Log()->Warning("static data file not found in streaming assets", {_name});
    }
    return Promise<>::Resolved();
  } catch (...) {
    return Promise<>::Rejected(std::current_exception());
  }
}

template <class K>
void LazyTable<K>::Take(std::string text, bool isWhole) {
  PendingChanges changes;
  {
    std::unique_lock guard(_lock);
    // Each load has its own number, which Store stamps on the entries it meets. If a first load
    // stamps 2 and a second whole load stamps 3, an entry still at 2 was left out of the second
    // file.
    ++_load;
    // The text moves to its final place before any line is read, because entries point into it.
    // Adding to a deque does not move the strings already there.
    _texts.push_back(std::move(text));
    const std::string& kept = _texts.back();
    ForEachLine(kept, [&](std::string_view line) {
      if (line.starts_with('|')) return ReadDataInfo(line, kept.size());
      K key{};
      Store(line, key, changes);
    });
    // Keys are collected first, since Detach changes the table that this loop walks.
    std::vector<K> gone;
    for (const auto& [key, entry] : _entries) {
      // In a partial load only entries marked 0 by a deletion line go; in a whole load a deleted
      // entry also fails the comparison.
      if (isWhole ? entry.Load != _load : entry.Load == 0) gone.push_back(key);
    }
    for (const K& key : gone) Detach(key, changes);
    // Store has pointed each surviving entry at the new text, even where the line was the same, so
    // older files and patches are no longer referenced.
    if (isWhole) {
      _patches.Clear();
      while (_texts.size() > 1) _texts.pop_front();
    }
  }
  Finish(changes);
}

template <class K>
bool LazyTable<K>::ProcessLine(std::string_view line) {
  ClearCachedData();
  if (line.starts_with('|')) {
    // A text size of 0 caps the reservation at 0, so the line matters here only for its column
    // count.
    ReadDataInfo(line, 0);
    return true;
  }
  ReadIndexes();  // a lazy read would lose the order of the patches
  PendingChanges changes;
  K key{};
  Outcome outcome;
  {
    // Copy the line, which is valid only during this call.
    auto kept = std::make_unique<std::string>(line);
    std::unique_lock guard(_lock);
    outcome = Store(*kept, key, changes);
    if (outcome == Outcome::Refused) return false;
    if (outcome == Outcome::Deleted) Detach(key, changes);
    // After the outcome Same, too, the entry points at this copy, so it must be kept. Setting it
    // may free the previous patch, which Store has just compared with the new line, so it has to
    // come after Store.
    if (outcome != Outcome::Deleted) _patches.Set(key, std::move(kept));
  }
  Finish(changes);
  // Subclasses are told of a deletion even if the key had no entry; Finish has reported it
  // otherwise.
  if (outcome == Outcome::Deleted && changes.Gone.empty()) OnRemoved(key);
  return true;
}

template <class K>
typename LazyTable<K>::Outcome LazyTable<K>::Store(std::string_view line, K& key, PendingChanges& changes) {
  std::size_t index = 0;
  if (!ReadKey(line, index, key)) return Outcome::Refused;
  Entry* entry = _entries.Find(key);
  if (GroupFile::IsDeleted(line.substr(index))) {
    // This is just a mark, and the caller detaches the entry. Within one file, a later line with
    // the same key overwrites the mark and keeps the entry.
    if (entry != nullptr) entry->Load = 0;
    return Outcome::Deleted;
  }
  const bool isNew = entry == nullptr;
  const bool isSame = !isNew && entry->Text() == line;
  if (isNew) entry = &_entries.Obtain(key);
  // Must happen for unchanged lines too, because the old text may be released right after this
  // call.
  entry->Line = line.data();
  entry->Load = _load;
  if (isSame) return Outcome::Same;

  entry->Length = static_cast<std::uint32_t>(line.size());
  entry->StartIndex = static_cast<std::uint32_t>(StartOfJson(line, index));
  // New entries are not reported. If LazyMap still holds an object from before a deletion, its
  // Read fills that object again on the next access.
  if (!isNew) changes.Changed.push_back(key);
  if (_areIndexesRead) ReadColumns(key, *entry);
  return Outcome::Stored;
}

template <class K>
bool LazyTable<K>::HasReadableKey(std::string_view line) {
  std::size_t index = 0;
  K key{};
  return ReadKey(line, index, key);
}

template <class K>
bool LazyTable<K>::ReadKey(std::string_view line, std::size_t& index, K& key) {
  if (_typeName.empty()) _typeName = ShortTypeName(typeid(*this));
  std::optional<K> read;
  if (!TryConvertNext(line, index, read, _typeName) || !read) return false;
  key = *std::move(read);
  // For example, "abc,{}" reads as 0 but starts with 'a' and is refused, while "0,{}" is a real
  // key 0.
  if constexpr (std::is_unsigned_v<K>) {
    // A malformed number also parses as 0.
    if (key == 0 && line.front() != '0') return false;
  }
  return true;
}

template <class K>
std::size_t LazyTable<K>::StartOfJson(std::string_view line, std::size_t index) const {
  // Without a declared count, a line has either all of the group's columns or no columns.
  const bool hasNone = line.substr(index).starts_with('{');
  // A count declared by the server wins over the number of local indexes. In "7,a,b,{}" with two
  // columns, the index enters at 2, just past the key, and leaves at 6, where the JSON starts.
  std::int32_t columns = _remoteIndexCount.value_or(hasNone ? 0 : static_cast<std::int32_t>(_indexes.size()));
  while (columns-- > 0 && NextColumn(line, index)) {
  }
  return index;
}

template <class K>
void LazyTable<K>::ReadDataInfo(std::string_view line, std::size_t textSize) {
  const GroupFile::DataInfo info = GroupFile::DataInfo::Parse(line);
  if (info.IndexCount) _remoteIndexCount = info.IndexCount;
  constexpr std::size_t shortestLine = 5;  // "1,{}" plus a newline; bounds a corrupt count
  const auto count = static_cast<std::size_t>(info.TotalCount.value_or(0));
  // A header that claims 1000 entries in a 50-byte text reserves room for 10.
  if (count > _entries.size()) _entries.Reserve(std::min(count, textSize / shortestLine));
}

template <class K>
bool LazyTable<K>::Remove(const Lookup& key) {
  ClearCachedData();
  ReadIndexes();
  PendingChanges changes;
  {
    std::unique_lock guard(_lock);
    Detach(K(key), changes);
  }
  Finish(changes);
  if (changes.Gone.empty()) OnRemoved(key);
  return !changes.Gone.empty();
}

template <class K>
void LazyTable<K>::Clear() {
  ClearCachedData();
  PendingChanges changes;
  {
    std::unique_lock guard(_lock);
    for (const auto& [key, entry] : _entries) changes.Gone.push_back(key);
    _entries.Clear();
    _patches.Clear();
    _texts.clear();
    for (const auto& index : _indexes) index->Clear();
    _areIndexesRead = false;
  }
  Finish(changes);
}

// The caller holds the write lock. The key must not refer into the table, because it is used again
// after the entry is gone. The entry goes before its patch, whose text it may point into.
template <class K>
void LazyTable<K>::Detach(const K& key, PendingChanges& changes) {
  if (!_entries.Remove(key)) return;
  changes.Gone.push_back(key);
  _patches.Remove(key);
}

template <class K>
void LazyTable<K>::Finish(const PendingChanges& changes) {
  // The parsed object is cleared before OnRemoved runs, so a subclass sees it already emptied.
  for (const K& key : changes.Gone) {
    ClearParsed(key);
    OnRemoved(key);
  }
  for (const K& key : changes.Changed) RefreshParsed(key);
}

// The view points into stored text and is valid only until the entry's line changes or is removed.
template <class K>
std::optional<std::string_view> LazyTable<K>::FindJson(const Lookup& key) const {
  const Entry* entry = _entries.Find(key);
  return entry == nullptr ? std::nullopt : std::optional(entry->Json());
}

template <class K>
std::optional<std::string> LazyTable<K>::CopyJson(const Lookup& key) const {
  const auto guard = Reading();
  // The text is copied while the guard is held, since the main thread may free it afterwards.
  const auto json = FindJson(key);
  return json ? std::optional<std::string>(*json) : std::nullopt;
}

template <class K>
bool LazyTable<K>::CheckThread() const {
  if (MainThread::IsCurrent()) return true;
  Services::Log()->Error("static data accessed off the main thread: use GetCopy", {_name});
  return false;
}

template <class K>
void LazyTable<K>::Parse(std::string_view json, FunctionRef<void(std::string_view json)> parse) const {
  const Stopwatch stopwatch;
  try {
    parse(json);
  } catch (...) {
    const std::string_view group = ShortTypeName(typeid(*this));
    Services::Log()->Error(std::string("error deserializing data type: ").append(group), {json, DescribeException()});
  }
  // The statistics are not synchronised, so parses on other threads are left out.
  if (!MainThread::IsCurrent()) return;
  ++_parsing.Count;
  _parsing.Ms += stopwatch.Ms();
}

template <class K>
void LazyTable<K>::ReadIndexes() {
  // Once the flag is set, Store adds the columns of each new or changed line itself.
  if (_indexes.empty() || std::exchange(_areIndexesRead, true)) return;
  for (const auto& [key, entry] : _entries) ReadColumns(key, entry);
}

template <class K>
void LazyTable<K>::ReadColumns(const K& key, const Entry& entry) {
  // For "7,abc,{}" reading starts at 2 and the JSON at 6. A line with fewer columns than indexes
  // stops there, and the text is cut at the JSON so that no column reads into it.
  std::size_t at = entry.Text().find(',') + 1;
  for (const auto& index : _indexes) {
    if (at >= entry.StartIndex) return;
    index->ReadColumn(key, entry.Text().substr(0, entry.StartIndex), at);
  }
}

// The member definitions are in this source file, so a new key type needs its own line here to
// link.
template class LazyTable<std::int32_t>;
template class LazyTable<std::int64_t>;
template class LazyTable<std::uint32_t>;
template class LazyTable<std::uint64_t>;
template class LazyTable<std::string>;

}  // namespace Halvik
