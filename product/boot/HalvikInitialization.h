#pragma once

#include "game/shell/boot/HalvikInitialization.h"

namespace Wavecrest {

// Boots this product's game. The first component of the first scene.
class HalvikInitialization : public Zemlo::HalvikInitialization {
 protected:
  std::string GameVersion() const override;
  std::shared_ptr<Zemlo::Game> CreateGame() override;
};

}  // namespace Wavecrest
