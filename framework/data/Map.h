#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "framework/data/Element.h"
#include "framework/data/KeyTable.h"

namespace Halvik {

// A map read from a JSON object. An update contains only the changed keys: data objects are merged in place, or removed
// if flagged as deleted. An element class may define SetKey(key) to receive its key.
template <class K, class V>
class Map : public Bridge {
 public:
  using Key = K;
  using Held = Element<V>;
  using Table = KeyTable<K, Held>;
  using Lookup = typename Table::Lookup;

  const Table& Value() const { return _table; }

  // The element, or an empty one.
  Held Get(const Lookup& key) const {
    const Held* held = _table.Find(key);
    return held == nullptr ? Held{} : *held;
  }
  bool Has(const Lookup& key) const { return _table.Find(key) != nullptr; }

  // Removes an element locally, without a server update. Raises no events.
  void RemoveKey(const Lookup& key) {
    if constexpr (IsDataClass<V>) {
      if (Held* held = _table.Find(key); held != nullptr && *held) (*held)->Clear();
    }
    _table.Remove(key);
  }
  // Keys that were removed before the server has agreed, and return if it refuses. If the server deletes an element
  // meanwhile, its key is no longer here.
  std::vector<K> RemovedUntilAnswered;

  void Clear() override {
    if constexpr (IsDataClass<V>) {
      for (const auto& [key, held] : _table) {
        if (held) held->Clear();
      }
    }
    _table.Clear();
  }

  // If set, the next update replaces the whole content unless it has exactly the current keys.
  bool ClearWhenKeysAreDifferentOnce = false;
  virtual bool RemoveMissingKeysOnUpdate() const { return false; }

  // The elements of the last update, if recorded. These are the incoming objects; look up the keys to get the live
  // ones.
  const std::vector<std::pair<K, Held>>& GetLastUpdated() const { return _lastUpdated; }

  void RemoveDeleted() override {
    if constexpr (IsDataClass<V>) {
      std::vector<K> deleted;
      for (const auto& [key, held] : _table) {
        if (held && held->IsFlaggedDeleted()) {
          deleted.push_back(key);
        } else if (held) {
          held->RemoveDeleted();
        }
      }
      for (const K& key : deleted) RemoveKey(key);
    }
  }

  // For the JSON layer.
  void ReadJson(JsonReader& reader) {
    if (reader.Kind() != JsonKind::Object) return IgnoreWhenMerged();
    reader.ReadObject([&](std::string_view name, JsonReader& member) {
      K key{};
      if (!ReadTextForm(name, key)) {
        if constexpr (std::is_enum_v<K>) return;
        Engine::Detail::ThrowUnreadable(name, typeid(K));
      }
      Append(std::move(key), Detail::ReadElement<V>(member));
    });
    NotifyUpdated();
  }
  void WriteJson(JsonWriter& writer) const { WriteValue(writer, _table); }

 protected:
  bool CanBeUpdatedBy(const Bridge& other) const override {
    return Bridge::CanBeUpdatedBy(other) || dynamic_cast<const Map*>(&other) != nullptr;
  }

  bool UpdateInternal(Bridge& other, bool keepDeleted) override {
    auto& incoming = static_cast<Map&>(other)._table;
    _lastUpdated.clear();
    if (ClearWhenKeysAreDifferentOnce || RemoveMissingKeysOnUpdate()) {
      std::vector<K> keys;
      for (const auto& [key, element] : incoming) keys.push_back(key);
      ClearIfKeysAreDifferent(keys);
      RemoveMissingKeys(keys);
    }
    std::size_t next = 0;
    for (const auto& [key, element] : incoming) UpdateElement(key, element, keepDeleted, next);
    return true;
  }

  void Append(K key, Held held) {
    AssignKey(held, key);
    _table.Append(std::move(key), std::move(held));
  }

  void UpdateElement(const K& key, const Held& incoming, bool keepDeleted) {
    std::size_t next = 0;
    UpdateElement(key, incoming, keepDeleted, next);
  }
  void UpdateElement(const K& key, const Held& incoming, bool keepDeleted, std::size_t& next) {
    if (UseLastUpdatedMembers) _lastUpdated.emplace_back(key, incoming);
    if constexpr (IsDataClass<V>) {
      if (!keepDeleted && incoming && incoming->IsFlaggedDeleted()) {
        std::erase(RemovedUntilAnswered, key);
        RemoveKey(key);
        return;
      }
      Held* held = _table.Find(key, next);
      if (incoming && held != nullptr && *held) {
        if (typeid(**held) == typeid(*incoming)) (*held)->Update(*incoming, keepDeleted);
        return;
      }
      AssignKey(incoming, key);
      _table.Set(key, incoming);
      if (!keepDeleted && incoming) incoming->RemoveDeleted();
    } else {
      _table.Set(key, incoming);
    }
  }

  void ClearIfKeysAreDifferent(const std::vector<K>& otherKeys) {
    if (!std::exchange(ClearWhenKeysAreDifferentOnce, false)) return;
    RemovedUntilAnswered.clear();
    bool areSame = otherKeys.size() == _table.size() &&
                   std::ranges::all_of(otherKeys, [&](const K& key) { return _table.Find(key) != nullptr; });
    if (!areSame) Clear();
  }

  void RemoveMissingKeys(const std::vector<K>& otherKeys) {
    if (!RemoveMissingKeysOnUpdate()) return;
    std::vector<K> missing;
    for (const auto& [key, held] : _table) {
      if (std::ranges::find(otherKeys, key) == otherKeys.end()) missing.push_back(key);
    }
    for (const K& key : missing) RemoveKey(key);
  }

  static void AssignKey(const Held& held, const K& key) {
    if constexpr (requires { held->SetKey(key); }) {
      if (held) held->SetKey(key);
    }
  }

 private:
  Table _table;
  std::vector<std::pair<K, Held>> _lastUpdated;
};

template <class M, class K>
bool TryGetValue(const std::shared_ptr<M>& map, const K& key, typename M::Held& value) {
  value = GetOrDefault(map, key);
  return map && map->Has(key);
}

}  // namespace Halvik
