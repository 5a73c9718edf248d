#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Hears every event of exactly the type T on the main thread. A class may be a listener for several types.
template <class T>
class IEventListener {
 public:
  virtual void OnEvent(T& arg) = 0;

 protected:
  virtual ~IEventListener() = default;
};

}  // namespace Halvik
