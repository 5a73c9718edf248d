#pragma once

#include <cstdint>

#include "framework/assets/WebRequestApiType.h"
#include "framework/core/ICustomService.h"

// Optional services used during startup. Unregistered ones are skipped.

namespace Zemlo {

class IStartAssets : public ICustomService {
 public:
  virtual void Preload() = 0;                                    // runs in the background
  virtual void ForceWebRequestKind(WebRequestApiType kind) = 0;  // applies to all later downloads
  virtual void RemoveUnknownFiles() = 0;                         // files no longer in the static data
};

}  // namespace Zemlo
