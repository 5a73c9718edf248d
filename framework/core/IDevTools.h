#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Reports whether developer tools are enabled in this build.
class IDevTools {
 public:
  virtual ~IDevTools() = default;
  virtual bool Enabled() const = 0;
};

}  // namespace Halvik
