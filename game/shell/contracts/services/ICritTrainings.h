#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// What the mini-games of critical hits ask the tutorial that they are played in.
class ICritTrainings : public ICustomService {
 public:
  struct Fighter {
    std::int64_t Id = 0;
    std::string Name;
  };

  // The number of the pitch layout for a roll of a training battle. `rollNo` is -1 outside a training battle.
  virtual std::int32_t GetCritViewNo(std::int32_t trainingNo, std::int32_t rollNo,
                                     const Halvik::PanelType& panel) const = 0;
  // The other fighters of a training battle, the best first. Empty for other battles.
  virtual std::vector<Fighter> GetFighters(std::int64_t battleId) const = 0;
};

}  // namespace Zemlo
