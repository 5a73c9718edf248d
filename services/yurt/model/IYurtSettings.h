#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// The account service's remote switches, supplied by the game.
class IYurtSettings {
 public:
  virtual ~IYurtSettings() = default;

  virtual bool IsYurtEnabled() const = 0;
  virtual bool IsYurtFacebookLoginEnabled() const { return true; }
  virtual bool IsYurtStartupLoginEnabled() const = 0;
};

}  // namespace Halvik
