#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Decides whether a shipped file of another quality may stand in for the requested one. Thread-safe.
class IAssetsVerifier {
 public:
  virtual ~IAssetsVerifier() = default;
  virtual bool IsValidForLowestQuality(std::uint64_t id, std::string_view fileName) const = 0;
};

}  // namespace Halvik
