#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <variant>
#include <vector>

#include "framework/assets/loading/AssetRequest.h"
#include "framework/assets/loading/IAssetDelay.h"

namespace Halvik {

// A file's content that is already in memory.
using AssetFileData = std::variant<std::vector<std::byte>, std::shared_ptr<AssetBundleWrapper>>;

// Turns files of one type into resources. Load may be called on any thread and must end the request, now or later.
class IAssetFileLoader : public IAssetDelay {
 public:
  virtual std::string_view Extension() const = 0;  // lower case, without the dot
  virtual std::int32_t Variant() const = 0;

  // Reads the file at the handle's FullPath, which is absolute.
  virtual void Load(const std::shared_ptr<AssetRequest>& request) = 0;
  virtual void Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) = 0;
};

}  // namespace Halvik
