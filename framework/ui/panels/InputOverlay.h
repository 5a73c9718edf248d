#pragma once

#include "engine/scene/Component.h"

namespace Halvik {

// Marks an object that covers the screen and takes every tap. The back key is ignored while one is shown.
class InputOverlay : public Component {
 public:
  static bool IsAnyShown();

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace Halvik
