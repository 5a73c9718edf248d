#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/data/Bridge.h"

namespace Halvik {

// JSON serialization of data objects. Unparseable values are logged and skipped.
struct Json {
  // Data objects are returned as std::shared_ptr, which is null if nothing could be parsed.
  template <class T>
  static auto Deserialize(std::string_view text) {
    std::conditional_t<std::is_base_of_v<Bridge, T>, std::shared_ptr<T>, T> value{};
    FromJson(text, value, LogError);
    return value;
  }

  template <class T>
  static std::string Serialize(const T& value) {
    return ToJson(value);
  }

  // Makes a deep copy through JSON. Listeners and update numbers are not copied.
  template <class T>
  static std::shared_ptr<T> Clone(const T& data) {
    return Deserialize<T>(Serialize(data));
  }

  static void LogError(JsonFault fault, std::string_view path);
};

}  // namespace Halvik
