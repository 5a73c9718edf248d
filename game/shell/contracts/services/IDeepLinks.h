#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Redeems the links that the player has opened.
class IDeepLinks : public ICustomService {
 public:
  virtual void SetLoggedIn(bool isLoggedIn) = 0;  // true also sends the waiting links
  virtual void SendDeepLinks() = 0;
};

}  // namespace Zemlo
