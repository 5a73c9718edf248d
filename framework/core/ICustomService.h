#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Base class of services registered with the service locator.
class ICustomService {
 public:
  virtual ~ICustomService() = default;

 protected:
  ICustomService() = default;
  ICustomService(const ICustomService&) = default;
  ICustomService& operator=(const ICustomService&) = default;
};

}  // namespace Halvik
