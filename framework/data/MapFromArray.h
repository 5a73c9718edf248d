#pragma once

#include "framework/data/Map.h"

namespace Halvik {

// A map that arrives as a JSON array of elements that carry their own keys.
template <class K, class V>
class MapFromArray : public Map<K, V> {
 public:
  using Held = typename Map<K, V>::Held;

  void ReadJson(JsonReader& reader) {
    if (reader.Kind() != JsonKind::Array) return this->IgnoreWhenMerged();
    reader.ReadArray([&](JsonReader& item) {
      if (Held held = Detail::ReadElement<V>(item)) this->UpdateElement(GetKey(*held), held, true);
    });
    this->TellUpdated();
  }
  void WriteJson(JsonWriter& writer) const {
    writer.BeginArray();
    for (const auto& [key, held] : this->Value()) WriteValue(writer, held);
    writer.EndArray();
  }

 protected:
  // The same key for the same element each time.
  virtual K GetKey(const V& element) const = 0;
};

}  // namespace Halvik
