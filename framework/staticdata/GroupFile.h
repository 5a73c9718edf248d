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

// The text before the first comma; empty when there is none.
std::string_view GetId(std::string_view line);

// Whether this is the whole rest of a line that deletes its key.
inline bool IsDeleted(std::string_view afterKey) {
  return afterKey == "del";
}

// "|2|340", also behind the name of a server's group header. Missing numbers are left out from the right.
struct DataInfo {
  std::optional<std::int32_t> IndexCount;
  std::optional<std::int32_t> TotalCount;

  static DataInfo Parse(std::string_view text);
};

}  // namespace Halvik::GroupFile
