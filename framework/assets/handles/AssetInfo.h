#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Identifies one file of the catalogue. An absent name is an empty string.
struct AssetInfo {
  AssetInfo() = default;
  AssetInfo(std::uint64_t fileId, std::string fileName, std::string shortFileName = {}, std::int64_t fileSize = 0);

  std::uint64_t ID = 0;       // 0: no asset
  std::string FileName;       // versioned: "icon_<digest>.png"
  std::string Type;           // the extension of FileName, in lower case and without the dot
  std::string ShortFileName;  // the name in the catalogue: "icon"
  std::int64_t FileSize = 0;  // 0: unknown

  bool IsEngineBundle() const { return Type == "bundle"; }
  bool IsEmpty() const { return ID == 0 || FileName.empty(); }
  std::string ToString() const;

  bool operator==(const AssetInfo&) const = default;
};

enum class AssetSource {
  Unknown = 0,  // nothing was loaded
  Local = 1,    // a project file, in development tools only
  Remote = 2,   // downloaded, in this run or an earlier one
  Cache = 3,    // a memory cache
  Stream = 4,   // shipped with the application
};

}  // namespace Halvik
