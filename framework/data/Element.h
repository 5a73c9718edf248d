#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>

#include "framework/data/Bridge.h"

namespace Halvik {

// What maps and arrays hold for an element type: data objects are shared, values are held as they are.
template <class V>
inline constexpr bool IsDataClass = std::is_base_of_v<Bridge, V>;
template <class V>
using Element = std::conditional_t<IsDataClass<V>, std::shared_ptr<V>, V>;

namespace Detail {

// A container where none was sent, or another kind of value, is an empty one; any other data object is missing.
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

// The element of a map or array, or an empty one; the container itself may be missing.
template <class C, class K>
typename C::Held GetOrDefault(const std::shared_ptr<C>& container, const K& key) {
  return container ? container->Get(key) : typename C::Held{};
}

}  // namespace Halvik
