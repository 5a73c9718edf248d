#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/core/util/Converter.h"
#include "framework/data/Json.h"

namespace Halvik {

// Returns the column at `startIndex` and advances past its comma, or nullopt if no comma follows. Columns are never
// quoted.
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

// Parses the next column as T; an empty column yields no value. Returns false if the column is missing or invalid.
// Conversion errors are logged with `debugData`.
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
    // Parse as JSON, so that names and unknown values are handled as in the entry itself.
    FromJson(std::string("\"").append(*column).append("\""), value, Json::LogError);
    return true;
  } else {
    value = Converter::TryConvert<T>(*column);
    if (!value) Detail::WarnAboutColumn(*column, typeid(T), debugData);
  }
  return value.has_value();
}

}  // namespace Halvik
