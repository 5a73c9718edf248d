#pragma once

#include "framework/data/Json.h"
#include "framework/staticdata/LazyTable.h"
#include "framework/staticdata/ReplaceContent.h"

namespace Halvik {

namespace Detail {

template <class K, class V>
const EntryType& EntryTypeOf() {
  static const EntryType type = [] {
    EntryType made;
    made.Parse = [](std::string_view json) -> std::shared_ptr<void> {
      std::shared_ptr<V> value;
      FromJson(json, value, Json::LogError);
      return value;
    };
    if constexpr (requires(V & entry, const K& key) { entry.SetKey(key); }) {
      made.TellKey = [](void* entry, const void* key) {
        static_cast<V*>(entry)->SetKey(key == nullptr ? K{} : *static_cast<const K*>(key));
      };
    }
    if constexpr (std::is_base_of_v<Bridge, V>) {
      made.Update = [](void* held, void* next) { ReplaceContent(*static_cast<V*>(held), *static_cast<V*>(next)); };
      made.Clear = [](void* entry) { static_cast<V*>(entry)->Clear(); };
    }
    return made;
  }();
  return type;
}

}  // namespace Detail

// A group whose entries are addressed by a key. Loading keeps lines; an entry's JSON is read when it is first asked
// for. The object then stays the same until the group is cleared: patches change it in place, and a deleted entry's is
// emptied. An entry class may have SetKey(key) to be told its own.
//
// Look-ups never throw and may come from any thread; other threads than the main one get a copy of their own.
template <class K, class V>
class LazyMap : public LazyTable<K> {
 public:
  using typename LazyTable<K>::Lookup;

  explicit LazyMap(std::string name) : LazyTable<K>(std::move(name), Detail::EntryTypeOf<K, V>()) {}

  // None when there is no such entry.
  std::shared_ptr<V> Get(const Lookup& key) const {
    if (const std::shared_ptr<void>* read = this->FindRead(key)) return std::static_pointer_cast<V>(*read);
    std::shared_ptr<void> value;
    this->Find(key, &value);
    return std::static_pointer_cast<V>(std::move(value));
  }
  // True when there is such an entry, also when it cannot be read and gives none.
  bool TryGetValue(const Lookup& key, std::shared_ptr<V>& value) const {
    std::shared_ptr<void> found;
    const bool isThere = this->Find(key, &found);
    value = std::static_pointer_cast<V>(std::move(found));
    return isThere;
  }

  // All entries that can be read, in the order of the file. Reads each of them.
  std::vector<std::shared_ptr<V>> GetAll() const {
    std::vector<std::shared_ptr<V>> entries;
    for (const K& key : this->Keys()) {
      if (std::shared_ptr<V> entry = Get(key)) entries.push_back(std::move(entry));
    }
    return entries;
  }
};

}  // namespace Halvik
