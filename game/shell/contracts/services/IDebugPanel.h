#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// The in-game debug panel of development builds.
class IDebugPanel : public ICustomService {
 public:
  virtual void Start() = 0;
};

}  // namespace Zemlo
