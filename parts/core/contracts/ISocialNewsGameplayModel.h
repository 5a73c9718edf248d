#pragma once

#include <memory>

#include "parts/core/contracts/MessageContracts.h"

namespace Parts {

// The live data behind the player's inbox. Null until the server has sent it.
class ISocialNewsGameplayModel {
 public:
  virtual ~ISocialNewsGameplayModel() = default;

  virtual std::shared_ptr<IPlayerMessages> PlayerMessages() const = 0;
};

}  // namespace Parts
