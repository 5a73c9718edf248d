#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Receives events of exactly type T on the main thread. A class may listen to several types.
template <class T>
class IEventListener {
 public:
  virtual void OnEvent(T& arg) = 0;

 protected:
  virtual ~IEventListener() = default;
};

}  // namespace Halvik
