#pragma once

#include "framework/core/ICustomService.h"

namespace Halvik {

// The support desk.
class IHelpshift : public ICustomService {
 public:
  virtual void ShowFAQ() = 0;
};

}  // namespace Halvik
