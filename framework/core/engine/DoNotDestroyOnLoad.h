#pragma once

#include "engine/scene/Component.h"

namespace Halvik {

// Keeps its object alive across scene changes.
class DoNotDestroyOnLoad : public Component {
 protected:
  void Awake() override;
};

}  // namespace Halvik
