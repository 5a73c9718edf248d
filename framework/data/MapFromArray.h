#pragma once

#include "framework/data/Map.h"

namespace Halvik {

// A map that arrives as a JSON array of elements that carry their own keys.
template <class K, class V>
class MapFromArray : public Map<K, V> {
 public:
  using Held = typename Map<K, V>::Held;

  // An array with an unreadable item is ignored when merged, because that item would count as missing.
  void ReadJson(JsonReader& reader) {
    this->IgnoreWhenMerged();
    if (reader.Kind() != JsonKind::Array) return;
    bool isWhole = true;
    reader.ReadArray([&](JsonReader& item) {
      Held held;
      try {
        held = Detail::ReadElement<V>(item);
      } catch (...) {
        isWhole = false;
        throw;
      }
      if (!held) return;
      K key = GetKey(*held);
      if (this->Value().CanAppend(key)) return this->Append(std::move(key), std::move(held));
      this->UpdateElement(key, held, true);  // duplicate keys are merged
    });
    if (!isWhole) return this->Clear();
    this->_isIgnored = false;
    this->NotifyUpdated();
  }
  void WriteJson(JsonWriter& writer) const {
    writer.BeginArray();
    for (const auto& [key, held] : this->Value()) WriteValue(writer, held);
    writer.EndArray();
  }

 protected:
  // Must always return the same key for the same element.
  virtual K GetKey(const V& element) const = 0;
};

}  // namespace Halvik
