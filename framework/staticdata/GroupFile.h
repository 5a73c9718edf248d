#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

// The text form of a group: "|index columns|entries" if it has such columns, then a line for each entry:
//
//   key,column,column,{"its":"JSON"}
//   key,del
namespace Halvik::GroupFile {

inline constexpr std::string_view Folder = "halvik/static_data";

std::string PathOf(std::string_view groupName);  // within the data folder

// Returns the text before the first comma, or an empty string if there is no comma.
std::string_view GetId(std::string_view line);

// Returns true if the text after the key marks a deletion.
inline bool IsDeleted(std::string_view afterKey) {
  return afterKey == "del";
}

// Counts such as "|2|340", which also follow the name in a server group header. Trailing numbers may be omitted.
struct DataInfo {
  std::optional<std::int32_t> IndexCount;
  std::optional<std::int32_t> TotalCount;

  static DataInfo Parse(std::string_view text);
};

}  // namespace Halvik::GroupFile
