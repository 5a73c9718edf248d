#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Zemlo {

// Scales its children by their number. The last scale also applies to larger numbers.
class ResizeWheelSlots : public Component {
 public:
  void Setup();

 private:
  friend struct ResizeWheelSlotsType;

  std::vector<float> _scales;
};

}  // namespace Zemlo
