#pragma once

#include "engine/scene/Component.h"

namespace Halvik {

// Its object stays when another scene is opened.
class DoNotDestroyOnLoad : public Component {
 protected:
  void Awake() override;
};

}  // namespace Halvik
