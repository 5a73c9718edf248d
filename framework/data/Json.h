#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/data/Bridge.h"

namespace Halvik {

// Whole texts to data and back. Each value that cannot be read is logged and skipped, the rest is read.
struct Json {
  // Data objects come as std::shared_ptr, none when the text holds nothing readable.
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

  // A deep copy of what JSON carries: no listeners, no update numbers.
  template <class T>
  static std::shared_ptr<T> Clone(const T& data) {
    return Deserialize<T>(Serialize(data));
  }

  static void LogError(JsonFault fault, std::string_view path);
};

}  // namespace Halvik
