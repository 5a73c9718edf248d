#pragma once

#include <memory>
#include <memory_resource>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/MainThread.h"
#include "framework/data/Json.h"
#include "framework/staticdata/LazyTable.h"
#include "framework/staticdata/ReplaceContent.h"

namespace Halvik {

// A group whose entries are addressed by a key. Loading keeps lines; an entry's JSON is read when it is first asked
// for. The object then stays the same for the life of the group: patches change it in place, and deleting the entry
// empties it. An entry class may have SetKey(key) to be told its own.
template <class K, class V>
class LazyMap : public LazyTable<K> {
 public:
  using typename LazyTable<K>::Lookup;
  using Held = std::shared_ptr<V>;

  explicit LazyMap(std::string name) : LazyTable<K>(std::move(name)) {}

  // None when there is no such entry, or nothing in it that can be read. Main thread only; what is returned stays valid
  // as long as the group.
  const Held& Get(const Lookup& key) const {
    if (MainThread::IsCurrent()) {
      const auto read = _read.find(key);
      if (read != _read.end() && read->second.IsThere) return read->second.Value;
    }
    return Read(key);
  }
  // True when there is such an entry, also when it cannot be read and gives none. Other threads get a copy.
  bool TryGetValue(const Lookup& key, Held& value) const {
    value = MainThread::IsCurrent() ? Get(key) : GetCopy(key);
    return value || this->CopyJson(key);
  }

  // For any thread: an object of its own, which nobody changes.
  Held GetCopy(const Lookup& key) const {
    const std::optional<std::string> json = this->CopyJson(key);
    return json ? Parse(*json, K(key)) : nullptr;
  }

  // All entries that can be read, in the order of the file. Reads each of them.
  std::vector<Held> GetAll() const {
    std::vector<Held> entries;
    for (const K& key : this->Keys()) {
      if (const Held& entry = Get(key)) entries.push_back(entry);
    }
    return entries;
  }

 private:
  struct Hash : std::hash<Lookup> {
    using is_transparent = void;
  };
  struct ReadEntry {
    Held Value;
    bool IsThere = false;  // not deleted since
  };

  const Held& Read(const Lookup& key) const {
    static const Held none;
    if (!this->CheckThread()) return none;
    const auto json = this->FindJson(key);
    if (!json) return none;
    Held next = Parse(*json, K(key));
    ReadEntry& entry = _read[K(key)];
    const bool wasThere = std::exchange(entry.IsThere, true);
    if (!entry.Value || (!wasThere && !next)) {
      entry.Value = std::move(next);
    } else if (next) {
      Replace(entry.Value, next);
      AssignKey(*entry.Value, K(key));
    }
    return entry.Value;
  }

  Held Parse(std::string_view json, const K& key) const {
    Held value;
    LazyTable<K>::Parse(json, [&](std::string_view text) {
      FromJson(text, value, Json::LogError);
      if (value) AssignKey(*value, key);
    });
    return value;
  }
  static void Replace(Held& held, Held& next) {
    if constexpr (std::is_base_of_v<Bridge, V>) {
      ReplaceContent(*held, *next);
    } else {
      held = std::move(next);
    }
  }
  static void AssignKey(V& entry, const K& key) {
    if constexpr (requires { entry.SetKey(key); }) entry.SetKey(key);
  }

  void OnChanged(const K& key) override {
    const auto read = _read.find(key);
    if (read != _read.end() && read->second.IsThere) Read(key);
  }
  void OnGone(const K& key) override {
    const auto read = _read.find(key);
    if (read == _read.end()) return;
    read->second.IsThere = false;
    if (!read->second.Value) return;
    if constexpr (std::is_base_of_v<Bridge, V>) read->second.Value->Clear();
    AssignKey(*read->second.Value, K{});
  }

  // What was read once stays at its place, side by side with the others.
  mutable std::pmr::monotonic_buffer_resource _readMemory;
  mutable std::pmr::unordered_map<K, ReadEntry, Hash, std::equal_to<>> _read{&_readMemory};
};

}  // namespace Halvik
