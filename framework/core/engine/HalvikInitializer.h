#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Halvik {

// Builds the framework when the first scene awakes. The game's initializer derives from this class.
class HalvikInitializer : public Component {
 protected:
  virtual std::string GameVersion() const = 0;  // "1.24.3"
  // Overrides must call the base version first.
  virtual void Initialize();

  void Awake() override;
};

}  // namespace Halvik
