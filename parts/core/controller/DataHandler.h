#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Parts {

class GameplayModel;

// Inspects the game data after each merge and raises events for features. Must be placed under the PartsContainer.
class DataHandler : public Component {
 public:
  virtual void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) = 0;
};

}  // namespace Parts
