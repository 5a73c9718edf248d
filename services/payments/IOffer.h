#pragma once

#include <cstdint>
#include <string>

namespace Halvik {

// The game's offer as the store sees it.
class IOffer {
 public:
  virtual ~IOffer() = default;
  virtual bool IsFree() const = 0;
  virtual std::int32_t Id() const = 0;
  virtual std::uint32_t SubId() const = 0;
  virtual std::string StoreProductId() const = 0;  // with or without the bundle prefix
  virtual std::string Name() const = 0;
  virtual std::int32_t Price() const = 0;
  virtual std::string Type() const = 0;
  virtual std::uint64_t GraphicAssetId() const = 0;
};

}  // namespace Halvik
