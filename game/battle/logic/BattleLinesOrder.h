#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Zemlo {

// The order in which a battle's lines are listed on screen.
class BattleLinesOrder : public Component {
 public:
  std::vector<std::int32_t> Get(std::int64_t battleId) const;  // empty if the lines are not loaded

 private:
  friend struct BattleLinesOrderType;

  bool _reverse = true;  // the last line first
};

}  // namespace Zemlo
