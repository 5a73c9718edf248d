#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// A tutorial whose training battles have scripted critical hits. `battleNo` counts from 1.
class ITrainingCrits {
 public:
  // How often the battle has led to this panel, up to and including a roll.
  virtual std::int32_t GetCritViewNo(std::int64_t battleNo, std::int32_t rollNo,
                                     const Halvik::PanelType& critView) const = 0;
  // True if the player's side has the ball before a roll.
  virtual bool HasPlayerBall(std::int64_t battleNo, std::int32_t rollNo) const = 0;

 protected:
  ~ITrainingCrits() = default;
};

}  // namespace Zemlo
