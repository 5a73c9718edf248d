#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/core/util/Converter.h"
#include "framework/data/Json.h"

namespace Halvik {

// The column that starts at `startIndex`, which moves behind its comma; none when no comma follows. Columns have no
// quotes: they hold everything up to the next comma.
inline std::optional<std::string_view> NextColumn(std::string_view line, std::size_t& startIndex) {
  const std::size_t comma = line.find(',', startIndex);
  if (comma == std::string_view::npos) return std::nullopt;
  const std::string_view column = line.substr(startIndex, comma - startIndex);
  startIndex = comma + 1;
  return column;
}

namespace Detail {
void WarnAboutColumn(std::string_view column, const std::type_info& type, std::string_view debugData);
}

// Reads that column as a T; an empty one has no value. False when there is none or when it cannot be converted, which
// the log then tells with `debugData`.
template <class T>
bool TryConvertNext(std::string_view line, std::size_t& startIndex, std::optional<T>& value,
                    std::string_view debugData) {
  value.reset();
  const std::optional<std::string_view> column = NextColumn(line, startIndex);
  if (!column) return false;
  if (column->empty()) return true;
  if constexpr (std::is_same_v<T, std::string>) {
    value.emplace(*column);
  } else if constexpr (std::is_same_v<T, std::uint64_t>) {
    value = Converter::UnsafeConvertULong(*column);
  } else if constexpr (std::is_same_v<T, std::uint32_t>) {
    value = Converter::UnsafeConvertUInt(*column);
  } else if constexpr (std::is_enum_v<T>) {
    // By the same names as in the entry's JSON, with the same answer to one that is newer than this game.
    FromJson(std::string("\"").append(*column).append("\""), value, Json::LogError);
    return true;
  } else {
    value = Converter::TryConvert<T>(*column);
    if (!value) Detail::WarnAboutColumn(*column, typeid(T), debugData);
  }
  return value.has_value();
}

}  // namespace Halvik
