#pragma once

#include "framework/core/ICustomService.h"

namespace Halvik {

// The device's on-screen keyboard. Without this service there is none.
class IOnScreenKeyboard : public ICustomService {
 public:
  // The height of the covered part of the screen in pixels, or 0 while the keyboard is hidden.
  virtual int Height() const = 0;
};

}  // namespace Halvik
