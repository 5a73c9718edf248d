#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Parts {

class GameplayModel;

// Looks at the game's data after each merge and tells features what it means. It sits below the PartsContainer.
class DataHandler : public Component {
 public:
  virtual void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) = 0;
};

}  // namespace Parts
