#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Whether this build carries the developers' tools.
class IDevTools {
 public:
  virtual ~IDevTools() = default;
  virtual bool Enabled() const = 0;
};

}  // namespace Halvik
