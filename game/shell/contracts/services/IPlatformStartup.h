#pragma once

#include <functional>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Starts the platform's services, once per run.
class IPlatformStartup : public ICustomService {
 public:
  // Calls `onFinish` when the services are up; immediately if they already are.
  virtual void Initialize(std::function<void()> onFinish) = 0;
};

}  // namespace Zemlo
