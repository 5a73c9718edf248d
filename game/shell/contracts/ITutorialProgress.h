#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// The tutorial step that requests report to the server.
struct TutorialStepReport {
  std::int32_t TutorialVersion = 0;
  std::int32_t Number = 0;
  std::int32_t TotalSteps = 0;
  std::string Name;
  std::optional<std::int32_t> ReturnToStep;
  std::string SaveOnEndpoint;  // the only request that reports this step; empty for all
};

// Registered by the tutorial runner. Without it no tutorial is active.
class ITutorialProgress : public ICustomService {
 public:
  virtual bool IsAnyTutorialActive() const = 0;
  // Returns nullopt if there is no current tutorial or step.
  virtual std::optional<TutorialStepReport> CurrentStepReport() const = 0;
};

}  // namespace Zemlo
