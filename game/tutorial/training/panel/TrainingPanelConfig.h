#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// For the screen of a training battle and for its ranking.
struct TrainingPanelConfig : PanelConfig {
  explicit TrainingPanelConfig(std::int64_t trainingId) : TrainingId(trainingId) {}

  std::int64_t TrainingId;  // of the TrainingData
};

}  // namespace Zemlo
