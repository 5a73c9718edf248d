#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "framework/assets/handles/AssetInfo.h"

namespace Halvik {

// Looks files up in the catalogue. The loader calls it on the main thread only.
class IFileIdToAssetConverter {
 public:
  virtual ~IFileIdToAssetConverter() = default;

  // Returns nullopt if the catalogue has no such file, and logs the miss if `raiseErrorOnFail` is set.
  virtual std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const = 0;
  // Returns an empty info if the catalogue has no such name.
  virtual AssetInfo Convert(std::string_view name) const = 0;
};

}  // namespace Halvik
