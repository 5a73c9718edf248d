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

// A group of entries addressed by key. An entry's JSON is parsed on first access, and the object then keeps its
// identity for the group's lifetime: patches change it in place and deletion clears it. An entry class may define
// SetKey(key) to receive its key.
template <class K, class V>
class LazyMap : public LazyTable<K> {
 public:
  using typename LazyTable<K>::Lookup;
  using Held = std::shared_ptr<V>;

  explicit LazyMap(std::string name) : LazyTable<K>(std::move(name)) {}

  // Returns null if the entry is missing or unparseable. The reference is valid for the group's lifetime. Main thread
  // only.
  const Held& Get(const Lookup& key) const {
    if (MainThread::IsCurrent()) {
      const auto read = _read.find(key);
      if (read != _read.end() && read->second.IsThere) return read->second.Value;
    }
    return Read(key);
  }
  // Returns true if the entry exists, even if it is unparseable and `value` is null. Background threads get a copy.
  bool TryGetValue(const Lookup& key, Held& value) const {
    value = MainThread::IsCurrent() ? Get(key) : GetCopy(key);
    return value || this->CopyJson(key);
  }

  // Returns a newly parsed copy. Thread-safe.
  Held GetCopy(const Lookup& key) const {
    const std::optional<std::string> json = this->CopyJson(key);
    return json ? Parse(*json, K(key)) : nullptr;
  }

  // Parses and returns all valid entries, in file order.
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
    bool IsThere = false;  // false once deleted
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

  void RefreshParsed(const K& key) override {
    const auto read = _read.find(key);
    if (read != _read.end() && read->second.IsThere) Read(key);
  }
  void ClearParsed(const K& key) override {
    const auto read = _read.find(key);
    if (read == _read.end()) return;
    read->second.IsThere = false;
    if (!read->second.Value) return;
    if constexpr (std::is_base_of_v<Bridge, V>) read->second.Value->Clear();
    AssignKey(*read->second.Value, K{});
  }

  // Parsed entries have stable addresses and are packed together in memory.
  mutable std::pmr::monotonic_buffer_resource _readMemory;
  mutable std::pmr::unordered_map<K, ReadEntry, Hash, std::equal_to<>> _read{&_readMemory};
};

}  // namespace Halvik
