#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// What can be registered at the service locator.
class ICustomService {
 public:
  virtual ~ICustomService() = default;

 protected:
  ICustomService() = default;
  ICustomService(const ICustomService&) = default;
  ICustomService& operator=(const ICustomService&) = default;
};

}  // namespace Halvik
