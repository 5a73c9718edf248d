#pragma once

#include <cstdint>

namespace Zemlo {

// A tutorial whose training battles have scripted critical hits.
class ITrainingCrits {
 public:
  // True if the player's side has the ball before a roll. `battleNo` counts from 1.
  virtual bool HasPlayerBall(std::int64_t battleNo, std::int32_t rollNo) const = 0;

 protected:
  ~ITrainingCrits() = default;
};

}  // namespace Zemlo
