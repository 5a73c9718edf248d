#pragma once

#include "engine/scene/Component.h"

namespace Parts {

// Moves its object back inside the screen. If the object is too large, its left and bottom edges stay visible.
class KeepRectInScreen : public Component {
 public:
  void KeepInScreen();
  // Like KeepInScreen, for content that changed this frame and has not been laid out yet.
  void AdjustAfterContentChange();

 private:
  friend struct KeepRectInScreenType;
  float _padding = 0;  // pixels
};

}  // namespace Parts
