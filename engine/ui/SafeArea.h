#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Keeps its object's edges inside the part of the screen that no notch, rounded corner or system bar covers.
class SafeArea : public Component {
 public:
  void Apply();

 protected:
  void OnEnable() override;

 private:
  friend struct SafeAreaType;
  friend class Screen;

  bool _keepsTop = true;
  bool _keepsBottom = true;
  bool _keepsSides = true;
};

}  // namespace Engine
