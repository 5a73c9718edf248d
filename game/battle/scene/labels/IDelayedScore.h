#pragma once

#include <cstdint>

namespace Zemlo {

// Implemented by the battle screen, which holds the player's own points back until their roll has been shown.
class IDelayedScore {
 public:
  virtual std::int64_t DelayedScore() const = 0;

 protected:
  ~IDelayedScore() = default;
};

}  // namespace Zemlo
