#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Zemlo {

// A condition for flash offers to open over the home screen. List it in the opener's `_showRequirements`.
class FlashOfferOpenerRequirement : public Component {
 public:
  virtual bool IsMet() = 0;
  const std::string& DebugValue() const { return _debugValue; }

 protected:
  std::string _debugValue;  // the last answer, for the scene inspector

 private:
  friend struct FlashOfferOpenerRequirementType;
};

}  // namespace Zemlo
