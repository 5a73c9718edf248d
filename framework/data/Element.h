#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>

#include "framework/data/Bridge.h"

namespace Halvik {

// The storage type of map and array elements: shared_ptr for data objects, otherwise the value itself.
template <class V>
inline constexpr bool IsDataClass = std::is_base_of_v<Bridge, V>;
template <class V>
using Element = std::conditional_t<IsDataClass<V>, std::shared_ptr<V>, V>;

namespace Detail {

// Reads an element. JSON null yields an empty container for container types and null for other data objects.
template <class V>
Element<V> ReadElement(JsonReader& reader) {
  Element<V> element{};
  if (!reader.IsNull()) {
    ReadValue(reader, element);
  } else if constexpr (Engine::Detail::ReadsItself<V>) {
    if constexpr (IsDataClass<V>) element = std::make_shared<V>();
  }
  return element;
}

}  // namespace Detail

// Returns the element, or an empty one if it is missing or the container is null.
template <class C, class K>
typename C::Held GetOrDefault(const std::shared_ptr<C>& container, const K& key) {
  return container ? container->Get(key) : typename C::Held{};
}

}  // namespace Halvik
