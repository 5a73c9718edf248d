#pragma once

#include <functional>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Releases assets that are no longer in use.
class IResourcesCleaner : public ICustomService {
 public:
  // `onFinished` may be empty.
  virtual void Clean(std::function<void()> onFinished, bool force, bool forceResourcesUnload) = 0;
};

}  // namespace Zemlo
