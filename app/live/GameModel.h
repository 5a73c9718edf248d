#pragma once

#include "parts/core/model/ModelAdapter.h"

namespace Wavecrest {

// Exposes the running game's data to the features.
class GameModel : public ModelAdapter {
 public:
  GameModel();
  Data::Root& GetDataRoot() const override;
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override;
};

}  // namespace Wavecrest
