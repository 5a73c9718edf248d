#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Halvik {

// An artificial delay before a load completes, for testing loading states in developer builds.
class IAssetDelay {
 public:
  virtual ~IAssetDelay() = default;

  virtual std::int32_t DelayMilliseconds() const = 0;
  virtual void SetDelayMilliseconds(std::int32_t milliseconds) = 0;
};

}  // namespace Halvik
