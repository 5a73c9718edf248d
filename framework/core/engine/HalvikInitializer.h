#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Halvik {

// Stands on the first scene and builds the framework when that scene wakes. The game's own initializer derives from it
// and goes on from there.
class HalvikInitializer : public Component {
 protected:
  virtual std::string GameVersion() const = 0;  // "1.24.3"
  // Whoever overrides it calls this one first.
  virtual void Initialize();

  void Awake() override;
};

}  // namespace Halvik
